/*
 * Lets the answers a to f be marked and unmarked freely, and counts the question as complete while
 * at least two are marked.
 */
#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/ChoiceQuestion.hpp"

namespace om::assessment {

// Of up to six answers, two at least are right.
class qtype8 : public ChoiceQuestion {
 public:
  using ChoiceQuestion::ChoiceQuestion;

  [[nodiscard]] std::vector<std::string> sounds() const override;
  void build() override;
  void refuseNext() override;

  [[nodiscard]] bool isComplete() const override { return marked().size() >= 2; }
  [[nodiscard]] std::string answer() const override;

 private:
  [[nodiscard]] bool readsOn() const override { return !host().isReading(); }
  [[nodiscard]] std::string letters() const override { return "abcdef"; }
  // Toggles the card, so taking a mark off can make the question incomplete again.
  void press(Sprite& card) override { mark(card, !marked().contains(card.name())); }
};

}  // namespace om::assessment
