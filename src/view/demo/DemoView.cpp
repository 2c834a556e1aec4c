#include "view/demo/DemoView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/pictures/Picture.hpp"
#include "view/TextButton.hpp"

namespace om {
namespace {

constexpr int COLUMNS = 5;
constexpr double COLUMN = 160;
constexpr double ROW = 72;
constexpr double LEFT = 124;
constexpr double TOP = 180;

}  // namespace

DemoView::DemoView() {
  setVisible(false);
  addAt(make<Picture>("assets.ui.Background"), 0);
}

void DemoView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::DEMO_VIEW_READY, ref<DemoView>());
}

Ref<Sprite> DemoView::addStage(int stage) {
  const int place = static_cast<int>(_menu->children().size());
  const int row = place / COLUMNS;
  const auto button = _menu->add(make<TextButton>("Stage " + std::to_string(stage)));
  button->setPosition(LEFT + place % COLUMNS * COLUMN, TOP + row * ROW);
  return button;
}

}  // namespace om
