#pragma once

#include <string>
#include <vector>

#include "controller/task/types/fractions/DecimalsBarController.hpp"
#include "controller/task/types/fractions/PartsTask.hpp"

namespace om {

// A task with decimal bars: the pupil cuts a bar (type 1), paints a decimal (2) or names it (3), compares (4, 7), adds
// (5, 6) or subtracts (8, 9). In the last two types long bars stand one below the other, as decimals (10) or beside
// fractions (11).
class DecimalsController final : public PartsTask {
 public:
  using PartsTask::PartsTask;

  [[nodiscard]] std::string flaw() const override;

 protected:
  void onHitTest(const HitTest& drop) override;
  [[nodiscard]] Look look() const override;
  [[nodiscard]] std::vector<std::string> forms() const override;
  [[nodiscard]] Ref<PartsBar> makeBar(const fractions::BarPlan& plan, const PartsBarOptions& options) const override;
  [[nodiscard]] Ref<TypeItemController> makeTile(const Term& term, const std::vector<int>& fills) const override;
  [[nodiscard]] NumberSpeech::Style style() const override;
  double showParts() override;
  [[nodiscard]] bool showsWhereSumIsWrong() const override { return _taskType != fractions::type::COMPARE; }
  double tellWrongSentence() override;
  [[nodiscard]] bool hasOwnHint() const override {
    return _taskType >= fractions::type::OTHERS || PartsTask::hasOwnHint();
  }
  double giveOwnHint() override;
};

}  // namespace om
