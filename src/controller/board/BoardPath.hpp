#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "controller/board/GameBoardRecord.hpp"
#include "controller/board/PathLayout.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

class GameBoardModel;

// The path of the board on which a pupil is, with its milestones, and the piece that walks there from where it stood at
// the visit before.
class BoardPath {
 public:
  // Where a pupil was when the board was last left.
  struct Visit {
    std::string label;  // of the block
    std::size_t board = 0;
  };

  void forget();  // another pupil
  [[nodiscard]] const std::optional<Visit>& lastVisit() const { return _lastVisit; }

  // returning: from a block, so that the piece goes on from its place. keepBadge: the newest badge is shown later.
  void draw(GameBoardModel& board, const GameBoardRecord& record, bool returning, bool keepBadge);
  [[nodiscard]] bool keepsBadge() const { return _keptBadge.has_value(); }
  void showKeptBadge(GameBoardModel& board);
  void walk(GameBoardModel& board) const;
  void showSign(GameBoardModel& board) const;  // of the block at which the piece stands
  void remember(const GameBoardRecord& record);

 private:
  struct Badge {
    Ref<Picture> picture;
    Point foot;
  };
  [[nodiscard]] std::vector<Badge> drawMilestones(Sprite& path, const std::vector<BoardBlock>& blocks,
                                                  const std::vector<PathPlace>& places, int reached, int latest) const;

  PathPlace _piece;
  std::size_t _milestone = 0;  // at which it stands
  std::vector<Point> _way;
  std::optional<Badge> _keptBadge;
  std::optional<Visit> _lastVisit;
};

}  // namespace om
