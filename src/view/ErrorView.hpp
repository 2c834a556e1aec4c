#pragma once

#include "event/AppEvent.hpp"
#include "view/ModalPanel.hpp"

namespace om {

// Tells the pupil what went wrong, and other plain notices.
class ErrorView : public ModalPanel {
 public:
  ErrorView();

 protected:
  void onAddedToStage() override;
  void onSignOut() override {}  // it may tell why

 private:
  void onShowError(const ErrorMessage& message);
  void confirm();
};

}  // namespace om
