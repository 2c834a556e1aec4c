#pragma once

#include "event/AppEvent.hpp"
#include "view/TextPanel.hpp"

namespace om {

// The points of a block that has ended.
class EndTGPointsView : public TextPanel {
 protected:
  void onAddedToStage() override;
  void closed() override;

 private:
  void onShow(const BlockPoints& block);

  bool _blockComplete = false;
};

}  // namespace om
