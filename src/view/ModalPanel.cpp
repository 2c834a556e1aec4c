/*
 * Gives panels their veil, their picture with buttons and message, and a common way to open and
 * close. A derived class must call usePicture before it uses part, useButton or setMessage, which
 * all go through that picture. Opening takes the Enter key and the focus; closing lets go of the
 * key and gives the focus back where it can.
 */
#include "view/ModalPanel.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"
#include "view/HoverDim.hpp"

namespace om {

namespace {

constexpr double MESSAGE_ROOM = 140;  // between the face and the buttons
constexpr double MESSAGE_SIZE = 24;
constexpr double LEAST_SIZE = 8;

}  // namespace

ModalPanel::ModalPanel(double veilAlpha) {
  setVisible(false);
  _veil = add(make<Sprite>());
  _veil->graphics().rect(Stage::WIDE, fill(0, veilAlpha));
  // The handler runs after construction, so the virtual call reaches a derived class's own
  // onSignOut.
  GlobalDispatcher::getInstance().addEventListener(AppEvent::CHANGE_VIEW, *this, [this](const std::string& view) {
    if (view == "login") onSignOut();
  });
}

void ModalPanel::usePicture(const std::string& name) {
  _panel = add(make<Picture>(name));
  _panel->setPosition(Stage::WIDTH / 2, Stage::HEIGHT / 2);
}

Ref<Sprite> ModalPanel::part(const std::string& name) const { return _panel->find(name); }

void ModalPanel::useButton(const std::string& name, const std::function<void()>& pressed) {
  const auto button = part(name);
  if (!button) return;
  button->setButton(true);
  dimUnderPointer(*button);
  on(*button, Pointer::Click, [pressed] { pressed(); });
}

void ModalPanel::setMessage(const std::string& text) {
  const auto field = _panel->find<Text>("message");
  if (!field) return;
  // Taken before the text changes, because the field is centred on this height again at the end.
  const double middle = field->bounds().centre().y;
  field->setText(text);
  TextFormat format = field->format();
  format.size = MESSAGE_SIZE;
  field->setFormat(format);
  // Each message starts at size 24 and shrinks by one until it is at most 140 high. At size 8 it
  // stops, even if the text is still higher.
  while (field->height() > MESSAGE_ROOM && format.size > LEAST_SIZE) {
    --format.size;
    field->setFormat(format);
  }
  field->setY(middle - field->height() / 2);
}

void ModalPanel::open(std::function<void()> enterKey) {
  _keys.end();
  if (enterKey) {
    _keys = onKey([run = std::move(enterKey)](const KeyEvent& key) {
      // Repeats are ignored, so an Enter key still held from typing does not press the button at
      // once.
      if (key.down && !key.repeat && key.is(Key::Enter)) run();
    });
  }
  setVisible(true);
  Stage& stage = Platform::current().stage();
  // If the panel is opened again while open, nothing has the focus, and the field remembered first
  // is kept.
  if (const auto field = stage.focus()) {
    _typing = field;
    stage.setFocus(nullptr);
  }
}

void ModalPanel::close() {
  _keys.end();
  setVisible(false);
  Stage& stage = Platform::current().stage();
  const auto field = std::exchange(_typing, {}).lock();
  // The field gets the focus back only if it still exists, is on the stage, and nothing else has
  // taken the focus meanwhile.
  if (field && field->stage() != nullptr && !stage.focus()) stage.setFocus(field);
}

void ModalPanel::onSignOut() {
  if (visible()) close();
}

}  // namespace om
