#pragma once

#include <string>

#include "utils/TextField.hpp"

namespace om {

// A few words in front of the whole screen, until the user presses OK.
class TextPanel : public Sprite {
 public:
  TextPanel();
  void show(const std::string& text);

 protected:
  virtual void closed() {}

 private:
  Ref<TextField> _text;
};

}  // namespace om
