/*
 * Measures objects and turns wanted lengths into scales. ownBounds joins what an object draws with
 * its children's bounds and caches the result; the other boxes are that one mapped through
 * matrices, multiplied upwards from object to container. Setting a width or height reads the
 * unscaled box and changes only a scale.
 */
#include <cmath>

#include "platform/display/Sprite.hpp"

namespace om {

namespace {

// Whether the object lies on its side, so that its height is what shows as width.
bool lying(double rotation) { return std::fmod(std::abs(rotation), 180) == 90; }

// The sign of the present scale stays, so a mirrored object remains mirrored: length 50, own 100
// and present -2 give -0.5. An empty own size keeps the scale instead of dividing by zero.
double scaleFor(double length, double own, double present) {
  return own > 0 ? std::copysign(length / own, present) : present;
}

}  // namespace

Rect Sprite::ownBounds() const {
  if (!_ownBounds) {
    Rect all = contentBounds();
    if (_graphics) all = all.joined(_graphics->bounds());
    for (const auto& child : _children) all = all.joined(child->bounds());
    _ownBounds = all;
  }
  return *_ownBounds;
}

Rect Sprite::bounds() const { return matrix().map(ownBounds()); }

Rect Sprite::boundsIn(const Sprite& space) const {
  // Straight up where possible: no rounding by a way there and back.
  Matrix upwards;
  for (const Sprite* object = this; object; object = object->_parent) {
    if (object == &space) return upwards.map(ownBounds());
    upwards = object->matrix() * upwards;
  }
  // Reached when space does not contain this object: up to the top from here, then down into space
  // by the inverse.
  return (space.matrixToStage().inverse() * upwards).map(ownBounds());
}

Rect Sprite::boundsOnStage() const { return matrixToStage().map(ownBounds()); }

bool Sprite::touches(const Sprite& other) const { return boundsOnStage().overlaps(other.boundsOnStage()); }

double Sprite::width() const { return bounds().width; }
double Sprite::height() const { return bounds().height; }

void Sprite::setWidth(double width) {
  const Rect own = ownBounds();
  if (lying(_rotation)) {
    // At 90 degrees an own box of 100 by 20 shows 20 wide, so width 40 means a vertical scale of
    // 2.
    setScaleY(scaleFor(width, own.height, _scaleY));
  } else {
    setScaleX(scaleFor(width, own.width, _scaleX));
  }
}

void Sprite::setHeight(double height) {
  const Rect own = ownBounds();
  if (lying(_rotation)) {
    setScaleX(scaleFor(height, own.width, _scaleX));
  } else {
    setScaleY(scaleFor(height, own.height, _scaleY));
  }
}

Matrix Sprite::matrix() const {
  if (_rotation == 0) return {_scaleX, 0, 0, _scaleY, _x, _y};
  // The right factor acts first: scaled, then turned, then moved.
  return Matrix::translation(_x, _y) * Matrix::rotation(_rotation) * Matrix::scale(_scaleX, _scaleY);
}

Matrix Sprite::matrixToStage() const {
  Matrix upwards = matrix();
  for (const Sprite* container = _parent; container; container = container->_parent) {
    upwards = container->matrix() * upwards;
  }
  return upwards;
}

Point Sprite::toStage(Point own) const { return matrixToStage().map(own); }
Point Sprite::fromStage(Point stage) const { return matrixToStage().inverse().map(stage); }

}  // namespace om
