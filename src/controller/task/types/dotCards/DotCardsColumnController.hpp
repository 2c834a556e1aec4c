#pragma once

#include <string>
#include <vector>

#include "controller/task/types/dotCards/ColumnProof.hpp"
#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "controller/task/types/dotCards/Exchanges.hpp"
#include "controller/task/types/dotCards/SentenceColumn.hpp"
#include "controller/task/types/dotCards/WrittenMethod.hpp"

namespace om {

// An addition or a subtraction with dot cards as it is written on paper, its numbers below each other. The answer is
// laid as a whole (types 6 to 9) or digit by digit from the lowest place on (18 to 23); then the pupil may note down
// what he exchanges, and the check of a right answer shows the written method.
class DotCardsColumnController : public DotCardsController {
 public:
  using DotCardsController::DotCardsController;

 protected:
  void init() override;
  void onRemovedFromStage() override;
  [[nodiscard]] Ref<TypeItemController> blankFor(const SliderItemController& value) override;
  void onValuesChanged() override;
  [[nodiscard]] Items itemsAt(int position) const override;
  void taskCheckingSequence() override;
  double animateHelpRow() override;

  [[nodiscard]] std::string layoutFlaw() const override;
  [[nodiscard]] std::vector<SoundCue> checkSounds() override;
  void addRow(const DisplayRow& display) override;
  void onRowsBuilt() override;
  void arrange(double seconds) override;
  [[nodiscard]] std::vector<std::string> valuesOf(const Items& items) const override;
  void follow(TypeItemController& item, const std::string& value) const override;
  [[nodiscard]] std::vector<Ref<Dot>> dotsAt(std::size_t position, Place place) const override;
  Sequence prove() override;
  double restoreCards() override;

 private:
  void placeColumns();
  [[nodiscard]] const SentenceColumn* columnOf(const std::string& kind) const;
  [[nodiscard]] const SentenceColumn* columnWith(const Items& items) const;

  // --- Digit by digit. ---

  [[nodiscard]] int lowestOpenPlace() const;  // above the thousands when all are filled
  void offerDigits();
  void offerPlace(int place);

  // --- The check. ---

  double pass(const columnProof::Passed& passed);
  void checkMethod();
  void showMethod();
  void onMethodEnd();

  std::vector<SentenceColumn> _columns;
  std::vector<Ref<DotView>> _above;  // cards that came out of their columns
  Ref<Exchanges> _exchanges;
  Ref<WrittenMethod> _method;
  int _offeredPlace = 0;  // whose digits the tray has
};

}  // namespace om
