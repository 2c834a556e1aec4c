/*
 * Runs the assessment engine against a scripted server and checks what the pupil sees and what the
 * server is sent. A test fills `replies`, calls start(), passes the lesson and answers item by
 * item. The fake server hands the replies out in order and keeps the posted forms in `asked`,
 * where index 0 is the request that starts the test. Time is moved on with run(), so a check has
 * to come after enough of it for fades, fetches and sounds. What the engine says about its end is
 * gathered in `heard`.
 */
#include "assessment/engine/QuentaEngine.hpp"

#include <gmock/gmock.h>

#include "assessment/Area.hpp"
#include "platform/Numbers.hpp"
#include "platform/drawing/Canvas.hpp"
#include "playing/Finder.hpp"
#include "server/SilentMp3.hpp"
#include "tests/assessment/engine/TestQuestion.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om::assessment {
namespace {

const Point NEXT = area::NEXT.centre();

// A server that has a few items, and a pupil who goes through them.
class QuentaEngineTest : public PlatformTest {
 protected:
  QuentaEngineTest() {
    http.answer = [this](const HttpRequest& request) { return answer(request); };
  }

  // The factory returns null for a kind other than 1, which is how a test makes the engine report
  // an unknown qType. With `asServed` it returns before `question` is assigned, so answerWith()
  // can't be used and the cards must be pressed.
  void start(const std::string& grade = "3", QuentaEngine::Mode mode = QuentaEngine::Mode::Application) {
    engine = stage.add(make<QuentaEngine>(mode, [this](const Item& wanted, EngineHost& test) -> Ref<QuestionType> {
      if (asServed) return makeQuestion(wanted, test);
      question = wanted.text("qType") == "1" ? make<TestQuestion>(wanted, test) : nullptr;
      return question;
    }));
    engine->done = [this] { heard.emplace_back("done"); };
    engine->closed = [this] { heard.emplace_back("closed"); };
    engine->assessmentStart({.theURL = "http://a.example/",
                             .theAssetsURL = "http://a.example/",
                             .assessmentType = "math",
                             .testingWindow = "WINTER",
                             .userID = "12",
                             .fname = "Kim",
                             .lname = "Lee",
                             .userGrade = grade,
                             .username = "kim",
                             .thepassword = "pw",
                             .userLang = "1"});
    run(1);
  }
  // The short lesson of a resumed test.
  void pressGreenButton() {
    click({area::WIDTH / 2, area::HEIGHT / 2});
    run(5);
  }
  void answerWith(const std::string& given) {
    // Has to be set before the click: an empty `given` counts as incomplete, and NEXT would then
    // offer to skip. After the run `question` is already the next item's, if one was served.
    question->given = given;
    click(NEXT);
    run(2);
  }

  HttpReply answer(const HttpRequest& request) {
    const auto reply = [](const std::string& body) { return HttpReply{.status = 200, .body = body}; };
    // A sound with "story" in its name lasts 60 rather than 0.2, so it can't run out by itself
    // before a test checks that it was stopped.
    if (request.url.find(".mp3") != std::string::npos && request.url.find("lost") == std::string::npos)
      return reply(silentMp3(request.url.find("story") == std::string::npos ? 0.2 : 60));
    // Until `mended` is set, only addresses with "arrow" in them get a picture, so an item's own
    // picture such as late.png is not found.
    if (request.url.find(mended ? ".png" : "arrow") != std::string::npos) {
      const auto bytes = Image(80, 80).png();
      return reply({bytes.begin(), bytes.end()});
    }
    if (request.method != "POST") return {.status = 404, .failure = HttpReply::CONNECTION};
    asked.push_back(readForm(request.body));
    if (replies.empty()) return {.failure = HttpReply::CONNECTION};
    const std::string body = replies.front();
    replies.erase(replies.begin());
    return reply(body);
  }
  void press(const std::string& label) {
    std::size_t at = 0;
    const auto button = Finder{stage}.find({label}, at);
    ASSERT_TRUE(button.found) << label;
    click(button.place);
  }
  [[nodiscard]] bool shows(const std::string& text) { return Finder{stage}.showsText(text); }

  // Builds the fields of one item; `more` has to begin with & because it is put straight after the
  // key. That key is a, so the answer "a" scores 1 and "b" scores 0.
  static std::string item(int number, const std::string& more = "") {
    return "qType=1&questionID=" + std::to_string(number) +
           "&orvantaID=M1&loc=0.5&recode=01&steps=[0.0,0.0]&sCorrect=a" + more;
  }

  Ref<TestQuestion> question;
  Ref<QuentaEngine> engine;
  std::vector<std::string> replies;
  std::vector<Fields> asked;
  std::vector<std::string> heard;
  bool mended = false;    // all pictures are there
  bool asServed = false;  // the real kinds of questions
};

TEST_F(QuentaEngineTest, GoesFromTheLessonToDone) {
  // There are no pastItems, so the pupil gets the whole lesson, not the short one. The last reply
  // ends with a line break and must still be understood as done.
  replies = {"testEventID=9001&" + item(5001), item(5002), "eventStatus=done\n"};
  start();
  EXPECT_EQ(asked[0]["sendRequest"], "mStartTesting");
  EXPECT_EQ(asked[0]["pword"], "pw");
  EXPECT_TRUE(shows("Kim Lee"));
  run(1);
  pressGreenButton();
  run(2);            // "Good", the play button
  click({20, 394});  // which is pressed
  run(2);            // paper and a pencil
  EXPECT_FALSE(question);
  click(NEXT);
  run(2);
  ASSERT_TRUE(question);
  EXPECT_EQ(question->alpha(), 0.8);

  answerWith("a");
  EXPECT_EQ(asked[1]["testEventID"], "9001");
  EXPECT_EQ(asked[1]["questionID"], "5001");
  EXPECT_EQ(asked[1]["answer"], "a");
  EXPECT_EQ(toNumber(asked[1]["score"]), 1);
  EXPECT_EQ(asked[1]["testDone"], "0");
  EXPECT_EQ(question->item().text("questionID"), "5002");
  // Before the test is done this call must show no button. Afterwards the button appears, and
  // pressing it closes the engine and takes it off the stage.
  engine->displayDoneButton();
  EXPECT_FALSE(engine->find("doneButton"));

  answerWith("b");
  EXPECT_EQ(toNumber(asked[2]["score"]), 0);
  EXPECT_EQ(heard, std::vector<std::string>{"done"});
  engine->displayDoneButton();
  click({511, 550});
  EXPECT_EQ(heard.back(), "closed");
  EXPECT_FALSE(engine->stage());
}

TEST_F(QuentaEngineTest, ResumesWithWhatWasAnswered) {
  std::string past;
  // Makes 21 records of five parts, with the scores 100 and 0 in turn. The record added behind
  // them has only two parts and must not keep the test from going on. The answer to 5001 then
  // makes testDone 1.
  for (int i = 0; i < 21; ++i) past += std::to_string(i) + ":0.0:01:[0.0,0.0]:" + (i % 2 == 0 ? "100" : "0") + ";";
  replies = {"testEventID=1&pastItems=" + past + "'too':'short'&" + item(5001), item(5002)};
  start();
  pressGreenButton();
  answerWith("a");
  EXPECT_EQ(asked[1]["testDone"], "1");
  EXPECT_EQ(heard, std::vector<std::string>{"done"});  // though the server has one more
}

TEST_F(QuentaEngineTest, APilotItemTellsNothingOfThePupil) {
  // One right and one wrong answer put the estimate at 0. The right answer to the pilot item is
  // sent with its score of 1 but must leave currLoc at 0.
  replies = {"testEventID=1&pastItems=1:0.0:01:[0.0,0.0]:100;2:0.0:01:[0.0,0.0]:0&" + item(5001, "&isPilotItem=1"),
             item(5002)};
  start();
  pressGreenButton();
  answerWith("a");
  EXPECT_EQ(asked[1]["score"], "1");
  EXPECT_EQ(asked[1]["isPilotItem"], "1");
  EXPECT_EQ(toNumber(asked[1]["currLoc"]), 0);
}

// Three items share a story, then two another one, of which the first is left out; the last one has a story for itself.
TEST_F(QuentaEngineTest, AStoryStaysForTheItemsThatShareIt) {
  const std::string first = "&story=Once&sharedItems=1,2,3";
  const std::string second = "&story=Then&sharedItems=4,5";
  // Item 4 is named in sharedItems but not served, so the second story has to appear with item 5.
  // The empty reply at the end brings no item, and the pane must be gone by then.
  replies = {"testEventID=1&pastItems=&" + item(1, first),
             item(2, first),
             item(3, first),
             item(5, second),
             item(6),
             item(7, "&story=Last"),
             ""};
  start();
  pressGreenButton();
  const auto story = question->story;
  std::vector<std::string> shown;
  // A pane that isn't there is noted as an empty text. One more look after the last answer makes
  // seven entries for six items.
  const auto look = [&] {
    const auto pane = engine->find<passage>("passage");
    shown.push_back(pane ? pane->getScrollPaneTextField()->text() : "");
  };
  for (int i = 0; i < 6; ++i) {
    look();
    answerWith("a");
  }
  look();
  EXPECT_EQ(shown, (std::vector<std::string>{"Once", "Once", "Once", "Then", "", "Last", ""}));
}

// An editor may give a story to the first of its items only; a picture belongs to its own item.
TEST_F(QuentaEngineTest, ItemsThatShareAStoryHaveItFromEachOther) {
  const std::string story = "<p>Once</p>";
  const std::string first = "&sharedItems=1,2,3";
  const std::string second = "&sharedItems=4,5";
  replies = {"testEventID=1&pastItems=&" + item(1, first + "&qImg=" + story),
             item(2, first + "&qImg=a.png"),
             item(3, first),
             item(4, second + "&qImg=a.png"),
             item(5, second),
             item(6)};
  start("3", QuentaEngine::Mode::StandAlone);
  pressGreenButton();
  // Item 2 shows its own picture although its group has a story, and item 3 gets the story of item
  // 1 all the same. Item 5 gets nothing, because a.png belongs to item 4 and a picture is not
  // passed on.
  for (const auto& shown : {story, std::string("a.png"), story, std::string("a.png"), std::string(), std::string()}) {
    EXPECT_EQ(question->item().text("qImg"), shown) << question->item().text("questionID");
    answerWith("a");
  }
}

// One of its items may name the sound for all; one with a story of its own has none.
TEST_F(QuentaEngineTest, AStoryIsReadAloudWithEachOfItsItemsAndNoLonger) {
  asServed = true;
  const std::string reading = "&orvantaID=E1&narAud=a.mp3&aContent=red&bContent=blue&qImg=";
  const std::string shared = reading + "<p>Once</p>&sharedItems=1,2";
  replies = {"testEventID=1&pastItems=&" + item(1, shared + "&image_narrfile=story.mp3"), item(2, shared),
             item(3, reading + "<p>Alone</p>")};
  start("3", QuentaEngine::Mode::StandAlone);
  pressGreenButton();
  for (int i = 0; i < 2; ++i) {
    press("odAudBtn_first");
    run(0.1);
    // Index of the sound that odAudBtn_first has started. Had nothing been played, the size less
    // one would wrap round and at() would throw.
    const std::size_t before = sound.played.size() - 1;
    press("odAudBtn");
    run(0.1);
    EXPECT_THAT(http.sent.back().url, ::testing::HasSubstr("/aud/ELA/story.mp3"));
    EXPECT_TRUE(sound.played.at(before).stopped);
    const std::size_t story = sound.played.size() - 1;
    EXPECT_FALSE(sound.played.at(story).stopped);
    press("a");
    click(NEXT);
    run(2);
    // The story lasts 60 and only about two seconds have passed, so going on must have stopped it,
    // even where the next item shares it.
    EXPECT_TRUE(sound.played.at(story).stopped);
  }
  EXPECT_TRUE(shows("Alone"));
  EXPECT_FALSE(engine->find("odAudBtn"));
}

// Only what shares a story is no longer read out after the first.
TEST_F(QuentaEngineTest, EachItemOfAReadingTestIsReadToTheYoungest) {
  // The items use the same sound file but have no sharedItems. `told` is new with each question,
  // so its last entry comes from this very item.
  const std::string reading = "&orvantaID=E1&ccsgrade=K&narAud=a.mp3";
  replies = {"testEventID=1&pastItems=&" + item(1, reading), item(2, reading), item(3, reading)};
  start("K", QuentaEngine::Mode::StandAlone);
  pressGreenButton();
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(question->told.back(), "heard narAud") << question->item().text("questionID");
    answerWith("a");
  }
}

TEST_F(QuentaEngineTest, SaysWhyItCantGoOnAndCloses) {
  // An error status, a status with a code, and a kind for which the factory returns null; the last
  // two also show the item's number.
  const std::pair<std::string, std::string> cases[] = {{"eventStatus=error", "attempting to load the next item"},
                                                       {"eventStatus=47&questionID=5003", "Error Code:47 ...5003"},
                                                       {"qType=7&questionID=5004", "Error Code:qType 7 ...5004"}};
  for (const auto& [reply, text] : cases) {
    heard.clear();
    replies = {"testEventID=1&pastItems=&" + item(5001), reply};
    start();
    pressGreenButton();
    answerWith("a");
    EXPECT_TRUE(shows(text)) << reply;
    press("OK");
    run(0.1);
    EXPECT_EQ(heard, std::vector<std::string>{"closed"});
  }
}

TEST_F(QuentaEngineTest, EndsAtOnceWhenAllIsAnswered) {
  replies = {"testEventID=1&eventStatus=completed&pastItems=1:0:01:[0.0]:100"};
  start();
  EXPECT_EQ(heard, std::vector<std::string>{"done"});
}

// In a program of its own as well as below the top bar.
TEST_F(QuentaEngineTest, ADialogDimsAllAroundIt) {
  // Each pair holds the height of the dialog's parent and the place where the dimming must begin.
  // At 30 it reaches up to 0, at 60 only to 52, which is 8 above the parent.
  for (const auto& [y, top] : {std::pair(30, 0), {60, 60 - 8}}) {
    const auto area = stage.add(make<Sprite>());
    area->setY(y);
    const auto dialog = area->add(make<quentaDialog>("Go on?", quentaDialog::Type::OK, nullptr));
    const Rect dimmed = dialog->find("dialogscrn")->boundsOnStage();
    EXPECT_EQ(dimmed.top(), top);
    EXPECT_EQ(dimmed.bottom(), Stage::HEIGHT);
  }
}

TEST_F(QuentaEngineTest, AsksBeforeItSkips) {
  replies = {"testEventID=1&pastItems=&" + item(5001, "&narAud=a.mp3"), item(5002)};
  start("K");
  pressGreenButton();
  EXPECT_EQ(question->told, (std::vector<std::string>{"built", "begun", "heard narAud"}));
  click(NEXT);
  run(1);
  EXPECT_TRUE(shows("Skip"));
  press("Finish");
  run(1);
  EXPECT_EQ(asked.size(), 1);
  click(NEXT);
  run(1);
  // Finish went back to the item and sent nothing; Skip sends the empty answer and brings the next
  // item.
  press("Skip");
  run(2);
  EXPECT_EQ(asked[1]["answer"], "");
  EXPECT_EQ(question->item().text("questionID"), "5002");
}

TEST_F(QuentaEngineTest, AsksAfterFiveMinutesAndLeavesAfterSix) {
  replies = {"testEventID=1&pastItems=&" + item(5001)};
  start();
  pressGreenButton();
  run(300);
  EXPECT_TRUE(shows("Do you want to continue this test?"));
  press("Yes");
  // Yes starts the count again: after 299 more seconds nothing is asked yet, and 62 later, at 361,
  // the six minutes are over.
  run(299);
  EXPECT_FALSE(shows("Do you want to continue this test?"));
  run(62);
  EXPECT_EQ(heard, std::vector<std::string>{"closed"});
}

TEST_F(QuentaEngineTest, AnAnswerInTheLastMomentCounts) {
  replies = {"testEventID=1&pastItems=&" + item(5001), item(5002)};
  start();
  // pressGreenButton() would run some seconds too far. The loop below stops at the frame in which
  // the item begins, from where the time is counted.
  click({area::WIDTH / 2, area::HEIGHT / 2});
  while (!question || question->told.empty() || question->told.back() != "begun") run(Clock::FRAME);
  // 299.9 and 0.15 make 300.05, so the five minutes pass during the fade-out. With the 70 seconds
  // after it the total would be beyond six minutes, but the next item has a count of its own.
  run(299.9);
  question->given = "a";
  click(NEXT);
  run(0.15);  // the item is still fading out
  EXPECT_FALSE(shows("Do you want to continue this test?"));
  run(70);
  EXPECT_EQ(asked.at(1)["answer"], "a");
  EXPECT_EQ(toNumber(asked[1]["score"]), 1);
  EXPECT_TRUE(heard.empty());
}

// Whoever only presses a speaker, or Next too early, still hears the question to its end.
TEST_F(QuentaEngineTest, WhatInterruptsANarrationLetsTheQuestionGoOn) {
  replies = {"testEventID=1&pastItems=&" + item(5001, "&narAud=a.mp3&picture=lost.png")};
  start("1");
  click({area::WIDTH / 2, area::HEIGHT / 2});
  run(3.8);
  EXPECT_TRUE(shows("This file could not be loaded: lost.png"));
  press("OK");
  while (question->told.back() != "begun") run(Clock::FRAME);
  // The narration lasts 0.2, so NEXT falls into it. The question hears of the interruption first,
  // and of the narration's end only after Finish.
  run(0.1);
  click(NEXT);
  run(0.1);
  EXPECT_EQ(question->told.back(), "interrupted");
  press("Finish");
  run(0.1);
  EXPECT_EQ(question->told.back(), "heard narAud");
}

TEST_F(QuentaEngineTest, ASpeakerEndsWhatIsReadByItself) {
  replies = {"testEventID=1&pastItems=&" + item(5001, "&narAud=a.mp3")};
  start("1");
  click({area::WIDTH / 2, area::HEIGHT / 2});
  while (!question || question->told.empty() || question->told.back() != "begun") run(Clock::FRAME);
  // No time is run between this press and the check, so the end of the narration must be told at
  // once, not when the sound would have run out.
  press("odAudBtn_first");
  EXPECT_EQ(question->told.back(), "heard narAud");
  run(1);
  EXPECT_EQ(question->told.back(), "heard narAud");
  EXPECT_FALSE(shows("Loading item assets"));
}

TEST_F(QuentaEngineTest, APictureThatDidNotComeIsFetchedAgain) {
  replies = {"testEventID=1&pastItems=&" + item(5001, "&picture=late.png")};
  start();
  click({area::WIDTH / 2, area::HEIGHT / 2});
  run(3.8);
  EXPECT_TRUE(shows("This file could not be loaded: late.png"));
  mended = true;
  press("OK");
  run(1);
  EXPECT_THAT(question->told, ::testing::Contains("built with its picture"));
}

TEST_F(QuentaEngineTest, AnAnswerWithoutItsPictureTellsNothingOfThePupil) {
  // One right and one wrong answer put the estimate at 0. A wrong answer without the picture is
  // sent as a pilot item and leaves it there; the same answer to the complete item 5002 brings it
  // below 0.
  const std::string past = "testEventID=1&pastItems=1:0.0:01:[0.0,0.0]:100;2:0.0:01:[0.0,0.0]:0&";
  replies = {past + item(5001, "&picture=lost.png"), item(5002), item(5003)};
  start();
  pressGreenButton();
  press("OK");
  run(2);
  answerWith("b");
  EXPECT_EQ(asked.at(1)["isPilotItem"], "1");
  EXPECT_EQ(toNumber(asked[1]["currLoc"]), 0);
  answerWith("b");
  EXPECT_EQ(asked.at(2)["isPilotItem"], "0");
  EXPECT_LT(toNumber(asked[2]["currLoc"]), 0);
}

TEST_F(QuentaEngineTest, ANarrationThatIsMissingIsToldAndOver) {
  replies = {"testEventID=1&pastItems=&" + item(5001, "&narAud=lost.mp3")};
  start("1");
  pressGreenButton();
  EXPECT_TRUE(shows("This file could not be loaded: lost.mp3"));
  // Third after "built" and "begun": a sound that can't be loaded still counts as read, so a
  // question that waits for its end can go on.
  EXPECT_EQ(question->told.at(2), "heard narAud");
}

}  // namespace
}  // namespace om::assessment
