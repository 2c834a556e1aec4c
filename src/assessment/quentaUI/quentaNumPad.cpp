/*
 * Turns the named parts of one keypad picture into keys and tells the owner which was pressed.
 * addKey hooks up each key and collects it, and setActive switches all collected keys together, so
 * the keys are added before the constructor activates the pad.
 */
#include "assessment/quentaUI/quentaNumPad.hpp"

#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr int LIGHTER = 25;

void shade(Sprite& key, int by) { key.setColourOffset(by, by, by); }

}  // namespace

quentaNumPad::quentaNumPad(bool withPoint) {
  setName("numPad");
  add(make<Picture>("numpad_whole"));
  for (int digit = 0; digit < 10; ++digit) addKey("key" + std::to_string(digit), std::to_string(digit));
  addKey("deletekey", "delete");
  if (withPoint) addKey("decimalkey", ".");
  activate();
}

void quentaNumPad::addKey(const std::string& name, const std::string& key) {
  const auto found = find(name);
  // A part the picture lacks is passed over and gets no key.
  if (!found) return;
  _keys.push_back(found);
  Sprite* const art = found.get();
  on(*art, Pointer::Press, [art] { shade(*art, -LIGHTER); });
  on(*art, Pointer::RollOver, [art] { shade(*art, LIGHTER); });
  on(*art, Pointer::RollOut, [art] { shade(*art, 0); });
  on(*art, Pointer::Release, [this, art, key] {
    // Lighter, not plain, as the pointer is still over the key.
    shade(*art, LIGHTER);
    const auto told = pressed;  // which may end this pad
    if (told) told(key);
  });
}

void quentaNumPad::setActive(bool active) {
  // _active starts false, so the constructor's first activation gets past this test.
  if (_active == active) return;
  _active = active;
  for (const auto& key : _keys) {
    key->setButton(active);
    key->setAlpha(active ? 1 : 0.8);
  }
}

}  // namespace om::assessment
