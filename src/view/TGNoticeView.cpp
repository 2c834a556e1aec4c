/*
 * Plays an introduction film for LOAD_TG_NOTICE and reports its end by an event. onLoad() opens
 * the panel with a spinner and a locked OK button, onLoaded() starts the film, and onAdvanced()
 * unlocks the button. The button, a failed load and a sign-out all leave through closeFilm(),
 * which ends in tellEnd().
 */
#include "view/TGNoticeView.hpp"

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"

namespace om {

namespace {

constexpr Point FILM{192, 114};
constexpr double SEEN = 0.75;  // of a film; beyond it the film may be closed

}  // namespace

TGNoticeView::TGNoticeView() : FilmPanel("TGnotice", FILM) {
  useButton("okBtn", [this] { closeFilm(); });
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::LOAD_TG_NOTICE, *this, &TGNoticeView::onLoad);
}

void TGNoticeView::onSignOut() {
  if (visible()) closeFilm();
}

void TGNoticeView::onLoad(const std::string& file) {
  _file = file;
  // _file is already set here because tellEnd() chooses the event by it; the panel stays shut.
  if (AppModel::langDir.find("spanish") != std::string::npos) return tellEnd();  // the films are spoken in English
  allowClosing(false);
  load(file);
  showContent(Content::Spinner);
  open();
}

void TGNoticeView::onLoaded() {
  AudioController::stopAllSounds();
  showContent(Content::Film);
  play();
}

void TGNoticeView::onAdvanced(double fraction) {
  // In a film of 40 seconds the button unlocks just after 30; _closable keeps this from being
  // repeated at later advances.
  if (fraction > SEEN && !_closable) allowClosing(true);
}

void TGNoticeView::allowClosing(bool allow) {
  _closable = allow;
  const auto button = part("okBtn");
  button->setAlpha(allow ? 1 : 0.2);
  button->setButton(allow);
}

void TGNoticeView::closeFilm() {
  forget();
  showContent(Content::Nothing);
  close();
  AudioController::stopAllSounds();
  tellEnd();
}

void TGNoticeView::tellEnd() {
  const bool intro = _file.find("Intro") != std::string::npos;
  GlobalDispatcher::getInstance().dispatchEvent(intro ? AppEvent::END_INTRO_TG_NOTICE : AppEvent::END_TG_NOTICE);
}

}  // namespace om
