#pragma once

#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"

namespace om {

// The accepted fractions: solution k is numerator[k] over denominator[k].
struct FractionValues {
  std::vector<std::string> numerator;
  std::vector<std::string> denominator;
};

struct FractionOptions {
  bool isFill = false;
  bool addComma = false;
  std::string word = {};
  bool animateFill = true;
  // Which parts of a blank are blanks.
  bool numeratorIsFill = true;
  bool denominatorIsFill = true;
  bool wholeIsFill = true;  // of mixed numbers, like the next one
  bool reduce = false;      // smaller tiles
};

// A fraction: an item over a bar over an item, each a given or a blank. It holds no value itself; a drop goes into the
// part that it covers most. An equivalent fraction is right too: 2/4 for 1/2.
class FractionItemController : public TypeItemController {
 public:
  FractionItemController(std::string type, FractionValues values, FractionOptions options = {});

  void setFill(const Ref<SliderItemController>& value) override;
  [[nodiscard]] bool hitTest(const SliderItemController& dropped) override;  // also sets fillType
  [[nodiscard]] std::string fillType() const override { return _fillType; }  // "numerator", "denominator" or "whole"
  // Replaces what the part holds; nullptr only empties it.
  void fillFraction(const Ref<SliderItemController>& value, const std::string& which) override;
  [[nodiscard]] std::string getRemovedFillType(const SliderItemController& value) const;  // the part that holds it

  [[nodiscard]] bool completeFill() const override;
  [[nodiscard]] bool isCorrect(bool ignoreEmpty = false, int solutionNo = -1) const override;  // of any solution
  [[nodiscard]] bool numeratorCorrect(bool ignoreEmpty = false, int solutionNo = -1) const;
  [[nodiscard]] bool denominatorCorrect(bool ignoreEmpty = false, int solutionNo = -1) const;
  [[nodiscard]] int getDenominatorIndex() const;  // the solution of a right denominator, else 0
  [[nodiscard]] int numeratorValue() const;       // 0 while it is empty
  [[nodiscard]] int denominatorValue() const;
  void removeFill(int repeat = 2) override;  // the wrong parts
  void removeFullFractionFill() override;
  void emptyFill() override;  // every part

  void showFraction(bool show) override;
  [[nodiscard]] bool isVisible() const override { return _isVisible; }
  void hideFillPermanently(bool showTick = false) override;
  void showTick(bool show) override;

  [[nodiscard]] bool isFraction() const override { return true; }
  [[nodiscard]] const FractionValues* fractionValues() const override { return &_fractionValues; }
  [[nodiscard]] Ref<TypeItemController> numeratorFill() const override { return _numeratorItem; }
  [[nodiscard]] Ref<TypeItemController> denominatorFill() const override { return _denominatorItem; }
  [[nodiscard]] std::vector<std::string> values() const override;  // the quotient: 1/2 is 0.5
  [[nodiscard]] double width() const override { return _width; }   // without its comma

 protected:
  struct Part {
    std::string name;
    Ref<TypeItemController> item;
  };

  [[nodiscard]] virtual std::vector<Part> parts() const;  // that are shown, the denominator last
  [[nodiscard]] Ref<TypeItemController> makePart(const std::vector<std::string>& answers, bool isFill) const;
  void layOut();

  FractionValues _fractionValues;
  FractionOptions _fraction;
  Ref<TypeItemController> _numeratorItem;
  Ref<Sprite> _vinculum;
  Ref<TypeItemController> _denominatorItem;
  bool _isVisible = true;

 private:
  [[nodiscard]] Part partUnder(const SliderItemController& dropped) const;
  [[nodiscard]] int solution() const;

  std::string _fillType;
};

}  // namespace om
