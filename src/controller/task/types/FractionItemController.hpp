#pragma once

#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"
#include "utils/Amount.hpp"

namespace om {

// Which parts of a blank are blanks.
struct FractionBlanks {
  bool whole = true;
  bool numerator = true;
  bool denominator = true;
};

// A fraction, "3/4", or a mixed number, "2 3/4": an item over a bar over an item, perhaps with one for the wholes
// before them. The first answer says which of them there are: "2 0/4" is only a 2. It holds no value itself; a drop
// goes into the part that it covers most. An equal fraction is right too: 2/4 for 1/2.
class FractionItemController : public TypeItemController {
 public:
  FractionItemController(std::string type, const std::vector<std::string>& answers, const ItemOptions& options = {},
                         const FractionBlanks& blanks = {});

  [[nodiscard]] std::string written() const override;
  void write(const std::string& number) override { setValues({number}); }
  void setValues(const std::vector<std::string>& answers) override;                       // anew, also in another form
  [[nodiscard]] std::vector<Ref<TypeItemController>> parts() override { return _parts; }  // the denominator last
  [[nodiscard]] std::vector<Missing> missing(int solutionNo) override;  // the wholes first, then the denominator

  void setFill(const Ref<SliderItemController>& value) override;
  [[nodiscard]] bool hitTest(const SliderItemController& dropped) override {
    return mostCovered(_parts, dropped) != nullptr;
  }
  // Each part holds something, and none only the tens of its answer, unless the fraction is right as it is.
  [[nodiscard]] bool completeFill() const override;
  [[nodiscard]] bool isCorrect(bool ignoreEmpty = false, int solutionNo = -1) const override;
  [[nodiscard]] int getSolutionNo() const override;
  void removeFill(int repeat = 2) override;  // what is wrong of it
  void emptyFill() override;

  void glowAnimation(bool on) override;
  void showTile(bool show, double seconds = 0) override;
  [[nodiscard]] bool showsTile() const override { return _parts.front()->showsTile(); }
  [[nodiscard]] Ref<Sprite> card() const override { return _tile; }
  void hideFillPermanently(bool showTick = false) override;
  void showTick(bool show) override { _marked->showTick(show); }
  void moveTickX(double amount) override { _marked->moveTickX(amount); }

 private:
  Ref<TypeItemController> addPart(const std::vector<std::string>& answers, bool isBlank);
  void layOut();
  [[nodiscard]] bool isFull() const;
  [[nodiscard]] Ref<TypeItemController> whole() const { return _hasWhole ? _parts.front() : nullptr; }
  [[nodiscard]] int nearestSolution() const;  // to what the parts hold; -1: none is near
  [[nodiscard]] std::vector<std::size_t> wrongParts(int solutionNo) const;

  FractionBlanks _blanks;
  std::vector<Amount> _answers;
  Ref<Sprite> _tile;  // holds all parts
  std::vector<Ref<TypeItemController>> _parts;
  bool _hasWhole = false;
  Ref<Sprite> _vinculum;            // nullptr for wholes alone
  Ref<TypeItemController> _marked;  // the part with the tick of a number line
};

}  // namespace om
