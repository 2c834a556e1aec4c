#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/ChoiceQuestion.hpp"
#include "assessment/qtypes/Hand.hpp"

namespace om::assessment {

// One of up to four answers is right. There may be a tool to measure with, such as a ruler, that can be carried about.
class qtype1 : public ChoiceQuestion {
 public:
  using ChoiceQuestion::ChoiceQuestion;

  [[nodiscard]] std::vector<std::string> pictures() const override;
  void build() override;
  void interrupt() override { _hand.drop(); }
  [[nodiscard]] bool isCarrying() const override { return _hand.isCarrying(); }

  [[nodiscard]] bool isComplete() const override { return !marked().empty(); }
  [[nodiscard]] std::string answer() const override { return isComplete() ? *marked().begin() : "notassigned"; }

 private:
  void press(Sprite& card) override;
  [[nodiscard]] bool readsOn() const override { return !host().isReading() || item().text("preAud").empty(); }
  [[nodiscard]] double textSize() const override;
  void addTool(double scale);

  Hand _hand;
  bool _pointsWithMouse = false;  // at the tool
};

}  // namespace om::assessment
