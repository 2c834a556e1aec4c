#pragma once

#include <vector>

#include "platform/display/Sprite.hpp"

namespace om {

// The menu of the demonstration: a button for each section of the stages and for each mastery round, and the way to the
// administration. It slides away for a round, which is seen beneath it.
class DemoView : public Sprite {
 public:
  DemoView();

  void buildMenu();  // when staff first come: pupils never see it
  [[nodiscard]] const std::vector<Ref<Sprite>>& menuButtons() const { return _menuButtons; }
  [[nodiscard]] const std::vector<Ref<Sprite>>& fluencyButtons() const { return _fluencyButtons; }
  [[nodiscard]] const Ref<Sprite>& footer() const { return _footer; }
  [[nodiscard]] const Ref<Sprite>& threeDHolder() const { return _threeDHolder; }
  void showMenu(bool show);

 protected:
  void onAddedToStage() override;

 private:
  // Each answers with the lower end of its row.
  double addMenuButtons(int first, double y);
  double addFluencyButtons(int first, int last, double y);

  Ref<Sprite> _threeDHolder = add(make<Sprite>());
  Ref<Sprite> _menuHolder = add(make<Sprite>());
  std::vector<Ref<Sprite>> _menuButtons;
  std::vector<Ref<Sprite>> _fluencyButtons;
  Ref<Sprite> _footer;
};

}  // namespace om
