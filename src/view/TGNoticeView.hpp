#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

// Plays the introductions of the program and of its stages.
class TGNoticeView : public Sprite {
 public:
  TGNoticeView();

 private:
  static void onLoad(const std::string& file);
};

}  // namespace om
