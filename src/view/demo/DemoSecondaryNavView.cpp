/*
 * Builds a hidden panel with an icon, a close button and a scrolling pane, and announces itself
 * when it comes on stage. createMenu() replaces the icon and the rows for a section and can be
 * called again for another; it does not make the panel visible. The buttons get no click handlers
 * here: closeButton() and rows() hand them out.
 */
#include "view/demo/DemoSecondaryNavView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/HoverDim.hpp"

namespace om {
namespace {

constexpr double VEIL = 0.75;
constexpr double PANEL_Y = 80;
constexpr double MARGIN = 10;  // of the icon, the close button and the first row
constexpr Rect PANE{4, 84, 842, 542};
constexpr double ROW_GAP = 40;

}  // namespace

DemoSecondaryNavView::DemoSecondaryNavView() {
  setVisible(false);
  add(make<Picture>("GreyBackground"))->setAlpha(VEIL);
  _panel = add(make<Picture>("SecondaryBckground"));
  const double x = (Stage::WIDTH - _panel->width()) / 2;
  _panel->setPosition(x, PANEL_Y);
  _icon = add(make<Sprite>());
  _icon->setPosition(x + MARGIN, PANEL_Y + MARGIN);
  _closeButton = add(make<Picture>("CloseButton"));
  _closeButton->setPosition(x + _panel->width() - _closeButton->width() - MARGIN, PANEL_Y + MARGIN);
  _closeButton->setButton(true);
  dimUnderPointer(*_closeButton);
  _pane = add(make<ScrollPane>(PANE.width, PANE.height));
  _pane->setPosition(x + PANE.x, PANEL_Y + PANE.y);
}

void DemoSecondaryNavView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::DEMO_NAV_VIEW_READY, ref<DemoSecondaryNavView>());
}

void DemoSecondaryNavView::createMenu(std::size_t section, const std::vector<DemoStage>& stages) {
  _icon->removeAll();
  _icon->add(make<Picture>("icon" + std::to_string(section)));
  Sprite& content = *_pane->content();
  content.removeAll();
  // _rows holds references of its own, so the old rows would live on and be handed out if just the
  // content were emptied.
  _rows.clear();
  double y = MARGIN;
  for (const auto& stage : stages) {
    const auto row = content.add(make<DemoSecondaryNavItemView>(stage));
    row->setPosition(MARGIN, y);
    y += row->height() + ROW_GAP;
    _rows.push_back(row);
  }
  // An invisible strip stretches the content to y. Rows of 100 and 60 end at 210, while y is 250,
  // so 40 stay free. clear() removes the strip of the section before, which could be longer.
  content.graphics().clear().rect({0, 0, 1, y}, fill(0, 0));  // room beneath the last row
  // Comes once the content has its final height; then the new section starts at its top.
  _pane->refresh();
  _pane->scrollTo(0);
}

}  // namespace om
