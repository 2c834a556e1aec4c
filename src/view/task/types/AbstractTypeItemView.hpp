#pragma once

#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"

namespace om {

// The picture of one item of a task: a number tile, a dot card, a bar, a label on a number line. Most operations
// concern only some of them and do nothing here.
class AbstractTypeItemView : public Sprite {
 public:
  // The drawn tile, which drops are tested against; nullptr when there is none.
  [[nodiscard]] const Ref<Sprite>& card() const { return _card; }
  [[nodiscard]] const Ref<Sprite>& invisibleBackground() const { return _invisibleBackground; }  // a wider drop area

  // Of the tile alone.
  [[nodiscard]] double width() const override { return _card ? _card->width() : 0; }
  [[nodiscard]] double height() const override { return _card ? _card->height() : 0; }
  void setWidth(double width) override;
  void setHeight(double height) override;

  virtual void update(const std::vector<std::string>& /*parts*/) {}  // draws a value by its place-value parts
  virtual void resetToNormalScale() {}
  virtual void resetScale(double /*scale*/) {}
  [[nodiscard]] virtual double tileW() const { return 0; }
  [[nodiscard]] virtual double tileH() const { return 0; }
  virtual void setInvisibleWidth(double /*width*/) {}

  // Bars: how far the tallest reaches above the usual height, red marks, and the frames of a slot.
  [[nodiscard]] virtual double getYAdjust() const { return 0; }
  virtual void turnRed() {}
  virtual void removeRed() {}
  virtual void switchMode(const std::string& /*mode*/, const std::vector<Rect>& /*placements*/) {}
  [[nodiscard]] virtual std::vector<Rect> getHighlightPlacement() const { return {}; }

  virtual void setDraggingY(bool /*dragging*/) {}  // a low bar lies in the middle of its grab area while it is carried

  // Number lines: the tick at the label.
  virtual void showTick(bool /*show*/) {}
  virtual void moveTickX(double /*amount*/) {}
  [[nodiscard]] virtual double getFillY() const { return _card ? _card->y() : 0; }
  virtual void showTile(bool /*show*/) {}

 protected:
  Ref<Sprite> _card;
  Ref<Sprite> _invisibleBackground;
};

}  // namespace om
