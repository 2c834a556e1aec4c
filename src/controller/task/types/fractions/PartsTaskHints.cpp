/*
 * Helps a pupil who is stuck or has answered wrongly: wrong numbers and paint are taken back, a
 * hint is spoken, or the help does one step of the work itself. Bars that need help come before
 * empty numbers. What animates or speaks returns its seconds, and work that must wait for the end
 * of it goes through after(). When the number of parts in a bar changes, arrange() has to follow,
 * because the bar may have grown.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/fractions/PartsSpeech.hpp"
#include "controller/task/types/fractions/PartsTask.hpp"
#include "platform/Numbers.hpp"

// What helps the pupil.
namespace om {

namespace type = fractions::type;

namespace {

constexpr double HELP_SECONDS = 1;

std::string paintedWord(int parts, bool ofSeveralBars) {
  if (parts == 1) return "partBarMustBeFilled";
  return ofSeveralBars ? "partsBarsMustBeFilled" : "partsBarMustBeFilled";
}

}  // namespace

// --- Wrong work is taken back. ---

double PartsTask::resetFillinsWithErrors() {
  double wait = 0;
  for (const auto& item : wrongBlanks()) {
    if (_taskType == type::COMPLETE_SUM || _taskType == type::SUBTRACT) {
      for (const auto& part : item->parts()) part->removeFill();  // a fraction goes as a whole
    } else {
      item->removeFill();
    }
    wait = 1;
  }
  for (const Bar& bar : _bars) {
    bar.view->hideCheckingItems();
    // In CUT only the marks go and the cuts stay, so that helpWithBars() can step on from them.
    if (_taskType != type::CUT && isWrong(bar)) wait = std::max(wait, takeBack(bar));
  }
  // Waits until the wrong numbers are gone; sooner, the bars could still show them.
  after(wait, [this] { followNumbers(); });
  return wait;
}

// What is cut right stays so.
double PartsTask::takeBack(const Bar& bar) {
  const Parts made = bar.now();
  // There is nothing to undo without paint, if the pupil cannot cut this bar or has not cut it.
  if (made.numerator == 0 && (!bar.plan.cuts || made.denominator == 1)) return 0;
  const double seconds = bar.view->resetNumerator();
  // The cut is judged by the parts read before the paint was reset. With 3/4 asked for, 2/4 loses
  // only its paint, but 2/5 its cuts as well, once the paint has gone.
  after(seconds, [this, view = bar.view, uncut = !bar.plan.isCutRight(made)] {
    if (uncut) view->resetDenominator();
    loadBarsMade();
    arrange(0);
  });
  return seconds;
}

// --- The hints of these tasks. Each is given once; after it the help fills in. ---

bool PartsTask::hintAvailable() { return _barsHidden || (!_hintGiven && hasOwnHint()); }

double PartsTask::giveTaskTypeHint() {
  // Returns before _hintGiven is set, so bringing in the bars does not use up the task's own hint.
  if (_barsHidden) return showBars();
  _hintGiven = true;
  return giveOwnHint();
}

bool PartsTask::hasOwnHint() const {
  if (_taskType == type::CUT || _taskType == type::BUILD || (comparesBars() && _bars.size() > 1)) return true;
  return std::any_of(_bars.begin(), _bars.end(), [this](const Bar& bar) { return isWrong(bar); });
}

double PartsTask::giveOwnHint() {
  if (_taskType == type::CUT) return speakPartsWord();
  // The painted parts are named only when the bar is cut right, as their number depends on the
  // cuts.
  if (_taskType == type::BUILD) return isCutRight() ? speakPaintedParts() : speakPartsWord();
  return comparesBars() ? compareBars() : speakWrongBar();
}

// "Fourths means 4 equal parts."
double PartsTask::speakPartsWord() {
  const int parts = _terms[amount()].answers().front().denominator;
  // A number of parts that has no word of its own is told as a division instead.
  if (NumberSpeech::partsWord(parts).empty()) return speakDivision(parts, denominatorOf(amount()));
  const SoundCue pause{.pause = look().pause};
  const auto word = _partsWord ? std::vector{_partsWord} : denominatorOf(amount());
  return speak(*this, {{NumberSpeech::partsWord(parts), word},
                       pause,
                       {"means"},
                       pause,
                       Spoken::number(numberText(parts)),
                       {"partsEnd"}});
}

// "The bar is divided into 12 equal parts."
double PartsTask::speakDivision(int parts, const std::vector<Ref<Sprite>>& shown) {
  const SoundCue pause{.pause = look().pause};
  return speak(*this, {{"theBarIsDivided"}, pause, Spoken::number(numberText(parts), shown), {"partsEnd"}, pause});
}

double PartsTask::speakPaintedParts() {
  const Bar& bar = _bars.front();
  const int named = _terms[amount()].answers().front().numerator;
  // A share holds only some of the amount, so the numerator of the whole amount is said. Any other
  // bar is counted in its own cuts: 3/4 in a bar of 8 parts needs 6, which is not the written 3,
  // so no numerator lights up.
  const int painted = bar.plan.isShare ? named : bar.plan.answerFor(bar.now()).numerator;
  const auto shown = painted == named ? numeratorOf(amount()) : std::vector<Ref<Sprite>>();
  return speak(*this, {Spoken::counting(painted, "parts", shown), {paintedWord(painted, isImproper())}});
}

// The first one. Its parts are put right at the end; what is to be painted is left to the pupil.
double PartsTask::speakWrongBar() {
  const auto wrong = std::find_if(_bars.begin(), _bars.end(), [this](const Bar& bar) { return isWrong(bar); });
  if (wrong == _bars.end()) return 0;
  const std::size_t term = wrong->plan.term;
  const auto view = wrong->view;
  const SoundCue pause{.pause = look().pause};
  const auto with = [&](std::vector<Ref<Sprite>> items) {
    items.emplace_back(view);
    return items;
  };
  const auto [painted, parts] = wrong->plan.answerFor(wrong->now());
  // 8 of 10 parts are not the 4 of 4/5.
  const bool written = _terms[term].answers().front() == Parts{painted, parts};
  const auto shown = with(written ? numeratorOf(term) : std::vector<Ref<Sprite>>());
  const std::vector<Spoken> toPaint = {Spoken::counting(painted, "parts", shown), pause, {paintedWord(painted, false)}};
  if (wrong->plan.isCutRight(wrong->now())) return speak(*this, toPaint);
  const std::string word = NumberSpeech::partsWord(parts);
  // COMPARE only says which parts to make, and how many to paint if that number is off too; the
  // cutting is left to the pupil. For the other types the bar is cut below, when the speech is
  // over.
  if (_taskType == type::COMPARE && !word.empty()) {
    std::vector<Spoken> words = {{"make"}, pause, {word, with(denominatorOf(term))}, pause};
    if (wrong->now().numerator != painted) words.insert(words.end(), toPaint.begin(), toPaint.end());
    return speak(*this, words);
  }
  const double seconds = speakDivision(parts, with(denominatorOf(term)));
  if (_taskType == type::COMPARE) return seconds;
  after(seconds, [this, view, parts = parts] {
    view->setDenominator(parts);
    arrange(0);
  });
  return seconds;
}

double PartsTask::compareBars() {
  if (_bars.size() < 2) return 0;
  const SoundCue pause{.pause = look().pause};
  const auto shown = [this](const Bar& bar) {
    std::vector<Ref<Sprite>> items;
    if (bar.plan.term < _tiles.size()) items.emplace_back(_tiles[bar.plan.term]);
    // A bar may have no such sprite; then its tile is shown alone.
    if (const auto painted = bar.view->getNumeratorSpriteForhighlighting()) items.push_back(painted);
    return items;
  };
  return speak(*this, {{"compare"},
                       {"pre_thisFraction", shown(_bars.front())},
                       pause,
                       {"and"},
                       {"post_thisFraction", shown(_bars.back())},
                       pause}) +
         1;
}

// --- Help that fills in. ---

double PartsTask::populateNextEmptyFillin() {
  // The base class fills in a number only when no bar is left to help with.
  if (!helpWithBars()) return AbstractType::populateNextEmptyFillin();
  _touched = true;
  loadBarsMade();
  AudioController::play({{.file = "hint"}});
  arrange(0);
  return HELP_SECONDS;
}

// One step towards the answer.
bool PartsTask::helpWithBars() {
  const auto wrong = std::find_if(_bars.begin(), _bars.end(), [&](const Bar& bar) {
    // An untouched CUT task gets help even if its bar is not wrong. The caller then sets _touched,
    // so from the next call on only wrong bars count.
    return isWrong(bar) || (_taskType == type::CUT && !_touched);
  });
  if (wrong == _bars.end()) return false;
  const Parts now = wrong->now();
  const Parts answer = wrong->plan.answerFor(now);
  PartsBar& bar = *wrong->view;
  if (_taskType == type::CUT) {
    // One part more or fewer in each call: from 2 parts towards 4 the bar gets 3 first.
    const int step = now.denominator < answer.denominator ? 1 : now.denominator > answer.denominator ? -1 : 0;
    bar.setParts(now.cutInto(now.denominator + step));
    return true;
  }
  // Here the help only cuts. The denominators agree after that, so the next call paints.
  const bool onlyCuts =
      _taskType == type::BUILD && now.denominator != answer.denominator && (_hintNo == 1 || isImproper());
  // The cuts come first, since the numerator of the answer counts parts of this size.
  bar.setDenominator(answer.denominator);
  if (!onlyCuts) bar.setNumerator(answer.numerator);
  return true;
}

// Nothing that is left there is put together with it.
void PartsTask::onFillInComplete(const Ref<TypeItemController>& blank, const Ref<SliderItemController>& value) {
  blank->emptyFill();
  AbstractType::onFillInComplete(blank, value);
}

}  // namespace om
