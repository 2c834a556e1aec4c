/*
 * Answers each served item that has no flaws, once right and once wrong, and checks the score that
 * the program then shows. ItemSolver gives the answer through ScriptedHand, whose gestures become
 * script steps for the fixture's own player. The answer and score that the solver returns are then
 * looked for on the screen. The suite's name begins with DISABLED_, so GoogleTest runs it only
 * when disabled tests are asked for.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "playing/AskedProgram.hpp"
#include "playing/Player.hpp"
#include "server/Content.hpp"
#include "server/assessment/ItemBank.hpp"
#include "server/assessment/ItemFlaws.hpp"
#include "tests/support/ItemSolver.hpp"

namespace om {
namespace {

// Does everything by scripts, so that it can be done again elsewhere.
class ScriptedHand : public TestHand {
 public:
  explicit ScriptedHand(Player& player) : TestHand(player.platform().stage(), {}), _player(player) {}

  void press(const std::string& name) override { does("click \"" + name + '"'); }
  void carry(const std::string& name, Point to) override { does("drag \"" + name + "\" to " + spot(to)); }
  void carryFrom(Point from, Point to) override { does("drag " + spot(from) + " to " + spot(to)); }

 private:
  static std::string spot(const Point& place) { return numberText(place.x) + " " + numberText(place.y); }
  // A failed step ends only this function, since ASSERT_TRUE just returns from where it stands;
  // the solver goes on with its next gesture.
  void does(const std::string& step) { ASSERT_TRUE(_player.play(Script::read(step + "\nwait 0.1"))) << step; }

  Player& _player;
};

// Every item that the practice server has, as an author sees it: with what its answer is worth. Run by hand, too.
class EveryServedItemTest : public ::testing::TestWithParam<std::string> {
 protected:
  void play(const std::string& script) { ASSERT_TRUE(player.play(Script::read(script))) << output.str(); }

  void answer(ItemSolver::Way way) {
    play("start assessment questionID=" + GetParam());
    const ItemBank bank(PRACTICE_CONTENT);
    const assessment::Item item(*bank.item(GetParam()));
    const bool timed = item.text("qType") == "6";
    play(timed ? "await text \"Answer each question\"\nwait 1\nclick OK" : "await shown nextButton");
    play("wait 2");
    ScriptedHand hand(player);
    const auto [answer, score] =
        ItemSolver(hand, [this](double seconds) { play("wait " + numberText(seconds)); }).solve(item, way);
    if (!timed) hand.press("nextButton");
    play("await text \"Score: " + score + '"');
    // Of timed facts it tells the seconds, too; and a hyphen becomes a dash.
    if (!timed) play("expect text \"Student Response: " + answer.substr(0, answer.find('-')) + '"');
    // Any score but 1 will do for a wrong answer, and a right one must earn exactly 1.
    EXPECT_EQ(toNumber(score) == 1, way == ItemSolver::Way::Right);
  }

  std::ostringstream output;
  // Stands after the stream that it is given, as members are built in this order and destroyed in
  // the reverse.
  Player player{beginAskedProgram, output};
};

std::vector<std::string> servedItems() {
  const ItemBank bank(PRACTICE_CONTENT);
  std::vector<std::string> ids;
  for (const auto& [id, item] : bank.items()) {
    if (flawOf(item).empty()) ids.push_back(id);
  }
  return ids;
}

TEST_P(EveryServedItemTest, IsAnsweredRight) { answer(ItemSolver::Way::Right); }
TEST_P(EveryServedItemTest, IsAnsweredWrong) { answer(ItemSolver::Way::Wrong); }

INSTANTIATE_TEST_SUITE_P(DISABLED_All, EveryServedItemTest, ::testing::ValuesIn(servedItems()),
                         [](const auto& item) { return "Item" + item.param; });

}  // namespace
}  // namespace om
