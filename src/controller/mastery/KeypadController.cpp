/*
 * Lays out the keys once the view is there and brings clicks and keyboard releases together in
 * send(). That drops them while the keypad is inactive, so setActive() governs both kinds of
 * input, whereas deleteOnly() holds back just the digits of the keyboard. A hit carries the id
 * given by setID(), by which the receiver knows its own keypad.
 */
#include "controller/mastery/KeypadController.hpp"

#include <array>

#include "controller/mastery/TypedAnswers.hpp"
#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "view/mastery/KeypadView.hpp"

namespace om {
namespace {

constexpr std::array KEYS = {"1", "2", "3", "4", "5", "6", "7", "8", "9", "Delete", "0", "Blank"};
constexpr std::size_t COLUMNS = 3;
constexpr Point FIRST = {14, 9};
constexpr double COLUMN_GAP = 16;
constexpr double ROW_GAP = 13;

constexpr int NUMBER_PAD = 96;  // the code of its 0

}  // namespace

KeypadController::KeypadController() {
  _dispatcher.addEventListener(MasteryEvent::KEYPAD_VIEW_READY, *this, &KeypadController::onViewReady);
}

void KeypadController::onViewReady(const Ref<KeypadView>& view) {
  // A second announcement is ignored, or the keyboard would be heard twice.
  if (_view) return;
  _view = view;
  onKey([this](const KeyEvent& event) { onKeyboard(event); });
  _view->add(make<Picture>("KeypadBack"));
  Point at = FIRST;
  for (std::size_t i = 0; i < KEYS.size(); ++i) {
    const auto key = _view->add(make<KeypadButtonView>(KEYS.at(i)));
    key->setPosition(at);
    // "Blank" merely fills the last place of the grid.
    key->setButton(key->id() != "Blank");
    if (key->id() != "Blank") wire(key);
    const bool last = (i + 1) % COLUMNS == 0;
    at = last ? Point{FIRST.x, at.y + key->height() + ROW_GAP} : Point{at.x + key->width() + COLUMN_GAP, at.y};
  }
}

void KeypadController::wire(const Ref<KeypadButtonView>& key) {
  on(*key, Pointer::Click, [this, id = key->id()] { send(id == "Delete" ? TypedAnswers::DELETE : toInt(id)); });
  on(*key, Pointer::RollOver, [this, &key = *key] {
    if (_active) key.setFilter(AppModel::btnGlow);
  });
  // Not tied to _active, so that a glow also goes when the keypad was switched off under the
  // pointer.
  on(*key, Pointer::RollOut, [&key = *key] { key.removeFilters(); });
}

// On release: a key that is held down counts once.
void KeypadController::onKeyboard(const KeyEvent& event) {
  if (event.down) return;
  if (event.is(Key::Delete) || event.is(Key::Backspace)) return send(TypedAnswers::DELETE);
  if (_deleteOnly) return;
  for (const int zero : {static_cast<int>('0'), NUMBER_PAD}) {
    // Code 53 is 5 in the upper row (53 - 48), and 98 is 2 on the number pad (98 - 96).
    if (event.code >= zero && event.code <= zero + 9) return send(event.code - zero);
  }
}

void KeypadController::send(int answer) {
  if (_active) _dispatcher.dispatchEvent(MasteryEvent::KEY_HIT, {.id = _id, .answer = answer});
}

}  // namespace om
