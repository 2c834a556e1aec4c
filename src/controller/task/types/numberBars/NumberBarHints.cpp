#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/numberBars/NumberBarController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"
#include "utils/TextField.hpp"

// What helps the pupil.
namespace om {

namespace {

ComparisonWords wordsFor(const Sentence& sentence, bool bars) {
  return *(bars ? ComparisonWords::of(sentence, "SAME", "TALLER", "SHORTER")
                : ComparisonWords::of(sentence, "EQUAL", "GREATER", "LESS"));
}

}  // namespace

double NumberBarController::resetFillinsWithErrors() {
  constexpr double WAIT = 0.6;
  std::vector<Ref<BarController>> wrong;
  for (const std::size_t slot : BarAnswers::judge(_rows.answers()).wrong) {
    if (const auto& value = _rows.slots()[slot].placed) wrong.push_back(value);
  }
  if (wrong.empty()) return WAIT;
  for (const auto& value : wrong) {
    tween(*value, 0.5).filter("wrong", WRONG_GLOW);
    tween(*value, 0.5).delay(1).y(value->y() - value->height()).alpha(0);
  }
  after(1.5, [this, wrong] {
    for (const auto& value : wrong) removeSymbol(value);
    updateHiddenRow();
    _rows.arrange();
  });
  return 2.5 + WAIT;
}

// Bars and numbers that must match have no hint of their own.
bool NumberBarController::hintAvailable() {
  if (_taskType == 9) return false;
  return (compares() && !_labelsShown) || _hidden || TaskModel::randomSlider == 1;
}

double NumberBarController::giveTaskTypeHint() {
  if (compares() && !_labelsShown) {
    showComparisonLabels();
    return 1;
  }
  const bool revealsFirst = !compares() && _taskType != 5 && _taskType != 7 && _hintNo == 1;
  if (_hidden && (revealsFirst || TaskModel::randomSlider == 0)) {
    showHidden();
    return 0.5;
  }
  return unshuffleSlider() + 0.5;
}

// Under the two sides. They say nothing when the sign itself is asked for.
void NumberBarController::showComparisonLabels() {
  _labelsShown = true;
  const auto isAsked = [this](std::size_t position) {
    return std::any_of(_rows.slots().begin(), _rows.slots().end(),
                       [&](const auto& slot) { return slot.position == static_cast<int>(position); });
  };
  const auto sign = ComparisonWords::signIn(_taskArray);
  if (!sign || isAsked(*sign)) return;
  const auto words = wordsFor(_taskArray, _taskType == 3);
  const auto& row = _rows.rows().back();
  constexpr double GAP = 8;
  const double y = row.sprite->ownBounds().bottom() + GAP;
  const auto addUnder = [&](const Sprite& item, const std::string& text) {
    const auto label = row.sprite->add(make<TextField>(text, TextFieldStyle{.colour = 0xFFFFFF, .size = 21}));
    label->setPosition(item.x() + (item.width() - label->width()) / 2, y);
  };
  addUnder(*row.items.front(), words.before);
  addUnder(*row.items.back(), words.after);
}

// The first wrong slot gets its answer, place by place, as if the pupil had dropped it.
double NumberBarController::populateNextEmptyFillin() {
  const auto verdict = BarAnswers::judge(_rows.answers());
  if (verdict.correct()) return 0;
  if (verdict.wrong.size() == 1) _solved = true;
  const std::size_t slot = verdict.wrong.front();
  const auto& answers = _rows.slots()[slot].item->symbols();
  const auto parts = StringUtil::separate(answers[std::min(verdict.alternative, answers.size() - 1)]);
  constexpr double STEP = 0.5;
  double begin = 0;
  for (const auto& part : parts) {
    after(begin, [this, part, slot] { flyIn(part, slot); });
    begin += STEP;
  }
  return 1 + begin;
}

void NumberBarController::flyIn(const std::string& part, std::size_t slot) {
  const auto& target = _rows.slots().at(slot).item;
  const auto value = makeValue(target->type(), part);
  fly(value, part, *target, [this, value, slot] {
    showSlider(false);
    put(value, slot);
  });
}

}  // namespace om
