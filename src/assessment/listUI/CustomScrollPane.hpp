#pragma once

#include "platform/widgets/ScrollPane.hpp"

namespace om::assessment {

// Only its bar scrolls it: a wheel turned by accident would carry a reader off his line.
class CustomScrollPane : public ScrollPane {
 public:
  using ScrollPane::ScrollPane;

 protected:
  void handleWheel(double /*lines*/) override {}
};

}  // namespace om::assessment
