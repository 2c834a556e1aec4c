#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/numberBars/BarRows.hpp"
#include "controller/task/types/numberBars/checking/CheckingController.hpp"

namespace om {

// What all tasks with number bars share: rows of bars and numbers whose slots take the pupil's values, the verdict, and
// the check that works the bars out. A family says what its rows show, how it checks, and which hints it has.
//
// One row may be hidden until a hint or the check reveals it. When it is the upper one and the pupil sets numbers, the
// display stands higher until then.
class BarTaskController : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] std::string flaw() const override;
  [[nodiscard]] bool allFills() override;

 protected:
  // --- For the families. ---

  [[nodiscard]] virtual BarRows makeRows() = 0;                    // in _holder
  virtual void onAnimationComplete() = 0;                          // of _checking
  [[nodiscard]] virtual bool asksIn(const DisplayRow& row) const;  // for something that the pupil puts there
  // The pupil's values have changed: whatever else shows them follows.
  virtual void followValues() {}
  [[nodiscard]] virtual bool takes(std::size_t /*slot*/, const BarController& /*value*/) { return true; }
  virtual void put(const Ref<BarController>& value, std::size_t slot);
  // Whether 3 and 7 in the slots are the same solution as 7 and 3.
  [[nodiscard]] virtual BarAnswers::Order order() const { return BarAnswers::Order::Any; }
  [[nodiscard]] virtual std::vector<std::size_t> wrongSlots() const;  // which a check empties
  virtual void dropMissed(const Ref<BarController>& value);
  [[nodiscard]] virtual double roomForLabels() const { return 0; }  // under the rows

  // --- Values. ---

  [[nodiscard]] Ref<BarController> makeValue(const std::string& kind, const std::string& value) const;
  void showValues();     // in their slots, and where else they are seen
  void valuesChanged();  // by the pupil
  void takeAllOut();

  // --- The hidden row. ---

  void showHidden();
  double lowerDisplay(double seconds);  // how long it takes: nothing when it is down already
  [[nodiscard]] bool raised() const { return _raised; }

  // --- The hooks of a task. ---

  void onAddedToStage() override;
  void onRemovedFromStage() override;
  void init() override;  // for every subtask
  void onHitTest(const HitTest& drop) override;
  void removeSymbol(const Ref<Sprite>& symbol) override;
  [[nodiscard]] bool isCorrect() override;
  bool checkAudReq() override;
  [[nodiscard]] bool isAlreadyUsed() override;
  void alreadyUsed() override;
  [[nodiscard]] bool hasOtherSolution() override;
  double resetFillinsWithErrors() override;
  double populateNextEmptyFillin() override;
  void setUpNextSolution() override;

  BarRows _rows;
  Ref<Sprite> _overlay;  // the check is shown in it
  std::unique_ptr<CheckingController> _checking;
  bool _hidden = false;  // a row is there and has not been revealed
  bool _solved = false;  // or about to be by a hint: drops leave the check button alone

 private:
  void layoutTask();
  [[nodiscard]] double roomForProblem() const;
  void onPickedUp(const Ref<BarController>& item) { _rows.pickedUp(*item); }
  [[nodiscard]] Ref<BarController> adopt(SliderItemController& value);
  void flyIn(const std::string& part, std::size_t slot);

  bool _raised = false;  // the display stands higher, since the row above is hidden
};

}  // namespace om
