/*
 * Builds the demonstration menu on demand and slides it in and out. buildMenu() stacks the rows
 * from top to bottom, where each helper takes the upper end of its row and returns the lower one
 * for the next. The buttons are collected in lists for others to connect, since no click is
 * handled here. The menu sits in a holder of its own, so _threeDHolder stays in place when it
 * slides.
 */
#include "view/demo/DemoView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/demo/DemoFluencyButtonView.hpp"

namespace om {
namespace {

constexpr double HEADER_Y = 80;
constexpr double FIRST_ROW_Y = 140;
constexpr double LEFT = 40;
constexpr double COLUMN = 321;
constexpr int COLUMNS = 3;
constexpr int FLUENCY_BUTTONS_ABOVE = 8;  // the rest stands beneath the second row
constexpr double FLUENCY_GAP = 26;
constexpr double UNDER_ROW = 8;
constexpr double BETWEEN_ROWS = 30;
constexpr double FOOTER_X = 44;
constexpr double AWAY_Y = Stage::HEIGHT + 40;
constexpr double SLIDE = 1.5;  // seconds

}  // namespace

DemoView::DemoView() { setVisible(false); }

void DemoView::buildMenu() {
  // _footer is set near the end of the building and marks it as done; a second run would add all
  // the buttons twice.
  if (_footer) return;
  _menuHolder->add(make<Picture>("GreyBackground"));
  const auto header = _menuHolder->add(make<Picture>("DemoHeader"));
  header->setPosition((Stage::WIDTH - header->width()) / 2, HEADER_Y);

  double bottom = addMenuButtons(1, FIRST_ROW_Y);
  bottom = addFluencyButtons(1, FLUENCY_BUTTONS_ABOVE, bottom + UNDER_ROW);
  // The second row goes on with numbers 4 to 6, and the fluency buttons beneath it with level 9.
  bottom = addMenuButtons(1 + COLUMNS, bottom + BETWEEN_ROWS);
  bottom = addFluencyButtons(FLUENCY_BUTTONS_ABOVE + 1, AppModel::masteryLevels, bottom + UNDER_ROW);
  _footer = _menuHolder->add(make<Picture>("DemoFooter"));
  _footer->setPosition(FOOTER_X, bottom + BETWEEN_ROWS);
  _footer->setButton(true);
}

double DemoView::addMenuButtons(int first, double y) {
  for (int i = 0; i < COLUMNS; ++i) {
    const auto button = _menuHolder->add(make<Picture>("DemoMenuButton" + std::to_string(first + i)));
    button->setPosition(LEFT + i * COLUMN, y);
    button->setButton(true);
    _menuButtons.push_back(button);
  }
  // The last button's height stands for the whole row, so the pictures of a row should be equally
  // high.
  return y + _menuButtons.back()->height();
}

double DemoView::addFluencyButtons(int first, int last, double y) {
  double x = LEFT;
  for (int level = first; level <= last; ++level) {
    const auto button = _menuHolder->add(make<DemoFluencyButtonView>(level));
    button->setPosition(x, y);
    x += button->width() + FLUENCY_GAP;
    _fluencyButtons.push_back(button);
  }
  return y + _fluencyButtons.back()->height();
}

void DemoView::onAddedToStage() {
  // Sent whether or not the menu is built: until buildMenu() has run, footer() is null and both
  // lists are empty.
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::DEMO_VIEW_READY, ref<DemoView>());
}

void DemoView::showMenu(bool show) {
  _menuHolder->setChildrenTakePointer(show);  // on its way out nothing more is opened
  // AWAY_Y lies below the stage, so the menu leaves through the lower edge, its header last.
  tween(*_menuHolder, SLIDE).y(show ? 0 : AWAY_Y);
}

}  // namespace om
