/*
 * Invents task definitions at random and plays them, to see that each is refused or can be brought
 * to its end. A generator writes a sentence with right numbers, chooses rows and tray for it, and
 * at times departs from the usual form on purpose. The fixture makes the task, drops values on the
 * blanks that are open and waits until the buttons are enabled again. An accepted definition is
 * played right at once, then with one mistake, then by hints alone; a second test leaves in the
 * middle and watches for anything that still arrives. The type of the task is the seed, so a
 * failing run can be repeated.
 */
#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <random>

#include "controller/task/types/ExchangeToggleController.hpp"
#include "controller/task/types/dotCards/ColumnMethod.hpp"
#include "platform/Numbers.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "utils/StringUtil.hpp"

namespace om {
namespace {

constexpr Place LOWEST = Place::Thousandths;

// What a school may write, sensible or not. The numbers are right: reckoned in thousandths.
class Definitions {
 public:
  // The same seed gives the same tasks in the same order, as long as the draws below keep their
  // order: a new call of chance() changes all that follow it.
  explicit Definitions(unsigned seed) : _random(seed) {}

  // Whether the last one has rows and a tray as such a task has them.
  [[nodiscard]] bool isUsual() const { return _usual; }

  // The order of the cases matters: types from 24 on would also pass the test for sums, so they
  // are caught before it. Types 1, 2, 3 and 11 get a plain list of numbers. Sentences in columns
  // never have the answer first.
  Json any(int type) {
    const bool minus = (type >= 8 && type <= 10) || type >= 21;
    const bool digits = type >= 18 && type <= 23;
    const bool columns = digits || (type >= 6 && type <= 9 && chance(2));
    _usual = !chance(3);
    auto sentence = type >= 24 && type <= 29  ? powerOfTen(type >= 27)
                    : type == 30              ? std::vector{number()}
                    : type == 4 || type == 5  ? comparison()
                    : type >= 6 && type != 11 ? sum(minus, !columns && chance(4))
                                              : list();
    std::string tray;
    // 3 + 4 or 4 + 3.
    const bool eitherWay =
        !digits && sentence.size() == 5 && sentence[1] == "+" && sentence[0] != sentence[2] && chance(6);
    // Both addends are asked for if they may change places. It has to be set before the rows are
    // made, because blanks() uses it instead of drawing its own.
    _asked = eitherWay ? std::vector{0, 2} : std::vector<int>();
    // This also fills in the tray, so it must come before the task is put together.
    const Json rows = _usual ? usualRows(type, sentence, tray) : anyRows(sentence, tray);
    Json task = {{"representation", "cards"},
                 {"taskType", std::to_string(type)},
                 {"sliderType", tray},
                 {"sliderContents", {"1s"}},
                 {"orient", columns != (!_usual && chance(8)) ? "v" : "h"},
                 {"wp", chance(8) ? "Tom has some apples. How many are there?" : ""},
                 {"taskArray", Json::array({sentence})},
                 {"displayArray", rows}};
    // 3 + 4 = 7 becomes "3 or 4" + "4 or 3" = 7. The original number stays first in each list, so
    // the first values still make a right sentence.
    if (eitherWay && _usual) {
      Json& tokens = task["taskArray"][0];
      tokens[0] = {sentence[0], sentence[2]};
      tokens[2] = {sentence[2], sentence[0]};
    }
    return task;
  }

 private:
  // Both ends are included, so chance(3) is true for one of three values.
  int between(int least, int most) { return std::uniform_int_distribution(least, most)(_random); }
  bool chance(int oneIn) { return between(1, oneIn) == 1; }
  // Not always as short as it could be.
  std::string text(int thousandths) {
    // Whole numbers may gain ".0". Others may lose the zero in front, gain one at the end, or
    // both: 0.5 can come out as ".5", "0.50" or ".50". The end is left alone if there are three
    // decimals already.
    std::string text = columnMethod::amountOf(thousandths, LOWEST);
    if (text.find('.') == std::string::npos) return text + (chance(40) ? ".0" : "");
    if (text.front() == '0' && chance(12)) text.erase(0, 1);
    return text + (chance(12) && StringUtil::decimalPlaces(text) < 3 ? "0" : "");
  }

  // In thousandths; half of them odd ones.
  int amount() {
    const int unit =
        std::vector{1, 10, 100, 1000, 1000, 1000, 1000, 10000, 100000}.at(static_cast<std::size_t>(between(0, 8)));
    // The product is taken first, then the remainder, which keeps the amount below 3000: 31
    // hundreds are 3,100,000 thousandths and become 100. Thirty hundreds become 0, so zero is a
    // little more frequent than one in twelve.
    return chance(12) ? 0 : unit * between(1, chance(2) ? 9 : chance(2) ? 99 : 999) % 3000000;
  }
  std::string number() { return text(amount()); }

  std::vector<std::string> list() {
    std::vector<std::string> numbers;
    for (int i = between(1, 4); i > 0; --i) numbers.push_back(number());
    return numbers;
  }
  std::vector<std::string> comparison() {
    const int one = amount();
    const int other = chance(4) ? one : amount();
    // The sign compares the amounts, not their texts, so "0.5 = 0.50" is possible.
    return {text(one), one == other ? "=" : one < other ? "<" : ">", text(other)};
  }
  std::vector<std::string> sum(bool minus, bool answerFirst) {
    std::vector<int> parts = {amount(), amount()};
    if (chance(5)) parts.push_back(amount());
    if (chance(6)) parts[1] = parts[0];
    const int whole = std::accumulate(parts.begin(), parts.end(), 0);
    int result = whole;
    // Subtraction is an addition turned round: from 3 + 4 + 5 = 12 comes 12 - 4 - 5 = 3. So no
    // result is below zero.
    if (minus) std::swap(result, parts.front());
    std::vector<std::string> sentence;
    for (const int part : parts) {
      if (!sentence.empty()) sentence.emplace_back(minus ? "-" : "+");
      sentence.push_back(text(part));
    }
    // The same two insertions serve both ends: at the front "=" goes in first and the result
    // before it, at the back the result follows "=".
    sentence.insert(answerFirst ? sentence.begin() : sentence.end(), "=");
    sentence.insert(answerFirst ? sentence.begin() : sentence.end(), text(result));
    return sentence;
  }
  std::vector<std::string> powerOfTen(bool division) {
    const int power = std::vector{10, 100, 1000}.at(static_cast<std::size_t>(between(0, 2)));
    // Chosen so that small times power is a whole number of at most three digits. For 100, small
    // is 0 to 99 hundredths and the product 0 to 99; for 10 it goes up to 99.9 and 999.
    const int small = 1000 / power * between(0, 9999 / power);
    const auto fraction = std::vector<std::string>{"1", "f", std::to_string(power)};
    const bool shrinks = chance(3);
    std::vector<std::string> factor = shrinks ? fraction : std::vector{std::to_string(power)};
    std::string from = text(small);
    std::string to = text(small * power);
    // Multiplying by 10 and dividing by a tenth make the number larger, the other two make it
    // smaller and need the ends swapped.
    if (shrinks != division) std::swap(from, to);
    if (division) {
      factor.insert(factor.begin(), {from, "÷"});
    } else {
      factor.insert(factor.end(), {"x", from});
    }
    factor.insert(factor.end(), {"=", to});
    return factor;
  }

  Json blanks(const std::vector<std::string>& sentence) {
    if (!_asked.empty()) return _asked;
    const auto last = static_cast<int>(sentence.size()) - 1;
    std::vector<int> blanks;
    for (int i = 0; i <= last; ++i) {
      if (isNumber(sentence[static_cast<std::size_t>(i)]) && chance(3)) blanks.push_back(i);
    }
    // At least one number has to be asked for, so if none was drawn it is the last.
    if (blanks.empty()) blanks = {last};
    return blanks;
  }

  Json usualRows(int type, const std::vector<std::string>& sentence, std::string& tray) {
    const std::vector<int> both = {7, 9, 19, 22, 25};
    const std::vector<int> numbers = {5, 20, 23, 26, 29};
    // Types 4 and 5 ask for the sign between the two numbers, which is token 1.
    const Json asked = type == 4 || type == 5 ? Json{1} : blanks(sentence);
    if (std::find(both.begin(), both.end(), type == 28 ? 25 : type) != both.end()) {
      tray = "cardsnumbers";
      return Json::array({{{"cards", asked}}, {{"numbers", asked}}});
    }
    const bool asksNumbers = std::find(numbers.begin(), numbers.end(), type) != numbers.end();
    tray = asksNumbers ? "numbers" : "cards";
    Json rows = Json::array({{{tray, asked}}});
    // Types that ask for numbers get a row of cards without a blank beside them; 3 and 30 get a
    // row of numbers in the same way.
    if (asksNumbers || type == 3 || type == 30) rows.push_back({{asksNumbers ? "cards" : "numbers", {-1}}});
    return rows;
  }

  Json anyRows(const std::vector<std::string>& sentence, std::string& tray) {
    tray = std::vector<std::string>{"cards", "numbers", "cardsnumbers"}.at(static_cast<std::size_t>(between(0, 2)));
    Json rows = Json::array();
    for (int i = chance(3) ? 1 : 2; i > 0; --i) {
      // One row in four has an empty list. Of the rest some have -1, alone or beside a real
      // position, and some a single position that may be one past the last token, since between()
      // includes the size.
      const Json asked = chance(4)   ? Json::array()
                         : chance(4) ? Json{-1}
                         : chance(8) ? Json{-1, 0}
                         : chance(8) ? Json{between(0, static_cast<int>(sentence.size()))}
                                     : blanks(sentence);
      rows.push_back({{chance(2) ? "cards" : "numbers", asked}});
    }
    return rows;
  }

  std::mt19937 _random;
  std::vector<int> _asked;  // empty: any
  bool _usual = false;
};

// Whatever is written, it is refused, or a pupil comes to its end: with right values, after a mistake, and by hints.
class DotCardsRangeTest : public PlayedTaskTest<>, public ::testing::WithParamInterface<int> {
 public:
  DotCardsRangeTest() {
    bus.addEventListener(AppEvent::ENABLE_BUTTONS, sounds, [this](bool enabled) { busy = !enabled; });
  }
  // The listener writes to busy, which still exists here but would be gone by the time the base
  // class is destroyed.
  ~DotCardsRangeTest() override {
    if (task) std::exchange(task, nullptr)->leave();  // it says so to the listener above
  }

  // Whose values nothing lacks.
  Ref<AbstractType> makeWithFullTray(const TaskDefinition& definition) {
    // Offers each value of each token, asked for or not, so that no task is refused because its
    // tray lacks something.
    auto& offered = TaskModel::sliderContents;
    offered.clear();
    for (const Token& token : definition.subtasks.front())
      offered.insert(offered.end(), token.values().begin(), token.values().end());
    return makeTask(definition);
  }

  // The old task is left before done and busy are reset, so what it says on leaving cannot spoil
  // the new run. The tray's type has to be set before the task is made; its contents are replaced
  // afterwards by the plain digits. False means that the definition was refused, and then task is
  // null.
  bool begin(const Json& written) {
    if (task) task->leave();
    done = 0;
    busy = false;
    TaskModel::score = 2;
    TaskModel::sliderType = asText(member(written, "sliderType"));
    const auto definition = TaskDefinition::read(written);
    task = definition ? makeWithFullTray(*definition) : nullptr;
    TaskModel::sliderContents = {"1", "2", "3", "4", "5", "6", "7", "8", "9"};
    if (!task) return false;
    view->addAt(task, 0);
    bus.dispatchEvent(TaskEvent::UPDATE_SLIDER);
    run(3);
    return true;
  }

  // Those to which the pupil has come.
  [[nodiscard]] std::vector<Ref<TypeItemController>> openBlanks() const {
    // Keeps items that are their own single part. One that is made up of others is passed over, as
    // are blanks that are already full.
    auto open = all<TypeItemController>();
    std::erase_if(open, [](const auto& item) {
      const auto parts = item->parts();
      return !item->isFill() || item->completeFill() || parts.size() != 1 || parts.front() != item;
    });
    return open;
  }
  // A sign is dropped whole. A digit in a column of numbers is dropped as what it is worth there,
  // so 3 in the tens goes as 30. Other numbers are taken apart by place without their zeros, but a
  // lone "0" stays, or there would be nothing to drop.
  static std::vector<std::string> partsOf(const TypeItemController& blank) {
    const std::string answer = blank.values().front();
    if (!isNumber(answer)) return {answer};
    const auto place = static_cast<Place>(blank.placeValue());
    if (blank.itemType() == "numbers" && place != Place::Ones) return {columnMethod::amountOf(toInt(answer), place)};
    auto parts = StringUtil::separateWithFullDecimalValues(answer);
    if (parts.size() > 1) std::erase(parts, "0");
    for (auto& part : parts) {
      if (part.front() == '.') part.insert(0, "0");
    }
    return parts;
  }
  // Raises the first digit that is not zero and turns 9 into 1, so the value stays in its place:
  // "30" becomes "40" and "0.9" becomes "0.1". A zero has no such digit and becomes one unit of
  // the blank's place.
  static std::string wrong(const std::string& part, Place place) {
    if (!isNumber(part)) return part == "=" ? "<" : "=";
    std::string other = part;
    const auto digit = other.find_first_not_of("0.");
    if (digit == std::string::npos) return columnMethod::amountOf(1, place);
    other[digit] = other[digit] == '9' ? '1' : static_cast<char>(other[digit] + 1);
    return other;
  }

  // Lets go of the values somewhere on their blanks. wrongOne: which blank gets a wrong value.
  void fill(int wrongOne = -1) {
    // Blanks are looked up again in each round, since filling some can open others; 40 rounds are
    // the limit. filled counts the blanks as they are served, and its old value picks the wrong
    // one, so -1 never matches.
    filled = 0;
    for (int i = 0; i < 40 && !task->allFills(); ++i) {
      for (const auto& blank : openBlanks()) {
        auto parts = partsOf(*blank);
        if (filled++ == wrongOne) {
          // Changing the last part alone is enough to make the blank wrong.
          parts.back() = wrong(parts.back(), static_cast<Place>(blank->placeValue()));
        }
        for (const auto& part : parts) drop(blank->valueType(), part, somewhereOn(blank->dropPlace()));
      }
    }
    EXPECT_TRUE(task->allFills());
  }
  Point somewhereOn(const Rect& place) {
    // Stays 2% away from the edges, so that the point is well on the blank.
    std::uniform_real_distribution<double> share(0.02, 0.98);
    return {place.x + share(random) * place.width, place.y + share(random) * place.height};
  }
  // Notes down exchanges, sensible or not.
  void pressToggles() {
    for (const auto& toggle : all<ExchangeToggleController>()) {
      if (random() % 3 == 0) clickOn(*toggle);
    }
  }
  void check() {
    task->checkButtonAction();
    waitForIt();
  }
  void waitForIt() {
    // Simulated seconds. The loop ends as soon as the buttons are enabled, and does not run at all
    // if they were never disabled.
    constexpr int LONGEST = 300;
    for (int i = 0; i < LONGEST && busy; ++i) run(1);
    EXPECT_FALSE(busy) << "the pupil is stranded";
  }

  bool busy = false;
  int filled = 0;  // blanks, at last
  // Separate from the generator of the definitions, so the way a task is played does not change
  // which tasks follow.
  std::mt19937 random{static_cast<unsigned>(GetParam())};
};

TEST_P(DotCardsRangeTest, IsRefusedOrPlayed) {
  // Text that is no number counts as 0, and then nothing is played.
  const char* const wanted = std::getenv("DOT_CARDS");  // so many of each type, for the whole range
  const int count = wanted ? std::atoi(wanted) : 6;
  Definitions definitions(static_cast<unsigned>(GetParam()));
  for (int i = 0; i < count; ++i) {
    const Json written = definitions.any(GetParam());
    SCOPED_TRACE(written.dump());
    const bool played = begin(written);
    // Refusing is allowed for the unusual definitions only.
    EXPECT_TRUE(played || !definitions.isUsual());
    if (!played) continue;
    pressToggles();
    fill();
    check();
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);

    begin(written);
    pressToggles();
    // filled still holds the number of blanks from the first play and is read before fill() resets
    // it, so each blank can be the wrong one.
    fill(static_cast<int>(random() % static_cast<unsigned>(filled)));
    check();
    EXPECT_EQ(done, 0);
    pressToggles();
    // Fills what the check has opened again; blanks that stayed full are not touched. The mistake
    // costs one of the two points.
    fill();
    check();
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 1);

    begin(written);
    for (int hint = 0; hint < 60 && done == 0; ++hint) {
      task->hintButtonAction();
      waitForIt();
    }
    EXPECT_EQ(done, 1);
    // Stops at the first definition that fails, so its trace is not buried under others.
    if (HasFailure()) return;
  }
}

// The pupil goes home in the middle of a check or a hint.
TEST_P(DotCardsRangeTest, EndsWhereItIsLeft) {
  const char* const wanted = std::getenv("DOT_CARDS");
  const int count = wanted ? std::atoi(wanted) : 2;
  Definitions definitions(static_cast<unsigned>(GetParam()));
  for (int i = 0; i < count; ++i) {
    const Json written = definitions.any(GetParam());
    SCOPED_TRACE(written.dump());
    if (!begin(written)) continue;
    pressToggles();
    // From -1 to 2: in one case of four everything is right, otherwise one of the first three
    // blanks gets the wrong value, if there are that many.
    fill(static_cast<int>(random() % 4U) - 1);
    if (random() % 3 == 0) {
      task->hintButtonAction();
    } else {
      task->checkButtonAction();
    }
    // Up to 7.9 seconds, which can be before, during or after the end of the check. That is why
    // done is noted and not expected to be 0.
    run(static_cast<double>(random() % 80U) / 10);
    const int before = done;
    task->leave();
    Heard ends(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
    run(30);
    EXPECT_EQ(ends.times, 0);
    EXPECT_EQ(done, before);
    EXPECT_FALSE(busy);
  }
}

// Types 12 to 17 are left out: any() would write sums for them, but they are about products and
// groups.
INSTANTIATE_TEST_SUITE_P(Types, DotCardsRangeTest,
                         ::testing::Values(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27,
                                           28, 29, 30),
                         [](const auto& type) { return "Type" + std::to_string(type.param); });

}  // namespace
}  // namespace om
