/*
 * Turns the words of a script into a place on the stage. Two plain numbers are the place itself;
 * for the other forms find hands over to a lookup that walks the tree of sprites anew. Each lookup
 * gives a condition to first, which runs eachShown and also demands that the object lies on the
 * stage. Some conditions count as they are asked, so the order of the walk decides what a number
 * means. tree walks by itself and also lists objects that the lookups pass over.
 */
#include "playing/Finder.hpp"

#include <sstream>
#include <typeinfo>

#include "assessment/qtypes/qtype9.hpp"
#include "controller/task/SliderItemController.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "controller/task/types/numberBars/BarController.hpp"
#include "controller/task/types/numberLines/NumberLine.hpp"
#include "controller/task/types/numberLines/OrangePointController.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"
#include "utils/Amount.hpp"
#include "view/task/types/dotCards/Dot.hpp"
#include "view/task/types/fractions/BarView.hpp"

namespace om {

namespace {

// Overlapping is enough: an object partly beyond the edge still counts.
bool isOnStage(const Sprite& object) {
  const Rect bounds = object.boundsOnStage();
  return bounds.overlaps({0, 0, Stage::WIDTH, Stage::HEIGHT});
}

// The kind of a blank; empty for anything else.
// Of a fraction only its parts are blanks.
std::string blankKind(const Sprite& object) {
  const auto* const item = dynamic_cast<const TypeItemController*>(&object);
  if (item != nullptr && item->isFill() && item->item()) return item->itemType();
  const auto* const bar = dynamic_cast<const BarController*>(&object);
  return bar != nullptr && bar->isFill() ? bar->type() : "";
}

// Without a dot rfind gives npos, and npos + 1 wraps to 0, so the whole name remains.
std::string lastPart(const std::string& name) { return name.substr(name.rfind('.') + 1); }

std::string line(const Sprite& object) {
  std::ostringstream text;
  const Rect bounds = object.boundsOnStage();
  text << object.name() << "  " << numberText(roundHalfUp(bounds.x)) << ',' << numberText(roundHalfUp(bounds.y)) << ' '
       << numberText(roundHalfUp(bounds.width)) << 'x' << numberText(roundHalfUp(bounds.height));
  if (object.alpha() < 1) text << " alpha " << numberText(object.alpha());
  if (const auto* const field = dynamic_cast<const Text*>(&object)) text << " \"" << field->text() << '"';
  if (const auto* const value = dynamic_cast<const SliderItemController*>(&object)) text << " value " << value->value();
  if (const auto* const item = dynamic_cast<const BarController*>(&object)) text << " value " << item->value();
  return text.str();
}

void describe(const Sprite& container, int depth, std::ostringstream& text) {
  for (const auto& child : container.children()) {
    // Only the visible flag hides here, with the whole branch below it. Objects with alpha 0 or
    // beyond the stage are listed, unlike in the lookups.
    if (!child->visible()) continue;
    text << std::string(static_cast<std::size_t>(2 * depth), ' ') << line(*child) << '\n';
    describe(*child, depth + 1, text);
  }
}

}  // namespace

// Asks visit about a child before going into that child, and the first true ends the walk on all
// levels. A child with alpha 0 is skipped with everything in it. The container itself is not
// visited.
bool eachShown(const Sprite& container, const std::function<bool(const Ref<Sprite>&)>& visit) {
  return std::any_of(container.children().begin(), container.children().end(), [&](const Ref<Sprite>& child) {
    return child->visible() && child->alpha() > 0 && (visit(child) || eachShown(*child, visit));
  });
}

// Moves at even when nothing is found, so callers must look at Found::found. Words past the end
// read as empty, which lets the forms be tested without checking the length first.
Finder::Found Finder::find(const std::vector<std::string>& words, std::size_t& at) const {
  const auto word = [&](std::size_t index) { return index < words.size() ? words[index] : std::string(); };
  if (isNumber(word(at)) && isNumber(word(at + 1))) {
    const Point place{toNumber(word(at)), toNumber(word(at + 1))};
    at += 2;
    return {nullptr, place, true};
  }
  Ref<Sprite> object;
  if (word(at) == "tray" || word(at) == "blank") {
    // The kind is optional, so the next word is taken only if it is one of these three. In "drag
    // tray 40 to blank 1" the word after 40 is "to": two words are used up and "to" is left for
    // the caller.
    const bool ofKind = word(at + 2) == "numbers" || word(at + 2) == "bars" || word(at + 2) == "cards";
    const std::string kind = ofKind ? word(at + 2) : "";
    object = word(at) == "tray" ? trayValue(word(at + 1), kind) : blank(toInt(word(at + 1)), kind);
    at += ofKind ? 3 : 2;
  } else if (word(at) == "grid" && isNumber(word(at + 1)) && isNumber(word(at + 2))) {
    at += 3;
    // at has already moved by 3, so the column is two words back and the row one.
    return crossing(toInt(words[at - 2]), toInt(words[at - 1]));
  } else if (const std::string kind = word(at); (kind == "tick" || kind == "part") && Amount::read(word(at + 1))) {
    at += 2;
    return kind == "tick" ? tick(words[at - 1]) : part(toInt(words[at - 1]));
  } else if ((kind == "point" || kind == "dot") && isNumber(word(at + 1))) {
    const int number = toInt(word(at + 1));
    object = kind == "point" ? numbered<OrangePointController>(number) : numbered<Dot>(number);
    at += 2;
  } else {
    // A "tick", "point" or "grid" without a fitting number behind it also ends here and is looked
    // up as a name.
    object = named(word(at));
    at += 1;
  }
  if (!object) return {};
  return {object, object->boundsOnStage().centre(), true};
}

// Asks fits once for each shown object, in order, until one that fits also lies on the stage.
// Conditions that count rely on being asked just once.
Ref<Sprite> Finder::first(const std::function<bool(const Sprite&)>& fits) const {
  Ref<Sprite> found;
  eachShown(stage, [&](const Ref<Sprite>& object) {
    if (fits(*object) && isOnStage(*object)) found = object;
    return found != nullptr;
  });
  return found;
}

// These are separate walks, so a full name anywhere wins over a last part, and both win over a
// text, even one that comes earlier in the tree.
Ref<Sprite> Finder::named(const std::string& name) const {
  if (auto found = first([&](const Sprite& object) { return object.name() == name; })) return found;
  if (auto found = first([&](const Sprite& object) { return lastPart(object.name()) == name; })) return found;
  return first([&](const Sprite& object) {
    const auto* const field = dynamic_cast<const Text*>(&object);
    return field != nullptr && field->text() == name;
  });
}

// A part of the text is enough, while named wants all of it: "Great" is shown by "Great Job!".
bool Finder::showsText(const std::string& text) const {
  return first([&](const Sprite& object) {
           const auto* const field = dynamic_cast<const Text*>(&object);
           return field != nullptr && field->text().find(text) != std::string::npos;
         }) != nullptr;
}

Ref<Sprite> Finder::trayValue(const std::string& value, const std::string& kind) const {
  return first([&](const Sprite& object) {
    const auto* const item = dynamic_cast<const SliderItemController*>(&object);
    // A value whose parent is a TypeItemController counts as placed and no longer as one of the
    // tray.
    const bool placed = dynamic_cast<const TypeItemController*>(object.parent()) != nullptr;
    return item != nullptr && !placed && item->value() == value && (kind.empty() || item->itemType() == kind);
  });
}

Ref<Sprite> Finder::blank(int number, const std::string& kind) const {
  int count = 0;
  return first([&](const Sprite& object) {
    const std::string found = blankKind(object);
    if (found.empty() || (!kind.empty() && found != kind)) return false;
    // Reached only by blanks of the kind asked for, so "blank 2 bars" doesn't count the number
    // blanks between. Counting starts at 1.
    return ++count == number;
  });
}

template <class Kind>
Ref<Sprite> Finder::numbered(int number) const {
  // Rises only for objects of this Kind, because && asks for the cast first.
  int count = 0;
  return first(
      [&](const Sprite& object) { return dynamic_cast<const Kind*>(&object) != nullptr && ++count == number; });
}

// On the line itself, above the label.
Finder::Found Finder::tick(const std::string& value) const {
  const auto label = first([&](const Sprite& object) {
    const auto* const item = dynamic_cast<const TypeItemController*>(&object);
    // Compared as text: a label "7.0" is not the tick "7".
    return item != nullptr && dynamic_cast<const NumberLine*>(item->parent()) != nullptr &&
           item->values() == std::vector{value};
  });
  if (!label) return {};
  constexpr double ABOVE = 17;
  // Reckoned in the coordinates of the line, then moved to the stage. A label at x 100, y 60 and
  // 20 wide gives 110, 43 on the line.
  return {nullptr, label->parent()->toStage({label->x() + label->width() / 2, label->y() - ABOVE}), true};
}

Finder::Found Finder::part(int number) const {
  // Ends as the index within the bar that is found. With bars of 4 and 5 parts, part 6 starts as
  // 5, loses 4 at the first bar and is 1 in the second; its middle lies 1.5 parts from the left.
  int before = number - 1;  // parts, in the bar where it lies
  const auto found = first([&](const Sprite& object) {
    const auto* const bar = dynamic_cast<const fractions::BarView*>(&object);
    if (bar == nullptr) return false;
    if (before < bar->denominator()) return true;
    before -= bar->denominator();
    return false;
  });
  const auto bar = std::dynamic_pointer_cast<fractions::BarView>(found);
  if (!bar) return {};
  const double width = bar->barWidth() / bar->denominator();
  return {nullptr, bar->toStage({(before + 0.5) * width, bar->barHeight() / 2}), true};
}

Finder::Found Finder::crossing(int column, int row) const {
  const auto question = std::dynamic_pointer_cast<assessment::qtype9>(
      first([](const Sprite& object) { return dynamic_cast<const assessment::qtype9*>(&object) != nullptr; }));
  if (!question) return {};
  return {nullptr, question->pointOnStage(column, row), true};
}

std::string Finder::tree() const {
  std::ostringstream text;
  describe(stage, 0, text);
  return text.str();
}

}  // namespace om
