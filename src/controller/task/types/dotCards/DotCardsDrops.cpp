#include <algorithm>
#include <array>

#include "controller/task/types/dotCards/DotCardsController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

// The pupil's values, and what follows them.
namespace om {

namespace {

// The tray with the digits of one place.
std::vector<std::string> trayFor(int place) {
  static const std::array<std::vector<std::string>, 7> TRAYS = {{{".001s", "x.01"},
                                                                 {".01s", "x.1"},
                                                                 {".1s", "x1"},
                                                                 {"1s", "x10"},
                                                                 {"0", "10s", "x100"},
                                                                 {"0", "100s", "x1000"},
                                                                 {"0", "1000s", "x10000"}}};
  return TRAYS.at(static_cast<std::size_t>(place - static_cast<int>(Place::Thousandths)));
}

}  // namespace

// Of a number that is filled digit by digit only the digit whose turn it is.
Ref<TypeItemController> DotCardsController::blankFor(const SliderItemController& value) {
  auto open = blanks();
  std::erase_if(open, [this](const auto& blank) { return blank->placeValue() != _offeredPlace; });
  return mostCovered(open, value);
}

void DotCardsController::onValuesChanged() {
  offerDigits();
  updateHelpRow();
  arrange();
}

const DotCardsController::Items& DotCardsController::cardItems() const {
  return !_fillItems.empty() && _fillItems.front()->itemType() == "cards" ? _fillItems : _helpItems;
}

std::vector<std::string> DotCardsController::valuesOf(const Items& items) const {
  for (const auto& column : _columns) {
    if (column.items() == items) return column.values();
  }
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
  return std::equal(cards.begin(), cards.end(), numbers.begin(), numbers.end(),
                    [](const std::string& one, const std::string& other) {
                      return one == other || (isNumber(one) && isNumber(other) && toNumber(one) == toNumber(other));
                    });
}

// One that shows what the answer should be stays as it is.
bool DotCardsController::helpRowFollows() const {
  const bool reads = task().operation == CardTask::Operation::Decimal;
  const bool numbersAsked = task().numbersAsked || (reads && TaskModel::sliderType == "numbers");
  return !_bothRows && !_helpItems.empty() && (_hiddenRow || numbersAsked);
}

// What has no value yet is not shown there.
void DotCardsController::updateHelpRow() {
  if (!helpRowFollows()) return;
  const auto values = valuesOf(_fillItems);
  for (const int blank : _blanks) {
    const auto i = static_cast<std::size_t>(blank);
    _helpItems[i]->setAlpha(values[i].empty() ? 0 : 1);
    if (values[i].empty()) continue;
    if (inColumns()) {
      _helpItems[i]->setValuesWithZeroes({values[i]});
    } else {
      _helpItems[i]->setValues(StringUtil::separate(values[i]));
    }
  }
}

// The digits of the lowest open place come next. Above a digit that was lost, all are to be found anew.
void DotCardsController::offerDigits() {
  if (!task().digitByDigit) return;
  int next = static_cast<int>(Place::Thousands) + 1;
  for (const auto& digit : blanks()) {
    if (!digit->completeFill()) next = std::min(next, digit->placeValue());
  }
  if (next == _offeredPlace || next > static_cast<int>(Place::Thousands)) return;
  for (const auto& digit : blanks()) {
    if (digit->placeValue() > next) digit->emptyFill();
  }
  offerPlace(next);
}

void DotCardsController::offerPlace(int place) {
  _offeredPlace = place;
  for (auto& column : _columns) column.showDigitsUpTo(place);
  _dispatcher.dispatchEvent(TaskEvent::RESET_SLIDER_CONTENTS, trayFor(place));
}

// The tray offers the digits anew at once, and again when the wrong ones have gone.
double DotCardsController::resetFillinsWithErrors() {
  constexpr double EMPTIED = 1.5;
  const double seconds = AbstractType::resetFillinsWithErrors();
  if (seconds == 0) return 0;
  onValuesChanged();
  after(EMPTIED, [this] { onValuesChanged(); });
  return seconds;
}

}  // namespace om
