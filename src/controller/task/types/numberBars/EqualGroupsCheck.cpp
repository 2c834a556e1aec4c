/*
 * Runs the check of an equal-groups task, speaks its sentence and gives its hints.
 * taskCheckingSequence picks one of four ways: counting the copies, asking to match the bars,
 * reading the sentence, or proving it with bars. The proof ends in onAnimationComplete, the others
 * complete the check themselves. Readings are lists of Spoken, each tying a sound to the sprites
 * that shownAt finds for a position in the sentence.
 */
#include <algorithm>
#include <utility>

#include "controller/AudioController.hpp"
#include "controller/NumberSpeech.hpp"
#include "controller/task/types/numberBars/EqualGroupsController.hpp"
#include "event/NumberBarEvent.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"

// The check, the readings and the hints.
namespace om {

namespace {

constexpr double BETWEEN_WORDS = 1;

}  // namespace

std::vector<SoundCue> EqualGroupsController::displaySentenceAll() {
  // Without an equals sign the check may count the copies aloud, so the numbers from 1 to
  // mostCopies are needed.
  const bool counted = _equation.equals < 0;
  std::vector<std::string> files;
  for (std::size_t copy = 1; counted && copy <= mostCopies(); ++copy) {
    for (const auto& file : NumberSpeech::of(std::to_string(copy))) files.push_back(file);
  }
  // A plain task with an equals sign is checked without being read, so it needs no speech.
  if (kind() == Kind::Plain && !counted) return {};
  const auto more = words();
  files.insert(files.end(), more.begin(), more.end());
  files.emplace_back("matchBars");
  auto cues = languageCues(files);
  for (const Token& token : _taskArray) {
    for (const auto& value : token.values()) {
      if (!isNumber(value)) continue;
      const auto number = NumberSpeech::toLoad(value);
      // toLoad already gives finished cues, so they are added here and not to the file names.
      cues.insert(cues.end(), number.begin(), number.end());
    }
  }
  return cues;
}

bool EqualGroupsController::isNamed(std::size_t slot) const {
  return GeneralUtil::contains(_audReqArray, _rows.slots()[slot].position);
}

// Directions that name one of several answers mean the first: "3 times 4" is not 4 times 3.
std::vector<std::size_t> EqualGroupsController::wrongSlots() const {
  auto answers = _rows.answers();
  bool named = false;
  for (std::size_t i = 0; i < answers.size(); ++i) named = named || (isNamed(i) && answers[i].answers.size() > 1);
  // Shortens a local copy; the rows keep their answers. If one slot takes 3 or 4 and the other 4
  // or 3, and either is named, only 3 and 4 remain, and 4 and 3 count as wrong.
  for (auto& slot : answers) slot.answers.resize(named ? 1 : slot.answers.size());
  return BarAnswers::judge(answers).wrong;
}

bool EqualGroupsController::checkAudReq() {
  const auto wrong = wrongSlots();
  if (std::none_of(wrong.begin(), wrong.end(), [this](std::size_t slot) { return isNamed(slot); })) return true;
  // isCorrect accepts any of the answers and may have set the flag for values that are refused
  // here. The reset uses the stricter wrongSlots of this class.
  _solved = false;
  resetFillinsWithErrors();
  return false;
}

void EqualGroupsController::taskCheckingSequence() {
  constexpr double LOWERING = 0.6;
  const bool correct = isCorrect();
  // Comes before the verdict is looked at: with no whole to compare with, the copies are counted
  // whether right or wrong.
  if (_asked == Asked::Groups && _equation.equals < 0) {
    countGroups();
  } else if (kind() == Kind::Read && !correct) {
    AudioController::play({languageCue("matchBars")});
    completeCheck();
  } else if (kind() != Kind::Plain && correct && !provesWhatItReads()) {
    completeCheck(speak(*this, reading(false)));
  } else {
    const double wait = lowerDisplay(LOWERING);
    showValues();
    if (wait > 0) _dispatcher.dispatchEvent(NumberBarEvent::SHOW_HIDDEN, true);
    // The wait is 0.6 while a raised display comes down and 0 otherwise, so the proof does not
    // start on moving rows.
    after(wait, [this] { prove(); });
  }
}

// The bars show what the pupil has answered, not what would be right.
void EqualGroupsController::prove() {
  // The order matters: the bars are written and arranged before the check receives the rows, and
  // showValues afterwards lets the display follow the values again.
  writeBars(pupilsValues());
  _rows.arrange();
  _checking->showGroupsCheck(_rows, isCorrect());
  showValues();
}

void EqualGroupsController::onAnimationComplete() {
  // A wrong answer, or a plain task, ends without a reading.
  completeCheck(kind() != Kind::Plain && isCorrect() ? speak(*this, reading(false)) : 0);
}

// Where there is no whole to compare them with: 1, 2, 3, three groups of four.
void EqualGroupsController::countGroups() {
  constexpr double BETWEEN_COPIES = 0.5;
  const auto& slot = _rows.slots().front();
  slot.item->switchMode("filled");  // without the buttons
  showSlider(false, false);
  std::vector<Ref<Sprite>> copies;
  std::vector<Spoken> said;
  for (const auto& copy : slot.placed) {
    copies.push_back(copy->item());
    // The copy was added just before, so the size is its own number and the last entry its sprite.
    said.push_back(Spoken::number(std::to_string(copies.size()), {copies.back()}));
    said.emplace_back(SoundCue{.pause = BETWEEN_COPIES});
  }
  said.emplace_back(SoundCue{.pause = BETWEEN_WORDS});
  said.push_back(Spoken::number(slot.item->value(), copies));
  said.emplace_back("groupsOf");
  // Three copies of 4 give 1, 2, 3, then 3 with all copies, "groupsOf", and 4 with the first copy.
  // At least one copy must lie in the slot.
  said.push_back(Spoken::number(slot.copied, {copies.front()}));
  completeCheck(speak(*this, said));
}

// --- Readings. ---

// All groups, the first of them for its amount, the whole, or the sign; and the number that stands there.
std::vector<Ref<Sprite>> EqualGroupsController::shownAt(int position) const {
  std::vector<Ref<Sprite>> shown;
  const BarRows::Row& bars = _rows.rows().front();
  const int end = static_cast<int>(bars.items.size());
  // Looked up in the row of bars, where it can stand elsewhere than in the sentence: at 3 in 2 x 4
  // = 8, but at 2 in 4 4 = 8. The groups are then bars 0 and 1, the amount bar 0, the whole bar 3.
  const int equals = EqualGroups::equalsIn(bars.sentence);
  const int firstGroup = _equation.wholeFirst() ? equals + 1 : 0;
  const auto add = [&](int from, int to) {
    for (int i = from; i < to; ++i) shown.push_back(bars.items[static_cast<std::size_t>(i)]->item());
  };
  if (position == _equation.equals) add(equals, equals + 1);
  if (position == _equation.groups) add(firstGroup, _equation.wholeFirst() ? end : equals);
  // The minimum keeps the range within the row when the whole stands first and no group follows
  // it.
  if (position == _equation.amount) add(firstGroup, std::min(firstGroup + 1, end));
  if (position == _equation.whole) add(_equation.wholeFirst() ? 0 : equals + 1, _equation.wholeFirst() ? equals : end);
  if (_rows.rows().size() > 1) {
    // Taken from contents, so that a filled slot shows the pupil's value and not the slot's own
    // item. The last row must have an item for each position of the sentence.
    shown.push_back(_rows.contents(_rows.rows().back()).at(static_cast<std::size_t>(position))->item());
  }
  return shown;
}

Spoken EqualGroupsController::number(int position, bool closing) const {
  const std::string held = pupilsValues().at(static_cast<std::size_t>(position));
  // An empty slot is read with the task's value.
  return Spoken::number(held.empty() ? valueAt(position) : held, shownAt(position), closing);
}

Spoken EqualGroupsController::word(const std::string& file, int position) const { return {file, shownAt(position)}; }

std::vector<Spoken> EqualGroupsController::sentence(const std::string& sign, const std::string& equals,
                                                    bool closing) const {
  std::vector<Spoken> said;
  const int last = static_cast<int>(_taskArray.size()) - 1;
  for (int position = 0; position <= last; ++position) {
    if (position > 0) said.emplace_back(SoundCue{.pause = BETWEEN_WORDS});
    if (position == _equation.sign || position == _equation.equals) {
      said.push_back(word(position == _equation.sign ? sign : equals, position));
    } else {
      // Only the number at the very end may get the closing form; a sign there never does.
      said.push_back(number(position, closing && position == last));
    }
  }
  return said;
}

// --- Hints. ---

// Where they follow the numbers there may be none yet, and "=" alone would help nobody.
bool EqualGroupsController::hasHiddenBars() const {
  if (!_hidden || kind() != Kind::Followed) return _hidden;
  const Sentence bars = _equation.bars(pupilsValues());
  // With no amount entered, 3 x _ = _ gives just "=", so the hint is held back; a 4 as the amount
  // makes bars to show.
  return std::any_of(bars.begin(), bars.end(), [](const Token& bar) { return !bar.isSign(); });
}

bool EqualGroupsController::hintAvailable() {
  // A reading is offered once. Otherwise a hint remains while there are bars to reveal or the tray
  // is shuffled.
  return kind() == Kind::Read ? !_readAsHint : hasHiddenBars() || isTrayShuffled();
}

double EqualGroupsController::giveTaskTypeHint() {
  if (kind() == Kind::Read) {
    _readAsHint = true;
    return speak(*this, reading(true));
  }
  // Revealing the bars goes before putting the tray in order, which is left for a later hint.
  if (!hasHiddenBars()) return unshuffleSlider() + 0.5;
  showHidden();
  return 0;
}

// Each such hint shows one copy more than the one before.
double EqualGroupsController::populateNextEmptyFillin() {
  const bool barsRight = BarAnswers::right(_rows.slots().front().answer());
  if (_asked == Asked::Amount && !asksNumbersToo()) _solved = true;  // one value fills all groups
  // Once the bars are right, the remaining slots are filled in the common way.
  if (_asked != Asked::Groups || barsRight) return BarTaskController::populateNextEmptyFillin();
  const int groups = toInt(valueAt(_equation.groups));
  _copiesShown = std::min(_copiesShown + 1, groups);
  // Decided before valuesChanged, which reads the flag. For 3 groups the hints put in 1, 2 and 3
  // copies, and the third one solves the task unless numbers are asked for too.
  _solved = _copiesShown == groups && !asksNumbersToo();
  // Puts in the whole count again, not just the newest copy.
  for (int copy = 0; copy < _copiesShown; ++copy) addCopy();
  valuesChanged();
  return 1;
}

}  // namespace om
