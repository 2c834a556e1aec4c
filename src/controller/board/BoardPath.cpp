/*
 * Draws the path of the pupil's board with its milestones, and keeps where the piece stands and
 * which block was current at the last visit. draw takes the blocks from GameBoardRecord and the
 * places from PathLayout, and sets the piece, its way and the kept badge; walk, showSign and
 * showKeptBadge use these, so draw comes first. remember stores the visit from which the next draw
 * and dueCelebration start, and therefore has to wait until the old visit has been compared.
 */
#include "controller/board/BoardPath.hpp"

#include <utility>

#include "controller/mastery/GameBoardModel.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/text/Text.hpp"

namespace om {
namespace {

constexpr double PASSED_OVER = 0.5;  // opacity of a block that was not needed
constexpr double SIGN_RISES = 30;

PathLayout layOut() {
  // One tile is measured for the whole layout, so the other tiles of the path have to be of the
  // same size. Fractions of a unit are dropped.
  const auto tile = make<Picture>("visitedLeftDown");
  return {static_cast<int>(tile->width()), static_cast<int>(tile->height())};
}

bool isAvailable(int stage) {
  // Stage 0 wraps round to a huge index, which fails the test of the size below and so counts as
  // not available.
  const auto index = static_cast<std::size_t>(stage) - 1;
  return index < UserModel::stagesStatus.size() && UserModel::stagesStatus[index] > -1;
}

std::string milestone(const BoardBlock& block, bool stageReached) {
  if (block.type == BoardBlock::STAGE) {
    // A reached stage 12 gives "assets.board.Stage12done", otherwise
    // "assets.board.Stage12unvisited".
    return "assets.board.Stage" + std::to_string(block.stage()) + (stageReached ? "done" : "unvisited");
  }
  const std::string kind = block.type == BoardBlock::SKILL ? "skill" : "focus";
  if (block.status == BoardBlock::NOT_VISITED) return kind + "Unvisited";
  // A current block falls through to "CompletedGood" like one that is done; only a repeat has a
  // picture of its own.
  return kind + (block.status == BoardBlock::DONE_AFTER_REPEAT ? "CompletedRepeat" : "CompletedGood");
}

constexpr double ROOM = 42;  // under the sign's first line

// As large as its sign allows.
void writeFitting(Text& field, const std::string& text) {
  constexpr double SMALLEST = 9;
  field.setText(text);
  TextFormat format = field.format();
  // Goes down by one size at a time until the text fits into 42 units. It stops at 9 even if the
  // text is still too high, so a very long title can exceed the room.
  while (field.textHeight() > ROOM && format.size > SMALLEST) {
    --format.size;
    field.setFormat(format);
  }
}

}  // namespace

// Clears the visit, the place of the piece and a kept badge together, so that nothing of one pupil
// reaches the board of the next.
void BoardPath::forget() { *this = {}; }

void BoardPath::draw(GameBoardModel& board, const GameBoardRecord& record, bool returning, bool keepBadge) {
  const std::size_t index = record.board();
  AppModel::background = AppModel::backgroundChoices.at(index);
  board.buildBoardSkin();
  board.buildGameBoardTiles(boardStates(UserModel::stagesStatus));
  TaskModel::levelNum = record.latestStage();

  const PathLayout layout = layOut();
  const auto blocks = record.blocksOf(index);
  const auto places = layout.milestones(blocks.size());
  // On another board the piece begins at the front.
  std::optional<PathPlace> from;
  // Has to be taken before _piece is overwritten below, as it is the place from the former
  // drawing.
  if (returning && _lastVisit && _lastVisit->board == index) from = _piece;
  // Having no current block is not enough: a stage that is available but not visited keeps the
  // piece from the flag.
  const bool finished = !record.current() && allStagesDone(UserModel::stagesStatus);
  if (finished) {
    _piece = layout.flag();
    // One past the last index, so that each unvisited block counts as passed over in
    // drawMilestones.
    _milestone = blocks.size();
  }
  // If several blocks are marked current the last one wins, as in GameBoardRecord::current.
  for (std::size_t i = 0; i < blocks.size(); ++i) {
    if (blocks[i].status != BoardBlock::CURRENT) continue;
    _piece = places[i];
    _milestone = i;
  }

  const auto path = make<Sprite>();
  // The tiles are added first so that the milestones lie on top of them. Which are visited depends
  // on _piece, which therefore has to be settled by now.
  for (const auto& [picture, at] : layout.tiles(_piece)) path->add(make<Picture>(picture))->setPosition(at);
  const int latest = record.latestStage();
  // With 0 no stage counts as reached, since the stages of these blocks begin at 1.
  const int reached = record.current() ? record.current()->stage() : finished ? latest : 0;
  const auto badges = drawMilestones(*path, blocks, places, reached, latest);
  board.drawBoardElement(path);
  // A badge kept by an earlier drawing that was never shown must not appear on this one.
  _keptBadge.reset();
  for (const Badge& badge : badges) {
    // The badges are in the order of the path, so the last is the newest. It is held back for
    // showKeptBadge, and the others go onto the board now.
    if (keepBadge && &badge == &badges.back()) {
      _keptBadge = badge;
    } else {
      board.addDecorativeElement(*badge.picture, badge.foot, true);
    }
  }
  _way = layout.way(_piece, from);
  // The way ends with the piece's own place and so is never empty. A pupil who has finished is put
  // at its end at once, others at its beginning, from where walk leads on.
  board.setPieceLoc(finished ? _way.back() : _way.front());
}

// The badges of the stages that lie behind the pupil don't lie on the path, they stand on it.
std::vector<BoardPath::Badge> BoardPath::drawMilestones(Sprite& path, const std::vector<BoardBlock>& blocks,
                                                        const std::vector<PathPlace>& places, int reached,
                                                        int latest) const {
  std::vector<Badge> badges;
  for (std::size_t i = 0; i < blocks.size(); ++i) {
    const BoardBlock& block = blocks[i];
    const int stage = block.stage();
    const bool stageReached = isAvailable(stage) && stage <= reached;
    const auto picture = make<Picture>(milestone(block, stageReached));
    const Point at = places[i].at;
    const bool isDone = block.status == BoardBlock::DONE || block.status == BoardBlock::DONE_AFTER_REPEAT;
    // The latest stage is left out, so its milestone stays flat until a later stage has been
    // worked on.
    if (block.type == BoardBlock::STAGE && isDone && stageReached && stage < latest) {
      badges.push_back({picture, at - Point{0, picture->width() / 2}});
      continue;
    }
    path.add(picture)->setPosition(at);
    // Fades blocks that lie before the piece and were never visited. This reads _milestone, so
    // draw has to set it before it calls this method.
    if (block.status == BoardBlock::NOT_VISITED && i < _milestone) picture->setAlpha(PASSED_OVER);
  }
  return badges;
}

void BoardPath::showKeptBadge(GameBoardModel& board) {
  // The exchange empties the kept badge, so a second call adds nothing.
  if (const auto badge = std::exchange(_keptBadge, {})) {
    board.addDecorativeElement(*badge->picture, badge->foot, true, true);
  }
}

void BoardPath::walk(GameBoardModel& board) const { board.animatePieceLoc(_way); }

void BoardPath::showSign(GameBoardModel& board) const {
  if (!_lastVisit) return;
  // The text comes from the remembered visit but the position from _piece, so the two fit together
  // only if remember has run for the record that was drawn.
  const BoardBlock block{.label = _lastVisit->label};
  const auto sign = make<Picture>("stageDescription");
  const auto heading = sign->find<Text>("title");
  heading->setText(block.heading());
  const auto title = sign->find<Text>("description");
  writeFitting(*title, block.title());
  // Centres the text in its room: a title 30 high leaves 12 of 42, so both lines move by 6. A
  // title that is too high gives a negative number and moves them the other way.
  const double above = (ROOM - title->textHeight()) / 2;
  for (const auto& line : {heading, title}) line->setY(line->y() + above);
  board.addStageBillboard(*sign, _piece.at - Point{0, SIGN_RISES}, title->format().size, -SIGN_RISES);
}

void BoardPath::remember(const GameBoardRecord& record) {
  // An empty record leaves the former visit as it was.
  if (record.empty()) return;
  const BoardBlock* const now = record.current();
  // Without a current block the label is that of the first block, while the board still follows
  // the latest stage worked on.
  _lastVisit = {now ? now->label : record.blocks().front().label, record.board()};
}

}  // namespace om
