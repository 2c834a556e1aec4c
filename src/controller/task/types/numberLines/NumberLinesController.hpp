#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "controller/Speaking.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/numberLines/DrawnJumps.hpp"
#include "controller/task/types/numberLines/NumberLine.hpp"
#include "platform/time/Sequence.hpp"
#include "utils/Amount.hpp"

namespace om {

class DirectionView;

namespace lineType {
enum : int { LABELS = 1, MARK, COMPARISON, ADDED_JUMPS = 5, SUBTRACTED_JUMPS = 8 };
}

// A task with a number line: the pupil labels ticks, marks the number that is so much higher or lower, or compares two
// numbers, which the line shows as a help. It is also the base of all other tasks with a line.
//
// The line stands above its sentence. The one that the pupil does not fill may be hidden until a hint or the check.
class NumberLinesController : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] std::string flaw() const override;
  [[nodiscard]] bool allFills() override;

 protected:
  void init() override;
  void narrationDone() override;
  void onValuesChanged() override;  // what the line shows follows
  // Of a fraction one number after the other.
  void fillIn(int solutionNo, const Ref<TypeItemController>& blank) override;
  [[nodiscard]] bool isCorrect() override;
  void taskCheckingSequence() override { check(); }
  double resetFillinsWithErrors() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  double populateNextEmptyFillin() override;
  double animateHelpRow() override;
  [[nodiscard]] std::vector<Ref<TypeItemController>> itemsAt(int position) const override;
  [[nodiscard]] std::vector<std::string> currentDisplay() override;
  [[nodiscard]] std::vector<Ref<Sprite>> picturesOf(int position) const override;

  // --- What kinds of lines may say of themselves. ---

  [[nodiscard]] virtual std::string sentenceFlaw() const { return ""; }
  [[nodiscard]] virtual bool isDrawn() const;  // the pupil puts points or jumps on the line
  [[nodiscard]] virtual std::vector<SoundCue> sounds();
  [[nodiscard]] virtual TickLabels tickLabels() const;
  virtual void addToLine();  // what belongs on it at the start
  [[nodiscard]] virtual bool asksOnLine() const { return !tickLabels().blanks.empty(); }  // for values
  [[nodiscard]] virtual bool helpRowIsHint() const { return _taskType == lineType::COMPARISON; }
  // Where the pupil should put them, for one of the solutions: ticks, or -1 for what is not on the line.
  [[nodiscard]] virtual JumpRules::Landings landings(int solution) const;
  [[nodiscard]] virtual std::size_t leastLandings() const { return landings(0).size(); }  // before they can be checked

  // --- The line and its sentence. ---

  [[nodiscard]] const LineScale& scale() const { return *_scale; }
  [[nodiscard]] const Ref<NumberLine>& line() const { return _line; }
  [[nodiscard]] bool writesFractions() const { return _scale->style() >= LineScale::Style::Fractions; }
  [[nodiscard]] const DisplayRow& lineRow() const;
  [[nodiscard]] bool isLineFilled() const { return !isHelpRow(lineRow()); }
  [[nodiscard]] bool isAskedOnLine(int position) const;
  [[nodiscard]] const std::vector<Ref<TypeItemController>>& sentenceItems() const;
  [[nodiscard]] std::optional<Amount> valueAt(int position) const;  // given, or as the pupil has filled it in
  [[nodiscard]] std::string answerAt(int position, int solution = 0) const;
  [[nodiscard]] std::optional<int> tickAt(int position, int solution = 0) const;  // of the answer
  static constexpr auto IN_PARTS = NumberSpeech::Style::InParts;                  // all numbers on lines are spoken so

  // --- What is drawn by the pupil. ---

  void letDraw(std::unique_ptr<JumpRules> rules, std::optional<int> taken = std::nullopt);
  [[nodiscard]] const Ref<DrawnJumps>& drawn() const { return _drawn; }  // nothing where values are asked for
  [[nodiscard]] std::optional<int> drawnSolution() const;                // nothing when it is wrong

 private:
  [[nodiscard]] std::string valueFlaw() const;  // of the tray
  Sequence check();
  double playLabels();
  void buildRows();
  void keepCheckButtonBelow();

  // Types 2 and 3.
  [[nodiscard]] std::string direction() const;  // "1 HIGHER", without the apostrophes that may stand around it
  [[nodiscard]] bool goesLower() const;
  [[nodiscard]] int startPosition() const { return goesLower() ? 2 : 0; }
  [[nodiscard]] std::vector<int> markedPositions() const;
  [[nodiscard]] std::string directionSound() const;
  void addStart();
  void addComparedNumbers();
  double showDirection();
  double speakDirection();

  const std::optional<LineScale> _scale = LineScale::read(_definition);
  Ref<NumberLine> _line;
  Ref<DrawnJumps> _drawn;
  std::size_t _hintedLandings = 0;
  Ref<DirectionView> _direction;
  std::vector<Ref<Sprite>> _comparedNumbers;  // a point for the first and the last of the sentence
};

}  // namespace om
