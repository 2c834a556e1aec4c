/*
 * Passes a new size to the tile alone; without one, nothing happens.
 */
#include "view/task/types/AbstractTypeItemView.hpp"

namespace om {

void AbstractTypeItemView::setWidth(double width) {
  if (_card) _card->setWidth(width);
}

void AbstractTypeItemView::setHeight(double height) {
  if (_card) _card->setHeight(height);
}

}  // namespace om
