#pragma once

#include <concepts>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Owner.hpp"
#include "platform/display/Ref.hpp"
#include "platform/drawing/Filter.hpp"
#include "platform/drawing/Geometry.hpp"
#include "platform/drawing/Graphics.hpp"

namespace om {

class Canvas;
class Image;
class Stage;
struct Recolouring;

// Anything that can be shown: it may draw something itself (graphics) and holds children, drawn above that in their
// order. Made with make<Sprite>() and placed with add. All lengths are in the parent's units unless said otherwise.
class Sprite : public Owner, public std::enable_shared_from_this<Sprite> {
 public:
  Sprite();
  ~Sprite() override;

  // --- The tree. A child that stands elsewhere leaves its old parent in the same call. ---

  // On top of the others: const auto tile = row->add(make<NumberView>("34"));
  template <std::derived_from<Sprite> T>
  Ref<T> add(const Ref<T>& child) {
    insert(child, _children.size());
    return child;
  }
  // At an index, from 0 at the bottom; beyond the end means on top.
  template <std::derived_from<Sprite> T>
  Ref<T> addAt(const Ref<T>& child, std::size_t index) {
    insert(child, index);
    return child;
  }
  void remove(Sprite& child);  // nothing happens when it stands elsewhere
  void removeAll();
  void leave();  // its parent, if it has one
  void toFront();

  [[nodiscard]] const std::vector<Ref<Sprite>>& children() const { return _children; }
  [[nodiscard]] Sprite* parent() const { return _parent; }
  [[nodiscard]] Stage* stage() const;                            // nullptr while it is not on the stage
  [[nodiscard]] bool isInside(const Sprite& container) const;    // at any depth; an object is inside itself
  [[nodiscard]] std::size_t indexOf(const Sprite& child) const;  // children().size() when it is none of them
  // By name, first among the children, then deeper. find<Text>("label") also wants the type.
  template <class T = Sprite>
  [[nodiscard]] Ref<T> find(std::string_view name) const {
    return std::dynamic_pointer_cast<T>(findAny(name));
  }
  // Itself as a Ref, to hand on. Not in a constructor.
  template <class T = Sprite>
  [[nodiscard]] Ref<T> ref() {
    return std::dynamic_pointer_cast<T>(shared_from_this());
  }

  [[nodiscard]] const std::string& name() const;  // made unique when none was given
  void setName(std::string name);

  // --- Place and look. ---

  [[nodiscard]] double x() const { return _x; }
  [[nodiscard]] double y() const { return _y; }
  [[nodiscard]] Point position() const { return {_x, _y}; }
  [[nodiscard]] double scaleX() const { return _scaleX; }
  [[nodiscard]] double scaleY() const { return _scaleY; }
  [[nodiscard]] double rotation() const { return _rotation; }  // degrees clockwise
  [[nodiscard]] double alpha() const { return _alpha; }
  [[nodiscard]] bool visible() const { return _visible; }
  void setX(double x);
  void setY(double y);
  void setPosition(double x, double y);
  void setPosition(Point point) { setPosition(point.x, point.y); }
  void setScaleX(double scale);
  void setScaleY(double scale);
  void setScale(double scale);
  void setRotation(double degrees);
  void setAlpha(double alpha);    // at 0 it still takes the pointer
  void setVisible(bool visible);  // hidden it does not

  // The size of what it draws and holds, scaled; transparent and hidden children count, filters do not. Some classes
  // answer with a size of their own; bounds are always measured. Setting one scales the object.
  [[nodiscard]] virtual double width() const;
  [[nodiscard]] virtual double height() const;
  virtual void setWidth(double width);
  virtual void setHeight(double height);

  [[nodiscard]] Rect ownBounds() const;  // in its own space
  [[nodiscard]] Rect bounds() const;     // in its parent's
  [[nodiscard]] Rect boundsIn(const Sprite& space) const;
  [[nodiscard]] Rect boundsOnStage() const;
  // Whether the two boxes overlap on the stage.
  [[nodiscard]] bool touches(const Sprite& other) const;

  [[nodiscard]] Point toStage(Point own) const;
  [[nodiscard]] Point fromStage(Point stage) const;
  [[nodiscard]] Matrix matrix() const;         // to the parent's space
  [[nodiscard]] Matrix matrixToStage() const;  // while it is not there: as if its topmost container were

  [[nodiscard]] Graphics& graphics();

  // Slots keep the effects apart: a pulse in "wait" and a highlight in "spoken" show together.
  void setFilter(const std::string& slot, const Filter& filter);
  void setFilter(const Filter& filter) { setFilter("", filter); }
  [[nodiscard]] std::optional<Filter> filter(const std::string& slot = "") const;
  void removeFilter(const std::string& slot = "");
  void removeFilters();

  // Only what lies in this rectangle of the parent's space is shown and takes the pointer. Bounds do not change.
  void setWindow(std::optional<Rect> window);
  // When the object is scaled, only the middle rectangle (own space) is stretched; the borders keep their width.
  void setScaleGrid(std::optional<Rect> middle);
  // Everything in one colour (amount 1) or a part of the way there; the alpha stays.
  void setTint(Colour colour, double amount = 1);
  // Added to red, green and blue, each from -255 to 255.
  void setColourOffset(int red, int green, int blue);

  // --- The pointer. Listen with Owner::on. ---

  void setTakesPointer(bool takes);        // itself; its children may still
  void setChildrenTakePointer(bool take);  // else the object is hit as one whole
  void setHandCursor(bool hand);
  [[nodiscard]] bool takesPointer() const { return _takesPointer; }
  [[nodiscard]] bool childrenTakePointer() const { return _childrenTakePointer; }
  [[nodiscard]] bool handCursor() const { return _handCursor; }
  // A button: hand cursor on and hit as one whole; off: takes no pointer at all.
  void setButton(bool on);

  // Follows the pointer, keeping its distance to it (or centred on it), within the rectangle of the parent's space.
  // One object at a time.
  void startDrag(bool centred = false, std::optional<Rect> within = std::nullopt);
  void stopDrag();

  // --- Time. Begin with Owner::tween. ---

  void stopTweens();          // of this object; they end silently where they are
  void finishTweensInside();  // of this object and everything in it: all jump to their ends

 protected:
  // Told inside the call that places or takes away, outermost object first; children may be added in it.
  virtual void onAddedToStage() {}
  virtual void onRemovedFromStage() {}

  // For the platform's own kinds (Text, Picture, Bitmap): what they show besides graphics and children.
  [[nodiscard]] virtual Rect contentBounds() const { return {}; }
  [[nodiscard]] virtual bool contentContains(Point own) const { return contentBounds().contains(own); }
  virtual void drawContent(Canvas& /*canvas*/) {}
  // To be called when that has changed.
  void contentChanged();

 private:
  friend class Owner;
  friend class Stage;
  friend class Renderer;
  friend class PointerRouter;

  struct Look;
  struct Extras;  // what few objects have: name, filters, window, colours, listeners
  Extras& extras() const;

  void insert(Ref<Sprite> child, std::size_t index);
  [[nodiscard]] Ref<Sprite> findAny(std::string_view name) const;
  void placed();
  void taken();
  void changed();       // what it shows changed
  void moved();         // its place in the parent changed
  void lookChanged();   // how it shows in the parent changed: alpha, filters, colours, window
  void reachChanged();  // what of it takes the pointer changed
  void set(double& value, double to);
  void recolour(const Recolouring& colours);

  std::vector<Ref<Sprite>> _children;
  Sprite* _parent = nullptr;
  double _x = 0;
  double _y = 0;
  double _scaleX = 1;
  double _scaleY = 1;
  double _rotation = 0;
  double _alpha = 1;
  bool _visible = true;
  bool _takesPointer = true;
  bool _childrenTakePointer = true;
  bool _handCursor = false;
  bool _onStage = false;
  unsigned _revision = 0;  // grows with every change of what it shows, its children's included
  unsigned _contentRevision = 0;
  std::unique_ptr<Graphics> _graphics;
  mutable std::unique_ptr<Extras> _extras;
  mutable std::optional<Rect> _ownBounds;
};

}  // namespace om
