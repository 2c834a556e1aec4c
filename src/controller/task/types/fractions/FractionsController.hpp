#pragma once

#include <string>
#include <vector>

#include "controller/task/types/fractions/FractionsBarController.hpp"
#include "controller/task/types/fractions/PartsTask.hpp"

namespace om {

// A task with fraction bars: the pupil cuts a bar (type 1), builds a fraction (2) or names it (3), compares (4, 7),
// adds (5, 6) or subtracts (8, 9). Fractions above one whole and mixed numbers have several bars.
class FractionsController : public PartsTask {
 public:
  using PartsTask::PartsTask;

 protected:
  [[nodiscard]] Look look() const override;
  [[nodiscard]] Ref<PartsBar> makeBar(const fractions::BarPlan& plan, const PartsBarOptions& options) const override;
  double showParts() override;
  [[nodiscard]] bool showsWhereSumIsWrong() const override { return _taskType >= fractions::type::SUBTRACT; }
  Sequence checkAmount() override;
  [[nodiscard]] std::vector<Ref<Sprite>> shownFor(std::size_t term) const override;
  double speakAmount() override;
  [[nodiscard]] bool hasOwnHint() const override;
  double giveTaskTypeHint() override;
  double giveOwnHint() override;
  double resetFillinsWithErrors() override;

 private:
  [[nodiscard]] bool isMixed() const { return fractions::hasMixedNumber(_terms); }
  Sequence tellMixedNumber();
  double speakEqualParts();
  double speakWrongTile();
};

}  // namespace om
