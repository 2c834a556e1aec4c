#include <algorithm>

#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

// The pupil's values, and what follows them.
namespace om {

Ref<TypeItemController> DotCardsController::blankFor(const SliderItemController& value) {
  return mostCovered(blanks(), value);
}

void DotCardsController::onValuesChanged() {
  updateHelpRow();
  arrange(0);
}

const DotCardsController::Items& DotCardsController::cardItems() const {
  return !_fillItems.empty() && _fillItems.front()->itemType() == "cards" ? _fillItems : _helpItems;
}

std::vector<std::string> DotCardsController::valuesOf(const Items& items) const {
  std::vector<std::string> values;
  for (const auto& item : items) values.push_back(shownValue(*item));
  return values;
}

std::vector<std::string> DotCardsController::shownValues() const {
  return valuesOf(helpRowFollows() ? _fillItems : cardItems());
}

bool DotCardsController::rowsAgree() const {
  const auto cards = valuesOf(_fillItems);
  const auto numbers = valuesOf(_helpItems);
  return std::equal(
      cards.begin(), cards.end(), numbers.begin(), numbers.end(),
      [](const std::string& one, const std::string& other) { return one == other || sameNumber(one, other); });
}

// One that shows what the answer should be stays as it is, as does the decimal number that is to be built with cards.
// Where a column lacks several numbers, only the cards tell which are meant.
bool DotCardsController::helpRowFollows() const {
  if (_bothRows || _helpItems.empty()) return false;
  if (task().operation == CardTask::Operation::Decimal) return TaskModel::sliderType == "numbers";
  return _hiddenRow || (task().numbersAsked && (!task().digitByDigit || _blanks.size() == 1));
}

// What has no value yet is not shown there.
void DotCardsController::updateHelpRow() {
  if (!helpRowFollows()) return;
  const auto values = valuesOf(_fillItems);
  for (const int blank : _blanks) {
    const auto i = static_cast<std::size_t>(blank);
    _helpItems[i]->setAlpha(values[i].empty() ? 0 : 1);
    if (!values[i].empty()) follow(*_helpItems[i], values[i]);
  }
}

void DotCardsController::follow(TypeItemController& item, const std::string& value) const {
  item.setValues(StringUtil::separate(value));
}

// What follows the values does so at once, and again when the wrong ones have gone.
double DotCardsController::resetFillinsWithErrors() {
  constexpr double EMPTIED = 1.5;
  const double seconds = AbstractType::resetFillinsWithErrors();
  if (seconds == 0) return 0;
  onValuesChanged();
  after(EMPTIED, [this] { onValuesChanged(); });
  return seconds;
}

}  // namespace om
