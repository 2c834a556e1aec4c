/*
 * Judges what lies in the slots and then empties, fills or reopens them. Each verdict comes from
 * BarAnswers, given the current answers of the rows, so nothing is cached between calls. The
 * shared flag is _solved: a right answer or the last hint sets it, and valuesChanged then leaves
 * the check button alone until a refusal or the next solution clears it.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/BarTaskController.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

// Whether the answer is right, and what comes after it.
namespace om {

// all_of holds for an empty list, so rows without slots have to be ruled out first.
bool BarTaskController::allFills() {
  const auto& slots = _rows.slots();
  return !slots.empty() && std::all_of(slots.begin(), slots.end(), [](const auto& slot) { return slot.isComplete(); });
}

bool BarTaskController::isCorrect() {
  const auto slots = _rows.answers();
  const bool correct = !slots.empty() && BarAnswers::judge(slots).correct();
  // Asking has a side effect: a right answer sets the flag, a wrong one leaves it as it was.
  if (correct) _solved = true;
  return correct;
}

bool BarTaskController::checkAudReq() {
  const auto met = [this](const BarRows::Slot& slot) {
    const bool named = GeneralUtil::contains(_audReqArray, slot.position);
    return !named || BarAnswers::right(slot.answer());
  };
  // Only a slot named in _audReqArray can fail here, but the reset then empties whatever
  // wrongSlots lists.
  if (std::all_of(_rows.slots().begin(), _rows.slots().end(), met)) return true;
  resetFillinsWithErrors();
  return false;
}

bool BarTaskController::isAlreadyUsed() { return _solutions->has(BarAnswers::solutionOf(_rows.answers(), order())); }

void BarTaskController::alreadyUsed() {
  // Cleared before valuesChanged runs, which would otherwise not update the check button.
  _solved = false;
  refuseSolution([this] {
    takeAllOut();
    valuesChanged();
  });
}

bool BarTaskController::hasOtherSolution() { return BarAnswers::hasOther(_rows.answers(), order()); }

std::vector<std::size_t> BarTaskController::wrongSlots() const { return BarAnswers::judge(_rows.answers()).wrong; }

double BarTaskController::resetFillinsWithErrors() {
  constexpr double WAIT = 0.6;
  std::vector<Ref<BarController>> wrong;
  for (const std::size_t slot : wrongSlots()) {
    const auto& placed = _rows.slots()[slot].placed;
    wrong.insert(wrong.end(), placed.begin(), placed.end());
  }
  if (wrong.empty()) return WAIT;
  for (const auto& value : wrong) {
    tween(*value, 0.5).filter("wrong", WRONG_GLOW);
    tween(*value, 0.5).delay(1).y(value->y() - value->height()).alpha(0);
  }
  // The list is captured by copy, since the function has returned long before. The glow starts at
  // 0, the fade runs from 1 to 1.5, and only then are the values removed.
  after(1.5, [this, wrong] {
    for (const auto& value : wrong) removeSymbol(value);
    showValues();
  });
  return 2.5 + WAIT;
}

// The first wrong slot gets its answer, place by place, as if the pupil had dropped it.
double BarTaskController::populateNextEmptyFillin() {
  const auto verdict = BarAnswers::judge(_rows.answers());
  if (verdict.correct()) return 0;
  // Set before the value lands, because flyIn ends in valuesChanged.
  if (verdict.wrong.size() == 1) _solved = true;
  const std::size_t slot = verdict.wrong.front();
  const auto& answers = _rows.slots()[slot].item->symbols();
  // A slot may have fewer answers than the chosen alternative needs; it then uses its last one.
  const auto parts = StringUtil::separate(answers[std::min(verdict.alternative, answers.size() - 1)]);
  constexpr double STEP = 0.5;
  double begin = 0;
  for (const auto& part : parts) {
    after(begin, [this, part, slot] { flyIn(part, slot); });
    begin += STEP;
  }
  // Two parts start at 0 and 0.5, which gives 2 in total.
  return 1 + begin;
}

void BarTaskController::flyIn(const std::string& part, std::size_t slot) {
  const auto& target = _rows.slots().at(slot).item;
  const auto value = makeValue(target->type(), part);
  fly(value, part, *target, [this, value, slot] {
    showSlider(false, false);
    AudioController::play({{.file = "dropHit"}});
    put(value, slot);
    valuesChanged();
  });
}

void BarTaskController::setUpNextSolution() {
  // The check may have left its own picture in place of the display.
  constexpr double FADE = 0.3;
  tween(*_overlay, FADE).alpha(0);
  tween(*_holder, FADE).alpha(1);
  // Read while the values still lie in their slots; the callback takes them out.
  const auto solution = BarAnswers::solutionOf(_rows.answers(), order());
  askForAnother(*_holder, solution, [this, solution](bool newSubtask) {
    _solved = false;
    takeAllOut();
    // init builds new rows, so the open answers of the old ones no longer matter.
    if (newSubtask) return init();
    std::vector<BarAnswers::Answers> open;
    for (const auto& slot : _rows.slots()) open.push_back(slot.item->symbols());
    _rows.setOpenAnswers(BarAnswers::withoutSolution(std::move(open), solution, order()));
    showValues();
  });
}

}  // namespace om
