#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om::assessment {

// The bar at the top that fills while the pupil waits, with a line of text under it. It begins out of sight.
class quentaProgMeter : public Sprite {
 public:
  quentaProgMeter();

  void show();
  void hide();  // and empties it
  void setMessage(const std::string& text);
  void setPcent(double fraction);  // 0 to 1

 private:
  Ref<Sprite> _fill;
  Ref<Sprite> _message;
  double _full;  // the width of a full one
  bool _displayed = false;
};

}  // namespace om::assessment
