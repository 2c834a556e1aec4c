/*
 * Puts the text of a SHOW_SIMPLE_DIALOG event into a modal panel and opens it; the OK button and
 * the callback handed to open() both close it.
 */
#include "view/SimpleDialogView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"

namespace om {

SimpleDialogView::SimpleDialogView() : ModalPanel(0.5) {
  usePicture("SimpleDialogPanel");
  useButton("okBtn", [this] { close(); });
}

void SimpleDialogView::onAddedToStage() {
  GlobalDispatcher::getInstance().addEventListener(AppEvent::SHOW_SIMPLE_DIALOG, *this, &SimpleDialogView::onShow);
}

void SimpleDialogView::onShow(const std::string& text) {
  setMessage(text);
  open([this] { close(); });
}

}  // namespace om
