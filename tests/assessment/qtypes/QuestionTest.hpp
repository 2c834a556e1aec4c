#pragma once

#include <cstdio>
#include <map>
#include <string>

#include "assessment/QuestionType.hpp"
#include "platform/drawing/Canvas.hpp"
#include "tests/assessment/FakeHost.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om::assessment {

// A question on the stage, answered with the pointer. Pictures are as large as their names say: "200x100.png".
class QuestionTest : public PlatformTest {
 protected:
  FakeHost host;
  Ref<QuestionType> question;
  bool touch = false;  // a finger in place of the mouse

  void show(const std::map<std::string, std::string>& fields) {
    if (question) question->leave();
    question = makeQuestion(Item(fields), host);
    host.question = question.get();
    for (const auto& file : question->pictures()) {
      int width = 0;
      int height = 0;
      if (std::sscanf(file.c_str(), "%dx%d", &width, &height) == 2) host.pictures[file] = make<Image>(width, height);
    }
    question->build();
    stage.add(question);
    question->begin();
    run(2);
  }

  [[nodiscard]] Rect place(const std::string& name) const { return question->find(name)->boundsOnStage(); }
  void press(const std::string& name) { pressAt(place(name).centre()); }
  void pressAt(Point at) { carryFrom(at, at); }
  void carry(const std::string& name, Point to) { carryFrom(place(name).centre(), to); }
  void carryFrom(Point from, Point to) {
    if (!touch) stage.pointerMoved(from);
    stage.pointerPressed(from, touch);
    if (to != from) stage.pointerMoved(to, touch);
    stage.pointerReleased(to, touch);
    if (touch) stage.pointerLeft();
    run(0.1);
  }
};

}  // namespace om::assessment
