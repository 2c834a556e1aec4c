#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/numberLines/LineJumps.hpp"
#include "controller/task/types/numberLines/NumberLinesController.hpp"
#include "controller/task/types/numberLines/ShownJumps.hpp"

namespace om {

// A calculation that is shown as jumps over a number line. There are four forms of it, whatever is calculated:
//
//   Labelled  the jumps are drawn while the directions are spoken; the pupil fills in their labels, or a tick's
//   Watched   the same, but the pupil fills in the sentence
//   Drawn     the pupil draws the jumps
//   Hidden    the pupil fills in the sentence; the line comes with a hint or the check and shows what stands there
//
// An operation says what its jumps are, how they are spoken, and where it differs.
class NumberLinesOperationController : public NumberLinesController {
 public:
  using NumberLinesController::NumberLinesController;

  [[nodiscard]] std::string flaw() const override;

 protected:
  // The numbers are counted as in LineNumbers.
  struct Phrase {
    std::string word = {};                             // a sound
    std::string sign = {};                             // of the sentence, which glows with it
    std::optional<std::size_t> number = std::nullopt;  // or a number; its jumps glow too
    bool closing = false;                              // the voice falls
    double pause = 0;                                  // afterwards
  };
  using Story = std::vector<Phrase>;

  [[nodiscard]] virtual std::vector<LineJump> jumps(const LineNumbers& numbers) const = 0;
  [[nodiscard]] virtual std::unique_ptr<JumpRules> rules() const = 0;
  [[nodiscard]] virtual std::size_t numberOnTick() const = 0;  // that also has a label under the line
  [[nodiscard]] virtual Story labelledStory() const = 0;
  [[nodiscard]] virtual Story drawnStory() const { return {}; }  // nothing: the sentence is read
  // A hidden line comes in with the check; else only with a hint.
  [[nodiscard]] virtual bool checkShowsLine() const { return scale().style() != LineScale::Style::Decimals; }
  // From the check of a hidden line until its sentence is read.
  [[nodiscard]] virtual double secondsToLook() const { return 0; }
  // Only where these lie does the line name its ticks; nothing: everywhere.
  [[nodiscard]] virtual std::optional<std::vector<Amount>> namedValues() const { return std::nullopt; }

  void init() override;
  [[nodiscard]] std::string sentenceFlaw() const override;
  [[nodiscard]] bool isDrawn() const override { return form() == Form::Drawn; }
  [[nodiscard]] std::vector<SoundCue> sounds() override;
  [[nodiscard]] TickLabels tickLabels() const override;
  void addToLine() override;
  [[nodiscard]] bool asksOnLine() const override;
  void onValuesChanged() override;
  void onHitTest(const HitTest& drop) override;
  void fillIn(int solutionNo, const Ref<TypeItemController>& blank) override;
  void onFillInComplete(const Ref<TypeItemController>& fillItem, const Ref<SliderItemController>& value) override;
  [[nodiscard]] bool checkAudReq() override;
  void taskCheckingSequence() override { check(); }
  double giveTaskTypeHint() override;
  [[nodiscard]] bool helpRowIsHint() const override { return form() != Form::Labelled; }
  [[nodiscard]] JumpRules::Landings landings(int solution) const override;
  [[nodiscard]] std::vector<Ref<Sprite>> picturesOf(int position) const override;

  [[nodiscard]] std::size_t numberCount() const { return _positions.size(); }
  [[nodiscard]] LineNumbers answers(int solution = 0) const;
  [[nodiscard]] LineNumbers numbersInSentence() const;  // empty where the pupil has yet to fill them in
  [[nodiscard]] bool showsSentence() const { return form() == Form::Hidden; }
  [[nodiscard]] bool resultFirst() const { return _positions.back() == 0; }  // 7 = 3 + 4

 private:
  enum class Form : char { Labelled, Watched, Drawn, Hidden };
  [[nodiscard]] Form form() const;
  [[nodiscard]] bool isAsked(std::size_t number) const;
  [[nodiscard]] std::vector<std::size_t> askedOnJumps() const;

  // The places on the line that ask for the same number, so that they always hold the same.
  struct Blank {
    std::vector<Ref<TypeItemController>> places;
    bool ofEqualJumps = false;
  };
  void addBlanks();
  void matchBlanks(const TypeItemController* filled);  // nullptr: a value has missed them
  void fitUnderProblem();

  Sequence check();
  double speakAnswer();
  double speakStory(const Story& story);
  void showSolution();
  [[nodiscard]] std::vector<Ref<Sprite>> jumpsOf(std::size_t number) const;

  const std::vector<int> _positions = numberPositions(_taskArray);
  Ref<ShownJumps> _jumps;  // nothing where the pupil draws them
  std::vector<Blank> _blanks;
};

}  // namespace om
