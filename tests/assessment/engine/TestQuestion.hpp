/*
 * Lets a test decide the answer through `given`, while build(), begin(), narrated() and
 * interrupt() write into `told` when the engine calls them. A test reads the order of events from
 * that list, and the question is complete as soon as `given` isn't empty.
 */
#pragma once

#include <string>
#include <vector>

#include "assessment/QuestionType.hpp"

namespace om::assessment {

// A question that the test itself answers.
class TestQuestion : public QuestionType {
 public:
  using QuestionType::host;
  using QuestionType::item;
  using QuestionType::QuestionType;

  std::string given;  // empty: not answered yet
  std::vector<std::string> told;
  bool carrying = false;
  Ref<passage> story;

  [[nodiscard]] std::vector<std::string> pictures() const override { return {item().text("picture")}; }
  void build() override {
    const auto text = add(make<Sprite>());
    text->graphics().rect({0, 0, 100, 40}, fill(0));
    text->setPosition(100, 100);
    host().addNarrated({.object = text, .file = item().text("narAud"), .label = "narAud"});
    // `story` stays null for an item without that field.
    if (item().has("story")) story = host().createPassage(item().text("story"), {});
    told.emplace_back(host().picture(item().text("picture")) ? "built with its picture" : "built");
  }
  void begin() override {
    told.emplace_back("begun");
    // "begun" is written before the narration starts, so "heard narAud" stands behind it even if
    // the narration ends at once.
    if (host().narratesByItself()) host().narrate("narAud");
  }
  void narrated(const std::string& label) override { told.push_back("heard " + label); }
  void interrupt() override { told.emplace_back("interrupted"); }
  [[nodiscard]] bool isCarrying() const override { return carrying; }
  [[nodiscard]] bool isComplete() const override { return !given.empty(); }
  [[nodiscard]] std::string answer() const override { return given; }
};

}  // namespace om::assessment
