/*
 * Shows an error or a good notice, and sends an event when it has been confirmed by the button or
 * the Enter key.
 */
#include "view/ErrorView.hpp"

#include "event/GlobalDispatcher.hpp"

namespace om {

ErrorView::ErrorView() : ModalPanel(0.5) {
  usePicture("ErrorPanel");
  useButton("okBtn", [this] { confirm(); });
}

void ErrorView::onAddedToStage() {
  GlobalDispatcher::getInstance().addEventListener(AppEvent::SHOW_ERROR, *this, &ErrorView::onShowError);
}

void ErrorView::onShowError(const ErrorMessage& message) {
  // The code is put before the text on a line of its own; without one the text stands alone.
  const std::string code = message.error.empty() ? "" : "An error (" + message.error + ") occurred: \n";
  setMessage(code + message.text);
  part("glad")->setVisible(message.isGood);
  part("telling")->setVisible(!message.isGood);
  open([this] { confirm(); });
}

// Closed before the event goes out, so a hearer finds the panel already hidden.
void ErrorView::confirm() {
  close();
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::ERROR_READ);
}

}  // namespace om
