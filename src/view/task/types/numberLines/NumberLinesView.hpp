#pragma once

#include <string>
#include <vector>

#include "view/task/types/AbstractTypeItemView.hpp"

namespace om {

// The label under a tick of a number line, with the tick above it. "fill" is the empty square of a blank.
class NumberLinesView : public AbstractTypeItemView {
 public:
  explicit NumberLinesView(const std::string& symbol);

  void update(const std::vector<std::string>& parts) override;  // shows the first one
  void resetScale(double scale) override;                       // of the tile; usually 0.5
  void showTick(bool show) override;
  void moveTickX(double amount) override;
  void showTile(bool show) override;

 private:
  void setCard(const Ref<Sprite>& card);
  void placeCard();

  double _scale = 0.5;
  Rect _tile;  // without the text, which is higher
  Ref<Sprite> _tick;
};

}  // namespace om
