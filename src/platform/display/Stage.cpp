/*
 * Takes the window's events and passes them to the pointer part, the key listeners and the text
 * field in focus. Events with a place first move the pointer and its picture; wheel, keys and
 * typing call settle first, so that a field or picture owner that has left the stage is let go.
 * Listeners may change anything, so the focus is asked again after they were told.
 */
#include "platform/display/Stage.hpp"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/display/StageParts.hpp"
#include "platform/text/Text.hpp"

namespace om {

namespace {

// The fields that can be typed into, in the order of the tree.
void collectFields(const Sprite& container, std::vector<Ref<Text>>& fields) {
  // A container hit as one whole covers the fields within it, so none of them can be tabbed to.
  if (!container.childrenTakePointer()) return;
  for (const auto& child : container.children()) {
    if (!child->visible()) continue;
    if (auto field = std::dynamic_pointer_cast<Text>(child); field && field->input() && field->takesPointer()) {
      fields.push_back(std::move(field));
    }
    collectFields(*child, fields);
  }
}

Ref<Text> fieldAfter(const Stage& stage, const PointerRouter& pointer, const Ref<Text>& field, bool backwards) {
  std::vector<Ref<Text>> fields;
  collectFields(stage, fields);
  std::erase_if(fields, [&](const auto& each) { return !pointer.reaches(*each); });
  // With nowhere to go the same field comes back, and setFocus then does nothing.
  if (fields.empty()) return field;
  if (backwards) std::reverse(fields.begin(), fields.end());
  const auto found = std::find(fields.begin(), fields.end(), field);
  // Goes round at the end: of A, B, C, C leads to A; backwards the list is C, B, A, and A leads to
  // C. Without a field in focus it starts at the front.
  return found == fields.end() || std::next(found) == fields.end() ? fields.front() : *std::next(found);
}

}  // namespace

// The stage is never placed in anything, so it counts as told from the start; otherwise insert
// would not tell its children.
Stage::Stage() : _parts(std::make_unique<Parts>(*this)) { _onStage = true; }
Stage::~Stage() = default;

Point Stage::pointer() const { return _parts->pointer.at(); }

void Stage::setPointerPicture(Sprite& owner, const Ref<Sprite>& picture) {
  // Only the owner of the present picture can take it away, but another object may replace it with
  // its own.
  if (!picture && _parts->pointerOwner.lock().get() != &owner) return;
  removePointerPicture();
  if (!picture) return;
  _parts->pointerPicture = picture;
  _parts->pointerOwner = owner.ref();
  // Else the picture, lying under the pointer, would be hit instead of what is beneath it.
  picture->setButton(false);
  showPointerPicture();
}

void Stage::removePointerPicture() {
  // Emptied before remove, whose callbacks then find no picture set.
  if (const auto picture = std::exchange(_parts->pointerPicture, nullptr)) remove(*picture);
}

void Stage::checkPointerOwner() {
  if (const auto owner = _parts->pointerOwner.lock(); !owner || !owner->stage()) removePointerPicture();
}

// The picture is an object on top of all others.
void Stage::showPointerPicture() {
  checkPointerOwner();
  const auto picture = _parts->pointerPicture;
  if (!picture) return;
  // Added again only when it is not on top already, so that plain moves do not reorder the tree.
  if (children().empty() || children().back() != picture) add(picture);
  picture->setPosition(pointer());
  picture->setVisible(_parts->pointer.present());
}

bool Stage::pointerHidden() const { return _parts->pointerPicture != nullptr; }
bool Stage::wantsHandCursor() const { return _parts->pointer.wantsHandCursor(); }
bool Stage::holdsButton() const { return _parts->pointer.holdsButton(); }

Ref<Text> Stage::focus() const { return _parts->focus.lock(); }

void Stage::setFocus(const Ref<Text>& field) {
  const auto before = focus();
  if (before == field) return;
  _parts->focus = field;
  _parts->selecting = false;
  if (before) before->focusChanged(false);
  // The old field's callback may have chosen another focus, and this field must then not be told
  // that it has it.
  if (field && focus() == field) field->focusChanged(true);
}

void Stage::setScene(const Ref<Scene>& scene) { _parts->scene = scene; }
Ref<Scene> Stage::scene() const { return _parts->scene; }

Ref<Image> Stage::capture(Sprite& object, const Rect& part, double scale, bool transparent) {
  return Renderer::capture(object, part, scale, transparent);
}

std::vector<Rect> Stage::draw(Image& window) { return _parts->renderer.draw(*this, window); }
bool Stage::restless() const { return _parts->renderer.restless(); }

void Stage::placePointer(Point at, bool touch) {
  _parts->pointer.place(at, touch);
  showPointerPicture();
}

void Stage::pointerMoved(Point at, bool touch) {
  placePointer(at, touch);
  if (const auto field = focus(); field && _parts->selecting) field->pointed(field->fromStage(at), true);
  _parts->pointer.tell(Pointer::Move);
}

void Stage::pointerPressed(Point at, bool touch) {
  placePointer(at, touch);
  const auto field = std::dynamic_pointer_cast<Text>(_parts->pointer.target());
  const bool typing = field && field->input();
  setFocus(typing ? field : nullptr);
  // The callbacks in setFocus may have moved the focus on. selecting is set only now because
  // setFocus clears it.
  if (typing && focus() == field) {
    _parts->selecting = true;
    field->pointed(field->fromStage(at), false);
  }
  _parts->pointer.press();
}

void Stage::pointerReleased(Point at, bool touch) {
  placePointer(at, touch);
  _parts->selecting = false;
  _parts->pointer.release();
}

void Stage::pointerLeft() {
  _parts->pointer.leave();
  showPointerPicture();
}

void Stage::wheelTurned(double lines) {
  settle();
  _parts->pointer.tell(Pointer::Wheel, {0, lines});
}

void Stage::swiped(Point direction) { _parts->pointer.tellStage(Pointer::Swipe, direction); }

void Stage::keyChanged(const KeyEvent& event) {
  settle();
  const auto field = focus();
  _parts->keys.tell(event);
  // A listener may have moved the focus; the key was not meant for the new field.
  if (!event.down || focus() != field) return;
  if (event.is(Key::Tab)) {
    setFocus(fieldAfter(*this, _parts->pointer, field, event.shift));
  } else if (field) {
    field->keyPressed(event);
  }
}

void Stage::textTyped(const std::string& text) {
  settle();
  if (const auto field = focus()) field->typed(text);
}

void Stage::settle() {
  checkPointerOwner();
  if (const auto field = focus(); field && !field->stage()) setFocus(nullptr);
  _parts->pointer.refresh();
}

void Stage::end() {
  // The list is emptied first, and the children lose their parent before their Refs go, so none is
  // left pointing here. onRemovedFromStage is not called on this way.
  const auto gone = std::exchange(_children, {});
  for (const auto& child : gone) child->_parent = nullptr;
}

}  // namespace om
