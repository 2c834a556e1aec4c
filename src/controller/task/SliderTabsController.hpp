#pragma once

#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"

namespace om {

class SliderTabView;

// The tabs on the edge of a long tray, one for each place value: a click slides the tray to the first value of that
// place.
class SliderTabsController : public Sprite {
 public:
  struct Tab {
    std::string label;
    double x;  // in the tray's row
  };
  explicit SliderTabsController(std::vector<Tab> tabs);

 private:
  void follow(double middle);
  void select(std::size_t chosen);

  std::vector<Tab> _tabs;
  std::vector<Ref<SliderTabView>> _views;
};

}  // namespace om
