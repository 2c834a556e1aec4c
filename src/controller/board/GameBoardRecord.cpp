/*
 * Reads the server's list into blocks and derives from it where a pupil is: the current block, the
 * latest stage, the board, and the state of each stage and board. The number of a stage is not
 * stored but parsed from the label at each question, so the form of the labels matters throughout.
 * stagesStatus sums up the blocks by stage, and its result is what boardStates and allStagesDone
 * expect. The division into boards comes from AppModel, which has to be filled before.
 */
#include "controller/board/GameBoardRecord.hpp"

#include <algorithm>

#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"

namespace om {
namespace {

constexpr std::size_t NUMBER_AT = 6;  // after "Stage "

std::size_t boardOf(int stage) {
  const auto& first = AppModel::boardStages;
  // Counts the later boards whose first stage is not beyond this one. If the boards began at
  // stages 1, 5 and 9, stage 6 would pass only the 5 and lie on board 1. The first entry is
  // skipped, so the list must not be empty, and anything before the second board gives 0.
  const auto later = std::count_if(first.begin() + 1, first.end(), [stage](int each) { return each <= stage; });
  return static_cast<std::size_t>(later);
}

}  // namespace

// One or two digits.
int BoardBlock::stage() const { return label.size() < NUMBER_AT ? 0 : toInt(label.substr(NUMBER_AT, 2)); }

std::string BoardBlock::part(std::size_t number) const {
  std::string rest = heading();
  rest.erase(0, NUMBER_AT);
  // Drops one number with its point for each step: for part 1, "12.4.2" becomes "4.2", of which
  // "4" is returned. Asking for more parts than there are gives an empty string.
  for (; number > 0; --number) {
    const auto point = rest.find('.');
    if (point == std::string::npos) return "";
    rest.erase(0, point + 1);
  }
  return rest.substr(0, rest.find('.'));
}

// Without a colon the whole label is the heading.
std::string BoardBlock::heading() const { return label.substr(0, label.find(':')); }

std::string BoardBlock::title() const {
  const auto colon = label.find(':');
  if (colon == std::string::npos) return "";
  const std::string title = label.substr(colon + 1);
  // A second colon ends the title: "Stage 1:Adding:more" gives "Adding".
  return title.substr(0, title.find(':'));
}

GameBoardRecord::GameBoardRecord(const Json& list) {
  // Anything but a list leaves the record empty instead of failing.
  if (!list.is_array()) return;
  for (const auto& block : list) {
    _blocks.push_back(
        {asText(member(block, "tbLabel")), asInt(member(block, "tbType")), asInt(member(block, "userStatus"))});
  }
}

const BoardBlock* GameBoardRecord::current() const {
  // Searches from the end, so the last current block counts. The pointer leads into _blocks and is
  // valid only as long as this record lives and is not assigned anew.
  const auto found = std::find_if(_blocks.rbegin(), _blocks.rend(),
                                  [](const BoardBlock& block) { return block.status == BoardBlock::CURRENT; });
  return found == _blocks.rend() ? nullptr : &*found;
}

int GameBoardRecord::latestStage() const {
  const auto found =
      std::find_if(_blocks.rbegin(), _blocks.rend(), [](const BoardBlock& block) { return block.status > 0; });
  return found == _blocks.rend() ? 0 : found->stage();
}

std::size_t GameBoardRecord::board() const {
  const BoardBlock* const now = current();
  // Without a current block the latest stage decides; if there is none either, stage 0 leads to
  // the first board.
  return boardOf(now ? now->stage() : latestStage());
}

std::vector<BoardBlock> GameBoardRecord::blocksOf(std::size_t board) const {
  std::vector<BoardBlock> found;
  std::copy_if(_blocks.begin(), _blocks.end(), std::back_inserter(found), [board](const BoardBlock& block) {
    // Labels without a usable number, and stages beyond those the program knows, belong to no
    // board and are left out.
    return block.stage() >= 1 && block.stage() <= AppModel::stages && boardOf(block.stage()) == board;
  });
  return found;
}

// A stage in which the pupil is stays so, whatever else is said of it before the next such stage.
std::vector<int> GameBoardRecord::stagesStatus(std::vector<int> availability) const {
  // Stages of which the server says nothing become unavailable, and surplus entries are cut off.
  availability.resize(AppModel::stages, -1);
  int currentStage = 0;
  for (const auto& block : _blocks) {
    const int stage = block.stage();
    if (stage < 1 || stage > AppModel::stages || stage == currentStage) continue;
    int& status = availability[static_cast<std::size_t>(stage) - 1];
    // A stage that is not available stays at -1 even if its blocks have progress, and a status
    // outside 0 to 3 is ignored.
    if (status == -1 || block.status < 0 || block.status > BoardBlock::CURRENT) continue;
    // The highest status wins: blocks with 1, 0 and 2 make the stage 2.
    status = std::max(status, block.status);
    if (block.status == BoardBlock::CURRENT) currentStage = stage;
  }
  return availability;
}

std::vector<int> boardStates(const std::vector<int>& stagesStatus) {
  std::vector<int> states(AppModel::boardStages.size(), -1);
  for (std::size_t i = 0; i < stagesStatus.size(); ++i) {
    int& state = states[boardOf(static_cast<int>(i) + 1)];
    const int status = stagesStatus[i];
    // Once the pupil is on a board nothing changes its state any more, and unavailable stages
    // don't count.
    if (state == BoardBlock::CURRENT || status < 0) continue;
    // An unvisited stage holds the board at 0 unless the pupil is there: 1, 0, 2 gives 0, and 1,
    // 0, 3 gives 3. Without either the last stage decides, so 1, 2 gives 2.
    if (state != BoardBlock::NOT_VISITED || status == BoardBlock::CURRENT) state = status;
  }
  return states;
}

bool allStagesDone(const std::vector<int>& stagesStatus) {
  // Unavailable stages don't stand in the way, so a list with nothing else, or an empty one,
  // counts as done.
  return std::none_of(stagesStatus.begin(), stagesStatus.end(),
                      [](int status) { return status == BoardBlock::NOT_VISITED || status == BoardBlock::CURRENT; });
}

}  // namespace om
