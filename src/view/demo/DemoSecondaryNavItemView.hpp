#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "controller/demo/DemoStages.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

// The blocks of a stage: its placement, beneath it each skill with its focus blocks, joined by lines.
class DemoSecondaryNavItemView : public Sprite {
 public:
  struct StartButton {
    Ref<Sprite> button;
    DemoBlock block;
  };

  explicit DemoSecondaryNavItemView(const DemoStage& stage);

  [[nodiscard]] int stage() const { return _stage; }
  [[nodiscard]] const Ref<Sprite>& infoButton() const { return _infoButton; }
  [[nodiscard]] const std::vector<StartButton>& startButtons() const { return _startButtons; }

 private:
  // A line with its start button, which it answers with; the next line begins beneath it.
  Rect addLine(const std::string& label, double buttonX, const DemoBlock& block);
  Rect addFocusButtons(int skill, std::size_t count, double middle);  // the last one; empty when there is none
  Ref<Sprite> addButton(const std::string& picture, double x, double middle);

  int _stage;
  Ref<Sprite> _infoButton;
  std::vector<StartButton> _startButtons;
  double _lineY;
};

}  // namespace om
