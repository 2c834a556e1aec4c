#include "view/demo/DemoView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/Stage.hpp"
#include "view/TextButton.hpp"

namespace om {
namespace {

constexpr int COLUMNS = 5;
constexpr double COLUMN = 160;
constexpr double ROW = 72;
constexpr double TOP = 180;

}  // namespace

DemoView::DemoView() { setVisible(false); }

void DemoView::onAddedToStage() {
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::DEMO_VIEW_READY, ref<DemoView>());
}

std::vector<Ref<Sprite>> DemoView::showStages(const std::vector<int>& stages) {
  _menu->removeAll();
  std::vector<Ref<Sprite>> buttons;
  for (const int stage : stages) {
    const auto place = static_cast<int>(buttons.size());
    const auto button = _menu->add(make<TextButton>("Stage " + std::to_string(stage)));
    button->setPosition(
        (Stage::WIDTH - COLUMNS * COLUMN) / 2 + place % COLUMNS * COLUMN + (COLUMN - button->width()) / 2,
        TOP + place / COLUMNS * ROW);
    buttons.push_back(button);
  }
  return buttons;
}

}  // namespace om
