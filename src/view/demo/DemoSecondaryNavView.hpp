#pragma once

#include <cstddef>
#include <vector>

#include "platform/widgets/ScrollPane.hpp"
#include "view/demo/DemoSecondaryNavItemView.hpp"

namespace om {

// A panel over the menu with a row for each stage of a section.
class DemoSecondaryNavView : public Sprite {
 public:
  DemoSecondaryNavView();

  void createMenu(std::size_t section, const std::vector<DemoStage>& stages);
  [[nodiscard]] const Ref<Sprite>& closeButton() const { return _closeButton; }
  [[nodiscard]] const std::vector<Ref<DemoSecondaryNavItemView>>& rows() const { return _rows; }

 protected:
  void onAddedToStage() override;

 private:
  Ref<Sprite> _panel;
  Ref<Sprite> _icon;
  Ref<Sprite> _closeButton;
  Ref<ScrollPane> _pane;
  std::vector<Ref<DemoSecondaryNavItemView>> _rows;
};

}  // namespace om
