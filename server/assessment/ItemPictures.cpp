/*
 * Turns a name such as "things-7-apple" into a PNG file. itemPicture() chooses the density,
 * drawNamed() takes the name apart into a Wish, and its first word finds the Kind whose function
 * draws it. isFit() has to come before the drawing, since a Wish gives out its numbers by index
 * without a check.
 */
#include "server/assessment/ItemPictures.hpp"

#include <algorithm>
#include <map>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/assessment/PictureKinds.hpp"

namespace om {

namespace {

using namespace pictureKinds;

struct Kind {
  std::string (*draw)(const Wish& wish);
  // Needs an entry for each number that draw reads by a fixed index, because isFit() takes the
  // length of this list as the least count.
  std::vector<int> highest = {};  // of each number that it needs; the last one holds for all that follow
};

const std::map<std::string, Kind>& kinds() {
  static const std::map<std::string, Kind> ALL = {
      {"things", {things, {20}}},
      {"heap", {heap, {20}}},
      {"groups", {groups, {6, 9}}},
      {"array", {array, {8, 12}}},
      {"frame", {tenFrame, {20}}},
      {"blocks", {blocks, {999}}},
      {"coins", {coins, {25}}},
      {"tiles", {tiles, {10, 12}}},
      {"pie", {pie, {12, 12}}},
      {"bar", {bar, {12, 12}}},
      {"line", {numberLine, {9999, 9999, 20, 20}}},
      {"chart", {chart, {10}}},
      {"shape", {shape}},
      {"sides", {sides, {99, 99}}},
      {"angle", {angle, {180}}},
      {"cubes", {cubes, {6, 6, 6}}},
      {"clock", {clock, {12, 59}}},
      {"pencil", {pencil, {12, 12}}},
      {"strip", {strip, {20}}},
      {"ruler", {ruler, {20}}},
      {"counter", {counter, {1000}}},
      {"coin", {coin, {25}}},
      {"tray", {tray}},
      {"pans", {pans, {99}}},
      {"axis", {axis, {16, 999, 999, 16}}},
      {"plane", {plane, {16, 12}}},
      {"figure", {figure, {12, 8, 4}}},
      {"arrow1", {arrowToNext}},
      {"arrow2", {arrowToSpeaker}},
      {"bed", {bed}},
  };
  return ALL;
}

constexpr std::size_t MOST_NUMBERS = 8;
constexpr double SHARP = 2;
const std::string SMALL = "small-";

bool isFit(const Wish& wish, const Kind& kind) {
  if (wish.size() < kind.highest.size() || wish.size() > MOST_NUMBERS) return false;
  // In coins-25-10-1 each number is held against the one limit 25. A kind without limits takes no
  // numbers at all, and testing that first keeps size() - 1 from being used on an empty list.
  for (std::size_t i = 0; i < wish.size(); ++i)
    if (kind.highest.empty() || wish[i] < 0 || wish[i] > kind.highest[std::min(i, kind.highest.size() - 1)])
      return false;
  return true;
}

std::optional<std::string> drawNamed(const std::string& name, double density) {
  Wish wish{.density = density};
  const std::string first = name.substr(0, name.find('-'));
  // from stands on a dash: in "things-7-apple" at 6 and then at 8, which gives the parts "7" and
  // "apple". As dashes only separate, no number can be negative.
  for (std::size_t from = first.size(); from < name.size();) {
    const std::size_t end = std::min(name.find('-', from + 1), name.size());
    const std::string part = name.substr(from + 1, end - from - 1);
    if (!part.empty() && part.find_first_not_of("0123456789") == std::string::npos) {
      wish.numbers.push_back(toInt(part));
    } else {
      // A later word replaces an earlier one.
      wish.word = part;
    }
    from = end;
  }
  const auto kind = kinds().find(first);
  if (kind == kinds().end() || !isFit(wish, kind->second)) return std::nullopt;
  const std::string png = kind->second.draw(wish);
  // A drawing function may refuse by an empty string, as shape() does for a word that it doesn't
  // know.
  return png.empty() ? std::nullopt : std::optional(png);
}

}  // namespace

std::optional<std::string> itemPicture(const std::string& name) {
  // Makes no difference to kinds that set their density to 1 themselves, as strip() and ruler()
  // do.
  if (name.starts_with(SMALL)) return drawNamed(name.substr(SMALL.size()), 1);
  return drawNamed(name, SHARP);
}

}  // namespace om
