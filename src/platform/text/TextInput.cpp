/*
 * Takes keys, typed text, presses and focus for a field and passes them on to its TextEditing.
 * Whatever moves the caret ends in caretMoved, which scrolls to it and starts the blinking afresh.
 * Fields without input ignore all of this. Listeners hear of a change only when text, layout and
 * caret are up to date.
 */
#include <algorithm>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/text/TextParts.hpp"
#include "platform/text/Utf8.hpp"

namespace om {

namespace {

constexpr double BLINK = 0.5;
constexpr double DOUBLE_CLICK = 0.4;  // seconds between two presses

}  // namespace

void Text::setInput(bool input) {
  if (input == this->input()) return;
  // The focus goes while input is still set, as focusChanged does nothing for a field without it.
  if (!input && focused() && stage() != nullptr) stage()->setFocus(nullptr);
  _parts->input = input;
  _parts->scroll = {};
  relayout();
}

bool Text::input() const { return _parts->input; }

void Text::setPassword(bool masked) {
  _parts->masked = masked;
  relayout();
}

void Text::select(std::size_t from, std::size_t to) {
  if (!input()) return;
  const std::size_t length = _parts->content.letters.size();
  _parts->editing.select(std::min(from, length), std::min(to, length));
  caretMoved();
}

void Text::selectAll() { select(0, _parts->content.letters.size()); }

bool Text::focused() const { return _parts->focused; }

void Text::typed(const std::string& text) {
  edit([&](std::u32string& letters) { return _parts->editing.type(letters, toLetters(text)); });
}

void Text::keyPressed(const KeyEvent& event) {
  edit([&](std::u32string& letters) { return _parts->editing.press(letters, event); });
}

void Text::edit(const std::function<bool(std::u32string&)>& change) {
  if (!input()) return;
  auto& content = _parts->content;
  // An arrow key changes no letters, yet the caret may have moved.
  if (!change(content.letters)) {
    caretMoved();
    return;
  }
  // Typing into marked-up text makes it plain.
  _parts->markup.reset();
  // The markup has to be gone by now, or restyle would read it again and undo the typing.
  _parts->text = fromLetters(content.letters);
  restyle();
  caretMoved();
  _parts->listeners.tell(TextNotice::Changed);
}

void Text::pointed(Point own, bool extend) {
  if (!input()) return;
  const std::size_t at = _parts->laidOut().at(own - _parts->origin());
  const double now = Platform::current().clock().now();
  // A second press counts as a double click only if it falls on the same caret place.
  if (!extend && now - _parts->pressed < DOUBLE_CLICK && at == _parts->editing.caret()) {
    // The shown letters of a password are dots without blanks, so all of it is selected.
    _parts->editing.selectWord(_parts->shown().letters, at);
  } else {
    _parts->editing.moveTo(at, extend);
  }
  if (!extend) _parts->pressed = now;
  caretMoved();
}

// The caret shows at once where it has gone.
void Text::caretMoved() {
  _parts->showCaret();
  // The former timer ends first, also when the focus is lost and no new one follows.
  _parts->blinking.end();
  _parts->caretShown = _parts->focused;
  if (_parts->focused) {
    _parts->blinking = every(BLINK, [this] {
      _parts->caretShown = !_parts->caretShown;
      contentChanged();
    });
  }
  contentChanged();
}

void Text::focusChanged(bool focused) {
  if (!input() || focused == _parts->focused) return;
  // caretMoved reads this to decide whether the caret blinks.
  _parts->focused = focused;
  caretMoved();
  _parts->listeners.tell(focused ? TextNotice::FocusIn : TextNotice::FocusOut);
}

Connection Owner::on(Text& field, TextNotice notice, std::function<void()> run) {
  // One list serves all notices, so each listener picks out its own.
  return field._parts->listeners.add(life(), [notice, run = std::move(run)](const TextNotice& told) {
    if (told == notice) run();
  });
}

}  // namespace om
