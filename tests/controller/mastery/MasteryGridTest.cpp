/*
 * Drives the grid by events alone and checks what it dispatches, when, and how it looks. The
 * constructor writes the events a round would listen to into told, each with its time in tenths of
 * a second, so one string comparison covers both order and timing. ask() starts a question and
 * sets the clock back to zero, and pass() moves it on. The remaining tests look at the camera, at
 * rendered pixels and at the size of the grid.
 */
#include "controller/mastery/MasteryGrid.hpp"

#include <gtest/gtest.h>

#include "controller/AudioController.hpp"
#include "playing/ScenePicture.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/mastery/QuestionPicture.hpp"

namespace om {
namespace {

// Writes down what the grid tells a round, and when.
class MasteryGridTest : public PlatformTest {
 protected:
  MasteryGridTest() {
    dispatcher.addEventListener(MasteryEvent::UNLOCK_INPUT, ears, [this] { tell("keys"); });
    dispatcher.addEventListener(MasteryEvent::PLAY_QUESTION_AUDIO, ears, [this] { tell("speak"); });
    dispatcher.addEventListener(MasteryEvent::QUESTION_TIMED_OUT, ears, [this] { tell("timeout"); });
    dispatcher.addEventListener(MasteryEvent::GET_NEXT_QUESTION, ears, [this] { tell("next"); });
    dispatcher.addEventListener(MasteryEvent::SET_ANSWERS, ears,
                                [this](const std::vector<std::string>& given) { answers = given; });
    grid.buildGrid(9);
    grid.activate(true);
  }
  // An event after one second becomes "keys@10 ". The closing space stays in, so expected strings
  // end with one too.
  void tell(const std::string& what) { told += what + "@" + std::to_string(std::lround(time * 10)) + " "; }
  void pass(double seconds) {
    // Repeated subtraction of 0.05 leaves a tiny remainder, and comparing with 1e-9 instead of 0
    // avoids an extra step for it. The clock moves before the step runs, so an event carries the
    // time at the end of its step.
    for (double left = seconds; left > 1e-9; left -= 0.05) {
      time += 0.05;
      run(0.05);
    }
  }
  void ask(int box) {
    time = 0;
    told.clear();
    // The sentence is "4 plus 3 equals 7" with blanks at 0 and 4, hence the answers "4" and "7".
    // It may sink for 4 seconds.
    dispatcher.dispatchEvent(
        MasteryEvent::NEXT_QUESTION,
        {.taskArray = {"4", "plus", "3", "equals", "7"}, .displayArray = {0, 4}, .boxNum = box, .timeLimit = 4});
  }

  AudioController audio;
  GlobalDispatcher& dispatcher = GlobalDispatcher::getInstance();
  Owner ears;
  // Stands before the grid, which is built on it and must be gone before it.
  World world;
  MasteryGrid grid{world};
  std::string told;
  std::vector<std::string> answers;
  double time = 0;
};

TEST_F(MasteryGridTest, AQuestionRisesIsSpokenAndSinksUntilItsTimeIsOver) {
  ask(4);
  EXPECT_EQ(answers, (std::vector<std::string>{"4", "7"}));
  pass(2.5);
  EXPECT_EQ(told, "keys@10 speak@20 ");
  // The sinking begins when the sound is done, at 2.5 seconds, and would end at 6.5. The second
  // event at 5.5 starts the 4 seconds again, which gives the timeout at 9.5.
  dispatcher.dispatchEvent(MasteryEvent::QUESTION_AUDIO_DONE);
  pass(3);
  dispatcher.dispatchEvent(MasteryEvent::QUESTION_AUDIO_DONE);  // a key: all of its time again
  pass(3.9);
  EXPECT_EQ(told, "keys@10 speak@20 ");
  pass(0.2);
  EXPECT_EQ(told, "keys@10 speak@20 timeout@95 ");
}

// The first box is seen without looking up. Its neighbours are reached from the side.
TEST_F(MasteryGridTest, TheViewComesToRestStraightBeforeTheBox) {
  for (const int box : {4, 3, 8}) {
    ask(box);
    // The keys open after one second and the speaking starts after two, so the flight has to be
    // over by then.
    pass(2);
    EXPECT_NEAR(world.target().position().x, world.eye().position().x, 0.01) << box;
  }
}

// Two facts look the same while their numbers are only heard, also when the pupil has begun to type.
TEST_F(MasteryGridTest, AQuestionThatIsHeardShowsNoneOfItsNumbers) {
  const auto picture = [this](const std::string& number, int wayOfKnowing, const std::vector<std::string>& typed) {
    // Each picture gets a world and a grid of its own, so nothing of an earlier question can make
    // two pictures differ or agree. The grid is declared after its world and so goes first.
    const auto space = make<World>();
    MasteryGrid shown(*space);
    shown.buildGrid(1);
    shown.activate(true);
    dispatcher.dispatchEvent(MasteryEvent::NEXT_QUESTION, {.taskArray = {number, "+", "5", "=", "12"},
                                                           .displayArray = {4},
                                                           .timeLimit = 4,
                                                           .wayOfKnowing = wayOfKnowing});
    pass(2.5);
    if (!typed.empty()) dispatcher.dispatchEvent(MasteryEvent::DISPLAY_ANSWER, typed);
    return scenePicture(space, 256, 192)->pixels();
  };
  constexpr int SEEN = 1;
  constexpr int HEARD = 4;
  for (const std::vector<std::string>& typed : {std::vector<std::string>{}, {"1"}}) {
    EXPECT_TRUE(picture("7", HEARD, typed) == picture("8", HEARD, typed));
    // Guards the line above: the same two facts differ when they are seen, so the picture is large
    // enough to show a number.
    EXPECT_FALSE(picture("7", SEEN, typed) == picture("8", SEEN, typed));
  }
}

TEST_F(MasteryGridTest, AWrongAnswerIsComparedForAWhileBeforeTheNextQuestion) {
  ask(8);
  pass(3);
  time = 0;
  told.clear();
  dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, false);
  // The next question is due between 6.5 and 7 seconds, which leaves the pupil time to compare the
  // answers. After a right answer something must follow within 5 seconds.
  pass(6.5);
  EXPECT_EQ(told, "");
  pass(0.5);
  EXPECT_EQ(told, "next@67 ");
  dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, true);
  pass(5);
  EXPECT_NE(told, "next@67 ");
}

TEST_F(MasteryGridTest, NothingMoreComesOfAQuestionThatIsStoppedOrWhoseGridIsGone) {
  ask(0);
  // Stops the question before its keys open at one second, so not even the first event may come.
  pass(0.7);
  dispatcher.dispatchEvent(MasteryEvent::STOP_TWEENS);
  pass(5);
  EXPECT_EQ(told, "");
  ask(77);  // no such box
  pass(5);
  EXPECT_EQ(told, "");
  ask(1);
  // Late enough for the keys and the speaking, which told.clear() then removes. What is dispatched
  // below reaches a grid without boxes, and each event must pass without effect or crash.
  pass(2.2);
  grid.clear();
  told.clear();
  for (const bool correct : {true, false}) dispatcher.dispatchEvent(MasteryEvent::DISPLAY_CORRECT, correct);
  dispatcher.dispatchEvent(MasteryEvent::QUESTION_AUDIO_DONE);
  dispatcher.dispatchEvent(MasteryEvent::DISPLAY_ANSWER, {"1"});
  grid.lowerAllBoxes(true);
  pass(8);
  EXPECT_EQ(told, "");
  EXPECT_EQ(grid.depth(), 0);
}

// On a blue surface, whose left and right edges must stay in sight.
TEST_F(MasteryGridTest, ALongQuestionIsNotCutOff) {
  const NextQuestion question{.taskArray = {"1234", "plus", "5678", "plus", "2000", "equals", "8912"}};
  const auto wall = make<World>();
  wall->eye().setPosition({0, 0, -100});
  // The blue plane lies just behind the picture and has the same size, so a picture that fits
  // leaves blue to the left and right of its tiles.
  for (const auto& [surface, z] :
       {std::pair{Material{.colour = 0x0000FF, .lit = false}, 0.1F},
        {{.texture = QuestionPicture::solved(question), .lit = false, .transparent = true}, 0}}) {
    const auto plane = wall->root().add(make<Model>(Mesh::plane(60, 60), surface));
    plane->setTurn({-90, 0, 0});
    plane->setPosition({0, 0, z});
  }
  const auto pixels = scenePicture(wall, 200, 150)->pixels();
  // Blue has no red in it, so a red part above 32 tells a tile from the surface. Black is what
  // lies beyond both planes.
  const auto isTile = [&](std::size_t at) { return (pixels[at] >> 16U & 255U) > 32; };
  const auto isOutside = [&](std::size_t at) { return (pixels[at] & 0xFFFFFFU) == 0; };
  int tiles = 0;
  for (std::size_t i = 1; i + 1 < pixels.size(); ++i) {
    if (!isTile(i)) continue;
    ++tiles;
    // A tile pixel next to a black one means that the sentence reaches the edge of the picture and
    // may be cut off there.
    EXPECT_FALSE(isOutside(i - 1) || isOutside(i + 1)) << i;
  }
  // Without this the loop would also pass on a picture that shows no tiles.
  EXPECT_GT(tiles, 100);
}

TEST_F(MasteryGridTest, HasASquareOfBoxesForAnyNumberOfQuestions) {
  // The side is the root of the number rounded up, and the depth is 100 for each row and 10 more:
  // 10 questions need 4 rows, which makes 410.
  for (const auto& [questions, depth] : std::map<int, double>{{1, 110}, {2, 210}, {9, 310}, {10, 410}}) {
    grid.buildGrid(questions);
    EXPECT_EQ(grid.depth(), depth) << questions;
  }
}

}  // namespace
}  // namespace om
