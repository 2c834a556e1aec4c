#pragma once

#include "event/AppEvent.hpp"
#include "view/ModalPanel.hpp"

namespace om {

// The points of a block that has ended.
class EndTGPointsView : public ModalPanel {
 public:
  EndTGPointsView();

 protected:
  void onAddedToStage() override;

 private:
  void onShow(const BlockPoints& block);
  void confirm();

  bool _blockComplete = false;
};

}  // namespace om
