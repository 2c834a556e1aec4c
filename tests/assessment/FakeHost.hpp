/*
 * Takes the place of the test around a question and keeps what the question asks for in public
 * fields. A narration stays under way until endNarration is called, and the continuation given to
 * say waits in afterSaid for the test to call it. The continuation given to tell runs at once.
 */
#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "assessment/Area.hpp"
#include "assessment/QuestionType.hpp"
#include "platform/display/Sprite.hpp"

namespace om::assessment {

// Hears what a question asks of its test, and plays no sound: a narration ends when the test says so.
class FakeHost : public EngineHost {
 public:
  std::map<std::string, Ref<Image>> pictures;
  bool reading = false;
  Ref<passage> pane;
  bool speaks = false;  // by itself
  std::vector<Narrated> narrations;
  bool narrationsShown = false;
  std::string narrating;            // the label under way
  std::vector<std::string> said;    // files
  std::function<void()> afterSaid;  // of the last one
  bool nextAllowed = false;
  bool nextShown = true;
  int skipsOffered = 0;
  int finished = 0;
  std::vector<std::string> notices;
  std::vector<std::string> told;
  // Not owned. It must be set before endNarration or replaceNext is called, since both go straight
  // to it.
  QuestionType* question = nullptr;

  [[nodiscard]] Ref<Image> picture(const std::string& file) const override {
    const auto found = pictures.find(file);
    return found == pictures.end() ? nullptr : found->second;
  }
  [[nodiscard]] bool isReading() const override { return reading; }
  Ref<passage> createPassage(const std::string& text, const PassageStyle& style) override {
    pane = make<passage>(text, style);
    return pane;
  }
  void addNarrated(Narrated narrated) override {
    // A narration without a file is not kept, so asking for its label later counts as asking for
    // one that isn't there.
    if (!narrated.file.empty()) narrations.push_back(std::move(narrated));
  }
  void showNarrated() override { narrationsShown = true; }
  void placeNarrated() override {}
  [[nodiscard]] bool narratesByItself() const override { return speaks; }
  void narrate(const std::string& label) override {
    const bool there = std::any_of(narrations.begin(), narrations.end(),
                                   [&](const Narrated& narrated) { return narrated.label == label; });
    narrating = there ? label : "";
    // A label without a narration is reported as ended at once, or the question would wait for it
    // forever.
    if (!there && question != nullptr) question->narrated(label);
  }
  // The label is cleared before the question hears of the end, so the question can start the next
  // narration from within that call.
  void endNarration() { question->narrated(std::exchange(narrating, "")); }
  void say(const std::string& file, std::function<void()> then) override {
    said.push_back(file);
    afterSaid = std::move(then);
  }
  // Drops the label without telling the question that it ended.
  void hush() override { narrating.clear(); }
  void allowNext(bool allow) override { nextAllowed = allow; }
  void replaceNext(const Ref<Sprite>& button) override {
    nextShown = false;
    question->add(button)->setPosition(area::NEXT.x, area::NEXT.y);
  }
  void offerSkip() override { ++skipsOffered; }
  void finish() override { ++finished; }
  void notice(const std::string& text, double /*seconds*/) override { notices.push_back(text); }
  void tell(const std::string& text, std::function<void()> then) override {
    told.push_back(text);
    if (then) then();
  }
};

}  // namespace om::assessment
