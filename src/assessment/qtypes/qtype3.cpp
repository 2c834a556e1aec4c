/*
 * Runs a matching question in which answers are dragged into framed targets. build() adds targets
 * and choices, lays them out, and only then offers the choices to _hand and slides them in, since
 * both need the final sizes and homes. The state lies in Choice::target: lifting resets it to
 * HOME, drop() sets it, and the frames, isComplete() and answer() are derived from it. A target
 * keeps one answer at a time, because drop() sends the earlier one home.
 */
#include "assessment/qtypes/qtype3.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

#include "assessment/qtypes/FittingText.hpp"
#include "assessment/quentaUI/quentaLayout.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "assessment/quentaUI/quentaUIdresser.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/text/Utf8.hpp"

namespace om::assessment {

namespace {

const std::vector<std::string> LETTERS = {"a", "b", "c", "d"};
const std::vector<std::string> NUMBERS = {"1", "2", "3", "4"};
constexpr double EMPTY = 0.25;        // opacity of the frame of a target that holds nothing
constexpr double MARGIN = 15;         // in a frame, above and below its content
constexpr double LEAST_SLOT = 80;     // height for the answer
constexpr double MOST_CHOICE = 100;   // height of an answer
constexpr double LEAST_CONTENT = 40;  // height of what a target shows
constexpr double FREE = 60;           // in all, between the rows
constexpr double SPEAKER = 45;        // beside an answer that speaks
constexpr double REACH = 200;         // to the side plus up or down, for a drop beside the frames
constexpr double TILE = 8;            // the card of a text is so much wider at each side
constexpr double LEAST_TILE = 70;
constexpr double FOOT = 4;
constexpr double SLIDE = 400;

// The object must be at scale 1, since the new scale replaces the old while the width and height
// include it. It never enlarges, and an object without size is left alone to avoid dividing by
// zero.
void shrink(Sprite& object, double width, double height) {
  if (object.width() > 0 && object.height() > 0) {
    object.setScale(std::min({1.0, width / object.width(), height / object.height()}));
  }
}

// Takes a pointer to a member, so the same code collects the cards of choices and the frames of
// targets.
template <class Things, class Part>
std::vector<Ref<Sprite>> spritesOf(const Things& things, Part part) {
  std::vector<Ref<Sprite>> sprites;
  sprites.reserve(things.size());
  for (const auto& thing : things) sprites.push_back(thing.*part);
  return sprites;
}

}  // namespace

std::vector<std::string> qtype3::pictures() const {
  return picturesIn({"qImg1", "qImg2", "qImg3", "qImg4", "aContent", "bContent", "cContent", "dContent"});
}

void qtype3::build() {
  addIntroduction();
  addQuestion(questionText(), textStyle(quentaTools::QUESTION_SIZE));
  const double size = textSize();
  addTargets(size);
  addChoices(size);
  if (_choices.empty() && _targets.empty()) return;
  layOut(room());
  const bool underNext = std::any_of(_choices.begin(), _choices.end(),
                                     [](const Choice& choice) { return choice.card->bounds().overlaps(area::NEXT); });
  // The first layout had the whole room; when a card covers the next button, everything is laid
  // out again in a room that ends above it.
  if (underNext) layOut({room().x, room().y, room().width, area::ABOVE_NEXT - room().y});
  // The bounds for dragging use the card's size, so this must follow the last layOut().
  offerChoices();
  slideIn();
}

double qtype3::textSize() const {
  std::size_t longest = 0;
  const auto count = [&](const std::string& text) {
    if (!isPicture(text)) longest = std::max(longest, toLetters(quentaTools::stripSpecialChars(text)).size());
  };
  for (const auto& letter : LETTERS) count(item().text(letter + "Content"));
  for (const auto& number : NUMBERS) count(item().text("qImg" + number));
  const bool reading = host().isReading();
  const double size = reading ? quentaTools::getFontSizePassage(longest) : quentaTools::getFontSize(longest);
  // Long texts get three quarters of the size: outside of reading, 15 letters keep a size of 40,
  // and 16 make it 30. For reading, the change comes at 10 letters.
  return cut(size * (longest < (reading ? 10 : 16) ? 1 : 0.75));
}

void qtype3::addTargets(double textSize) {
  std::vector<std::string> present;
  std::vector<std::string> texts;
  for (const auto& number : NUMBERS) {
    const std::string& content = item().text("qImg" + number);
    if (content.empty()) continue;
    present.push_back(number);
    if (!isPicture(content)) texts.push_back(content);
  }
  const auto count = static_cast<double>(present.size());
  // There is a gap before, between and after the frames, hence one more than there are targets.
  const double width = cut((area::TEXT_WIDTH - (count + 1) * area::GAP) / count);
  ItemTextStyle style = textStyle(textSize);
  style.width = width - 20;
  // One size for all the texts, so that the targets look alike.
  style.size = fittingSize(texts, style, MOST_CHOICE);
  for (const auto& number : present) {
    const std::string& content = item().text("qImg" + number);
    const bool drawn = isPicture(content);
    const auto frame = add(make<Sprite>());
    frame->setName("qImg" + number);
    // Gives the frame its width only. The height is not known before layOut(), and layOutTargets()
    // then draws it again with the width read from here.
    frame->graphics().rect({0, 0, width, 1}, fill(tones::INK));
    const auto shown = add(drawn ? picture(content) : Ref<Sprite>(make<ItemText>(content, style)));
    const std::string& file = item().text("narr_targetfile" + number);
    host().addNarrated({.object = shown,
                        .file = file,
                        .label = "target",
                        .place = drawn ? Narrated::Place::Below : Narrated::Place::Before,
                        .nudge = drawn ? Point{} : TO_LETTERS});
    // Only a picture that speaks needs room under it; the speaker of a text stands before it.
    _targets.push_back({frame, shown, drawn && !file.empty() ? area::GAP : 0});
  }
}

void qtype3::addChoices(double textSize) {
  std::vector<std::string> present;
  std::vector<std::string> texts;
  for (const auto& letter : LETTERS) {
    const std::string& content = item().text(letter + "Content");
    if (content.empty()) continue;
    present.push_back(letter);
    if (!isPicture(content)) texts.push_back(content);
  }
  const auto count = static_cast<double>(present.size());
  // Between two neighbours there is room for a speaker, so four choices give up three times 45.
  const double width = (area::TEXT_WIDTH - SPEAKER * (count - 1)) / count;
  ItemTextStyle style = textStyle(textSize);
  style.width = width - 2 * TILE;
  style.size = fittingSize(texts, style, MOST_CHOICE - TILE - FOOT);
  for (const auto& letter : present) {
    const std::string& content = item().text(letter + "Content");
    const bool drawn = isPicture(content);
    const auto card = add(make<Sprite>());
    card->setName(letter);
    if (drawn) {
      // The picture is shrunk inside its card. layOut() sets the scale of the card itself, and so
      // does not undo this.
      shrink(*card->add(picture(content)), width, MOST_CHOICE);
    } else {
      const auto text = make<ItemText>(content, style);
      quentaUIdresser::dress(*card, {std::max(LEAST_TILE, text->width() + 2 * TILE), text->height() + TILE + FOOT, 1},
                             text);
    }
    host().addNarrated({.object = card,
                        .file = item().text(letter + "AudioFile"),
                        .label = "choice",
                        .place = drawn ? Narrated::Place::Below : Narrated::Place::Before,
                        .nudge = drawn ? Point{} : TO_LETTERS});
    _choices.push_back({.card = card});
  }
}

void qtype3::offerChoices() {
  for (Choice& choice : _choices) {
    const Rect within{area::BORDER, area::TOP, area::WIDTH - choice.card->width(),
                      area::HEIGHT - area::TOP - area::BORDER - choice.card->height()};
    // The callbacks hold a reference into _choices, so nothing may be added to it or removed from
    // it afterwards. Lifting frees the target at once, though its frame is shown again only at the
    // drop.
    _hand.offer(*choice.card, {.within = within,
                               .lifted = [&choice] { choice.target = HOME; },
                               .dropped = [this, &choice] { drop(choice); }});
  }
}

// Divides the height between the targets and the row of answers beneath. It can run twice, so
// every scale is set back to 1 before measuring.
void qtype3::layOut(const Rect& where) {
  const auto cards = spritesOf(_choices, &Choice::card);
  double speaker = 0;
  for (const Target& target : _targets) speaker = std::max(speaker, target.speaker);
  // When room is short, the answers give way too.
  const double least = 2 * MARGIN + LEAST_CONTENT + speaker + FREE / 2;
  // The row of answers and the slot in the frames share equally what the rest leaves. With a
  // height of 400 and no speaker, least is 30 + 40 + 30 = 100, so each may have 150.
  const double most = (where.height - least) / 2;
  for (const auto& card : cards) card->setScale(1);
  const double scale = std::min(1.0, most / quentaLayout::tallest(cards));
  for (const auto& card : cards) card->setScale(scale);
  const double answers = quentaLayout::tallest(cards);
  // As high as the answers but at least 80, unless even that is more than its share.
  _slot = std::min(std::max(LEAST_SLOT, answers), most);

  double content = 0;
  const double free = where.height - FREE - answers - _slot - 2 * MARGIN - speaker;
  for (const Target& target : _targets) {
    target.content->setScale(1);
    // The content takes what is left over, but is not pressed below a height of 40 for want of
    // room.
    shrink(*target.content, target.frame->width() - 20, std::max(LEAST_CONTENT, free));
    content = std::max(content, target.content->height());
  }
  const double height = _targets.empty() ? 0 : content + speaker + _slot + 2 * MARGIN;
  // With 60 left over, 15 go above the targets, 30 between them and the answers, and 15 beneath.
  const double gap = (where.height - height - answers) / 2;
  const double top = cut(where.y + gap / 2);
  layOutTargets(top, height);

  const bool speak = std::any_of(cards.begin(), cards.end(),
                                 [this](const auto& card) { return !item().text(card->name() + "AudioFile").empty(); });
  quentaLayout::centerInArea(cards, {where.x, cut(top + height + gap), where.width, answers},
                             {.across = {speak ? SPEAKER : area::LEAST_GAP, 1.5 * area::LARGEST_GAP},
                              .centredDown = false,
                              .shrinks = false,
                              .columns = static_cast<int>(cards.size())});
  // Where a card returns to when it misses the targets or another takes its place.
  for (Choice& choice : _choices) choice.home = choice.card->position();
}

void qtype3::layOutTargets(double top, double height) {
  if (_targets.empty()) return;
  const double width = _targets.front().frame->width();
  for (const Target& target : _targets) {
    target.frame->graphics().clear().roundRect({0, 0, width, height}, 24, fill(tones::INK));
    target.frame->setAlpha(EMPTY);
  }
  quentaLayout::centerInArea(spritesOf(_targets, &Target::frame), {area::BORDER, top, area::TEXT_WIDTH, height},
                             {.across = {area::LEAST_GAP, 2 * area::LARGEST_GAP},
                              .centredDown = false,
                              .shrinks = false,
                              .columns = static_cast<int>(_targets.size())});
  for (const Target& target : _targets) {
    // From the top, a frame holds a margin, the content, room for a speaker, a second margin and
    // the slot, which reaches the lower edge.
    target.content->setPosition(target.frame->x() + (width - target.content->width()) / 2, top + MARGIN);
  }
}

void qtype3::slideIn() {
  // Four cards take 0.5, 0.7, 0.9 and 1.1 seconds, and so arrive one after the other. The speakers
  // are placed again after each arrival, as their cards have moved.
  double seconds = 0.5;
  for (const Choice& choice : _choices) {
    choice.card->setAlpha(0);
    choice.card->setY(choice.home.y + SLIDE);
    tween(*choice.card, seconds).alpha(1).y(choice.home.y).ease(Ease::ExpoOut).then([this] { host().placeNarrated(); });
    seconds += 0.2;
  }
}

void qtype3::drop(Choice& choice) {
  choice.target = targetUnder(*choice.card);
  if (choice.target == HOME) {
    choice.card->setPosition(choice.home);
  } else {
    // Whoever lay in this target goes home, so that no two choices share one.
    for (Choice& other : _choices) {
      if (&other == &choice || other.target != choice.target) continue;
      other.target = HOME;
      other.card->setPosition(other.home);
    }
    // The top of the card meets the top of the slot, whatever the height of the card.
    const Rect frame = _targets[static_cast<std::size_t>(choice.target)].frame->bounds();
    choice.card->setPosition(frame.centre().x - choice.card->width() / 2, frame.bottom() - _slot);
  }
  showFrames();
  host().placeNarrated();
  host().allowNext(true);
}

int qtype3::targetUnder(const Sprite& card) const {
  const Point middle = card.position() + Point{card.width() / 2, card.height() / 2};
  int nearest = HOME;
  // Just above 200, because the test below refuses equal distances: a drop at exactly 200 still
  // counts, and of two equally near targets the first one wins.
  double least = std::nextafter(REACH, REACH + 1);
  for (std::size_t i = 0; i < _targets.size(); ++i) {
    const Rect frame = _targets[i].frame->bounds();
    // A frame under the middle of the card wins at once, even if the centre of another is nearer.
    if (frame.contains(middle)) return static_cast<int>(i);
    const Point way = frame.centre() - middle;
    // Sideways and up or down are added: 120 and 70 make 190 and are caught, 150 and 60 make 210
    // and are not.
    const double distance = std::abs(way.x) + std::abs(way.y);
    if (distance >= least) continue;
    least = distance;
    nearest = static_cast<int>(i);
  }
  return nearest;
}

bool qtype3::isFilled(int target) const {
  return std::any_of(_choices.begin(), _choices.end(), [&](const Choice& choice) { return choice.target == target; });
}

void qtype3::showFrames() {
  for (std::size_t i = 0; i < _targets.size(); ++i) {
    // The frame vanishes under an answer and comes back when its target is empty.
    _targets[i].frame->setAlpha(isFilled(static_cast<int>(i)) ? 0 : EMPTY);
  }
}

bool qtype3::isComplete() const {
  for (std::size_t i = 0; i < _targets.size(); ++i) {
    if (!isFilled(static_cast<int>(i))) return false;
  }
  // Without targets there is nothing to fill, and the question does not count as complete.
  return !_targets.empty();
}

// A missing letter between others keeps its place. The last one has no comma.
std::string qtype3::answer() const {
  std::string all;
  for (const Choice& choice : _choices) {
    // Each entry is a digit and a comma, so the text must be twice as long as the letter's place
    // before its own entry. With only b in the first target and d in the second, it grows from
    // "0," to "0,1,", then "0,1,0," and ends as "0,1,0,2".
    const auto place = static_cast<std::size_t>(choice.card->name().front() - 'a');
    while (all.size() < 2 * place) all += "0,";
    all += std::to_string(choice.target + 1);
    if (place + 1 < LETTERS.size()) all += ",";
  }
  return all;
}

}  // namespace om::assessment
