#pragma once

#include "platform/widgets/ScrollBar.hpp"

namespace om {

// A window of fixed size onto something larger, with scroll bars where they are needed. A finger moves the content
// itself, where it presses no button.
class ScrollPane : public Sprite {
 public:
  ScrollPane(double width, double height, const Ref<Sprite>& content = make<Sprite>());

  [[nodiscard]] const Ref<Sprite>& content() const { return _content; }
  // Measures the content anew, after it has changed.
  void refresh();
  void scrollTo(double y) { _down->scrollTo(y); }
  [[nodiscard]] double scrolled() const { return _down->at(); }
  void setScrollsAcross(bool scrolls);

  [[nodiscard]] double width() const override { return _width; }
  [[nodiscard]] double height() const override { return _height; }
  void setWidth(double width) override;
  void setHeight(double height) override;

 protected:
  // Up is positive. Another class may do something else with the wheel, or nothing.
  virtual void handleWheel(double lines);

 private:
  static constexpr double WHEEL_STEP = 40;

  void moveContent();
  void follow(double finger);

  double _width;
  double _height;
  bool _scrollsAcross = true;
  Ref<Sprite> _content;
  Ref<ScrollBar> _down = add(make<ScrollBar>(ScrollBar::Direction::Down, [this] { moveContent(); }));
  Ref<ScrollBar> _across = add(make<ScrollBar>(ScrollBar::Direction::Across, [this] { moveContent(); }));
  Connection _stroke;
  Connection _strokeEnd;
};

}  // namespace om
