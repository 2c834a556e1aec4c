#pragma once

#include <cstddef>
#include <vector>

#include "controller/demo/DemoStages.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/display/Ref.hpp"

namespace om {

class DemoSecondaryNavView;

// The panel over the menu from which staff start the blocks of a section and open the overviews of its stages.
class DemoSecondaryNavController : public Owner {
 public:
  DemoSecondaryNavController();

  void buildMenu(std::size_t section, const std::vector<DemoStage>& stages);
  [[nodiscard]] const DemoBlock& launched() const { return _launched; }  // the last one

 private:
  void onViewReady(const Ref<DemoSecondaryNavView>& view);
  void launchTaskBlock(const DemoBlock& block);
  void openOverview(int stage);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<DemoSecondaryNavView> _view;
  DemoBlock _launched;
};

}  // namespace om
