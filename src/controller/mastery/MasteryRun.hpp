#pragma once

#include <cstddef>
#include <vector>

#include "model/MasteryModel.hpp"

namespace om {

// Which question of a mastery round comes next, and when a level or the round is mastered.
//
// A champion masters a level with one right answer. The first miss is forgiven, with another question of the same
// level; after the second one, each open level is practised until more than three quarters of its questions are right.
// Who comes back with more than one miss in a level practises from the start.
class MasteryRun {
 public:
  // The levels are the caller's: they keep the pupil's answers.
  explicit MasteryRun(std::vector<MasteryLevel>& levels);

  // False when a champion has passed the last level, which masters the round.
  bool choose();
  [[nodiscard]] const MasteryQuestion& question() const { return level().tasks[_question]; }
  [[nodiscard]] int box() const { return firstBox() + static_cast<int>(_question); }  // its place among all questions
  [[nodiscard]] int firstBox() const;                                                 // of its level

  void masterLevel() { _levels[_level].status = 1; }
  void answered(bool right);

  [[nodiscard]] bool champion() const { return _champion; }
  [[nodiscard]] bool mastered() const { return _mastered; }
  [[nodiscard]] double progress() const;  // from 0 to 1
  // What the server is told: also who has three quarters of each level right has passed.
  [[nodiscard]] bool passed() const;

 private:
  [[nodiscard]] const MasteryLevel& level() const { return _levels[_level]; }
  [[nodiscard]] std::vector<std::size_t> others(int status) const;  // questions of the level, but for the present one
  void practise();                                                  // the first open level

  std::vector<MasteryLevel>& _levels;
  std::size_t _level = 0;
  std::size_t _question = NONE;
  bool _champion = true;
  bool _again = true;  // the champion's next question is of the present level
  bool _missed = false;
  bool _mastered = false;

  static constexpr std::size_t NONE = -1;
};

}  // namespace om
