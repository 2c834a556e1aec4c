#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// A small message that goes by itself. The pointer passes through it.
class quentaNotice : public Sprite {
 public:
  quentaNotice(const std::string& text, const Rect& place, double seconds);

 protected:
  void onAddedToStage() override;

 private:
  Point _place;
  double _seconds;
};

}  // namespace om::assessment
