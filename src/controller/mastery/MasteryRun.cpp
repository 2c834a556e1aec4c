/*
 * Picks the next question of a round and keeps the score, in one of two ways. A champion climbs
 * with one right answer for each level; after a second miss the run changes to practice, which
 * stays at the first open level until enough of it is right. choose() sets _level and _question,
 * and answered() marks that same question, so the two have to alternate.
 */
#include "controller/mastery/MasteryRun.hpp"

#include <algorithm>
#include <utility>

#include "utils/MathUtil.hpp"

namespace om {
namespace {

constexpr int RIGHT = 1;
constexpr int WRONG = 2;
constexpr double ENOUGH = 0.75;          // of a level's questions
constexpr double NEW_QUESTIONS = 0.651;  // the share of them while practising; the others were missed before

double countOf(const MasteryLevel& level, int status) {
  return static_cast<double>(std::count_if(level.tasks.begin(), level.tasks.end(),
                                           [&](const MasteryQuestion& each) { return each.status == status; }));
}

bool isMastered(const MasteryLevel& level) {
  // More than three quarters is needed: with 4 questions, 3 right are not enough, as 3 > 3 is
  // false.
  return countOf(level, RIGHT) > ENOUGH * static_cast<double>(level.tasks.size());
}

std::size_t anyOf(const std::vector<std::size_t>& questions) {
  // Cutting off the fraction gives the index: 0.6 of 4 questions is 2.4, so index 2. An empty list
  // gives question 0.
  const double place = MathUtil::random() * static_cast<double>(questions.size());
  return questions.empty() ? 0 : questions[static_cast<std::size_t>(place)];
}

}  // namespace

MasteryRun::MasteryRun(std::vector<MasteryLevel>& levels) : _levels(levels) {
  for (auto& each : _levels) {
    if (isMastered(each)) each.status = 1;
    // Two wrong answers within one level rule out the champion's way from the start; one in each
    // of two levels doesn't.
    if (countOf(each, WRONG) > 1) _champion = false;
  }
  _mastered = progress() == 1;
  if (!_champion) practise();
}

void MasteryRun::practise() {
  const auto open =
      std::find_if(_levels.begin(), _levels.end(), [](const MasteryLevel& each) { return each.status == 0; });
  if (open == _levels.end()) {
    _mastered = true;
  } else {
    _level = static_cast<std::size_t>(open - _levels.begin());
  }
}

std::vector<std::size_t> MasteryRun::others(int status) const {
  std::vector<std::size_t> found;
  for (std::size_t i = 0; i < level().tasks.size(); ++i) {
    // The question asked last is left out, so it doesn't come twice running while there is another
    // to choose.
    if (i != _question && level().tasks[i].status == status) found.push_back(i);
  }
  return found;
}

bool MasteryRun::choose() {
  if (_champion) {
    // The last level was answered rightly, so nothing is left to ask. After a miss _again holds
    // the level, and another of its questions is taken.
    if (!_again && _level + 1 == _levels.size()) {
      _mastered = true;
      return false;
    }
    if (!_again) ++_level;
    _again = false;
    _question = anyOf(others(0));
    return true;
  }
  const auto open = others(0);
  const auto missed = others(WRONG);
  // With both kinds at hand, a random 0.5 takes a new question and 0.7 a missed one. If one kind
  // has run out, the other is used.
  const bool takeNew = missed.empty() || (!open.empty() && MathUtil::random() < NEW_QUESTIONS);
  _question = anyOf(takeNew ? open : missed);
  return true;
}

int MasteryRun::firstBox() const {
  std::size_t before = 0;
  // Boxes are numbered on through the levels: with levels of 5 questions, the third begins at box
  // 10.
  for (std::size_t i = 0; i < _level; ++i) before += _levels[i].tasks.size();
  return static_cast<int>(before);
}

void MasteryRun::answered(bool right) {
  _levels[_level].tasks[_question].status = right ? RIGHT : WRONG;
  if (!_champion) {
    if (isMastered(level())) masterLevel();
    return practise();
  }
  if (right) return masterLevel();
  // The first miss finds _missed false and leaves the champion in place; the next finds it true
  // and starts practice.
  _champion = !std::exchange(_missed, true);
  _again = true;
  if (!_champion) practise();
}

double MasteryRun::progress() const {
  const auto mastered =
      std::count_if(_levels.begin(), _levels.end(), [](const MasteryLevel& each) { return each.status == 1; });
  return static_cast<double>(mastered) / static_cast<double>(_levels.size());
}

bool MasteryRun::passed() const {
  // A champion who hasn't finished doesn't pass, however many answers were right. In practice
  // exactly three quarters of each level will do, so 3 of 4 pass here though they don't master the
  // level.
  if (_mastered || _champion) return _mastered;
  return std::all_of(_levels.begin(), _levels.end(), [](const MasteryLevel& each) {
    return countOf(each, RIGHT) >= ENOUGH * static_cast<double>(each.tasks.size());
  });
}

}  // namespace om
