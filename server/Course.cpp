/*
 * Loads the board and the tasks, then answers which tasks a block holds and where a pupil goes
 * next. The constructor reads the blocks, adds the tasks of each file and sorts them once; the
 * later queries only read. Blocks hold no tasks themselves: tasks() picks them anew from the
 * sorted list, so the same block gives the same tasks each time. moveOn works on a copy of the
 * statuses, which run parallel to the board, place by place.
 */
#include "server/Course.hpp"

#include <algorithm>
#include <iterator>
#include <set>
#include <tuple>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "server/Content.hpp"
#include "server/Films.hpp"

namespace om {

namespace {

constexpr std::size_t BLOCK_LENGTH = 8;

// "Stage 12.4.2:Title" is read from place 6 on: 12, then 4 and 2 after the dots. "Stage 3:Title"
// stops at the colon, so skill and focus stay 0. The limit on the start keeps substr from throwing
// when a label is shorter than "Stage ".
Course::Block readLabel(const std::string& label) {
  Course::Block block{.label = label};
  std::size_t at = std::string("Stage ").size();
  for (int* const part : {&block.stage, &block.skill, &block.focus}) {
    *part = toInt(label.substr(std::min(at, label.size())));
    at = label.find_first_of(".:", at);
    if (at == std::string::npos || label[at] == ':') break;
    ++at;
  }
  return block;
}

}  // namespace

std::string Course::Block::number() const {
  std::string text = std::to_string(stage);
  for (const int part : {skill, focus})
    if (part > 0) text += "." + std::to_string(part);
  return text;
}

Course::Course(const std::string& folder) {
  // Reading goes on after a fault, so that one start reports as many of them as it can.
  const auto refuse = [this](const std::string& fault) {
    diagnostic(fault);
    _isWhole = false;
  };
  const Json board = readContent(folder + "/board.json");
  // readContent has already reported this one.
  if (board.is_null()) _isWhole = false;
  for (const auto& label : asTexts(board)) {
    _board.push_back(readLabel(label));
    if (_board.back().stage < 1) refuse("board.json has a block that does not begin like \"Stage 1\": " + label);
  }

  const Json films = readContent(folder + "/films.json");
  for (const auto& file : contentFiles(folder + "/tasks")) {
    const Json tasks = readContent(file);
    if (!tasks.is_object()) refuse(file + " must be a record of tasks.");
    addTasks(file, tasks, films);
  }
  if (_tasks.empty()) refuse(folder + "/tasks has no tasks, or can't be read.");
  // A stage has tasks of several files: the easy ones of all come first.
  std::stable_sort(_tasks.begin(), _tasks.end(), [](const Task& one, const Task& other) {
    // Every choice of tasks relies on this order. Tasks that are equal in all four stay as they
    // were read.
    return std::tie(one.stage, one.skill, one.difficulty, one.file) <
           std::tie(other.stage, other.skill, other.difficulty, other.file);
  });
  std::vector<std::string> empty;
  for (const auto& block : _board)
    if (tasks(block).empty()) empty.push_back(block.number());
  // Empty blocks are only mentioned and leave the course whole. When something could not be read
  // they are not listed, since that may be why they are empty.
  if (_isWhole && !empty.empty()) diagnostic("There are no tasks for these blocks of board.json: " + listed(empty));
}

void Course::addTasks(const std::string& file, const Json& tasks, const Json& films) {
  std::vector<std::string> leftOut;
  for (const auto& [name, content] : tasks.items()) {
    const int id = toInt(name);
    const int stage = asInt(member(content, "levelNum"));
    const int skill = asInt(member(content, "subLevel"));
    // Another stage may have it once more.
    const bool isTaken = std::any_of(_tasks.begin(), _tasks.end(), [&](const Task& task) {
      return task.id == id && task.stage == stage && task.skill == skill;
    });
    // The number alone may repeat; only the same number in the same stage and skill is left out,
    // and the one read first stays.
    if (id < 1 || isTaken) {
      leftOut.push_back(name);
      continue;
    }
    Json definition = {{"taskStartTime", 1700000000}};
    for (const auto& [field, value] : content.items()) {
      // Lists and records travel as texts of their own.
      if (field != "about") definition[field] = value.is_structured() ? Json(value.dump()) : value;
    }
    // An empty list counts as having no notices. The new ones are stored as a text, like the other
    // lists and records.
    if (member(content, "notices").empty()) definition["notices"] = howToNotice(films, content).dump();
    _tasks.push_back({id, stage, skill, asInt(member(content, "diffLevel")), file, std::move(definition)});
  }
  if (!leftOut.empty())
    diagnostic(file + " has tasks without a number of their own, which are left out: " + listed(leftOut));
}

std::size_t Course::find(int stage, int skill, int focus) const {
  const auto found = std::find_if(_board.begin(), _board.end(), [&](const Block& block) {
    return block.stage == stage && block.skill == skill && block.focus == focus;
  });
  return static_cast<std::size_t>(found - _board.begin());
}

std::vector<int> Course::tasks(const Block& block) const {
  const auto pool = tasks(block.stage, block.skill, 0);
  const std::size_t length = std::min(BLOCK_LENGTH, pool.size());
  std::set<std::size_t> places;  // so the easy ones come first, whichever they are
  for (std::size_t i = 0; i < length; ++i) {
    if (block.skill == 0) {
      // Evenly spread: of 20 tasks it takes the places 0, 2, 5, 7, 10, 12, 15 and 17. An empty
      // pool has length 0, so the loop never divides by it.
      places.insert(i * pool.size() / length);  // from the whole stage
    } else {
      const std::size_t start = static_cast<std::size_t>(block.focus) * length;  // first what the others left over
      // With 12 tasks, focus 1 starts at 8 and wraps: 8 to 11, then 0 to 3. As length is at most
      // the pool's size, no place comes twice; with 8 tasks or fewer, each focus repeats them all.
      places.insert((start + i) % pool.size());
    }
  }
  std::vector<int> chosen;
  std::transform(places.begin(), places.end(), std::back_inserter(chosen),
                 [&](std::size_t place) { return pool[place]; });
  return chosen;
}

Json Course::definition(int task) const {
  // A number that several stages use gives the task of the lowest stage, as that is sorted first.
  const auto found = std::find_if(_tasks.begin(), _tasks.end(), [&](const Task& each) { return each.id == task; });
  return found == _tasks.end() ? Json() : found->definition;
}

Json Course::levels() const {
  Json list = Json::array();
  for (const auto& block : _board) {
    if (block.type() != 2 || tasks(block).empty()) continue;
    list.push_back({block.stage, block.skill, block.title()});
  }
  return list;
}

std::vector<int> Course::difficulties(int stage, int skill) const {
  std::vector<int> found;
  for (const auto& task : _tasks)
    if (task.stage == stage && task.skill == skill) found.push_back(task.difficulty);
  std::sort(found.begin(), found.end());
  // unique only drops equal neighbours, so the sorting has to come first.
  found.erase(std::unique(found.begin(), found.end()), found.end());
  return found;
}

// A skill or a difficulty of 0 means all.
std::vector<int> Course::tasks(int stage, int skill, int difficulty) const {
  std::vector<int> found;
  for (const auto& task : _tasks) {
    const bool wanted = task.stage == stage && (skill == 0 || task.skill == skill) &&
                        (difficulty == 0 || task.difficulty == difficulty);
    if (wanted) found.push_back(task.id);
  }
  return found;
}

std::vector<int> Course::moveOn(std::vector<int> statuses, std::size_t block, int lost) const {
  // block must be a place on the board, and statuses must have an entry for each place; neither is
  // checked.
  const auto [label, stage, skill, focus] = _board[block];
  // A placement allows one lost point, every other block two.
  const bool passed = lost <= (skill == 0 ? 1 : 2);
  statuses[block] = passed ? Done : NotVisited;

  const auto set = [&](std::size_t place, Status status) {
    if (place == _board.size()) return false;
    statuses[place] = status;
    return true;
  };
  if (!passed) {
    // One step smaller, or the same once more.
    const bool smaller =
        skill == 0 ? set(find(stage, 1, 0), Current) : focus == 0 && set(find(stage, skill, 1), Current);
    // A failed placement 3 leads to 3.1, and a failed 3.1 to 3.1.1. A failed 3.1.1, or a block
    // without a smaller one on the board, becomes current again itself.
    if (!smaller) set(block, Current);
    return statuses;
  }
  // After 3.1.1 comes 3.1.2 if there is one. Otherwise 3.1 counts as done after repeat and the
  // search goes on below with 3.2, and after the last skill with stage 4. A passed placement skips
  // all of this and opens the next stage at once.
  if (focus > 0) {
    if (set(find(stage, skill, focus + 1), Current)) return statuses;
    set(find(stage, skill, 0), DoneAfterRepeat);
  }
  if (skill > 0) {
    if (set(find(stage, skill + 1, 0), Current)) return statuses;
    set(find(stage, 0, 0), DoneAfterRepeat);
  }
  set(find(stage + 1, 0, 0), Current);
  // After the last stage nothing was found to set, so this call makes no block current.
  return statuses;
}

}  // namespace om
