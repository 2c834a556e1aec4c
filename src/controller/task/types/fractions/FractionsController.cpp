/*
 * Runs the tasks with fraction bars by adapting the general course of PartsTask: sizes by task
 * type, the kind of bar, and what is said when checking and hinting. Two questions about the
 * terms, isImproper() and isMixed(), steer most choices, and cases not handled here go on to the
 * base. A mixed number takes two neighbouring terms, whole and fraction, but one bar, so
 * shownFor() splits that bar's views between them for the speech. Methods that speak return
 * seconds, which the callers wait for or pass to after().
 */
#include "controller/task/types/fractions/FractionsController.hpp"

#include <algorithm>

#include "controller/task/types/fractions/PartsSpeech.hpp"
#include "platform/Numbers.hpp"

namespace om {

namespace type = fractions::type;

namespace {

constexpr int BARS_IN_ROW = 6;  // of one that may become a large mixed number

}  // namespace

PartsTask::Look FractionsController::look() const {
  const bool several = isImproper() || isMixed();
  Look look{.top = 120, .rowGap = 80, .barWidth = 200, .barHeight = 200, .tileGap = 15, .pause = 0.2};
  if (_taskType <= type::NAME) look.rowGap = 70;
  // The order of the branches matters: a sum gets its square bars even where _longBars is set.
  if (isSum()) {
    look.barWidth = look.barHeight = several ? 100 : 160;
  } else if (_taskType == type::BUILD && several) {
    look.barWidth = look.barHeight = 150;
  } else if (_longBars) {
    look.barWidth = 864;
    look.barHeight = 50;
  }
  if (_longBars && _taskType <= type::FIND_SIGN) {
    look.top = 200;
  } else if (_taskType == type::ADD || _taskType == type::COMPLETE_SUM) {
    look.top = 160;
  } else if (_taskType == type::BUILD) {
    look.top = 150;
  }
  return look;
}

Ref<PartsBar> FractionsController::makeBar(const fractions::BarPlan& plan, const PartsBarOptions& options) const {
  // A given bar may show several wholes in any case; one that the pupil makes may do so where its
  // plan grows. The constructor has already drawn the bar, and the two setters below do not
  // redraw, so they take effect from the next rebuild.
  const auto bar = make<FractionsBarController>(FractionsBarOptions{.bar = options,
                                                                    .startCircleNumber = plan.firstCircle,
                                                                    .isMixed = plan.mixed,
                                                                    .allowMultipleBars = plan.grows || !plan.isMade()});
  if (plan.isMade()) bar->setMax(plan.answers.front().numerator);
  if (_taskType == type::BUILD && (isImproper() || isMixed())) bar->setBarViewRowCutoff(BARS_IN_ROW);
  return bar;
}

// --- Checking. ---

double FractionsController::showParts() {
  const bool countsWhatIsPainted = isImproper() && _taskType <= type::NAME;
  return countsWhatIsPainted ? 0 : PartsTask::showParts();
}

Sequence FractionsController::checkAmount() {
  // Mixed numbers are taken out first, so they do not reach the test for a right cut below.
  if (_taskType == type::BUILD && isMixed()) {
    tellMixedNumber();
  } else if (isImproper() && !isCutRight()) {
    co_await speakEqualParts();
    finishCheck();
  } else {
    // Counting the parts has shown what the hint would tell.
    if (_taskType == type::BUILD && !isImproper()) _hintGiven = true;
    PartsTask::checkAmount();
  }
}

// One bar shows both parts of a mixed number.
std::vector<Ref<Sprite>> FractionsController::shownFor(std::size_t term) const {
  // The plan of a mixed bar names the fraction's term. With the whole as term 0 and the fraction
  // as term 1, the plan says 1: asking for 0 matches through term + 1 and gives the full bars,
  // asking for 1 gives the bar after them.
  const auto mixed = std::find_if(_bars.begin(), _bars.end(), [&](const Bar& bar) {
    return bar.plan.mixed && (bar.plan.term == term || bar.plan.term == term + 1);
  });
  if (mixed == _bars.end()) return PartsTask::shownFor(term);
  // Rests on makeBar() above; a class that overrides it must still return this type for mixed
  // plans.
  const auto bar = std::static_pointer_cast<FractionsBarController>(mixed->view);
  auto shown = mixed->plan.term == term ? bar->getFractionPartOfMixed() : bar->getWholesPartOfMixed();
  if (term < _tiles.size()) shown.emplace_back(_tiles[term]);
  return shown;
}

Sequence FractionsController::tellMixedNumber() {
  // The whole number is the term just before the fraction, so amount() must be at least 1 here.
  const std::size_t fraction = amount();
  const SoundCue pause{.pause = look().pause};
  const std::vector<Spoken> words = {
      {"theWholeIs"},    pause, Spoken::number(_terms[fraction - 1].values.front(), shownFor(fraction - 1)),  pause,
      {"theFractionIs"}, pause, Spoken::number(_terms[fraction].answers().front().text(), shownFor(fraction))};
  co_await speak(*this, words);
  completeCheck(1);
}

double FractionsController::speakAmount() { return isMixed() ? speakSentence(look().pause) : PartsTask::speakAmount(); }

// "Each group has 4 equal parts."
double FractionsController::speakEqualParts() {
  const SoundCue pause{.pause = look().pause};
  const int parts = _terms[amount()].answers().front().denominator;
  return speak(*this, {{"eachGroupHas"},
                       pause,
                       Spoken::number(numberText(parts), denominatorOf(amount())),
                       pause,
                       {"equalParts"},
                       pause});
}

// --- Hints. ---

// Of a fraction all is built anew; one above a whole keeps its parts.
double FractionsController::resetFillinsWithErrors() {
  // Judged before the base resets anything, while the bar still holds the pupil's answer. The cut
  // is undone once the base's reset has run its time.
  const bool anew = _taskType == type::BUILD && !isImproper() && isWrong(_bars.front());
  const double seconds = PartsTask::resetFillinsWithErrors();
  if (anew) {
    after(seconds, [view = _bars.front().view] { view->resetDenominator(); });
  }
  return seconds;
}

bool FractionsController::hasOwnHint() const { return _taskType == type::NAME || PartsTask::hasOwnHint(); }

double FractionsController::giveTaskTypeHint() {
  const double seconds = PartsTask::giveTaskTypeHint();
  _hintGiven = true;  // bringing the bars in is one too
  return seconds;
}

double FractionsController::giveOwnHint() {
  if (_taskType == type::NAME) return speakWrongTile();
  if (_taskType != type::BUILD || !isMixed()) return PartsTask::giveOwnHint();
  // The wholes are there; the fraction is left to the pupil.
  const Parts answer = _bars.front().plan.answers.front();
  // For 7/4 this sets 4/4: the bars are cut right and the one whole is painted, which leaves three
  // parts to the pupil.
  _bars.front().view->setParts({answer.wholes() * answer.denominator, answer.denominator});
  arrange(0);
  return 0;
}

double FractionsController::speakWrongTile() {
  const auto& tile = _tiles.back();
  const auto numbers = tile->parts();
  if (numbers.size() < 2 || tile->isCorrect()) return 0;  // only the whole number is wrong
  const auto [painted, parts] = _terms.back().answers().front();
  // The lower number is judged first. If both are wrong, the pupil hears about the parts of the
  // bar now and nothing about the painted ones.
  const bool inParts = !numbers.back()->isCorrect();
  const Ref<Sprite> wrong = inParts ? numbers.back() : numbers.front();
  std::vector<Spoken> words;
  if (inParts) {
    words.emplace_back(isImproper() ? "eachGroupHas" : "theBarIsDivided");
    words.emplace_back(SoundCue{.pause = look().pause});
    words.push_back(Spoken::number(numberText(parts), {_bars.back().view}));
    words.emplace_back(isImproper() ? "equalParts" : "partsEnd");
  } else {
    auto bars = shownFor(_terms.size() - 1);
    // shownFor() adds the term's tile to its bars. It is taken out so that the counting goes with
    // the bars and not with the wrong tile.
    std::erase(bars, tile);
    words.push_back(Spoken::counting(painted, "parts", bars));
    words.emplace_back(painted == 1 ? "partBarFilled" : "partsBarFilled");
  }
  const double seconds = speak(*this, words);
  wrong->setFilter("wrong", WRONG_GLOW);
  // The lambda holds its own Ref, so the number still exists when the glow is taken off at the end
  // of the speech.
  after(seconds, [wrong] { wrong->removeFilter("wrong"); });
  return seconds;
}

}  // namespace om
