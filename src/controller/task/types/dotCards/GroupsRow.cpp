/*
 * Lays out the cards of equal groups around an equals sign and measures the row they make. show
 * and showBuilt both first take over the groups and then arrange them by the spots from
 * equalGroups, because arrange reads the cards by the index of their spot. showBuilt leaves the
 * whole as the last show has set it.
 */
#include "controller/task/types/dotCards/GroupsRow.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {

namespace {
constexpr double GAP = 15;
}

Ref<DotView> shownDots(const TypeItemController& item) {
  if (!item.isFill()) return std::dynamic_pointer_cast<DotView>(item.item());
  return item.fill() ? std::dynamic_pointer_cast<DotView>(item.fill()->item()) : nullptr;
}

GroupsRow::GroupsRow(bool groupsFirst)
    : _groupsFirst(groupsFirst), _equals(add(make<TypeItemController>("cards", std::vector<std::string>{"="}))) {}

void GroupsRow::show(const Items& groups, const Ref<TypeItemController>& whole) {
  if (_whole && _whole != whole) remove(*_whole);
  if (whole && whole != _whole) add(whole);
  _whole = whole;
  setGroups(groups);
  arrange(equalGroups::spots(static_cast<int>(groups.size())));
}

void GroupsRow::showBuilt(const Items& groups) {
  setGroups(groups);
  arrange(equalGroups::builtSpots(static_cast<int>(groups.size()), _groupsFirst));
}

GroupsRow::Items GroupsRow::items() const {
  Items all = _groups;
  Items others = {_equals};
  if (_whole) others.insert(_groupsFirst ? others.end() : others.begin(), _whole);
  all.insert(_groupsFirst ? all.end() : all.begin(), others.begin(), others.end());
  return all;
}

// Cards that stay are neither removed nor added again; only those that are gone leave, and only
// those with another parent come in.
void GroupsRow::setGroups(const Items& groups) {
  for (const auto& old : _groups) {
    if (std::find(groups.begin(), groups.end(), old) == groups.end()) remove(*old);
  }
  for (const auto& group : groups) {
    if (group->parent() != this) add(group);
  }
  _groups = groups;
}

void GroupsRow::arrange(const std::vector<equalGroups::Spot>& spots) {
  double cardWidth = 0;
  double cardHeight = 0;
  int columns = 0;
  int lines = 1;
  for (std::size_t i = 0; i < spots.size(); ++i) {
    cardWidth = std::max(cardWidth, _groups[i]->width());
    cardHeight = std::max(cardHeight, _groups[i]->height());
    columns = std::max(columns, spots[i].column + 1);
    lines = std::max(lines, spots[i].line + 1);
  }
  // Each column brings its gap along, so three cards of 80 take 285 and the equals sign can stand
  // right there. All cells have the size of the largest card.
  const double groupsWidth = columns * (cardWidth + GAP);
  const double wholeWidth = _whole ? _whole->width() + GAP : 0;
  const double equalsX = _groupsFirst ? groupsWidth : wholeWidth;
  const double groupsX = _groupsFirst ? 0 : equalsX + _equals->width() + GAP;
  for (std::size_t i = 0; i < spots.size(); ++i) {
    // Lines are counted from the middle: one line lies at 0, two lie at -0.5 and 0.5, so with
    // cards 100 high their middles are at -57.5 and 57.5.
    const double line = spots[i].line - (lines - 1) / 2.0;
    put(*_groups[i], groupsX + spots[i].column * (cardWidth + GAP), line * (cardHeight + GAP));
  }
  put(*_equals, equalsX, 0);
  if (_whole) put(*_whole, _groupsFirst ? equalsX + _equals->width() + GAP : 0, 0);
  _width = groupsWidth + _equals->width() + wholeWidth;
  _height = std::max({lines * (cardHeight + GAP) - GAP, _equals->height(), _whole ? _whole->height() : 0});
}

void GroupsRow::put(TypeItemController& item, double x, double middle) const {
  item.setPosition(x, roundHalfUp(middle - item.height() / 2));
}

}  // namespace om
