/*
 * Checks the messages and panels that are laid over a board view: how long they stay, where they
 * stand and what they say. Each test hands a view on the stage to a BoardCelebrations object, asks
 * for a message and runs the clock before it looks. The figures shown come from static model
 * fields, which must be set before the call.
 */
#include "controller/board/BoardCelebrations.hpp"

#include "model/MasteryModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/BoardView.hpp"

namespace om {
namespace {

class BoardCelebrationsTest : public PlatformTest {};

TEST_F(BoardCelebrationsTest, EachMessageStaysForItsOwnTime) {
  const auto view = make<BoardView>();
  stage.add(view);
  const std::size_t before = view->children().size();
  BoardCelebrations celebrations;
  celebrations.useView(view);
  celebrations.showMessage("first", "", 7);
  run(6.5);
  // The second message comes at 6.5 seconds, while the first still has half a second left. At 10.5
  // the first one's end, due at 7, must not have removed the second, which lasts until 11.5 and is
  // gone by 13.5.
  celebrations.showMessage("second", "", 5);
  run(4);
  ASSERT_EQ(view->children().size(), before + 1);
  EXPECT_EQ(view->children().back()->find<Text>("title")->text(), "second");
  EXPECT_LT(view->children().back()->x(), Stage::WIDTH);
  run(3);
  EXPECT_EQ(view->children().size(), before);
}

TEST_F(BoardCelebrationsTest, ARoundIsSummedUpBelowTheCubesOfTheLevels) {
  constexpr double CUBES_END = 150;
  // Zero points end in a full stop instead of an exclamation mark, and one point takes the
  // singular.
  for (const auto& [points, text] :
       {std::pair(0, "You added 0 points\nduring this round."), std::pair(1, "You added 1 point\nduring this round!"),
        std::pair(3, "You added 3 points\nduring this round!")}) {
    MasteryModel::currRoundScore = points;
    const auto view = stage.add(make<BoardView>());
    BoardCelebrations celebrations;
    celebrations.useView(view);
    celebrations.tellEndOfRound();
    run(1);
    EXPECT_GT(view->find<Text>("title")->boundsOnStage().top(), CUBES_END);
    EXPECT_EQ(view->find<Text>("description")->text(), text);
    view->leave();
  }
}

TEST_F(BoardCelebrationsTest, MinutesOfWhichNobodyKnowsAreDashes) {
  TaskModel::totalScore = 10;
  // An empty text and dashes both count as unknown, while "0" is a real value and stays.
  for (const auto& [minutes, shown] : {std::pair("", "--"), std::pair("--", "--"), std::pair("0", "0")}) {
    UserModel::minsThisWeek = minutes;
    const auto view = stage.add(make<BoardView>());
    BoardCelebrations celebrations;
    celebrations.useView(view);
    celebrations.showPanelsSoon();
    run(3);
    EXPECT_EQ(view->find<Text>("minutes")->text(), shown);
    view->leave();
  }
}

}  // namespace
}  // namespace om
