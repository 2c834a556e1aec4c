#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/ChoiceQuestion.hpp"

namespace om::assessment {

// One of up to four answers is right.
class qtype1 : public ChoiceQuestion {
 public:
  using ChoiceQuestion::ChoiceQuestion;

  void build() override;

  [[nodiscard]] bool isComplete() const override { return !marked().empty(); }
  [[nodiscard]] std::string answer() const override { return isComplete() ? *marked().begin() : "notassigned"; }

 private:
  void press(Sprite& card) override;
};

}  // namespace om::assessment
