#pragma once

#include <map>
#include <string>

#include "event/AppEvent.hpp"
#include "view/ModalPanel.hpp"

namespace om {

// The points of a block that has ended, and whether the pupil moves on.
class EndTGPointsView : public ModalPanel {
 public:
  EndTGPointsView();

 protected:
  void onAddedToStage() override;
  void onSignOut() override;

 private:
  void onShow(const BlockPoints& block);
  void onHide();
  void setText(const std::string& field, const std::string& text);

  Owner _opening;  // once its words are there
  bool _blockComplete = false;
  std::map<bool, std::size_t> _shownBefore;  // how often, by whether the pupil moved on: each time another message
};

}  // namespace om
