/*
 * Gives questions their common parts and has the host narrate them. `_room` is what is still free:
 * introduction and question are placed at its top and take their height from it, so the order of
 * these calls is the order on the screen. A picture takes nothing; its caller gets it back as a
 * `ShownPicture` to lay out with the answers. Narrations form a chain, in which the end of
 * "preAud" may start "narAud".
 */
#include "assessment/qtypes/NarratedQuestion.hpp"

#include "assessment/qtypes/FittingText.hpp"
#include "assessment/quentaUI/ItemMarkup.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Utf8.hpp"

namespace om::assessment {

namespace {

constexpr double AIR = 6;  // before what has none of its own

bool beginsWithLetters(const std::string& text) {
  return kindOf(text) != TextKind::Marked || readPieces(text, false).front().kind == Piece::Kind::Text;
}

}  // namespace

std::vector<std::string> NarratedQuestion::sounds() const {
  std::vector<std::string> files;
  for (const auto* const field : {"preAud", "narAud"}) {
    if (host().narratesByItself() && !item().text(field).empty()) files.push_back(item().text(field));
  }
  return files;
}

void NarratedQuestion::begin() {
  if (host().narratesByItself()) host().narrate("preAud");
}

void NarratedQuestion::narrated(const std::string& label) {
  if (label == "preAud" && readsOn()) host().narrate("narAud");
}

const std::string& NarratedQuestion::questionText() const {
  const std::string& text = item().text("qTxt");
  return text.empty() ? item().text("narTxt") : text;
}

// Uses the width of the room at this moment, so a style made before `openPassage` has the wrong
// one beside a passage.
ItemTextStyle NarratedQuestion::textStyle(double size) const {
  return {.size = size, .width = _room.width, .reading = host().isReading()};
}

std::vector<std::string> NarratedQuestion::picturesIn(const std::vector<std::string>& fields) const {
  std::vector<std::string> files;
  for (const auto& field : fields) {
    if (isPicture(item().text(field))) files.push_back(item().text(field));
  }
  return files;
}

Ref<Sprite> NarratedQuestion::picture(const std::string& file) const {
  const auto image = host().picture(file);
  // A missing picture becomes an empty sprite, so that callers can name and place it like any
  // other.
  return image ? make<Bitmap>(image) : make<Sprite>();
}

// The lower edge stays where it is: taking 30 from a room at y 100 with height 400 leaves y 130
// and height 370.
void NarratedQuestion::takeRoom(double height) {
  _room.y += height;
  _room.height -= height;
}

bool NarratedQuestion::hasPassage() const {
  return host().isReading() && quentaTools::isPassageHTML(item().text("qImg"));
}

const std::string& NarratedQuestion::shownContent() const {
  // Static, because a reference to it is returned.
  static const std::string NOTHING;
  return hasPassage() ? NOTHING : item().text("qImg");
}

void NarratedQuestion::openPassage() {
  if (!hasPassage()) return;
  const std::string& text = item().text("qImg");
  const auto pane = host().createPassage(text, {.size = quentaTools::getFontSizePassage(toLetters(text).size())});
  pane->setPosition(area::PASSAGE);
  // Replaces the room instead of shrinking it. Whatever was taken before would be forgotten, so
  // this has to come first.
  _room = area::BESIDE_PASSAGE;
}

void NarratedQuestion::addSpeaker(const std::string& field, const std::string& label, Point at, Narrated::Place place) {
  // An empty sprite that only gives the speaker something to stand at.
  const auto marker = add(make<Sprite>());
  marker->setPosition(at);
  host().addNarrated({.object = marker, .file = item().text(field), .label = label, .place = place});
}

void NarratedQuestion::addIntroduction() {
  if (item().text("preAud").empty()) return;
  addSpeaker("preAud", "preAud", {_room.x, _room.y}, Narrated::Place::Before);
  takeRoom(2 * area::GAP);
}

Ref<ItemText> NarratedQuestion::addQuestion(const std::string& text, const ItemTextStyle& style, Speaker speaker) {
  ItemTextStyle fitting = style;
  // The question gets at most half of the height that is left, unless its letters can't shrink
  // that far; the rest is for picture and answers.
  fitting.size = fittingSize({text}, style, _room.height / 2);
  auto shown = add(make<ItemText>(text, fitting));
  shown->setName("question");
  const double air = beginsWithLetters(text) ? 0 : AIR;
  shown->setPosition(_room.x + air, _room.y);
  // The nudge takes back the air, so the speaker stands at the same place whether or not the text
  // was moved to the right.
  host().addNarrated({.object = shown,
                      .file = item().text("narAud"),
                      .label = "narAud",
                      .nudge = TO_LETTERS - Point{air, 0},
                      .waits = speaker == Speaker::WithAnswers});
  // A question without text is still registered for its narration, but takes no room.
  if (!text.empty()) takeRoom(shown->height());
  return shown;
}

ShownPicture NarratedQuestion::addPicture(const std::string& content, const ItemTextStyle& style, Speaker speaker) {
  // The passage outlasts its items, but each has a speaker of its own.
  if (hasPassage()) addSpeaker("image_narrfile", "qImg", area::ABOVE_PASSAGE, Narrated::Place::Below);
  // With a passage `shownContent` is empty, and a caller that passes it on gets just the speaker
  // added above.
  if (content.empty()) return {};
  const std::string& file = item().text("image_narrfile");
  const bool drawn = isPicture(content);
  const auto shown = add(drawn ? picture(content) : Ref<Sprite>(make<ItemText>(content, style)));
  shown->setName("qimg_mc");
  host().addNarrated({.object = shown,
                      .file = file,
                      .label = "qImg",
                      .place = drawn ? Narrated::Place::Below : Narrated::Place::Before,
                      .nudge = drawn ? Point{} : TO_LETTERS * 2,
                      .waits = speaker == Speaker::WithAnswers});
  // Only a drawn picture with a narration has its speaker below it and needs room there; that of a
  // text stands before it.
  return {.picture = shown, .speaker = drawn && !file.empty() ? area::GAP : 0};
}

}  // namespace om::assessment
