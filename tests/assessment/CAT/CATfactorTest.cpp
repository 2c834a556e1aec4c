/*
 * Checks CATfactor against a second calculation, against simulated pupils whose ability is known,
 * and against fixed values. The second calculation turns an item into chances, sums these into an
 * expected score and variance, and steps from there to an ability. Simulated pupils draw their
 * answers from the same chances, and observe passes every answer on to CATfactor in text form.
 */
#include "assessment/CAT/CATfactor.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "platform/Numbers.hpp"

namespace om::assessment {
namespace {

// The same estimate by another way: each category's odds over the one below it, multiplied up, in longer numbers.
struct Answered {
  double location = 0;
  std::vector<double> steps;  // one a category above 0
  int category = 0;
};

struct Moments {
  long double mean = 0;
  long double variance = 0;
};

// The odds start at 1 for category 0 and are divided by their sum at the end. With the ability at
// the location and a single step of 0 they are 1 and 1, so both chances are 0.5.
std::vector<long double> chances(const Answered& item, long double ability) {
  std::vector<long double> odds = {1};
  long double all = 1;
  for (const double step : item.steps) {
    odds.push_back(odds.back() * std::exp(ability - item.location - step));
    all += odds.back();
  }
  for (auto& each : odds) each /= all;
  return odds;
}

// The variance is taken around each item's own mean and then added up, which holds for answers
// independent of each other. Chances of 0.5 and 0.5 add 0.5 to the mean and 0.25 to the variance.
Moments moments(const std::vector<Answered>& answers, long double ability) {
  Moments sum;
  for (const auto& item : answers) {
    const auto parts = chances(item, ability);
    long double mean = 0;
    for (std::size_t k = 0; k < parts.size(); ++k) mean += k * parts[k];
    for (std::size_t k = 0; k < parts.size(); ++k) sum.variance += (k - mean) * (k - mean) * parts[k];
    sum.mean += mean;
  }
  return sum;
}

struct Reference {
  long double ability = 0;
  // Stays -1 as long as there are fewer than four answers.
  long double error = -1;
  bool isSettled = true;
};

// Keeps the score 0.3 away from nothing and from the highest, because all wrong or all right would
// put the ability at infinity. Two right answers of one point each count as 1.7.
long double reached(const std::vector<Answered>& answers) {
  int sum = 0;
  int highest = 0;
  for (const auto& item : answers) {
    sum += item.category;
    highest += static_cast<int>(item.steps.size());
  }
  return std::min<long double>(std::max<long double>(sum, 0.3L), highest - 0.3L);
}

Reference reference(const std::vector<Answered>& answers) {
  long double highest = 0;
  long double locations = 0;
  for (const auto& item : answers) {
    highest += item.steps.size();
    locations += item.location;
  }
  const long double score = reached(answers);
  // The log odds of the score plus the mean location. One right answer at -0.5 gives log(0.7 /
  // 0.3) - 0.5 = 0.3473, the first estimate in GoesTheKnownWay.
  long double next = std::log(score) - std::log(highest - score) + locations / answers.size();
  if (answers.size() < 4) return {next};
  long double here = next;
  for (int round = 1;; ++round) {
    const auto now = moments(answers, here);
    // A Newton step: the points still lacking, divided by how fast the expected score rises with
    // ability, which in this model equals the variance.
    next = here + (score - now.mean) / now.variance;
    const bool isSettled = std::fabs(next - here) <= 0.01L;
    // The error comes from the variance at the point before the last step, and the last step
    // itself is returned without the limit of 1.5.
    if (isSettled || round == 15) return {next, 1 / std::sqrt(now.variance), isSettled};
    here += std::fabs(next - here) < 1.5L ? next - here : next > here ? 1.5L : -1.5L;
  }
}

// Where exactly the expected score is the one reached.
long double likeliest(const std::vector<Answered>& answers) {
  long double low = -40;
  long double high = 40;
  // Halves the range a hundred times. This works because the expected score rises with ability, so
  // a middle that expects too little becomes the lower end.
  for (int i = 0; i < 100; ++i) {
    const long double middle = (low + high) / 2;
    (moments(answers, middle).mean < reached(answers) ? low : high) = middle;
  }
  return low;
}

// Answers at random but repeatably: the same seed and ability give the same answers to the same
// items.
class Pupil {
 public:
  Pupil(unsigned seed, double ability) : _random(seed), _ability(ability) {}

  // Some items give partial credit.
  Answered answer(double location, bool partial) {
    Answered item{.location = location, .steps = {0}};
    if (partial) item.steps = {-0.4, 0.1, 0.3};
    double chance = std::uniform_real_distribution<>()(_random);
    const auto parts = chances(item, _ability);
    // Takes the drawn number down by one category's chance after another. With chances of 0.1,
    // 0.2, 0.3 and 0.4, a draw of 0.25 leaves 0.15 after category 0, which is not above 0.2, so
    // the answer is category 1. The second condition stops at the highest category when rounding
    // leaves a remainder.
    while (chance > parts[static_cast<std::size_t>(item.category)] &&
           item.category < static_cast<int>(item.steps.size()))
      chance -= static_cast<double>(parts[static_cast<std::size_t>(item.category++)]);
    return item;
  }

 private:
  std::mt19937 _random;
  double _ability;
};

// The steps in the text begin with a 0.0 for category 0, which Answered::steps leaves out.
void observe(CATfactor& factor, const Answered& item) {
  const bool partial = item.steps.size() > 1;
  static const char* const SCORES[] = {"0", "0.33", "0.66", "1"};
  factor.addObservation(
      CATitem("1", numberText(item.location), partial ? "0123" : "01", partial ? "[0.0,-0.4,0.1,0.3]" : "[0.0,0.0]"),
      partial              ? SCORES[item.category]
      : item.category == 1 ? "1"
                           : "0");
}

TEST(CATfactor, AgreesWithAnIndependentCalculation) {
  std::mt19937 random(5);
  std::normal_distribution<> spread(0, 1.5);
  int settled = 0;
  for (unsigned number = 0; number < 3000; ++number) {
    Pupil pupil(number, spread(random));
    CATfactor factor;
    std::vector<Answered> answers;
    for (int i = 0; i < 22; ++i) {
      // Pupils with an odd number get partial credit on two items of three, so that both kinds
      // meet in one estimate.
      answers.push_back(pupil.answer(roundHalfUp(spread(random) * 100) / 100, number % 2 == 1 && i % 3 > 0));
      observe(factor, answers.back());
      const auto expected = reference(answers);
      ASSERT_NEAR(factor.currLocation(), static_cast<double>(expected.ability), 1e-6) << number << ", item " << i;
      ASSERT_NEAR(factor.currentStandardError(), static_cast<double>(expected.error), 1e-6) << number << ", item " << i;
    }
    // Runs cut off at the fifteenth round still have to match the reference above, but they need
    // not lie at the exact solution.
    if (!reference(answers).isSettled) continue;
    ++settled;
    EXPECT_NEAR(factor.currLocation(), static_cast<double>(likeliest(answers)), 1e-3) << number;
  }
  EXPECT_GT(settled, 2900);
}

TEST(CATfactor, FindsThePupilWithinTheStatedError) {
  for (const bool partial : {false, true}) {
    int found = 0;
    double squares = 0;
    int items = 0;
    constexpr int PUPILS = 5000;
    for (unsigned number = 0; number < PUPILS; ++number) {
      const double ability = -3 + number * 6.0 / PUPILS;
      Pupil pupil(number, ability);
      CATfactor factor;
      double next = 0;
      while (!factor.CATisdone()) {
        observe(factor, pupil.answer(next, partial));
        // The next item is set at the present estimate, to a tenth, as an adaptive test would
        // choose it; the first stands at 0.
        next = roundHalfUp(factor.currLocation() * 10) / 10;
      }
      const double off = std::abs(factor.currLocation() - ability);
      found += off <= 2 * factor.currentStandardError();
      squares += off * off;
      items += factor.numIterations();
    }
    EXPECT_GE(found, PUPILS * 94 / 100);
    EXPECT_LE(std::sqrt(squares / PUPILS), 0.52);
    if (partial) {
      // The division is one of integers, so an average of 12.9 items still passes as 12.
      EXPECT_LE(items / PUPILS, 12);
    } else {
      EXPECT_EQ(items / PUPILS, 22);
    }
  }
}

TEST(CATfactor, GoesTheKnownWay) {
  const struct {
    const char* location;
    const char* score;
    double estimate;
    double error;
  } steps[] = {{"-0.5", "1.0", 0.3473, -1},
               {"0.0", "1.0", 1.4846, -1},
               {"0.5", "0.0", 0.6931, -1},
               {"1.0", "1.0", 1.4256, 1.1868},
               {"0.2", "0.0", 0.6694, 0.9395}};
  CATfactor factor;
  // The estimate before the first answer.
  EXPECT_EQ(factor.currLocation(), -20);
  for (const auto& step : steps) {
    factor.addObservation(CATitem("1", step.location, "01", "[0.0,0.0]"), step.score);
    EXPECT_NEAR(factor.currLocation(), step.estimate, 5e-5);
    EXPECT_NEAR(factor.currentStandardError(), step.error, 5e-5);
    EXPECT_FALSE(factor.CATisdone());
  }
  factor.setTestIterationLimit(6);
  factor.addObservation(CATitem("1", "0.2", "01", ""), "0.0");
  EXPECT_TRUE(factor.CATisdone());
}

// By the reference above, the start is log(3 / 1), about 1.10, and the first full step would be
// about 8. Two rounds are held to 1.5 each, which leads to 4.10, and small steps then settle near
// 4.00.
TEST(CATfactor, NeverMovesFarAtOnce) {
  CATfactor factor;
  for (const char* const location : {"-4", "-4", "4"}) factor.addObservation(CATitem("1", location, "01", ""), "1");
  factor.addObservation(CATitem("1", "4", "01", ""), "0");
  EXPECT_NEAR(factor.currLocation(), 4.0013, 5e-5);
  EXPECT_NEAR(factor.currentStandardError(), 1.4133, 5e-5);
}

TEST(CATfactor, AnItemWithoutSenseDoesNotSpoilTheEstimate) {
  CATfactor factor;
  factor.addObservation(CATitem("1", "1", "01", ""), "1");
  const double before = factor.currLocation();
  // No number, a number far off the scale and one too large for a double: none of these counts as
  // an answer, so the number of iterations stays at 1.
  for (const char* const location : {"", "x", "-800", "1e999"})
    factor.addObservation(CATitem("2", location, "01", ""), "1");
  EXPECT_EQ(factor.currLocation(), before);
  EXPECT_EQ(factor.numIterations(), 1);

  CATfactor worthless;
  // Five answers would be enough for an error, but these say nothing about the ability, so the
  // estimate has to stay finite and the error -1.
  for (int i = 0; i < 5; ++i) worthless.addObservation(CATitem("3", "0", "00", ""), "1");
  EXPECT_TRUE(std::isfinite(worthless.currLocation()));
  EXPECT_EQ(worthless.currentStandardError(), -1);
}

}  // namespace
}  // namespace om::assessment
