#pragma once

#include <string>
#include <vector>

#include "controller/task/types/fractions/FractionsController.hpp"

namespace om {

// A fraction of a whole number, 3/4 x 12 = 9, on one long bar: each of its four parts stands for 3. The result stands
// above the painted parts, and in the sentence below.
class FractionOfWholeController final : public FractionsController {
 public:
  using FractionsController::FractionsController;

 protected:
  [[nodiscard]] bool needsBars() const override { return true; }
  [[nodiscard]] std::vector<std::string> forms() const override { return {"FxW=W"}; }
  [[nodiscard]] bool wholesHaveBars() const override { return false; }
  [[nodiscard]] bool canAsk(const Term& term, const DisplayRow& row) const override;
  void buildBars(const std::vector<int>& fills) override;
  [[nodiscard]] Look look() const override;
  [[nodiscard]] std::vector<Ref<Sprite>> shownFor(std::size_t term) const override;
  void onValuesChanged() override;
  void showNumbers() override;
  Sequence checkSentence() override;
  [[nodiscard]] bool hasOwnHint() const override { return false; }
  double populateNextEmptyFillin() override;

 private:
  enum Place { FRACTION = 0, WHOLE = 2, RESULT = 4 };  // of the terms

  [[nodiscard]] Parts fraction() const;  // as the pupil writes it, if that is right
  [[nodiscard]] double whole() const;
  [[nodiscard]] std::string ofOnePart() const;
  [[nodiscard]] Ref<PartsBar> makeWholeBar() const;
  void addBracket(Sprite& row, double width) const;

  Ref<TypeItemController> _result;  // above the bar
};

}  // namespace om
