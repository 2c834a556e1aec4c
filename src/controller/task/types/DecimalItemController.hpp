/*
 * Shows a fraction as one decimal item behind the interface of the other items. Filling, hit
 * tests, removal and size are passed on to that single inner item, while the correct value and the
 * visibility flag are kept here.
 */
#pragma once

#include <string>
#include <vector>

#include "controller/task/types/FractionItemController.hpp"

namespace om {

// A fraction shown as its decimal value in one item: 3/10 as 0.3.
class DecimalItemController : public TypeItemController {
 public:
  DecimalItemController(std::string type, const FractionValues& values, ItemOptions options = {});

  // Returned by reference, so it can be used only while this item lives.
  [[nodiscard]] const std::string& correctValue() const { return _correctValue; }
  [[nodiscard]] bool hasHundredths() const { return _hasHundredths; }
  // The one item; it takes the digits of all places.
  [[nodiscard]] const Ref<TypeItemController>& onesFill() const { return _decimalItem; }

  void setFill(const Ref<SliderItemController>& value) override { _decimalItem->setFill(value); }
  // The name of the part is ignored, because one item takes the digits of all places.
  void fillFraction(const Ref<SliderItemController>& value, const std::string& /*which*/) override { setFill(value); }
  [[nodiscard]] bool hitTest(const SliderItemController& dropped) override { return _decimalItem->hitTest(dropped); }
  [[nodiscard]] bool completeFill() const override { return _decimalItem->completeFill(); }
  [[nodiscard]] bool isCorrect(bool ignoreEmpty = false, int solutionNo = -1) const override;  // of any solution
  void removeFill(int repeat = 2) override;                                                    // a wrong value
  void removeFullFractionFill() override { _decimalItem->removeFill(); }

  // Stays true although the look is decimal, so callers still treat it as a fraction.
  [[nodiscard]] bool isFraction() const override { return true; }
  void showFraction(bool show) override;
  [[nodiscard]] bool isVisible() const override { return _isVisible; }
  [[nodiscard]] double width() const override { return _decimalItem->width(); }
  [[nodiscard]] double height() const override { return _decimalItem->height(); }

 private:
  std::string _correctValue;
  bool _hasHundredths = false;
  // The forwarding methods use it without a null check, so it must be set before any of them is
  // called.
  Ref<TypeItemController> _decimalItem;
  bool _isVisible = true;
};

}  // namespace om
