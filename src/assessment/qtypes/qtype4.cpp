/*
 * Builds a question in which counters are dragged from a well at the foot onto pictures, and the
 * values lying on each picture are summed. A counter's target field is the single record of where
 * it is: the item's starting counts, lifting and dropping all change it, while refreshChoices
 * derives scale and position from it and answer derives the sums. The build steps depend on one
 * another, as the counters are handed out once pictures and counters exist, and drawn once both
 * layouts have set their scales and homes.
 */
#include "assessment/qtypes/qtype4.hpp"

#include <algorithm>

#include "assessment/quentaUI/quentaLayout.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"
#include "platform/OwnedCallback.hpp"
#include "platform/Platform.hpp"

namespace om::assessment {

namespace {

constexpr int MOST_COUNTERS = 100;  // of a kind
constexpr double WELL_TOP = area::HEIGHT - area::BORDER - area::WELL;

// Keeps a count from the item within bounds: -3 becomes 0 and 250 becomes 100.
int countOf(const std::string& text) { return std::clamp(static_cast<int>(toInt(text)), 0, MOST_COUNTERS); }

}  // namespace

qtype4::qtype4(const Item& item, EngineHost& host) : NarratedQuestion(item, host) {
  for (const auto* const number : {"1", "2", "3", "4"}) {
    // The first place is kept even without a picture; a later one without a picture is skipped and
    // those after it move up. With qImg2 empty, qImg3 becomes index 1 and is reported as "b", yet
    // it still reads its starting counts from the "img3" fields.
    const std::string& picture = item.text(std::string("qImg") + number);
    if (_targets.empty() || !picture.empty()) _targets.push_back({picture, std::string("img") + number});
  }
}

std::vector<std::string> qtype4::pictures() const {
  return picturesIn({"qImg1", "qImg2", "qImg3", "qImg4", "aContent", "bContent", "cContent", "dContent"});
}

void qtype4::begin() {
  if (!host().narratesByItself()) return;
  // Tied to life(), because it may run after preAud has been spoken. Without preAud it is called
  // at once.
  const OwnedCallback<> question{life(), [this] {
                                   if (!item().text("narAud").empty()) host().say(item().text("narAud"), nullptr);
                                 }};
  if (item().text("preAud").empty()) {
    question();
  } else {
    host().say(item().text("preAud"), question);
  }
}

void qtype4::build() {
  addTargets();
  addQuestion(questionText(), textStyle(quentaTools::QUESTION_SIZE));
  addCounters();
  fillTargets();
  layOutWell();
  layOutTargets();
  refreshChoices();
}

void qtype4::addTargets() {
  for (std::size_t i = 0; i < _targets.size(); ++i) {
    if (!isPicture(_targets[i].picture)) continue;
    const auto shown = picture(_targets[i].picture);
    // A picture without width gives the place no sprite. The place keeps its index, but it gets no
    // starting counters and no drop can land on it.
    if (shown->width() == 0) continue;
    _targets[i].sprite = add(shown);
    shown->setName("qImg" + std::to_string(i));
  }
}

void qtype4::addCounters() {
  for (const char kind : {'a', 'b', 'c', 'd'}) {
    const std::string letter(1, kind);
    if (!isPicture(item().text(letter + "Content"))) continue;
    const int value = toInt(item().text(letter + "Val"));
    for (int i = countOf(item().text(letter + "Num")); i > 0; --i) {
      const auto counter = add(make<Sprite>());
      counter->setName(letter + std::to_string(i));
      counter->add(picture(item().text(letter + "Content")));
      // A value of 0 counts as 1, so that a counter always changes the sum.
      _counters.push_back({counter, kind, value == 0 ? 1 : value});
    }
  }
  // The handlers keep references into _counters, so they are made in a second loop, when the
  // vector has stopped growing. Adding a counter later could move the elements and leave those
  // references dangling.
  for (Counter& counter : _counters) {
    const auto lifted = [this, &counter] {
      counter.sprite->setScale(_wellScale);
      // From here on the counter belongs to no place, so answer leaves it out while it is carried.
      counter.target = NOWHERE;
    };
    const auto dropped = [this, &counter] {
      // NOWHERE is a valid result: refreshChoices then sends the counter back to its home in the
      // well.
      counter.target = findDropTarget(*counter.sprite);
      refreshChoices();
      host().allowNext(true);
    };
    _hand.offer(*counter.sprite, {.lifted = lifted, .dropped = dropped});
  }
}

// Starting counters are taken from those of the well, not made in addition. The field for kind a
// on the first place is "img1aNum"; with 3 in it, the first three free counters of kind a go
// there.
void qtype4::fillTargets() {
  for (std::size_t i = 0; i < _targets.size(); ++i) {
    if (!_targets[i].sprite) continue;
    for (const char kind : {'a', 'b', 'c', 'd'}) {
      for (int left = countOf(item().text(_targets[i].counts + kind + "Num")); left > 0; --left) {
        const auto free = std::find_if(_counters.begin(), _counters.end(), [&](const Counter& counter) {
          return counter.kind == kind && counter.target == NOWHERE;
        });
        if (free == _counters.end()) {
          diagnostic("an item wants more counters of kind " + std::string(1, kind) + " than it has");
          // Leaves the loop for this kind alone; the other kinds are still handed out.
          break;
        }
        free->target = static_cast<int>(i);
      }
    }
  }
}

std::vector<Ref<Sprite>> qtype4::counters() const {
  std::vector<Ref<Sprite>> sprites;
  for (const Counter& counter : _counters) sprites.push_back(counter.sprite);
  return sprites;
}

// One row. When it is too long, the counters overlap and keep their size.
void qtype4::layOutWell() {
  const auto sprites = counters();
  if (sprites.empty()) return;
  // The scale never goes above 1, and the inner max keeps the divisor from being zero. Counters
  // twice as tall as the well get 0.5.
  _wellScale = std::min(1.0, area::WELL / std::max(1.0, quentaLayout::tallest(sprites)));
  for (const auto& sprite : sprites) sprite->setScale(_wellScale);
  quentaLayout::centerInArea(sprites, {area::BORDER, WELL_TOP, area::TEXT_WIDTH, area::WELL},
                             {.down = {area::LEAST_GAP, area::LARGEST_GAP / 2},
                              .shrinks = false,
                              .columns = static_cast<int>(sprites.size())});
  const double width = quentaLayout::widest(sprites);
  if (sprites.back()->bounds().right() > area::BORDER + area::TEXT_WIDTH) {
    // Spreads the left edges so that the last slot ends at the right edge of the area. With 11
    // counters 100 wide in a width of 800 the pitch is 70: neighbours overlap by 30 and the last
    // slot runs from 700 to 800. Narrower counters are centred in their slot.
    const double pitch = (area::TEXT_WIDTH - width) / static_cast<double>(sprites.size() - 1);
    for (std::size_t i = 0; i < sprites.size(); ++i) {
      sprites[i]->setX(area::BORDER + static_cast<double>(i) * pitch + (width - sprites[i]->width()) / 2);
    }
  }
  // Taken after any overlapping, and also for counters that start on a picture, so that these have
  // a slot to return to.
  for (Counter& counter : _counters) counter.home = counter.sprite->position();
}

void qtype4::layOutTargets() {
  std::vector<Ref<Sprite>> sprites;
  for (const Target& target : _targets) {
    if (target.sprite) sprites.push_back(target.sprite);
  }
  if (sprites.empty()) return;
  const auto place = [&](double above) {
    quentaLayout::centerInArea(
        sprites, {room().x, room().y + above, room().width, WELL_TOP - room().y - above},
        {.down = {area::LEAST_GAP, area::LARGEST_GAP / 2}, .columns = static_cast<int>(sprites.size())});
  };
  place(0);
  // Where the row comes out too close to the top of the room, it is laid out again in an area that
  // starts LEAST_GAP lower.
  if (sprites.front()->y() < room().y + area::LEAST_GAP) place(area::LEAST_GAP);
  _targetScale = sprites.front()->scaleX();
}

void qtype4::refreshChoices() {
  for (Counter& counter : _counters) {
    // Counters on a picture shrink along with it, so they keep their size relative to what it
    // shows.
    counter.sprite->setScale(counter.target == NOWHERE ? _wellScale : _wellScale * _targetScale);
    if (counter.target == NOWHERE) counter.sprite->setPosition(counter.home);
  }
  for (std::size_t i = 0; i < _targets.size(); ++i) {
    if (_targets[i].sprite) fillRows(static_cast<int>(i));
  }
}

// Rows go up from the first one; they move together where they would leave the picture.
void qtype4::fillRows(int target) {
  const Rect picture = _targets[static_cast<std::size_t>(target)].sprite->bounds();
  // The offsets are in the picture's own measure and must be scaled with it: an offset of 40 at
  // scale 0.5 is 20 from the edge.
  const Point first{picture.x + toInt(item().text("targetOffsetX")) * _targetScale,
                    picture.y + toInt(item().text("targetOffsetY")) * _targetScale};
  std::vector<std::vector<Sprite*>> rows(1);
  double x = first.x;
  double height = 0;
  for (const Counter& counter : _counters) {
    if (counter.target != target) continue;
    Sprite& sprite = *counter.sprite;
    // The unscaled width of the first counter sets the column width for all kinds, so that mixed
    // kinds still line up.
    const double step = _counters.front().sprite->width() / _counters.front().sprite->scaleX() * sprite.scaleX();
    sprite.setX(cut(x));
    rows.back().push_back(&sprite);
    height = std::max(height, sprite.height());
    x += step;
    // The width of the counter just placed stands in for that of the next one. A row may therefore
    // be opened that stays empty, which is dropped after the loop.
    if (x + sprite.width() > picture.right()) {
      rows.emplace_back();
      x = first.x;
    }
  }
  if (rows.back().empty() && rows.size() > 1) rows.pop_back();
  const auto above = static_cast<double>(rows.size() - 1);
  // Shares the height above the first row among the rows above it, but never spaces them wider
  // than the tallest counter. With 90 free, three rows above and a height of 40, the pitch is 30
  // and rows overlap by 10; with two rows above, 45 is cut to 40.
  const double pitch = above > 0 ? std::clamp((first.y - picture.y) / above, 0.0, height) : 0;
  for (std::size_t row = 0; row < rows.size(); ++row) {
    for (Sprite* const sprite : rows[row]) sprite->setY(cut(first.y - static_cast<double>(row) * pitch));
  }
}

int qtype4::findDropTarget(const Sprite& counter) const {
  const Rect bounds = counter.bounds();
  // The middle is tried on all places before the top and bottom edges, so a counter that touches
  // two pictures goes to the one under its middle.
  for (const double y : {bounds.centre().y, bounds.top(), bounds.bottom()}) {
    for (std::size_t i = 0; i < _targets.size(); ++i) {
      if (_targets[i].sprite && _targets[i].sprite->bounds().contains({bounds.centre().x, y})) {
        return static_cast<int>(i);
      }
    }
  }
  return NOWHERE;
}

// The letters here stand for places, not for kinds of counter. Three counters worth 5 on the first
// place give "a:15,b:0,c:0,d:0". The array has room for four, which is as many places as the
// constructor can make.
std::string qtype4::answer() const {
  std::array<int, 4> sums{};
  for (const Counter& counter : _counters) {
    if (counter.target != NOWHERE) sums.at(static_cast<std::size_t>(counter.target)) += counter.value;
  }
  std::string all;
  for (std::size_t i = 0; i < sums.size(); ++i) {
    all += (i > 0 ? "," : "") + std::string(1, "abcd"[i]) + ":" + std::to_string(sums.at(i));
  }
  return all;
}

}  // namespace om::assessment
