#pragma once

#include "controller/task/types/numberBars/EqualGroupsController.hpp"

namespace om {

// 12 ÷ 3 = 4 or 4 = 12 ÷ 3 with number bars (types 13 to 15).
class NumberBarDivisionController : public EqualGroupsController {
 public:
  using EqualGroupsController::EqualGroupsController;

 protected:
  [[nodiscard]] EqualGroups equationOf(const Sentence& sentence) const override {
    return EqualGroups::ofQuotient(sentence);
  }
  // So the whole stands over the whole, or the groups over their amount.
  [[nodiscard]] int signUnderEquals() const override {
    return _equation.wholeFirst() ? _equation.sign : _equation.equals;
  }
  [[nodiscard]] bool provesWhatItReads() const override { return false; }
  [[nodiscard]] std::vector<Spoken> reading(bool hint) const override;
  [[nodiscard]] std::vector<std::string> words() const override {
    return {"theWholeIs", "theWholeIsDividedInto", "groupsOf", "dividedBy", "equals"};
  }
};

}  // namespace om
