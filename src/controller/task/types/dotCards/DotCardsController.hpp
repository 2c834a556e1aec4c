#pragma once

#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/dotCards/CardSpeech.hpp"
#include "controller/task/types/dotCards/CardTask.hpp"
#include "controller/task/types/dotCards/DotProof.hpp"
#include "platform/time/Sequence.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {

// A task with dot cards. The pupil completes a list of numbers (types 1 to 3, 11), a comparison (4, 5), an addition (6,
// 7), a subtraction (8 to 10), a number times a power of ten (24 to 26) or divided by one (27 to 29), or builds a
// decimal (30). Its sentence stands in a row here, and below each other in a DotCardsColumnController.
//
// The same sentence may stand there in cards and in numbers. A picture of it that is hidden until a hint or the check
// reveals it follows what the pupil does in the other one.
class DotCardsController : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] std::string flaw() const override;

 protected:
  using Items = std::vector<Ref<TypeItemController>>;

  void init() override;
  [[nodiscard]] Ref<TypeItemController> blankFor(const SliderItemController& value) override;
  void onValuesChanged() override;
  void taskCheckingSequence() override;
  double resetFillinsWithErrors() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;

  // --- What depends on how the sentence is written. ---

  [[nodiscard]] virtual std::string layoutFlaw() const { return task().digitByDigit ? "must have orient v" : ""; }
  [[nodiscard]] virtual std::vector<SoundCue> checkSounds();
  virtual void addRow(const DisplayRow& display);
  virtual void onRowsBuilt() {}
  virtual void arrange(double seconds);  // after items have changed their widths
  [[nodiscard]] virtual std::vector<std::string> valuesOf(const Items& items) const;  // one for each token
  virtual void follow(TypeItemController& item, const std::string& value) const;      // in the row that follows
  [[nodiscard]] virtual std::vector<Ref<Dot>> dotsAt(std::size_t position, Place place) const;
  virtual Sequence prove();  // by dots
  virtual double restoreCards();

  // --- What all layouts share. ---

  [[nodiscard]] const CardTask& task() const { return CardTask::of(_taskType); }
  [[nodiscard]] bool hasRow(const std::string& kind) const;
  [[nodiscard]] const Items& cardItems() const;
  [[nodiscard]] std::vector<std::string> shownValues() const;  // by the cards
  [[nodiscard]] bool rowsAgree() const;
  [[nodiscard]] bool helpRowFollows() const;
  double say(const std::string& comment);
  void checkByDots();
  double markTaken(const DotProof::Step& step);
  double show(const DotProof::Step& step, std::optional<std::size_t> factor = std::nullopt);
  void endProof(const std::vector<DotProof::Unit>& alone);
  Sequence refuse(std::vector<Ref<Dot>> alone, std::string reason);  // these dots, and says why
  [[nodiscard]] std::vector<Ref<Dot>> dotsOf(const std::vector<DotProof::Unit>& units) const;

  bool _hiddenRow = false;

 private:
  // --- The display. ---

  [[nodiscard]] std::string rowsFlaw() const;
  void readPowerOfTen();
  void build();

  // --- Values. ---

  [[nodiscard]] bool rowsShouldAgree() const;
  void updateHelpRow();

  // --- The check. ---

  [[nodiscard]] double narrateFinished();
  double pushTogether();
  Sequence checkPlaces();
  double tellPowerOfTen(bool glowing);
  Sequence readDecimal();
  double speakPlaces(const std::vector<CardSpeech::Named>& words);
  [[nodiscard]] Ref<DotView> cardsOf(std::size_t item) const;
  [[nodiscard]] Ref<Dot> dotOf(const DotProof::Unit& unit) const;
  void open(const DotProof::Unit& unit);

  // --- Hints. ---

  [[nodiscard]] bool wordsHidden() const;
  double narrateWords();

  std::vector<int> _blanks;   // of the fill row, in the sentence
  bool _ruleTold = false;     // how a power of ten changes each dot
  bool _firstMistake = true;  // still to come
};

}  // namespace om
