#pragma once

#include <string>

#include "view/ModalPanel.hpp"

namespace om {

class TextField;

// A notice that does not dim the screen.
class MessageView : public ModalPanel {
 public:
  MessageView();

 protected:
  void onAddedToStage() override;

 private:
  void onShow(const std::string& text);

  Ref<TextField> _text;
};

}  // namespace om
