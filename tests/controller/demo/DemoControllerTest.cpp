/*
 * Drives the demonstration through its buttons and through events on the global dispatcher, and
 * checks what it asks for in return. The fixture plays the server: it hands over the game board at
 * the start, while rounds are answered, refused or left open by the test. Requests, pages, view
 * changes and dialogs are written into fields that the tests compare. Since opening a round and
 * returning to the menu take time, the clock must run between a press and a look at the menu.
 */
#include "controller/demo/DemoController.hpp"

#include <gmock/gmock.h>

#include <set>

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "event/MasteryEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/network/Json.hpp"
#include "server/School.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/demo/DemoSecondaryNavView.hpp"
#include "view/demo/DemoView.hpp"
#include "view/mastery/RoundTimerView.hpp"

namespace om {
namespace {

using testing::ElementsAre;

// The demonstration alone, with staff who press its buttons. What it asks for is written down.
class DemoControllerTest : public PlatformTest, public Owner {
 protected:
  // The models are static and would carry values over from another test, so they are reset first.
  // The listeners are added before the first change of view, which is why views begins with
  // "demo". The board is handed over last, once the view is open and the demo mode is on.
  DemoControllerTest() {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    _bus.addEventListener(DataEvent::GET_DEMO_TASK_BLOCK, *this, [this](const DemoBlock& block) {
      const auto text = [](int part) { return "." + std::to_string(part); };
      std::string number = std::to_string(block.level);
      // Builds the number as it stands in a label: for level 12, subLevel 1 and diffRating 2, type
      // 1 gives "12", type 2 "12.1" and type 3 "12.1.2".
      if (block.taskBlockType > 1) number += text(block.subLevel);
      if (block.taskBlockType > 2) number += text(block.diffRating);
      blocks.insert(number);
    });
    _bus.addEventListener(DataEvent::LAUNCH_WEB_PAGE, *this, [this](const std::string& url) { pages.push_back(url); });
    _bus.addEventListener(DataEvent::GET_MASTERY_ROUND_DEF, *this,
                          [this](const std::string& level) { rounds.push_back(level); });
    _bus.addEventListener(AppEvent::SHOW_SIMPLE_DIALOG, *this, [this](const std::string& text) { told = text; });
    _bus.addEventListener(AppEvent::CHANGE_VIEW, *this, [this](const std::string& to) { views.push_back(to); });
    _bus.addEventListener(MasteryEvent::NEXT_QUESTION, *this, [this] { ++questions; });
    view->setVisible(true);
    change("demo");
    _bus.dispatchEvent(AppEvent::DEMO_MODE_ACTIVE, true);
    _bus.dispatchEvent(DataEvent::ON_GET_DEMO_GAME_BOARD, member(*school.call("getDemoGameBoard", {}), "gameBoard"));
  }

  void change(const std::string& to) {
    _bus.dispatchEvent(AppEvent::CHANGE_VIEW, to);
    run(0.1);
  }
  // Clicks at the place on the stage, so a button that is scrolled away or covered is not reached.
  void press(const Sprite& button) { click(button.boundsOnStage().centre()); }
  // Levels count from 1, the buttons from 0.
  void pressFluency(std::size_t level) { press(*view->fluencyButtons()[level - 1]); }
  void answerRound(int level) {
    _bus.dispatchEvent(DataEvent::ON_GET_MASTERY_ROUND,
                       *school.call("getMasteryRoundDef", {{"masteryRoundBlockID", level}}));
  }
  void endRound() { _bus.dispatchEvent(MasteryEvent::END_ROUND); }
  // Stands for a request that failed: the error comes in place of the round.
  void fail() { _bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "No round."}); }
  // The menu is judged by its place, not by a visible flag: it shows while its first fluency
  // button is above y 400.
  [[nodiscard]] bool menuShows() const { return view->fluencyButtons().front()->boundsOnStage().y < 400; }

  [[nodiscard]] Ref<DemoSecondaryNavView> panel() const {
    for (const auto& child : view->children()) {
      if (auto found = std::dynamic_pointer_cast<DemoSecondaryNavView>(child)) return found;
    }
    return nullptr;
  }
  // Looks inside the panel, so the view must already have one.
  [[nodiscard]] Ref<ScrollPane> pane() const {
    for (const auto& child : panel()->children()) {
      if (auto found = std::dynamic_pointer_cast<ScrollPane>(child)) return found;
    }
    return nullptr;
  }

  // Members are made in this order, so the controllers exist before the views come onto the stage.
  School school{PRACTICE_CONTENT, ""};
  AudioController audio;
  DemoController demo;
  Ref<DemoView> view = stage.add(make<DemoView>());
  Ref<RoundTimerView> timer = stage.add(make<RoundTimerView>());

  std::set<std::string> blocks;
  std::vector<std::string> pages;
  std::vector<std::string> rounds;
  std::vector<std::string> views;
  std::string told;
  int questions = 0;

 private:
  GlobalDispatcher& _bus = GlobalDispatcher::getInstance();
};

TEST_F(DemoControllerTest, OffersEveryBlockAndTheOverviewOfEachStage) {
  for (const auto& button : view->menuButtons()) {
    press(*button);
    // A panel must open at its top, even though the one before was scrolled down to its last row.
    EXPECT_EQ(pane()->scrolled(), 0);
    for (const auto& row : panel()->rows()) {
      // The row has to be scrolled into sight first, because press clicks at a point of the stage.
      pane()->scrollTo(row->y());
      press(*row->infoButton());
      for (const auto& start : row->startButtons()) press(*start.button);
    }
    press(*panel()->closeButton());
    EXPECT_FALSE(panel()->visible());
  }
  EXPECT_EQ(AppModel::background, "space");
  const Course course(PRACTICE_CONTENT);
  for (const auto& block : course.board()) EXPECT_TRUE(blocks.contains(block.number())) << block.label;
  // Together with the loop above, equal sizes mean that nothing was asked for beyond the blocks of
  // the course.
  EXPECT_EQ(blocks.size(), course.board().size());
  ASSERT_EQ(pages.size(), 26U);
  EXPECT_EQ(pages.back(), AppModel::teacherMaterial + "/extras/v7/OMTeacherOverviewStage26.pdf");
}

// All sounds are forgotten with each change of language.
TEST_F(DemoControllerTest, HasItsSoundsAgainAfterAPupilOfAnotherLanguage) {
  // Counts the requests sent so far for one sound, so a second loading shows as a higher number.
  const auto asked = [this] {
    return std::count_if(http.sent.begin(), http.sent.end(), [](const HttpRequest& request) {
      return request.url.find("congratulationsMastery") != std::string::npos;
    });
  };
  // The demonstration is left first, so that the change back to "demo" enters it anew with an
  // empty cache.
  change("login");
  AudioController::clearAudCache();
  const auto before = asked();
  change("demo");
  EXPECT_GT(asked(), before);
}

TEST_F(DemoControllerTest, WhatABoardLacksShiftsNothing) {
  // Stages 1 and 3 are absent, and stage 4 has skills but no block of its own. The buttons that
  // remain must still ask for the blocks of their own labels.
  const Json board = parseJson(R"([
    {"tbLabel": "Stage 2:Two", "tbType": 1}, {"tbLabel": "Stage 4.1:Skill", "tbType": 2},
    {"tbLabel": "Stage 4.1.1:Focus", "tbType": 3}, {"tbLabel": "Stage 4.2:Other", "tbType": 2}])")
                         .value();
  GlobalDispatcher::getInstance().dispatchEvent(DataEvent::ON_GET_DEMO_GAME_BOARD, board);
  press(*view->menuButtons().front());
  for (const auto& row : panel()->rows()) {
    for (const auto& start : row->startButtons()) press(*start.button);
  }
  EXPECT_THAT(blocks, ElementsAre("2", "4.1", "4.1.1", "4.2"));
}

TEST_F(DemoControllerTest, TellsWhatWouldComeNext) {
  // The types come both as numbers and as the string "2", and both must be read.
  const Json board = parseJson(R"([
    {"tbLabel": "Stage 12:Twelve", "tbType": 1}, {"tbLabel": "Stage 12.1:One", "tbType": "2"},
    {"tbLabel": "Stage 12.1.1:First", "tbType": 3}, {"tbLabel": "Stage 12.1.2:Second", "tbType": 3},
    {"tbLabel": "Stage 12.2:Two", "tbType": 2}, {"tbLabel": "Stage 13:Thirteen", "tbType": 1},
    {"tbLabel": "Stage 25:Late", "tbType": 1}, {"tbLabel": "Stage 26:Last", "tbType": 1},
    {"tbLabel": "Stage 14.1:Other", "tbType": 4}])")
                         .value();
  const DemoStages stages(board);
  // A block is given as type, level, subLevel and diffRating. Type 1 moves up from 15 points,
  // types 2 and 3 from 14. So 12.1 leads to 12.2 with 14 points but down to its first focus block,
  // 12.1.1, with 13. Where nothing smaller exists, more practice is advised. After stage 25 no
  // further stage is offered, although 26 is on the board.
  const struct {
    DemoBlock block;
    int points;
    std::string end;
  } cases[] = {{{1, 12, 1, 1}, 15, "next Stage:\n\nStage 13: Thirteen"},
               {{1, 12, 1, 1}, 14, "Skill task block:\n\nStage 12.1: One"},
               {{1, 13, 1, 1}, 16, "completed all available Stages!"},  // there is no placement in 14
               {{1, 25, 1, 1}, 16, "completed all available Stages!"},
               {{2, 12, 1, 1}, 14, "following task block:\n\nStage 12.2: Two"},
               {{2, 12, 2, 1}, 14, "next Stage:\n\nStage 13: Thirteen"},
               {{2, 12, 1, 1}, 13, "Focus task block:\n\nStage 12.1.1: First"},
               {{2, 12, 2, 1}, 13, "Extra Practice with this concept."},  // it has nothing smaller
               {{3, 12, 1, 1}, 14, "following task block:\n\nStage 12.1.2: Second"},
               {{3, 12, 1, 2}, 14, "next Stage:\n\nStage 13: Thirteen"},
               {{3, 12, 1, 1}, 13, "Extra Practice with this concept."}};
  for (const auto& [block, points, end] : cases) {
    EXPECT_THAT(stages.advice(block, points), testing::EndsWith(end))
        << block.taskBlockType << ' ' << block.level << '.' << block.subLevel << '.' << block.diffRating;
  }
}

TEST_F(DemoControllerTest, TellsTheScoreOfTheBlockThatWasOpened) {
  auto& bus = GlobalDispatcher::getInstance();
  TaskModel::totalScore = 50;
  press(*view->menuButtons().front());
  press(*panel()->rows().front()->startButtons().front().button);
  // The block's score is what was added since it was opened: 65 - 50 = 15 points. The 50 from
  // before must not count.
  TaskModel::totalScore += 15;
  bus.dispatchEvent(AppEvent::SHOW_DEMO_PERFORMANCE);
  EXPECT_THAT(told, testing::StartsWith("Your task block score was 93%.\n\nYou would be promoted to the next Stage:"));
  // The points are unchanged, so the new text shows that an early exit goes before the score.
  UserModel::earlyExitFromTaskBlock = true;
  bus.dispatchEvent(AppEvent::SHOW_DEMO_PERFORMANCE);
  EXPECT_THAT(told, testing::StartsWith("Struggle was detected"));
}

TEST_F(DemoControllerTest, ARoundThatDoesNotComeBringsTheMenuBack) {
  pressFluency(11);
  // While round 11 is awaited, another round and the stage menu must both be ignored, so rounds
  // holds "11" alone and no panel opens.
  pressFluency(3);
  press(*view->menuButtons().front());
  EXPECT_THAT(rounds, ElementsAre("11"));
  EXPECT_FALSE(panel()->visible());
  run(2);
  EXPECT_FALSE(menuShows());
  fail();
  run(2);
  EXPECT_TRUE(menuShows());

  pressFluency(3);
  run(2);
  // An answer without content counts as no round and also brings the menu back. That "3" was asked
  // for at all shows that the menu worked again after the first failure.
  GlobalDispatcher::getInstance().dispatchEvent(DataEvent::ON_GET_MASTERY_ROUND, Json::object());
  run(2);
  EXPECT_TRUE(menuShows());
  EXPECT_THAT(rounds, ElementsAre("11", "3"));
}

TEST_F(DemoControllerTest, ARoundThatCannotBeSeenBringsTheMenuBack) {
  pressFluency(1);
  answerRound(1);
  run(2);
  // The flag is set when the round has already arrived, so the error has to end a round that was
  // under way. Afterwards button 2 asks for nothing, and rounds stays at one entry.
  UserModel::forceDisableMasteryRound = true;
  fail();
  run(2);
  EXPECT_TRUE(menuShows());
  pressFluency(2);
  EXPECT_EQ(rounds.size(), 1U);
  EXPECT_THAT(told, testing::HasSubstr("can't be shown"));
}

// Its successor comes while the last things of a round are still there.
TEST_F(DemoControllerTest, PlaysOneRoundAfterTheOther) {
  pressFluency(1);
  answerRound(1);
  run(6);
  endRound();
  run(3.9);
  pressFluency(2);
  ASSERT_EQ(rounds.size(), 2U);
  answerRound(2);
  run(6);
  const auto go = view->find("goButton");
  ASSERT_TRUE(go);
  // The button found must be the one of the second round, standing at its full place and not moved
  // by what the first round was still clearing away.
  EXPECT_EQ(go->y(), 723);
  press(*go);
  run(5);
  // The go button was not pressed in the first round, so the single question belongs to the
  // second.
  EXPECT_EQ(questions, 1);
}

TEST_F(DemoControllerTest, LogoutEndsARoundFirstAndThenTheDemonstration) {
  pressFluency(1);
  answerRound(1);
  run(2);
  // During a round the wish to leave is turned into a return to the menu: the demonstration itself
  // sends "demo" after "demologin". With no round open, the second "demologin" below leads on to
  // "login".
  change("demologin");
  run(8);
  EXPECT_TRUE(menuShows());
  EXPECT_FALSE(view->find("goButton"));
  EXPECT_THAT(views, ElementsAre("demo", "demologin", "demo"));
  change("demologin");
  pressFluency(2);  // what is asked for now would come after the sign-in
  run(1);
  EXPECT_THAT(views, ElementsAre("demo", "demologin", "demo", "demologin", "login"));
  EXPECT_THAT(rounds, ElementsAre("1"));

  change("demo");  // once more, with a space of its own
  pressFluency(1);
  answerRound(1);
  run(6);
  EXPECT_TRUE(view->find("goButton"));
}

}  // namespace
}  // namespace om
