/*
 * Toggles a panel with the how-to film of the present task. LOAD_TASK_NOTICE merely puts a name
 * into _file; openFilm() then picks the notice, the film or the spinner and starts the loading,
 * and onLoaded() swaps the spinner for the playing film. Opening sends ENABLE_BUTTONS with false
 * and closing sends it with true, so the panel has to be closed through closeFilm(), or the
 * buttons stay disabled.
 */
#include "view/NoticeView.hpp"

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "platform/display/Stage.hpp"
#include "platform/input/PointerRouter.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"
#include "view/HoverDim.hpp"

namespace om {

namespace {

constexpr Rect PANEL{148, 104, 728, 560};
constexpr Point FILM{PANEL.x + 44, PANEL.y + 34};
constexpr Point CLOSE{6, 10};  // of the close button, from the panel's right and upper edge

}  // namespace

NoticeView::NoticeView() : FilmPanel("Notice", FILM) {
  const auto close = add(make<Picture>("CloseButton"));
  close->setPosition(PANEL.right() - CLOSE.x - close->width(), PANEL.y + CLOSE.y);
  dimUnderPointer(*close);
  close->setButton(true);
  on(*close, Pointer::Click, [this] { openOrClose(); });
  // The second click of a double click that opened the panel lands on the veil; while _opens is
  // active it is ignored, or the panel would close at once.
  on(*veil(), Pointer::Click, [this] {
    if (!_opens.active()) openOrClose();
  });

  _noFilm =
      add(make<TextField>("There are no \"How To\" directions available for this task.", TextFieldStyle{.size = 21}));
  _noFilm->setPosition((Stage::WIDTH - _noFilm->width()) / 2, (Stage::HEIGHT - _noFilm->height()) / 2);
  _noFilm->setVisible(false);
}

void NoticeView::onAddedToStage() {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::SHOW_NOTICE, *this, &NoticeView::openOrClose);
  dispatcher.addEventListener(AppEvent::LOAD_TASK_NOTICE, *this, &NoticeView::onAnnounced);
  dispatcher.dispatchEvent(AppEvent::NOTICE_VIEW_READY, ref<NoticeView>());
}

// What is open belongs to the task before.
void NoticeView::onAnnounced(const std::string& file) {
  // Closing goes first: it rewinds a film that is still there and enables the buttons again.
  if (visible()) closeFilm();
  forget();
  // "add.mp4" becomes "add"; without ".mp4" find() gives npos and the whole name stays, as with
  // "none", which hasNone() looks for.
  _file = file.substr(0, file.find(".mp4"));
}

void NoticeView::openOrClose() { visible() ? closeFilm() : openFilm(); }

void NoticeView::openFilm() {
  // The callback is empty because the connection itself is the timer that the veil asks.
  _opens = after(PointerRouter::DOUBLE_CLICK_TIME, [] {});
  AudioController::stopAllSounds();
  _noFilm->setVisible(hasNone());
  if (hasNone()) {
    showContent(Content::Nothing);
  } else if (hasFilm()) {
    showContent(Content::Film);
  } else {
    showContent(Content::Spinner);
    // Reopened during a load, the panel shows the spinner again without a second request.
    if (!isLoading()) load(_file + AppModel::filmExtension);
  }
  open();
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::ENABLE_BUTTONS, false);
}

void NoticeView::closeFilm() {
  if (hasFilm()) rewind();
  showContent(Content::Nothing);
  close();
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::ENABLE_BUTTONS, true);
}

// A film that comes after the pupil has closed the panel waits for the next opening.
void NoticeView::onLoaded() {
  if (!visible()) return;
  showContent(Content::Film);
  play();
}

void NoticeView::onFailed() {
  if (visible()) closeFilm();
}

}  // namespace om
