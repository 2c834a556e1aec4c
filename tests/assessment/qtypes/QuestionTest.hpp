/*
 * Puts one question at a time on a test stage and lets time run, so that a derived test can press
 * its parts and read its answer. show() may be called again within a test.
 */
#pragma once

#include <cstdio>
#include <map>
#include <string>

#include "assessment/QuestionType.hpp"
#include "platform/drawing/Canvas.hpp"
#include "tests/assessment/FakeHost.hpp"
#include "tests/support/TestHand.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om::assessment {

// A question on the stage, answered with the pointer. Pictures are as large as their names say: "200x100.png".
class QuestionTest : public PlatformTest, public TestHand {
 protected:
  using TestHand::press;

  QuestionTest() : TestHand(stage, [this](double seconds) { run(seconds); }) {}

  FakeHost host;
  Ref<QuestionType> question;

  void show(const std::map<std::string, std::string>& fields) {
    if (question) question->leave();
    question = makeQuestion(Item(fields), host);
    host.question = question.get();
    for (const auto& file : question->pictures()) {
      int width = 0;
      int height = 0;
      // A name that does not give both numbers gets no picture here. This has to be done before
      // build().
      if (std::sscanf(file.c_str(), "%dx%d", &width, &height) == 2) host.pictures[file] = make<Image>(width, height);
    }
    question->build();
    stage.add(question);
    question->begin();
    run(2);
  }
};

}  // namespace om::assessment
