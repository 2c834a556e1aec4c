/*
 * Works out which bars a row needs and what the pupil does with each, then judges a bar as it
 * stands now. planBars reads the terms once and leaves plans whose answers are never empty. The
 * checks only read a plan: answerFor picks the answer to compare with, and allowsCut says which
 * unlisted cuts count.
 */
#include "controller/task/types/fractions/BarPlan.hpp"

#include <algorithm>

#include "utils/GeneralUtil.hpp"

namespace om::fractions {

namespace {

// A fraction above one whole is shown by several bars, each with its share.
void addShares(std::vector<BarPlan>& plans, const BarPlan& whole) {
  const auto shares = barsOf(whole.answers.front());
  for (const Parts& share : shares) {
    BarPlan plan = whole;
    plan.answers = {share};
    // Only the last share may grow, as the ones before it are followed by another bar.
    plan.grows = whole.grows && &share == &shares.back();
    plan.isShare = shares.size() > 1;
    plans.push_back(plan);
    // Circles are counted on from bar to bar: with quarters the second bar begins at 1 + 4 * 1 =
    // 5.
    plans.back().firstCircle = 1 + share.denominator * static_cast<int>(&share - shares.data());
  }
}

}  // namespace

bool BarPlan::isComplete(const Parts& now) const {
  const bool mayBeEmpty =
      std::any_of(answers.begin(), answers.end(), [](const Parts& each) { return each.numerator == 0; });
  // An unpainted bar counts as unfinished, unless one of the answers is zero.
  return (!cuts || !cutFirst || now.denominator > 1) && (!paints || now.numerator > 0 || mayBeEmpty);
}

bool BarPlan::allowsCut(int parts) const {
  const bool ofTen = parts == 10 || parts == 100 || parts == 1000;
  return parts == answers.front().denominator ||
         ((parts > 1 || !cutFirst) && (otherCuts == OtherCuts::All || (otherCuts == OtherCuts::OfTen && ofTen)));
}

bool BarPlan::isCutRight(const Parts& now) const { return answerFor(now).denominator == now.denominator; }

bool BarPlan::isRight(const Parts& now) const {
  return std::any_of(answers.begin(), answers.end(), [&](const Parts& each) {
    // In a listed cut the painted number must match, or nothing more if the pupil only cuts.
    // Another cut is right only for a painted bar of the same amount, as 6/8 for 3/4.
    if (each.denominator == now.denominator) return !paints || each.numerator == now.numerator;
    return paints && allowsCut(now.denominator) && each.in(now.denominator) == now;
  });
}

bool BarPlan::isLaterAnswer(const Parts& now) const {
  return now.denominator != answers.front().denominator &&
         std::any_of(answers.begin(), answers.end(),
                     [&](const Parts& each) { return each.denominator == now.denominator; });
}

Parts BarPlan::answerFor(const Parts& now) const {
  const auto found = std::find_if(answers.begin(), answers.end(),
                                  [&](const Parts& each) { return each.denominator == now.denominator; });
  if (found != answers.end()) return *found;
  if (now.denominator == 1) return answers.front();  // the pupil has yet to choose a cut
  for (const Parts& each : answers) {
    const auto same = allowsCut(now.denominator) ? each.in(now.denominator) : std::nullopt;
    if (same) return *same;
  }
  return answers.front();
}

std::vector<BarPlan> planBars(const Terms& terms, int taskType, const std::vector<int>& fills) {
  // 3/4 = 1/4 + 2/4: the parts of a sum stay within one whole.
  const std::size_t equals = find(terms, "=");
  const std::size_t plus = find(terms, "+");
  // A sum after the equals sign, or without one, keeps its bars within one whole; 1/4 + 2/4 = 3/4
  // lets them grow.
  const bool grows = plus == terms.size() || (equals != terms.size() && equals > plus);
  std::vector<BarPlan> plans;
  for (std::size_t i = 0; i < terms.size(); ++i) {
    const Term& term = terms[i];
    if (term.kind == Term::Kind::Sign) continue;
    BarPlan plan{.term = i, .answers = term.answers(), .grows = grows};
    if (taskType == type::CUT) {
      plan.cuts = true;
      plan.grows = false;
    } else if (taskType != type::NAME && term.isAmount()) {
      const bool comesCut = taskType == type::BUILD && term.kind == Term::Kind::Decimal;
      // A fraction's numerator is named by its own position and its denominator by the one two
      // further on.
      plan.cuts = !comesCut && GeneralUtil::contains(fills, term.position + 2);
      plan.paints = taskType == type::BUILD || plan.cuts || GeneralUtil::contains(fills, term.position);
    }
    if (taskType == type::BUILD && followsWhole(terms, i)) {
      const Parts part = plan.answers.front();
      const int wholes = terms[i - 1].answers().front().numerator;
      // The whole number before has already pushed its plan, which is taken back, since this bar
      // shows both: 2 and 3/4 become (2 * 4 + 3)/4 = 11/4.
      plans.pop_back();
      plan.answers = {{wholes * part.denominator + part.numerator, part.denominator}};
      plan.mixed = true;
    }
    const bool growsInOne = taskType == type::BUILD && term.kind == Term::Kind::Fraction;
    // Shares are made from the first answer alone, so a bar that the pupil makes and that has
    // several answers stays in one piece to keep them all.
    if (term.isImproper() && !growsInOne && (!plan.isMade() || plan.answers.size() == 1)) {
      addShares(plans, plan);
    } else {
      plans.push_back(plan);
    }
  }
  return plans;
}

}  // namespace om::fractions
