#pragma once

#include <string>

#include "controller/task/types/TypeItemController.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"

namespace om {

struct JumpOptions {
  bool isFill = false;  // the label is a blank for the tray's values
  double height = 150;  // of the curve
  double aside = 0;     // of the label, from beneath the arrowhead
  bool labelShown = true;
  bool animateFill = true;  // an empty label pulses
};

// A jump on a number line: an arc from its start to its end, an arrowhead on top that points the jump's way, and its
// length beneath that: a number, a fraction ("3/4") or a blank. It finds its own height in the line's row; its x are
// those of the row.
class AdditionItemView : public Sprite {
 public:
  AdditionItemView(double startX, const std::string& value, const JumpOptions& options = {});

  // --- The arc. ---

  void animateCurve(const Ref<Sprite>& end);  // its end stands where this object does, frame by frame
  void setStartX(double x);
  void setCurveHeight(double height);
  [[nodiscard]] double curveHeight() const { return _options.height; }

  // --- The label. ---

  [[nodiscard]] const std::string& value() const { return _value; }
  void setValue(const std::string& value);  // "0" has no arc; "none", a length still open, shows nothing at all
  void showFill(bool show);                 // the label, whatever it holds
  [[nodiscard]] const Ref<TypeItemController>& item() const { return _item; }
  [[nodiscard]] bool isFill() const { return _options.isFill; }

  [[nodiscard]] const Ref<Sprite>& curve() const { return _curveContainer; }  // glows apart from the label
  // Glows red, then rises and fades; so many seconds until it can be taken away.
  double highlightAsError();

 private:
  void showParts();
  void follow();
  void draw();

  JumpOptions _options;
  std::string _value;
  double _startX;
  double _endX;
  Ref<Sprite> _curveContainer;
  Ref<Sprite> _arc;
  Ref<Sprite> _arrow;
  Ref<TypeItemController> _item;
  Ref<Sprite> _trackingObject;
  Connection _following;
  Pulse _errorHighlight;
};

// The equal jumps of a multiplication or division.
using MultiplicationItemView = AdditionItemView;

}  // namespace om
