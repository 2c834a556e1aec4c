/*
 * Keeps the exchange buttons of several columns in step and, when something is taken away, strikes
 * out the digits that lend. A pressed button arrives as an event at onToggle, which switches the
 * buttons of the same value and then calls lend or giveBack. At a zero lend sends the same event
 * for the next higher place, so one press can run up several places; giveBack undoes such a chain
 * the same way.
 */
#include "controller/task/types/dotCards/Exchanges.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

constexpr double PASSED_ON = 0.25;

// "100" is a hundred.
Place placeOf(const std::string& value) { return static_cast<Place>(static_cast<int>(value.size()) - 1); }

}  // namespace

// Nothing is struck out when the first number of a column is a blank, since its digits are not
// given.
Exchanges::Exchanges(const std::vector<SentenceColumn>& columns, bool takesAway)
    : _columns(columns),
      _struck(columns.begin(), columns.end()),
      _takesAway(takesAway && std::none_of(columns.begin(), columns.end(), [](const SentenceColumn& column) {
                   return column.items().front()->isFill();
                 })) {
  _dispatcher.addEventListener(TaskEvent::EXCHANGE_TOGGLE_CLICKED, *this, &Exchanges::onToggle);
}

void Exchanges::show(bool visible) {
  for (const auto& column : _columns) {
    for (const auto& toggle : column.toggles()) toggle->setVisible(visible);
  }
  for (auto& struck : _struck) struck.setVisible(visible);
}

Exchanges::Toggles Exchanges::togglesOf(const std::string& value) const {
  Toggles found;
  for (const auto& column : _columns) {
    for (const auto* const toggles : {&column.toggles(), &column.minuendToggles()}) {
      for (const auto& toggle : *toggles) {
        if (toggle->value() == value) found.push_back(toggle);
      }
    }
  }
  return found;
}

void Exchanges::onToggle(const ExchangeToggle& toggle) {
  for (const auto& same : togglesOf(toggle.value)) same->setToggle(toggle.show);
  if (!_takesAway) return;
  if (toggle.show) {
    lend(toggle.value);
  } else {
    giveBack(toggle.value);
  }
}

// In 304 a press on "10" finds no tens, so left is -1: the "100" buttons then show 90 and are
// switched next, where 3 hundreds leave 2.
void Exchanges::lend(const std::string& value) {
  const Place place = placeOf(value);
  const int left = StringUtil::digitAt(_columns.front().values().front(), place) - 1;
  if (left >= 0) {
    for (auto& struck : _struck) {
      if (!struck.leftAt(place)) struck.strikeOut(place, left);
    }
    return;
  }
  const Toggles next = togglesOf(value + "0");
  for (const auto& toggle : next) toggle->setCurrentValue("9" + value.substr(1));
  passOn(next, true);
}

void Exchanges::giveBack(const std::string& value) {
  for (auto& struck : _struck) struck.restore(placeOf(value));
  Toggles next = togglesOf(value + "0");
  // A 9 in front marks a button that a zero has asked; one that still shows its own value was not
  // part of the chain and stays as it is.
  std::erase_if(next, [](const auto& toggle) { return toggle->getCurrentValue().front() != '9'; });
  for (const auto& toggle : next) toggle->setCurrentValue(toggle->value());
  passOn(next, false);
}

// One by one, so that the pupil can follow.
void Exchanges::passOn(const Toggles& next, bool lends) {
  if (next.empty()) return;
  for (const auto& toggle : next) toggle->setToggle(lends);
  after(PASSED_ON, [this, id = next.front()->name(), value = next.front()->value(), lends] {
    _dispatcher.dispatchEvent(TaskEvent::EXCHANGE_TOGGLE_CLICKED, {.id = id, .value = value, .show = lends});
  });
}

}  // namespace om
