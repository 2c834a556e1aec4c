/*
 * Plays tasks about parts of a whole with answers and definitions drawn at random or tried in
 * rows, and compares the verdict with arithmetic. The first test builds its own sums, differences
 * and products, the second takes the served tasks and answers them with equal fractions. The third
 * draws whole definitions, lets hints solve those that are accepted, reads the finished answer
 * with built(), and puts it into a fresh start of the same task with build(). The draws come from
 * one generator with a fixed seed, so their order is part of each test: a draw added or moved
 * changes all that follow.
 */
#include <random>

#include "tests/controller/task/types/fractions/PlayedPartsTest.hpp"
#include "utils/Amount.hpp"

// Tasks with bars that nobody has served yet, and answers that nobody has foreseen.
namespace om {
namespace {

using fractions::Parts;

class OddPartsTest : public PlayedPartsTest {
 public:
  // Asked for a hint, the task tells whether it is solved.
  [[nodiscard]] bool isSolved() {
    // This presses the hint button and so acts on the task; the tests ask once for each start.
    task->hintButtonAction();
    return done > 0;
  }
  // Both ends can be drawn, and from must not be greater than most.
  [[nodiscard]] int upTo(int from, int most) { return std::uniform_int_distribution(from, most)(random); }
  template <class Value>
  [[nodiscard]] Value oneOf(const std::vector<Value>& values) {
    // The list must not be empty, as its last index would then be -1.
    return values[static_cast<std::size_t>(upTo(0, static_cast<int>(values.size()) - 1))];
  }

  // A true sentence about equal parts, more often than not.
  [[nodiscard]] Json anySentence(const std::string& mark) {
    const int parts = upTo(0, 1) == 0 ? 10 : oneOf<int>({1, 2, 3, 4, 6, 8, 10, 12, 100, 250});
    const std::string sign = oneOf<std::string>({"", "=", "<", ">", "+", "-", "x", "of"});
    const int wholes = upTo(0, 4) == 0 ? 4 : 1;
    // The amount may pass the wholes by half of one: with 4 parts and one whole it goes up to 6,
    // which is 6/4.
    const int a = upTo(0, 5) == 0 ? 0 : upTo(1, wholes * parts + parts / 2);
    const int b = upTo(0, 3) == 0 ? a : upTo(0, 5);
    Json sentence = Json::array();
    // Writes an amount of parts as a whole number, a fraction or a mixed number. With 4 parts, 7
    // becomes "7 f 4" or "1 3 f 4", and 8 becomes "2", "8 f 4" or, as a mixed number without
    // parts, "2 0 f 4".
    const auto add = [&](int amount) {
      const bool mixed = amount > parts && upTo(0, 2) == 0;
      if (mixed || (amount % parts == 0 && upTo(0, 1) == 0)) sentence.push_back(std::to_string(amount / parts));
      if (mixed) amount %= parts;
      // The amount is written in full once its wholes stand at the end. Without this return, 8 of
      // 4 parts would become "2 8 f 4".
      if (!mixed && !sentence.empty() && amount % parts == 0 && isNumber(asText(sentence.back()))) return;
      for (const auto& token : {std::to_string(amount), mark, std::to_string(parts)}) sentence.push_back(token);
    };
    const auto sentenceOf = [&](int first, const std::string& operation, int second, int result) {
      // In a product the first number says how many times and has no parts: 3 x 2/4 = 6/4.
      operation == "x" ? sentence.push_back(std::to_string(first)) : add(first);
      sentence.push_back(operation);
      add(second);
      sentence.push_back("=");
      add(result);
    };
    if (sign == "+") sentenceOf(a, sign, b, a + b);
    // The greater amount comes first, so the difference is not negative.
    if (sign == "-") sentenceOf(std::max(a, b), sign, std::min(a, b), std::abs(a - b));
    if (sign == "x") sentenceOf(b, sign, a, a * b);
    if (sign == "of") {
      // The second factor is a multiple of the parts, so the result is whole: for a = 3, b = 2 and
      // 4 parts, 3/4 x 8 = 6.
      sentence = {std::to_string(a),         mark, std::to_string(parts), "x",
                  std::to_string(b * parts), "=",  std::to_string(a * b)};
    }
    if (sign == "=" || sign == "<" || sign == ">" || sign.empty()) {
      add(a);
      // The sign drawn only asks for a comparison; the one written follows from the amounts, so
      // that the sentence is true.
      if (!sign.empty()) sentence.push_back(a < b ? "<" : a > b ? ">" : "=");
      if (!sign.empty()) add(b);
    }
    // One sentence in five has a token replaced, which may make it untrue or unreadable.
    if (upTo(0, 4) == 0) {
      sentence[static_cast<std::size_t>(upTo(0, static_cast<int>(sentence.size()) - 1))] =
          oneOf<std::string>({"0", "1", "10", "45", "4.5", "100", "", "x", "=", "f"});
    }
    return sentence;
  }

  // Blanks everywhere, nowhere, behind the end, or at the last amount.
  [[nodiscard]] Json anyBlanks(int count) {
    const int kind = upTo(0, 6);
    if (kind == 0) return Json::array();
    if (kind == 1) return Json::array({-1});
    if (kind == 2) return Json::array({upTo(0, count + 2)});
    // In a sentence that ends in a fraction these are its numerator and denominator: of 7 tokens,
    // places 4 and 6. In a shorter one they can be negative.
    if (kind > 3) return Json::array({count - 3, count - 1});
    Json all = Json::array();
    for (int place = 0; place < count; ++place) all.push_back(place);
    return all;
  }

  [[nodiscard]] Json anyTask() {
    const bool decimals = upTo(0, 1) == 1;
    // One time in ten the mark does not fit the kind of bar.
    const Json sentence = anySentence(decimals == (upTo(0, 9) > 0) ? "d" : "f");
    const int count = static_cast<int>(sentence.size());
    Json rows = Json::array();
    if (upTo(0, 9) > 0) rows.push_back({{decimals ? "decimalBar" : "fractionBar", anyBlanks(count)}});
    if (upTo(0, 2) > 0) rows.push_back({{"numbers", anyBlanks(count)}});
    // Now and then the first row comes twice.
    if (!rows.empty() && upTo(0, 15) == 0) rows.push_back(rows.front());
    Json data{{"representation", decimals ? "decimalBars" : "fractionBars"},
              {"taskType", std::to_string(upTo(0, 13))},
              {"taskArray", Json::array({sentence})},
              {"displayArray", rows}};
    if (upTo(0, 3) > 0) data["sliderType"] = "numbers";
    if (upTo(0, 3) > 0) data["barType"] = std::to_string(upTo(0, 1));
    if (upTo(0, 3) == 0) data["audReqArray"] = Json::array({upTo(0, 8)});
    return data;
  }

  // An answer as it stands on the stage. Both lists are matched by position with all<PartsBar>()
  // and blanks(), so the bars that are given are listed too, and build() skips them.
  struct Built {
    std::vector<Parts> bars;
    std::vector<std::string> numbers;
  };
  [[nodiscard]] Built built() const {
    Built answer;
    for (const auto& bar : all<PartsBar>()) answer.bars.push_back({bar->numerator(), bar->denominator()});
    for (const auto& blank : blanks()) answer.numbers.push_back(blank->written());
    return answer;
  }
  void build(const Built& answer) {
    const auto bars = all<PartsBar>();
    // The lists may differ in length, as an answer need not come from the same task; what has no
    // partner is left alone.
    for (std::size_t i = 0; i < std::min(bars.size(), answer.bars.size()); ++i) {
      if (!bars[i]->isFill()) continue;
      const auto [painted, parts] = answer.bars[i];
      bars[i]->setParts({painted, parts});
      // The event that tells of a pupil's change is sent by hand after the bar is set.
      bus.dispatchEvent(TaskEvent::HIT_TEST, {.numerator = painted, .denominator = parts});
    }
    const auto open = blanks();
    for (std::size_t i = 0; i < std::min(open.size(), answer.numbers.size()); ++i) {
      open[i]->replaceFill(make<SliderItemController>(answer.numbers[i], false, drags, "numbers"));
    }
  }
  // Whatever comes to hand.
  void guess() {
    Built answer;
    // A bar that is given gets a pair as well, to keep the positions; it may have more painted
    // than it has parts.
    for (const auto& bar : all<PartsBar>()) answer.bars.push_back({upTo(0, 5), upTo(2, bar->isFill() ? 10 : 2)});
    for (std::size_t i = 0; i < blanks().size(); ++i) answer.numbers.push_back(std::to_string(upTo(0, 12)));
    build(answer);
    task->checkButtonAction();
    finish();
  }

  std::mt19937 random{8};
};

// A sum, a difference and a product in all parts, with each cut and about as much paint as is right.
TEST_F(OddPartsTest, TheVerdictOnWhatIsBuiltAgreesWithArithmetic) {
  const auto text = [](int number) { return std::to_string(number); };
  for (int parts = 2; parts <= 10; ++parts) {
    for (const std::string sign : {"+", "-", "x"}) {
      const int a = upTo(1, parts);
      // The sum stays within one whole and the difference does not fall below 0. The product is 3
      // times b parts and can reach three wholes.
      const int b = sign == "+" ? upTo(0, parts - a) : upTo(1, a);
      const int answer = sign == "+" ? a + b : sign == "-" ? a - b : 3 * b;
      Json sentence = sign == "x" ? Json::array({"3"}) : Json::array({text(a), "f", text(parts)});
      for (const auto& token : {sign, text(b), std::string("f"), text(parts), std::string("="), text(answer),
                                std::string("f"), text(parts)}) {
        sentence.push_back(token);
      }
      // The last three tokens are the answer, so its numerator is at this place and its
      // denominator two further on.
      const int at = static_cast<int>(sentence.size()) - 3;
      const Json data{{"representation", "fractionBars"},
                      {"taskType", sign == "+"   ? "5"
                                   : sign == "-" ? "8"
                                                 : "10"},
                      {"sliderType", "none"},
                      {"barType", "1"},
                      {"taskArray", Json::array({sentence})},
                      {"displayArray", {{{"fractionBar", {at, at + 2}}}}}};
      for (int cut = 2; cut <= 10; ++cut) {
        // Rounded down, so a right count of parts, if this cut has one, is near itself. For 3/4
        // cut in 8 it is 6, and 5, 6 and 7 are tried. Cut in 5 it is 3, and none of 2, 3 and 4 is
        // right.
        const int near = answer * cut / parts;
        for (int painted = std::max(near - 1, 0); painted <= near + 1; ++painted) {
          start(data, 1);
          all<PartsBar>().back()->setParts({painted, cut});
          // Multiplied crosswise, the fractions are compared without rounding: 6/8 equals 3/4 as 6
          // * 4 = 3 * 8.
          EXPECT_EQ(isSolved(), painted * parts == answer * cut)
              << sentence.dump() << " with " << painted << "/" << cut;
        }
      }
    }
  }
}

// Each part of an equal fraction, and one more, in all cuts and denominators.
TEST_F(OddPartsTest, EveryEqualAnswerToAServedTaskIsRight) {
  int asked = 0;
  for (const auto& [id, data] : tasks.items()) {
    const Json& sentence = data["taskArray"].front();
    const int type = toInt(asText(data["taskType"]));
    // Only sentences that end in numerator, "f" and a single denominator can be compared below.
    const bool fraction = sentence.size() > 3 && sentence[sentence.size() - 2] == "f" && !sentence.back().is_array();
    if (asText(data["representation"]) != "fractionBars" || type < 3 || !fraction) continue;
    const int parts = toInt(asText(sentence.back()));
    const int answer = toInt(asText(sentence[sentence.size() - 3]));
    for (int cut = 2; cut <= 10; ++cut) {
      for (const int painted : {answer * cut / parts, answer * cut / parts + 1}) {
        start(data, 1);
        const auto bars = all<PartsBar>();
        const bool paints = !bars.empty() && bars.back()->isFill();
        // Without a bar to paint, the answer needs exactly two blanks, for numerator and
        // denominator.
        if (!paints && blanks().size() != 2) continue;
        build({std::vector(paints ? bars.size() : 0, Parts{painted, cut}),
               {std::to_string(painted), std::to_string(cut)}});
        EXPECT_EQ(isSolved(), painted * parts == answer * cut) << id << " with " << painted << "/" << cut;
        ++asked;
      }
    }
  }
  // Tasks that do not fit are skipped silently, so this makes sure that enough were asked.
  EXPECT_GT(asked, 300);
}

// Whatever a school may write is played or refused: there is something to do, hints lead to its end, and what they have
// built is right at once.
TEST_F(OddPartsTest, NoDefinitionStrandsThePupil) {
  longestCheck = 900;  // hundreds of parts take their time
  for (int i = 0; i < 300 && !HasFailure(); ++i) {
    const Json data = anyTask();
    SCOPED_TRACE(data.dump());
    const auto definition = TaskDefinition::read(data);
    // A refused definition is a valid outcome and ends the round here.
    if (!definition || !makeTask(*definition)) continue;

    start(data);
    const auto bars = all<PartsBar>();
    const bool hasBar = std::any_of(bars.begin(), bars.end(), [](const auto& bar) { return bar->isFill(); });
    EXPECT_TRUE(hasBar || !task->allFills()) << "nothing is asked for";
    // Half of the tasks get a guess first, so hints must also lead on from a wrong answer.
    if (upTo(0, 1) == 0) guess();
    for (int hint = 0; hint < 30 && done == 0; ++hint) {
      task->hintButtonAction();
      finish();
    }
    EXPECT_EQ(done, 1) << "by hints";

    // The answer must be read before the next start, which sets up the task anew.
    const auto answer = built();
    start(data);
    build(answer);
    task->checkButtonAction();
    finish();
    EXPECT_EQ(done, 1) << "at once";
    EXPECT_EQ(TaskModel::score, 2);
  }
}

}  // namespace
}  // namespace om
