/*
 * Serves one small task after another on a line from 0 to 1 and checks whether the program calls
 * the answer right. ask() writes the task and starts it, the test drops tiles or clicks a tick,
 * and expectVerdict() presses the check button and compares isDone() with what arithmetic says.
 * The generator has a fixed seed, so the same tasks come on every run.
 */
#include <random>

#include "controller/task/types/numberLines/NumberLine.hpp"
#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"
#include "tests/plays/NumberLinePlay.hpp"
#include "tests/plays/ServedTask.hpp"
#include "tests/support/Narration.hpp"
#include "utils/Amount.hpp"

namespace om {
namespace {

// Labels, marked points and comparisons: one task after the other, right and wrong by turns.
class FractionLineTicksTest : public testing::Test, public NumberLinePlay {
 public:
  FractionLineTicksTest() { player().contentFolder = _served.folder(); }

 protected:
  [[nodiscard]] int upTo(int from, int most) { return from + static_cast<int>(_random() % (most - from + 1)); }

  // The steps count the ticks with both ends, so quarters need 5.
  void ask(const char* representation, int type, const Json& sentence, const Json& rows, const Json& tray, int steps) {
    const Json task{{"representation", representation},
                    {"taskType", type},
                    {"taskArray", Json::array({sentence})},
                    {"displayArray", rows},
                    {"sliderType", tray.empty() ? "none" : "numbers"},
                    {"sliderContents", tray},
                    {"endPoints", {0, 1}},
                    {"steps", steps}};
    description = task.dump();
    _served.write(task);
    start(ServedTask::ID);
  }
  void expectVerdict(bool right, const std::string& answer) {
    SCOPED_TRACE(description + " " + answer);
    play("click CheckBtn\nwait 16");
    EXPECT_EQ(isDone(), right);
  }

  std::string description;

 private:
  ServedTask _served;
  std::mt19937 _random{5};
};

TEST_F(FractionLineTicksTest, AFractionOnATickIsRightWhenItIsAsMuch) {
  for (int i = 0; i < 20; ++i) {
    const int parts = upTo(2, 12);
    const int tick = upTo(1, parts);
    const int times = upTo(1, 3);
    // Even turns are right: tick 3 of 4 with times 2 takes 6 over 8. Odd turns draw the number,
    // and may still hit the right one, so the verdict is reckoned and not assumed.
    const int number = i % 2 == 0 ? tick * times : upTo(1, parts * times);
    const std::string above = std::to_string(number);
    const std::string below = std::to_string(parts * times);
    ask("numberLineFractions", 1, {std::to_string(tick), "f", std::to_string(parts)},
        Json::array({{{"numberLine", Json{0}}}}), {above, below}, parts + 1);
    play(drop(above, 1) + drop(below, 2));
    expectVerdict(number == tick * times, std::string(above).append("/").append(below));
  }
}

TEST_F(FractionLineTicksTest, ADecimalIsFoundSoMuchHigherOrLower) {
  for (int i = 0; i < 14; ++i) {
    const int from = upTo(1, 9);
    const int to = upTo(0, 10);
    if (to == from) continue;
    const std::string distance = Amount{std::abs(to - from), 10}.text();
    const std::string start = Amount{from, 10}.text();
    const std::string end = Amount{to, 10}.text();
    // The smaller number stands first: from tick 3 up to 7 the blank is the last number, from 7
    // down to 3 it is the first, at place 0.
    const Json sentence = to > from ? Json{start, distance + " HIGHER", end} : Json{end, distance + " LOWER", start};
    ask("numberLineDecimals", 2, sentence, Json::array({{{"numberLine", Json{to > from ? 2 : 0}}}}), Json::array(), 11);
    int clicked = i % 2 == 0 ? to : upTo(0, 10);
    // A click on the tick where the jump starts is never tried; the right one takes its place.
    if (clicked == from) clicked = to;
    double x = 0;
    double y = 0;
    eachShown<NumberLine>([&](const NumberLine& line) {
      x = line.scale().xAt(clicked);
      y = line.toStage({0, 0}).y;
    });
    play("click " + numberText(x) + " " + numberText(y) + "\nwait 0.6");
    expectVerdict(clicked == to, std::to_string(clicked));
  }
}

TEST_F(FractionLineTicksTest, AMarkedDecimalIsSpokenAsItsLabelHasIt) {
  // Made before the task starts, so that it is there for the whole play.
  const EverythingIsSaid everything;
  ask("numberLineDecimals", 2, {"0.25", "0.25 HIGHER", "0.5"}, Json::array({{{"numberLine", Json{2}}}}), Json::array(),
      5);
  // The tick goes by 0.50 and the sentence has 0.5, which is the same amount.
  play("click tick 0.50\nwait 0.6");
  expectVerdict(true, "0.50");
}

TEST_F(FractionLineTicksTest, DecimalsAreComparedByWhatTheyAreWorth) {
  for (int i = 0; i < 12; ++i) {
    const int one = upTo(1, 99);
    const int other = i % 4 == 0 ? one : upTo(1, 9) * 10;
    const std::string right = one == other ? "=" : one > other ? ">" : "<";
    const std::string sign = i % 2 == 0 ? right : std::vector{"<", "=", ">"}.at(static_cast<std::size_t>(upTo(0, 2)));
    Json sentence = {std::to_string(one), "d", "100", right, std::to_string(other), "d", "100"};
    // Multiples of ten are written in tenths, so 37 against 40 becomes 0.37 against 0.4, where the
    // digits alone, 37 and 4, would mislead.
    if (other % 10 == 0) {
      sentence[4] = std::to_string(other / 10);
      sentence[6] = "10";
    }
    ask("numberLineDecimals", 3, sentence, Json::array({{{"numbers", Json{1}}}, {{"numberLine", Json{-1}}}}),
        {"<", "=", ">"}, 11);
    play(drop("\"" + sign + "\""));
    expectVerdict(sign == right, sign);
  }
}

}  // namespace
}  // namespace om
