#include "view/BoardView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"

namespace om {
namespace {

constexpr double SPINNER = 52;
constexpr double SPINNER_TURN = 1.2;  // seconds
constexpr double NAME_Y = 190;
constexpr double POINTS_Y = 262;
constexpr double GO_Y = 480;

Ref<TextField> line(double size, double y) {
  auto text = make<TextField>(
      "", TextFieldStyle{.colour = 0x205780, .size = size, .width = Stage::WIDTH, .align = Align::Centre});
  text->setY(y);
  return text;
}

}  // namespace

BoardView::BoardView() : _name(_board->add(line(44, NAME_Y))), _points(_board->add(line(28, POINTS_Y))) {
  setVisible(false);
  addAt(make<Picture>("assets.ui.Background"), 0);
  _board->setVisible(false);
  _goButton->setPosition(Stage::WIDTH / 2, GO_Y);
  _goButton->setButton(true);

  const Path arc = Path().arc({0, 0}, SPINNER / 2 - 3, 0, 270);
  _spinner->graphics().path(arc, om::line(6, 0x61A6E2));
  _spinner->setPosition(Stage::WIDTH / 2, Stage::HEIGHT / 2);
}

void BoardView::onAddedToStage() {
  tween(*_spinner, SPINNER_TURN).rotation(360).ease(Ease::Linear).forever();
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::BOARD_VIEW_READY, ref<BoardView>());
}

void BoardView::show(const std::string& name, int points) {
  _name->setText(name);
  _points->setText(numberText(points) + " points");
  _board->setVisible(true);
  _spinner->setVisible(false);
}

void BoardView::clear() { _board->setVisible(false); }

}  // namespace om
