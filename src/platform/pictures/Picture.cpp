/*
 * Builds sprites from a Drawing and plays its frames. Parts::build makes the tree once and notes
 * the parts that have cues; Parts::apply sets those for the current frame. Frame changes go
 * through turnTo, called directly by show or by the timer that play starts. A part with several
 * frames of its own becomes a nested Picture with its own Parts and timer.
 */
#include "platform/pictures/Picture.hpp"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/pictures/Drawing.hpp"
#include "platform/pictures/PictureLibrary.hpp"
#include "platform/text/Text.hpp"

namespace om {

namespace {

constexpr double FRAME_SECONDS = 1.0 / 30;

void put(Sprite& sprite, const Drawing& drawing) {
  if (!drawing.name.empty()) sprite.setName(drawing.name);
  sprite.setPosition(drawing.position);
  sprite.setScaleX(drawing.scaleX);
  sprite.setScaleY(drawing.scaleY);
  sprite.setRotation(drawing.rotation);
  sprite.setAlpha(drawing.alpha);
}

// The drawing gives the point on the base line at which the text begins, ends or has its middle.
Ref<Text> makeText(const Drawing& drawing) {
  constexpr double ASCENT = 1.069;  // of Open Sans, above the base line
  const auto& [words, format, width] = *drawing.writing;
  auto text = make<Text>(words, format);
  if (width > 0) text->setFieldWidth(width);
  put(*text, drawing);
  // Distance from the left edge of the text to the drawing's point. It needs the final width, so
  // the field width is set before.
  const double before = format.align == Align::Left    ? Text::BORDER
                        : format.align == Align::Right ? text->width() - Text::BORDER
                                                       : text->width() / 2;
  // The matrix already holds the drawing's position, scale and rotation, so the offset turns and
  // grows with the text. At size 10 the base line lies 10.69 plus the border below the top.
  text->setPosition(text->matrix().map(Point{-before, -ASCENT * format.size - Text::BORDER}));
  return text;
}

bool isSeen(const Sprite& sprite) {
  // A hidden ancestor hides the sprite as well, so the whole chain is checked.
  for (const Sprite* at = &sprite; at != nullptr; at = at->parent()) {
    if (!at->visible()) return false;
  }
  return true;
}

}  // namespace

struct Picture::Parts {
  struct Moving {
    Ref<Sprite> sprite;
    // Points into the tree that the drawing below holds, and so must not outlive it.
    const Drawing* drawing;
    // Where the sprite stood after building; for a text this is the shifted corner and not the
    // drawing's position.
    Point home;
  };

  Ref<const Drawing> drawing;
  std::vector<Moving> moving;  // what the frames change
  int frame = 1;
  Connection playing;

  void build(Sprite& into, const Drawing& from);
  void apply() const;
  [[nodiscard]] const FrameLabel* label(std::string_view name) const;
};

void Picture::Parts::build(Sprite& into, const Drawing& from) {
  for (const Graphics::Shape& shape : from.shapes) into.graphics().path(shape.path, shape.style);
  for (const Drawing& part : from.children) {
    Ref<Sprite> sprite;
    if (part.writing) {
      sprite = makeText(part);
    } else if (part.frames.count > 1) {
      // The part lives inside the whole drawing, so its Ref is made from the drawing's own Ref and
      // the part's address.
      sprite = make<Picture>(Ref<const Drawing>(drawing, &part));
      put(*sprite, part);
    } else {
      sprite = make<Sprite>();
      put(*sprite, part);
      // Parts at deeper levels land in the same moving list, so one apply reaches them all.
      build(*sprite, part);
    }
    into.add(sprite);
    if (!part.cues.empty()) moving.push_back({sprite, &part, sprite->position()});
  }
}

// Only what the drawing moves is touched: the program may move the rest.
void Picture::Parts::apply() const {
  for (const auto& [sprite, part, home] : moving) {
    const FrameCues& cues = part->cues;
    if (!cues.shown.empty()) sprite->setVisible(cues.shownAt(frame));
    // Moves and turns are added to the starting values, alpha and scale multiply them: 0.5 with a
    // cue of 0.5 is 0.25. Starting from the pattern and not from the sprite's present state keeps
    // repeated calls from adding up.
    if (!cues.move.keys.empty()) sprite->setPosition(home + cues.move.at(frame));
    if (!cues.turn.keys.empty()) sprite->setRotation(part->rotation + cues.turn.at(frame).x);
    if (!cues.alpha.keys.empty()) sprite->setAlpha(part->alpha * cues.alpha.at(frame).x);
    if (!cues.scale.keys.empty()) {
      sprite->setScaleX(part->scaleX * cues.scale.at(frame).x);
      sprite->setScaleY(part->scaleY * cues.scale.at(frame).y);
    }
  }
}

const FrameLabel* Picture::Parts::label(std::string_view name) const {
  if (!drawing) return nullptr;
  const auto& labels = drawing->frames.labels;
  const auto found = std::find_if(labels.begin(), labels.end(), [&](const auto& entry) { return entry.name == name; });
  // The pointer leads into the drawing's own list and is good as long as the drawing is held.
  return found == labels.end() ? nullptr : &*found;
}

Picture::Picture(std::string_view name) : _parts(std::make_unique<Parts>()) {
  setName(std::string(name));
  // A picture drawn by a family has no drawing, which is why other methods test for one and frames
  // gives 1.
  if (!PictureLibrary::drawFamilyPicture(*this, name)) draw(Platform::current().pictures().drawing(name));
}

Picture::Picture(const Ref<const Drawing>& drawing) : _parts(std::make_unique<Parts>()) { draw(drawing); }

// Defined here, where Parts is complete, as the unique_ptr must be able to delete it.
Picture::~Picture() = default;

void Picture::draw(const Ref<const Drawing>& drawing) {
  // Set first, because build makes the Refs of nested pictures from it. The drawing must not be
  // null.
  _parts->drawing = drawing;
  _parts->build(*this, *drawing);
  _parts->apply();
}

void Picture::onAddedToStage() {
  // Goes on from the frame at which removal from the stage stopped it.
  if (_parts->drawing && _parts->drawing->frames.playsAlways) play(frame());
}

void Picture::onRemovedFromStage() {
  if (_parts->drawing && _parts->drawing->frames.playsAlways) stop();
}

bool Picture::exists(std::string_view name) { return Platform::current().pictures().has(name); }

int Picture::frame() const { return _parts->frame; }

int Picture::frames() const { return _parts->drawing ? _parts->drawing->frames.count : 1; }

void Picture::show(int frame) {
  // Ends a running play first, or its timer would move on from the frame just shown.
  stop();
  turnTo(frame);
}

void Picture::play(std::string_view fromLabel) {
  const FrameLabel* label = _parts->label(fromLabel);
  // An unknown label changes nothing, and a play under way continues.
  if (label == nullptr) return;
  show(label->from);
  _parts->playing = every(FRAME_SECONDS, [this, label] {
    if (frame() < label->to) {
      turnTo(frame() + 1);
    } else {
      // A label from 5 to 8 with rest 1 shows 5, 6, 7, 8 and then 1. Here show also ends the timer
      // that is calling.
      show(label->rest);
    }
  });
}

void Picture::play(int fromFrame) {
  show(fromFrame);
  _parts->playing = every(FRAME_SECONDS, [this] {
    // Of 10 frames, 9 leads to 10 and 10 back to 1. While hidden the timer runs on but the frame
    // stands still.
    if (isSeen(*this)) turnTo(frame() % frames() + 1);
  });
}

void Picture::stop() { _parts->playing.end(); }

void Picture::turnTo(int frame) {
  // Frames count from 1: 0 becomes 1, and 99 of 10 becomes 10. The timer is left alone, so play
  // can use this for its steps.
  _parts->frame = std::clamp(frame, 1, frames());
  _parts->apply();
}

}  // namespace om
