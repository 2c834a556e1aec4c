#pragma once

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "view/ModalPanel.hpp"

namespace om {

// Asks a question; the answer is a DialogEvent. Who asked listens for it right after asking.
class DialogView : public ModalPanel {
 public:
  DialogView();

 protected:
  void onAddedToStage() override;

 private:
  void onShow(const Question& question);
  void onHide() { close(); }
  void answer(EventName<> name);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
};

}  // namespace om
