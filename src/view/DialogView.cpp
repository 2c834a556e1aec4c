/*
 * Shows a question with the buttons it calls for and sends the answer as an event. The show event
 * sets text and buttons and opens the panel; a click or the Enter key then leads to the same
 * function, which closes the panel and sends the answer. The hide event closes it without one.
 */
#include "view/DialogView.hpp"

#include "event/DialogEvent.hpp"

namespace om {

DialogView::DialogView() : ModalPanel(0.5) {
  usePicture("YesNoPanel");
  useButton("yesBtn", [this] { answer(DialogEvent::DIALOG_YES); });
  useButton("noBtn", [this] { answer(DialogEvent::DIALOG_NO); });
  useButton("okBtn", [this] { answer(DialogEvent::DIALOG_OK); });
}

void DialogView::onAddedToStage() {
  _dispatcher.addEventListener(AppEvent::SHOW_DIALOG, *this, &DialogView::onShow);
  _dispatcher.addEventListener(AppEvent::HIDE_DIALOG, *this, &DialogView::onHide);
}

void DialogView::onShow(const Question& question) {
  using Buttons = Question::Buttons;
  setMessage(question.text);
  const std::pair<const char*, Buttons> buttons[] = {
      {"yesBtn", Buttons::YesNo}, {"noBtn", Buttons::YesNo}, {"okBtn", Buttons::Ok}};
  for (const auto& [name, shownFor] : buttons) {
    if (const auto button = part(name)) button->setVisible(question.buttons == shownFor);
  }
  // Without buttons there is no Enter action either: the panel stays until the hide event or a
  // sign-out closes it.
  if (question.buttons == Buttons::None) {
    open();
  } else {
    const auto name = question.buttons == Buttons::YesNo ? DialogEvent::DIALOG_YES : DialogEvent::DIALOG_OK;
    open([this, name] { answer(name); });
  }
}

// Hidden first, so that a hearer can ask the next question.
void DialogView::answer(EventName<> name) {
  close();
  _dispatcher.dispatchEvent(name);
}

}  // namespace om
