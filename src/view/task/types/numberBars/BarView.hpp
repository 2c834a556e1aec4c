#pragma once

#include <optional>
#include <string>
#include <vector>

#include "view/task/types/AbstractTypeItemView.hpp"

namespace om::numberBars {

// A number as place-value bars side by side on one line, a sign, or the spotlight of a slot ("fill"). Signs and their
// slots are never scaled.
class BarView : public AbstractTypeItemView {
 public:
  BarView(const std::vector<std::string>& parts, bool scale);

  void update(const std::vector<std::string>& parts) override;
  [[nodiscard]] double getYAdjust() const override { return _yAdjust; }
  void turnRed() override;
  void removeRed() override;
  [[nodiscard]] std::vector<Rect> getHighlightPlacement() const override;
  void setDraggingY(bool dragging) override;

  // Of a slot: "empty" shows the spotlight; "filled" a frame around each bar that lies in it; "tens" after that also
  // the spotlight, to the right of them; "multiplication" both.
  void switchMode(const std::string& mode, const std::vector<Rect>& placements) override;

 private:
  void coverGrabArea(bool low);
  void addFrame(const Rect& around, double foot);
  [[nodiscard]] double endOfFrames() const;

  double _scale;
  double _yAdjust = 0;
  std::vector<std::string> _parts;
  std::vector<Ref<Sprite>> _bars;
  std::vector<Ref<Sprite>> _redMarks;
  std::optional<double> _restingY;  // of a low bar; while it is carried, it lies in the middle of its grab area
  Ref<Sprite> _spotlight;
  Ref<Sprite> _frames;
};

}  // namespace om::numberBars
