#pragma once

#include <string>
#include <vector>

#include "controller/Speaking.hpp"
#include "controller/task/types/numberBars/BarTaskController.hpp"
#include "controller/task/types/numberBars/EqualGroups.hpp"

namespace om {

// A product or a quotient, shown as equal groups of bars and the whole that they make. The check piles the groups up,
// trades ten for one, and lays them on the whole. By task type
// - bars alone are shown (Plain: 10, 13). One value dropped on a group fills all groups; where their number is asked
// for, one
//   slot takes copies, also by plus and minus;
// - numbers stand under the bars, and the sentence is read to the pupil as a hint (Read: 11, 14);
// - numbers are set, and the bars follow them (Followed: 12, 15).
class EqualGroupsController : public BarTaskController {
 public:
  using BarTaskController::BarTaskController;

  [[nodiscard]] std::string flaw() const override;
  [[nodiscard]] bool allFills() override;

 protected:
  enum class Kind : char { Plain, Read, Followed };
  [[nodiscard]] Kind kind() const { return static_cast<Kind>((_taskType - 10) % 3); }

  // --- What products and quotients differ in. ---

  [[nodiscard]] virtual EqualGroups equationOf(const Sentence& sentence) const = 0;
  [[nodiscard]] virtual int signUnderEquals() const = 0;     // the position of the sign that stands under the bars' "="
  [[nodiscard]] virtual bool provesWhatItReads() const = 0;  // a right answer is shown before it is read
  [[nodiscard]] virtual std::vector<Spoken> reading(bool hint) const = 0;
  [[nodiscard]] virtual std::vector<std::string> words() const = 0;  // that the readings take

  // For the readings. The bars and the number at the position glow meanwhile.
  [[nodiscard]] Spoken number(int position, bool closing = false) const;
  [[nodiscard]] Spoken word(const std::string& file, int position) const;
  // From left to right, with pauses.
  [[nodiscard]] std::vector<Spoken> sentence(const std::string& sign, const std::string& equals, bool closing) const;

  // --- The hooks of a task. ---

  void onAddedToStage() override;
  void init() override;
  [[nodiscard]] BarRows makeRows() override;
  [[nodiscard]] bool asksIn(const DisplayRow& row) const override;
  [[nodiscard]] std::vector<SoundCue> displaySentenceAll() override;
  void followValues() override;
  [[nodiscard]] bool takes(std::size_t slot, const BarController& value) override;
  void put(const Ref<BarController>& value, std::size_t slot) override;
  void dropMissed(const Ref<BarController>& value) override;
  bool checkAudReq() override;
  [[nodiscard]] std::vector<std::size_t> wrongSlots() const override;
  [[nodiscard]] BarAnswers::Order order() const override { return BarAnswers::Order::Kept; }
  void taskCheckingSequence() override;
  void onAnimationComplete() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  double populateNextEmptyFillin() override;

  EqualGroups _equation;

 private:
  enum class Asked : char { Whole, Amount, Groups };  // in the row of bars

  [[nodiscard]] bool asksForGroups(const EqualGroups& equation) const;
  [[nodiscard]] BarRows::Plan planBars(const DisplayRow& display);
  [[nodiscard]] std::string valueAt(int position) const {
    return _taskArray.at(static_cast<std::size_t>(position)).first();
  }
  [[nodiscard]] std::vector<std::string> givenValues() const;
  [[nodiscard]] std::vector<std::string> pupilsValues() const;
  void writeBars(const std::vector<std::string>& values);
  [[nodiscard]] std::vector<Ref<Sprite>> shownAt(int position) const;
  [[nodiscard]] bool asksNumbersToo() const;  // in the row below
  void narrowTray();
  [[nodiscard]] bool hasHiddenBars() const;

  [[nodiscard]] std::size_t mostCopies() const;
  void onPlusMinus(const std::string& button);
  void addCopy();

  [[nodiscard]] bool isNamed(std::size_t slot) const;  // in the directions

  void prove();
  void countGroups();

  Asked _asked = Asked::Whole;
  int _copiesShown = 0;  // by the last hint
  bool _readAsHint = false;
};

}  // namespace om
