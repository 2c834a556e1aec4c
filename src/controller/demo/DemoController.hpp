#pragma once

#include <cstddef>
#include <string>

#include "controller/demo/DemoRounds.hpp"
#include "controller/demo/DemoSecondaryNavController.hpp"
#include "controller/demo/DemoStages.hpp"

namespace om {

// The demonstration, in which staff try every block and every mastery round without a pupil; nothing is recorded. Its
// menu is built once, from the server's list of blocks.
class DemoController : public Owner {
 public:
  DemoController();

 private:
  void onViewReady(const Ref<DemoView>& view);
  void onChangeView(const std::string& view);
  void enter();
  void onGameBoard(const Json& gameBoard);
  void activateMenu();
  void openSection(std::size_t section);
  void onPerformance();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<DemoView> _view;
  DemoSecondaryNavController _blocks;
  DemoRounds _rounds;
  DemoStages _stages;
  bool _built = false;
  bool _shown = false;
  bool _active = false;  // blocks are played for staff
};

}  // namespace om
