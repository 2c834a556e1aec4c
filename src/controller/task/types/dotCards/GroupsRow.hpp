#pragma once

#include <string>
#include <vector>

#include "controller/task/types/SentenceRow.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "controller/task/types/dotCards/EqualGroups.hpp"

namespace om {

class DotView;

// The dots of an item, given or put in by the pupil; nothing of an empty blank.
[[nodiscard]] Ref<DotView> shownDots(const TypeItemController& item);

// The cards of equal groups: the groups in one line or two, the equals sign and the whole. Its y 0 is the middle.
class GroupsRow : public Sprite {
 public:
  using Items = std::vector<Ref<TypeItemController>>;

  explicit GroupsRow(bool groupsFirst);

  // whole: nullptr while it is not known.
  void show(const Items& groups, const Ref<TypeItemController>& whole);
  // The groups that a pupil builds, from the equals sign outwards.
  void showBuilt(const Items& groups);

  [[nodiscard]] const Items& groups() const { return _groups; }
  [[nodiscard]] const Ref<TypeItemController>& whole() const { return _whole; }
  [[nodiscard]] const Ref<TypeItemController>& equals() const { return _equals; }
  [[nodiscard]] Items items() const;  // in the order in which they are read

  // Of the cards; what hangs under them does not count.
  [[nodiscard]] double width() const override { return _width * scaleX(); }
  [[nodiscard]] double height() const override { return _height * scaleY(); }

 private:
  void setGroups(const Items& groups);
  void arrange(const std::vector<equalGroups::Spot>& spots);
  void put(TypeItemController& item, double x, double middle) const;

  bool _groupsFirst;
  Items _groups;
  Ref<TypeItemController> _whole;
  Ref<TypeItemController> _equals;
  double _width = 0;
  double _height = 0;
};

}  // namespace om
