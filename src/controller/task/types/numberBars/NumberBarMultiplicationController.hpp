/*
 * Fits the shared equal-groups task to products by supplying the equation, the sign and the
 * wording.
 */
#pragma once

#include "controller/task/types/numberBars/EqualGroupsController.hpp"

namespace om {

// 3 x 4 = 12 or 12 = 3 x 4 with number bars (types 10 to 12).
class NumberBarMultiplicationController : public EqualGroupsController {
 public:
  using EqualGroupsController::EqualGroupsController;

 protected:
  [[nodiscard]] EqualGroups equationOf(const Sentence& sentence) const override {
    return EqualGroups::ofProduct(sentence);
  }
  [[nodiscard]] int signUnderEquals() const override { return _equation.equals; }
  [[nodiscard]] bool provesWhatItReads() const override { return true; }
  [[nodiscard]] std::vector<Spoken> reading(bool hint) const override;
  // The keys that reading() chooses between: "groupsOf" with "equal" or "equals", and "times" with
  // "equals".
  [[nodiscard]] std::vector<std::string> words() const override { return {"groupsOf", "equal", "times", "equals"}; }
};

}  // namespace om
