#pragma once

#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"

namespace om {

struct NumbersGroupOptions {
  bool isFill = false;
  bool animateFill = true;
  std::string justified = "center";
  Colour gridColour = 0xFFFFFF;  // of the empty square
  int maxDecimalPlaces = 0;
  bool hideTrailingZeroes = true;
};

// A number in a column: one tile for each digit, the highest place first, and a point between ones and tenths. A blank
// is one empty square; what is dropped there is shown digit by digit too, and can be picked up again.
class VerticalNumbersGroupController : public TypeItemController {
 public:
  VerticalNumbersGroupController(std::string type, std::vector<std::string> values, NumbersGroupOptions options = {});

  void setValues(const std::vector<std::string>& values) override;  // one tile for each place part
  void setFill(const Ref<SliderItemController>& value) override;
  void startFillDrag();  // picks the value up again
  [[nodiscard]] bool hitTest(const SliderItemController& dropped) override;
  [[nodiscard]] Rect dropPlace() const override;
  [[nodiscard]] bool completeFill() const override;
  [[nodiscard]] bool isCorrect(bool ignoreEmpty = false, int solutionNo = -1) const override;
  void emptyFill() override;
  void setInvisibleWidth(double width);  // from now on drops count there

 protected:
  [[nodiscard]] Ref<Sprite> shownFill() const override { return _displayFill; }

 private:
  void addTiles(const std::vector<std::string>& symbols);
  void buildGiven();
  void layOut(int ones);
  double addPoint(double x);
  void hideLastZeroes(int ones);
  void showValue();
  void removeDisplay();
  void markMissingDigits();

  NumbersGroupOptions _group;
  Ref<VerticalNumbersGroupController> _displayFill;
  Ref<Sprite> _decimalPoint;
  double _onesEnd = 0;  // where the ones tile ends
  bool _fullWidthFill = false;
};

}  // namespace om
