#pragma once

#include <vector>

#include "platform/Sprite.hpp"

namespace om {

// The menu of the demonstration: a button for each stage.
class DemoView : public Sprite {
 public:
  DemoView();

  // The buttons, in the order of the stages.
  std::vector<Ref<Sprite>> showStages(const std::vector<int>& stages);

 protected:
  void onAddedToStage() override;

 private:
  Ref<Sprite> _menu = add(make<Sprite>());
};

}  // namespace om
