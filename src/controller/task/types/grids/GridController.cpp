/*
 * Prepares a task with grids and lends its subclasses the measuring and speaking they share.
 * init() gathers the sounds, and only when these are loaded does it call the subclass's build(),
 * so that the rows can rely on them. What spokenNumbers() names is loaded up front; say() later
 * turns numbers, signs and words into such files. room() and centreRow() settle where the rows may
 * stand.
 */
#include "controller/task/types/grids/GridController.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/NumberSpeech.hpp"
#include "controller/Speaking.hpp"
#include "controller/task/WordProblemController.hpp"
#include "event/AppEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "view/task/TaskView.hpp"

namespace om {

namespace {

constexpr double SIDE = 100;        // for the buttons to the left and right
constexpr double TOP = 92;          // a message may hang down from the top bar
constexpr double ABOVE_TRAY = 552;  // and its tabs
constexpr double ABOVE_CHECK_BUTTON = 612;

// What is no number and no sign is a sound's own name.
std::vector<std::string> filesOf(const std::string& text, bool closing) {
  if (text == "r") return {"remainder"};
  return NumberSpeech::of(isNumber(text) ? numberText(toNumber(text)) : text, closing);
}

}  // namespace

// A row whose list begins with -1 is hidden, whatever else is named there.
GridController::GridController(const TaskDefinition& definition, TaskView& taskView, Ref<Sprite> dragsLayer,
                               TaskMaster& taskMaster)
    : AbstractType(definition, taskView, std::move(dragsLayer), taskMaster) {
  for (DisplayRow& row : _displayArray) {
    if (!row.fills.empty() && row.fills.front() == -1) row.fills = {-1};
  }
}

// The blanks are tested first, then the tray. An empty text means that neither test found
// anything.
std::string GridController::flaw() const {
  if (!asksForNumbers()) return "has no blank in its displayArray, or too few";
  const std::string& tray = TaskModel::sliderType;
  return tray.ends_with("numbers") ? "" : "has blanks for numbers, but sliderType " + tray;
}

void GridController::init() {
  AbstractType::init();
  auto sounds = languageCues({"create", "rows", "inTheGridEnd", "eachRow", "mustBe", "wideEnd", "times", "plus",
                              "minus", "dividedBy", "remainder", "equals", "numbersAndGridDoNotMatch", "squaresInAll",
                              "sumNotCorrectTryAgain", "theAreaIs"});
  for (const auto& number : spokenNumbers()) {
    // Spelled by numberText(toNumber()) as in filesOf, so that what is loaded here has the names
    // that say() asks for.
    const auto spoken = NumberSpeech::toLoad(numberText(toNumber(number)));
    sounds.insert(sounds.end(), spoken.begin(), spoken.end());
  }
  loadSounds(sounds, [this] {
    build();
    taskReady();
    _taskView.moveCheckButtonDown();
  });
}

// Takes every accepted value of a token, not just its first, as the pupil may answer with another
// one. Numbers that occur twice are listed twice.
std::vector<std::string> GridController::spokenNumbers() const {
  std::vector<std::string> numbers;
  for (const auto& sentence : _definition.subtasks) {
    for (const auto& token : sentence) {
      for (const auto& value : token.values()) {
        if (isNumber(value)) numbers.push_back(value);
      }
    }
  }
  return numbers;
}

// In 3 x 4 = 12 a pause follows the x and the equals sign but no number, unless a number closes.
// The last entry is known by its address, so the loop has to go by reference.
double GridController::say(const std::vector<Said>& sentence) {
  constexpr double PAUSE = 0.3;
  std::vector<Spoken> words;
  for (const Said& said : sentence) {
    for (const auto& file : filesOf(said.text, said.closes || &said == &sentence.back())) {
      if (said.heard) {
        // Holds a copy of the entry, because it runs while the sound plays and the list may be
        // gone by then. A number of several files calls it once for each.
        const auto heard = [this, said](double seconds) {
          for (const auto& object : said.glowing) glowFor(*this, object, seconds);
          said.heard(seconds);
        };
        words.emplace_back(SoundCue{.file = file, .heard = {life(), heard}});
      } else {
        words.emplace_back(file, said.glowing);
      }
    }
    if (said.closes || !isNumber(said.text)) words.emplace_back(SoundCue{.pause = PAUSE});
  }
  return speak(*this, words);
}

grids::CellStyle GridController::cellStyle() const {
  const std::string shown = asText(member(_definition.data, "displayGrid"));
  if (shown == "none") return grids::CellStyle::Plain;
  return shown == "rows" ? grids::CellStyle::Rows : grids::CellStyle::Cells;
}

double GridController::naturalCell() const { return cellStyle() == grids::CellStyle::Plain ? 32 : 42; }

// Counts only rows of this kind, from 0: the number goes down only where the kind matches. The
// pointer leads into _displayArray and is nullptr when there are too few.
const DisplayRow* GridController::displayOf(const std::string& kind, std::size_t number) const {
  for (const auto& display : _displayArray) {
    if (display.kind == kind && number-- == 0) return &display;
  }
  return nullptr;
}

Rect GridController::room() const {
  const double top = _wp ? WordProblemController::BOTTOM : TOP;
  const double bottom = TaskModel::sliderType == "none" ? ABOVE_CHECK_BUTTON : ABOVE_TRAY;
  return {SIDE, top, Stage::WIDTH - 2 * SIDE, bottom - top};
}

void GridController::centreRow(Sprite& row) const {
  row.setScale(1);
  // Never enlarges a row. A width below 1 counts as 1, so an empty row causes no division by zero.
  row.setScale(std::min(1.0, room().width / std::max(row.width(), 1.0)));
  row.setX(roundHalfUp(room().centre().x - row.width() / 2));
}

}  // namespace om
