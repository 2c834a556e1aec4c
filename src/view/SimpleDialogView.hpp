#pragma once

#include "view/ModalPanel.hpp"

namespace om {

// A notice with an OK button.
class SimpleDialogView : public ModalPanel {
 public:
  SimpleDialogView();

 protected:
  void onAddedToStage() override;

 private:
  void onShow(const std::string& text);
};

}  // namespace om
