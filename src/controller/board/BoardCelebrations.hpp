#pragma once

#include <string>

#include "controller/board/BoardPath.hpp"
#include "view/board/SidePanel.hpp"

namespace om {

class BoardView;

// At most one is due when a pupil comes back from a block.
enum class Celebration : char { NONE, EARLY_EXIT, NEW_BOARD, NEW_STAGE, NEW_SKILL };

[[nodiscard]] Celebration dueCelebration(const GameBoardRecord& record,
                                         const std::optional<BoardPath::Visit>& lastVisit, bool earlyExit);

// What the board tells a pupil of the way that lies behind: messages, the minutes of this week, the days in a row.
// Releasing it ends what is still to come.
class BoardCelebrations : public Owner {
 public:
  void useView(const Ref<BoardView>& view) { _view = view; }

  void showMessage(const std::string& title, const std::string& text, double seconds = 3);
  void showRoundMessage(const std::string& title, const std::string& text, double seconds);  // below the levels' cubes
  void celebrate(Celebration what, BoardPath& path, GameBoardModel& board);
  void celebrateEndOfStages(GameBoardModel& board);
  void tellEndOfRound();

  void showPanelsSoon();
  void hidePanels();

 private:
  void show(const Ref<SidePanel>& message, const std::string& title, const std::string& text, double seconds);
  void showPanels();
  [[nodiscard]] static Ref<SidePanel> makeStreak(int days);

  Ref<BoardView> _view;
  Ref<SidePanel> _message;
  Ref<SidePanel> _minutes;
  Ref<SidePanel> _streak;
};

}  // namespace om
