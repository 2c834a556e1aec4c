#pragma once

#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/dotCards/CardSpeech.hpp"
#include "controller/task/types/dotCards/CardTask.hpp"
#include "controller/task/types/dotCards/ColumnProof.hpp"
#include "controller/task/types/dotCards/DotProof.hpp"
#include "controller/task/types/dotCards/Exchanges.hpp"
#include "controller/task/types/dotCards/SentenceColumn.hpp"
#include "controller/task/types/dotCards/WrittenMethod.hpp"
#include "platform/time/Sequence.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {

// A task with dot cards. The pupil completes a list of numbers (types 1 to 3, 11), a comparison (4, 5), an addition (6,
// 7), a subtraction (8 to 10), one of them in columns and digit by digit (18 to 23), a number times a power of ten (24
// to 26) or divided by one (27 to 29), or builds a decimal (30).
//
// The same sentence may stand there in cards and in numbers. A picture of it that is hidden until a hint or the check
// reveals it follows what the pupil does in the other one.
class DotCardsController : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] bool isSound() const override;

 protected:
  void init() override;
  void onRemovedFromStage() override;
  [[nodiscard]] Ref<TypeItemController> blankFor(const SliderItemController& value) override;
  void onValuesChanged() override;
  void taskCheckingSequence() override;
  double resetFillinsWithErrors() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;

 private:
  using Items = std::vector<Ref<TypeItemController>>;

  // --- The display. ---

  [[nodiscard]] const CardTask& task() const { return CardTask::of(_taskType); }
  [[nodiscard]] bool inColumns() const { return _orient == "v"; }
  [[nodiscard]] bool isColumnSound() const;
  void readPowerOfTen();
  void build();
  void addRow(const DisplayRow& display);
  void addColumn(const DisplayRow& display);
  void placeColumns();
  void arrange(double seconds = 0);

  // --- Values. ---

  [[nodiscard]] const Items& cardItems() const;
  [[nodiscard]] std::vector<std::string> valuesOf(const Items& items) const;
  [[nodiscard]] std::vector<std::string> shownValues() const;  // by the cards
  [[nodiscard]] bool rowsAgree() const;
  [[nodiscard]] bool rowsShouldAgree() const;
  [[nodiscard]] bool helpRowFollows() const;
  void updateHelpRow();
  void offerDigits();
  void offerPlace(int place);

  // --- The check. ---

  double say(const std::string& comment);
  void checkByDots();
  [[nodiscard]] double narrateFinished();
  [[nodiscard]] std::vector<columnProof::Step> proof() const;
  Sequence prove();
  Sequence refuse(std::vector<Ref<Dot>> alone, std::string reason);  // these dots, and says why
  double show(const DotProof::Step& step, std::optional<std::size_t> factor = std::nullopt);
  double pushTogether();
  Sequence checkPlaces();
  double tellPowerOfTen(bool glowing);
  Sequence readDecimal();
  double speakPlaces(const std::vector<CardSpeech::Named>& words);
  double restoreCards();
  [[nodiscard]] Ref<DotView> cardsOf(std::size_t item) const;
  [[nodiscard]] Ref<Dot> dotOf(const DotProof::Unit& unit) const;
  [[nodiscard]] std::vector<Ref<Dot>> dotsOf(const std::vector<DotProof::Unit>& units) const;
  void open(const DotProof::Unit& unit);

  // --- The check of columns. ---

  void checkInColumns();
  [[nodiscard]] const SentenceColumn* columnOf(const std::string& kind) const;
  double pass(const columnProof::Passed& passed);
  void showMethod();
  void onMethodEnd();

  // --- Hints. ---

  [[nodiscard]] bool wordsHidden() const;
  double narrateWords();

  std::vector<SentenceColumn> _columns;
  std::vector<Ref<DotView>> _above;  // cards that came out of their columns
  Ref<Exchanges> _exchanges;
  Ref<WrittenMethod> _method;
  std::vector<int> _blanks;  // of the fill row, in the sentence
  int _offeredPlace = 0;     // whose digits the tray has
  bool _hiddenRow = false;
  bool _ruleTold = false;     // how a power of ten changes each dot
  bool _firstMistake = true;  // still to come
};

}  // namespace om
