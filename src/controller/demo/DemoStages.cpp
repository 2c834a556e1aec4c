/*
 * Sorts the blocks of a game board record by stage and type into lists of labels, and works out
 * from a block and its points where a pupil would go next. The numbers in a block count from 1 and
 * serve as positions in these lists, so advice() relies on the order in which the record gives the
 * blocks.
 */
#include "controller/demo/DemoStages.hpp"

#include <algorithm>
#include <iterator>

#include "controller/board/GameBoardRecord.hpp"
#include "model/AppModel.hpp"

namespace om {
namespace {

constexpr int LAST_PROMOTED = 25;   // from this stage on, nothing more is promised
constexpr int PLACEMENT_GOAL = 15;  // points
constexpr int GOAL = 14;

constexpr auto ALL_DONE = "You would have completed all available Stages!";
constexpr auto NEXT_BLOCK = "You would be promoted to the following task block:";
constexpr auto REPEAT =
    "You would repeat this task block with similar tasks, and be recommended for offline Extra Practice with this "
    "concept.";

// To be read: "Stage 12.4: Carrying twice".
std::string spaced(std::string label) {
  const auto colon = label.find(':');
  // A label without a colon, or with a space behind it already, stays as it is.
  if (colon != std::string::npos && label.substr(colon + 1, 1) != " ") label.insert(colon + 1, 1, ' ');
  return label;
}

// The label at a position, counted from 1; a block that has nothing smaller or next is repeated.
std::string leadTo(const std::string& text, const std::vector<std::string>& labels, int position) {
  // Position 0 wraps round to the largest index, which lies beyond the list, and so gives REPEAT
  // too.
  const auto index = static_cast<std::size_t>(position) - 1;
  return index < labels.size() ? text + "\n\n" + labels[index] : REPEAT;
}

}  // namespace

std::vector<std::string> DemoStage::focusOf(const std::string& skillLabel) const {
  // The full stop closes the number: without it a heading that ends in 1 would also match labels
  // that go on with 10 or 11.
  const std::string begin = BoardBlock{.label = skillLabel}.heading() + ".";
  std::vector<std::string> found;
  std::copy_if(focus.begin(), focus.end(), std::back_inserter(found),
               [&](const std::string& label) { return label.starts_with(begin); });
  return found;
}

DemoStages::DemoStages(const Json& gameBoard) {
  const GameBoardRecord record(gameBoard);
  for (const auto& block : record.blocks()) {
    // The first block of a stage creates its entry; a stage without blocks stays out of the map.
    DemoStage& stage = _stages[block.stage()];
    stage.number = block.stage();
    if (block.type == BoardBlock::STAGE) stage.placement.push_back(spaced(block.label));
    if (block.type == BoardBlock::SKILL) stage.skill.push_back(spaced(block.label));
    if (block.type == BoardBlock::FOCUS) stage.focus.push_back(spaced(block.label));
  }
}

std::vector<DemoStage> DemoStages::section(std::size_t number) const {
  const auto& first = AppModel::boardStages;
  // A section ends before the first stage of the next one: with first stages 1 and 6, section 1
  // holds 1 to 5. The last section runs to LAST.
  const int end = number < first.size() ? first.at(number) : LAST + 1;
  std::vector<DemoStage> found;
  for (auto at = _stages.lower_bound(first.at(number - 1)); at != _stages.end() && at->first < end; ++at) {
    found.push_back(at->second);
  }
  return found;
}

DemoStage DemoStages::stage(int number) const {
  const auto found = _stages.find(number);
  return found == _stages.end() ? DemoStage{.number = number} : found->second;
}

std::string DemoStages::nextStage(int stage) const {
  // An unknown stage comes back with empty lists, so it ends the way just as one without a
  // placement block does.
  const auto next = this->stage(stage + 1).placement;
  return next.empty() ? ALL_DONE : leadTo("You would be promoted to the next Stage:", next, 1);
}

std::string DemoStages::advice(const DemoBlock& block, int points) const {
  const DemoStage here = stage(block.level);
  if (block.taskBlockType == BoardBlock::STAGE) {
    if (points < PLACEMENT_GOAL) return leadTo("You would start the following Skill task block:", here.skill, 1);
    return block.level < LAST_PROMOTED ? nextStage(block.level) : ALL_DONE;
  }
  const auto skill = static_cast<std::size_t>(block.subLevel) - 1;
  // A subLevel outside the list leaves this empty, which leadTo() answers with REPEAT.
  const auto focus = skill < here.skill.size() ? here.focusOf(here.skill[skill]) : std::vector<std::string>();
  const bool isSkill = block.taskBlockType == BoardBlock::SKILL;
  if (points < GOAL) return isSkill ? leadTo("You would start the following Focus task block:", focus, 1) : REPEAT;
  const auto& blocks = isSkill ? here.skill : focus;
  const int position = isSkill ? block.subLevel : block.diffRating;
  // With three skill blocks, the second leads to the third label, and the third leads on to the
  // next stage.
  return position < static_cast<int>(blocks.size()) ? leadTo(NEXT_BLOCK, blocks, position + 1) : nextStage(block.level);
}

}  // namespace om
