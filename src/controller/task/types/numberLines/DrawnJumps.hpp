#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "controller/task/TaskCarry.hpp"
#include "controller/task/types/numberLines/JumpRules.hpp"
#include "controller/task/types/numberLines/OrangePointController.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/types/numberLines/AdditionItemView.hpp"

namespace om {

// Points and jumps that the pupil puts on a number line. A gray point and the jump that would come follow the pointer
// over the line; a click puts them there. A point that is there can be carried to another tick, or off the line, where
// it shows an X and goes when it is let go.
//
// It stands at the origin of the line's row. What lies where is decided by the rules alone; this class shows it.
class DrawnJumps : public Sprite {
 public:
  struct Line {
    std::vector<double> ticks;                 // the x of each, in the row
    std::function<std::string(int)> lengthOf;  // the label of a jump over so many ticks
    Rect reach;                                // of the row: here it takes the pointer
    std::optional<int> taken = std::nullopt;   // where something starts: no point can stand there
  };
  DrawnJumps(Line line, std::unique_ptr<JumpRules> rules, const Ref<Sprite>& dragsLayer);

  void take(bool clicks);         // whether the line takes new points, at first not; carrying always works
  std::function<void()> changed;  // by the pupil: put, carried or taken away

  [[nodiscard]] const JumpRules::Landings& landings() const { return _landings; }
  void show(JumpRules::Landings landings);  // in place of what stands, as hints do
  double rejectAll();                       // shown as wrong, then gone; the seconds until it is done

  // To glow while they are spoken of. They are made anew whenever the landings change.
  [[nodiscard]] const Ref<OrangePointController>& point(std::size_t which) const { return _jumps.at(which).point; }
  [[nodiscard]] const Ref<AdditionItemView>& curve(std::size_t which) const { return _jumps.at(which).curve; }
  [[nodiscard]] const Ref<AdditionItemView>& total() const { return _total; }  // nothing while no jump is there

 protected:
  void onRemovedFromStage() override { _carry.abandon(); }

 private:
  struct Jump {
    Ref<OrangePointController> point;
    Ref<AdditionItemView> curve;  // nothing where only the point shows
  };

  [[nodiscard]] int nearestTick(double x) const;
  [[nodiscard]] double nextStart() const;
  Ref<AdditionItemView> addCurve(Sprite& to, double startX, const std::string& label, const JumpOptions& options,
                                 const Ref<Sprite>& end);
  void draw();
  void rest();
  void open();

  void showMarker(double x);
  void put(double x);
  void onPointDown(const Ref<OrangePointController>& point);
  void carryTo(std::size_t which, Point pointer, double pressedY);
  void drop(std::size_t which);
  void pupilMade(JumpRules::Landings landings);

  Line _line;
  std::unique_ptr<JumpRules> _rules;
  std::weak_ptr<Sprite> _dragsLayer;
  JumpRules::Landings _landings;
  std::vector<Jump> _jumps;
  Ref<AdditionItemView> _total;
  bool _takes = false;
  bool _resting = false;  // after a click or a drop, so that one press does not do two things
  Ref<Sprite> _catcher;   // takes the pointer over the line
  Ref<Sprite> _marker;    // what would come
  Ref<Sprite> _drawn;
  TaskCarry _carry;
};

}  // namespace om
