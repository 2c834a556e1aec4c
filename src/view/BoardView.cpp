/*
 * Starts hidden with a spinner in the middle of the stage, and sends out a reference to itself
 * when it is added.
 */
#include "view/BoardView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Stage.hpp"

namespace om {
namespace {

constexpr double SPINNER = 52;

}  // namespace

BoardView::BoardView() {
  setVisible(false);
  _spinner->setWidth(SPINNER);
  _spinner->setHeight(SPINNER);
  _spinner->setPosition((Stage::WIDTH - SPINNER) / 2, (Stage::HEIGHT - SPINNER) / 2);
}

void BoardView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::BOARD_VIEW_READY, ref<BoardView>());
}

void BoardView::clear() {
  // This takes the spinner off as well; the member still holds it, so it can be put back.
  removeAll();
  add(_spinner);
}

}  // namespace om
