/*
 * Runs the check of an answer as a chain of timed steps: a step returns the seconds that it takes,
 * and the sequence awaits them before it goes on. check() brings the bars in and matches them to
 * the numbers, then starts one sequence for the kind of task, which counts parts, marks what is
 * wrong or speaks the sentence, and ends in finishCheck() or completeCheck(). The bars are both
 * the picture and the only record of what was cut and painted. So checkSum(), which cuts them anew
 * for counting, keeps their parts first and puts them back afterwards.
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/fractions/PartsSpeech.hpp"
#include "controller/task/types/fractions/PartsTask.hpp"
#include "platform/Numbers.hpp"

// What shows the pupil why an answer is right, or where it goes wrong.
namespace om {

namespace type = fractions::type;

using fractions::CountedPart;

namespace {
constexpr double SEE = 1;  // until the next step, so that the pupil can take in what has changed
}

void PartsTask::taskCheckingSequence() { check(); }

// Hidden bars have to be in before matchBars() can show numbers on them, and both steps come
// before any counting, which reads the bars. The sequence chosen at the end is started without
// being awaited, since nothing follows it here.
Sequence PartsTask::check() {
  for (const Bar& bar : _bars) bar.view->stopPulses();
  co_await showBars();
  co_await matchBars();
  if (_taskType == type::CUT) {
    checkCut();
  } else if (_taskType == type::BUILD || _taskType == type::NAME) {
    checkAmount();
  } else if (_taskType < type::OTHERS && buildsBars() && fractions::find(_terms, "=") < _terms.size()) {
    // Counting one side against the other takes bars that the pupil builds and an equals sign;
    // find() gives the number of terms when there is none. A sentence with another sign goes to
    // checkSentence().
    checkSum();
  } else {
    checkSentence();
  }
}

// 6/8 beside a given bar of 3/4 is right: so the bar is seen in eighths.
double PartsTask::matchBars() {
  // Types up to NAME, bars that follow the numbers already, and wrong answers are left as they are
  // and cost no time.
  if (_taskType <= type::NAME || _barsFollow || _bars.empty() || !isCorrect()) return 0;
  for (std::size_t i = 0; i < _tiles.size(); ++i) {
    // Passes over all but a blank for a number in which something else stands than the first text
    // of its term. One such blank is enough to stop, because showNumbers() serves the whole row.
    if (!_tiles[i]->isFill() || _terms[i].kind == Term::Kind::Sign || _tiles[i]->written() == _terms[i].texts().front())
      continue;
    showNumbers();
    return SEE;
  }
  return 0;
}

// Takes the marks away before the check completes. Where a sum is wrong, checkSum() calls
// completeCheck() itself instead, so that its marks stay.
void PartsTask::finishCheck() {
  for (const Bar& bar : _bars) bar.view->hideCheckingItems();
  completeCheck(SEE);
}

// --- One bar. ---

Sequence PartsTask::checkCut() {
  co_await showParts();
  co_await (isCorrect() ? 0 : markWrongCuts());
  finishCheck();
}

Sequence PartsTask::checkAmount() {
  co_await showParts();
  // The last part of a fraction's tile is its denominator. If that is wrong, the check ends before
  // painted parts are counted. Improper fractions and decimals go on to the painted parts all the
  // same, unless a bar is cut wrong.
  const bool wrongParts = !_tiles.empty() && !_tiles.back()->isCorrect() && !_tiles.back()->parts().back()->isCorrect();
  if (!isCutRight() || (wrongParts && _terms.back().kind == Term::Kind::Fraction && !isImproper())) {
    co_await markWrongCuts();
    finishCheck();
    co_return;
  }
  co_await showPaintedParts();
  for (const Bar& bar : _bars) {
    // Awaited inside the loop, so that the bars are counted one after the other and not all at
    // once.
    co_await countPainted(bar);
  }
  co_await look().pause;
  if (isCorrect()) {
    co_await speakAmount();
    co_await speakOtherName();
  } else {
    for (const Bar& bar : _bars) {
      // A given bar of a proper fraction is not the pupil's work, so its numbers do not turn red.
      const bool marked = bar.plan.isMade() || isImproper() || _terms[bar.plan.term].kind == Term::Kind::Decimal;
      if (marked) bar.view->turnNumbersRed(0, bar.now().numerator);
    }
    co_await SEE;
  }
  finishCheck();
}

double PartsTask::showParts() { return countParts(0) + look().pause; }

// As far as the bar with the fewest parts goes.
double PartsTask::countParts(double pause) {
  int parts = 0;
  for (const Bar& bar : _bars) {
    const int inBar = bar.now().denominator;
    // Uncut bars, which have a denominator of 1, neither set the limit nor light up. Bars of 4 and
    // 8 parts are counted together up to 4.
    if (inBar > 1 && (parts == 0 || inBar < parts)) parts = inBar;
  }
  CountingSound sound = COUNT_PARTS;
  sound.pause = pause;
  return count(*this, parts, sound, [this](int part, double seconds) {
    for (const Bar& bar : _bars) {
      if (bar.now().denominator > 1) bar.view->highlightDenominatorCheckingCircle(part, seconds);
    }
  });
}

bool PartsTask::isCutRight() const {
  // Given bars pass, and so does an empty row.
  return std::all_of(_bars.begin(), _bars.end(),
                     [](const Bar& bar) { return !bar.plan.isMade() || bar.plan.isCutRight(bar.now()); });
}

double PartsTask::markWrongCuts() {
  for (const Bar& bar : _bars) {
    if (bar.plan.isMade() && !bar.plan.isCutRight(bar.now())) bar.view->turnNumbersRed();
  }
  return SEE;
}

double PartsTask::showPaintedParts() {
  for (const Bar& bar : _bars) bar.view->showNumeratorCheckingCircles(bar.now().numerator);
  return SEE;
}

double PartsTask::countPainted(const Bar& bar) {
  const auto [painted, parts] = bar.now();
  // A cut bar without paint takes no time. An uncut one has no parts to go through, so all that
  // shows its term glows once, for a count of 1.
  if (parts > 1) return painted > 0 ? bar.view->animateNumerator(painted) : 0;
  return count(*this, 1, COUNT_PARTS, [this, term = bar.plan.term](int /*part*/, double seconds) {
    for (const auto& item : shownFor(term)) glowFor(*this, item, seconds);
  });
}

// --- A sum: the parts of its two sides are counted together. ---

Sequence PartsTask::checkSum() {
  // The pupil's own parts, and whether they are right, are taken before cutAlike() changes the
  // bars; showAgain() needs them later.
  const auto made = barsNow();
  const bool right = isCorrect();
  const int parts = fractions::commonParts(made);
  const bool otherAnswer =
      std::any_of(_bars.begin(), _bars.end(), [](const Bar& bar) { return bar.plan.isLaterAnswer(bar.now()); });
  // Counting needs one size of parts for all bars, and parts is 0 when there is none. A right sum
  // without it is only spoken. A wrong one comes here if the family does not show where it fails.
  // A bar with a later answer is not counted in either case.
  if (otherAnswer || (right ? parts == 0 : !showsWhereSumIsWrong())) {
    checkSentence();
    co_return;
  }
  // Without a common size, or with a wrong cut, the parts cannot be paired, so the check stops at
  // the cuts.
  if (!right && (parts == 0 || !isCutRight())) {
    co_await showParts();
    completeCheck(markWrongCuts());
    co_return;
  }
  co_await cutAlike(parts);
  co_await showParts();
  co_await showPaintedParts();
  co_await (_taskType == type::SUBTRACT ? takeAway() : pairOff());
  co_await look().pause;
  if (right) {
    // Has to come before the speaking: speakSentence() reads the bars through madeOf() and would
    // otherwise say 2/4 for the pupil's 1/2.
    showAgain(made);
    co_await speakSentence(0);
    finishCheck();
  } else {
    co_await SEE;
    // The highlights sit on the parts cut for counting and go before those change back.
    for (const Bar& bar : _bars) bar.view->hideNumeratorHighlights();
    showAgain(made);
    completeCheck();
  }
}

std::vector<fractions::Parts> PartsTask::barsNow() const {
  std::vector<Parts> parts;
  for (const Bar& bar : _bars) parts.push_back(bar.now());
  return parts;
}

double PartsTask::cutAlike(int parts, bool wholesToo) {
  double seconds = 0;
  for (const Bar& bar : _bars) {
    // in() yields nothing when the amount cannot be said in that many parts, and the bar then
    // stays as it is. With parts at 4, 1/2 becomes 2/4, while 3/4 is passed over as unchanged. The
    // wait is SEE once, however many bars were cut, and 0 if none was.
    const auto same = bar.now().in(parts);
    if (!same || same == bar.now() || (bar.now().denominator == 1 && !wholesToo)) continue;
    bar.view->setParts(*same);
    seconds = SEE;
  }
  if (seconds > 0) arrange(0);
  return seconds;
}

// Goes by index, so the list has to come from barsNow() on the same row of bars.
void PartsTask::showAgain(const std::vector<Parts>& bars) {
  if (barsNow() == bars) return;
  for (std::size_t i = 0; i < _bars.size(); ++i) _bars[i].view->setParts(bars[i]);
  arrange(0);
}

// The number of bars before the sign is the index of the first one after it, as long as _bars
// keeps the order of the terms. With the sign at 3 and bars for terms 0, 2 and 4, it is 2.
std::size_t PartsTask::firstRightBar() const {
  const std::size_t sign = middle(_terms);
  return static_cast<std::size_t>(
      std::count_if(_bars.begin(), _bars.end(), [&](const Bar& bar) { return bar.plan.term < sign; }));
}

void PartsTask::light(const CountedPart& part) { _bars[part.bar].view->showNumeratorDot(part.part); }

double PartsTask::pairOff() {
  const auto pairs = fractions::pairedParts(barsNow(), firstRightBar());
  // The callback holds its own copy of the pairs, because it is still needed after this method has
  // returned the seconds.
  return count(*this, static_cast<int>(pairs.size()), {.name = COUNT_PARTS.name, .pause = look().pause},
               [this, pairs](int i, double /*seconds*/) {
                 const auto& pair = pairs[static_cast<std::size_t>(i)];
                 light(pair.first);
                 light(pair.second);
               });
}

double PartsTask::takeAway() {
  const auto [taken, left] = fractions::takenParts(barsNow(), firstRightBar());
  const CountingSound sound{.name = COUNT_PARTS.name, .pause = look().pause};
  const double seconds =
      count(*this, static_cast<int>(taken.size()), sound, [this, pairs = taken](int i, double glowing) {
        const auto& pair = pairs[static_cast<std::size_t>(i)];
        for (const CountedPart& part : {pair.first, pair.second}) {
          const Bar& bar = _bars[part.bar];
          // Paint goes from the last part backwards: with 5 painted, part 0 takes away dot 4 and
          // part 1 dot 3. Uncut bars are passed over.
          if (bar.now().denominator > 1) bar.view->removeNumeratorDot(bar.now().numerator - 1 - part.part, glowing);
        }
      });
  // The pairs that are left over are lit afterwards, in the way of pairOff().
  if (left.empty()) return seconds;
  return count(*this, static_cast<int>(left.size()), sound, [this, pairs = left](int i, double /*glowing*/) {
    const auto& pair = pairs[static_cast<std::size_t>(i)];
    light(pair.first);
    light(pair.second);
  });
}

// --- The spoken end. ---

Sequence PartsTask::checkSentence() {
  const bool right = isCorrect();
  const double seconds = right ? speakSentence(look().pause) : tellWrongSentence();
  co_await seconds;
  // tellWrongSentence() returns 0 unless a family overrides it; then nothing was shown that would
  // have to be hidden.
  right || seconds > 0 ? finishCheck() : completeCheck();
}

std::vector<Ref<Sprite>> PartsTask::shownFor(std::size_t term) const {
  std::vector<Ref<Sprite>> shown;
  if (term < _tiles.size()) shown.emplace_back(_tiles[term]);
  for (const BarRowItem& each : _barRow) {
    if (each.term == term) shown.push_back(each.item);
  }
  return shown;
}

std::size_t PartsTask::amount() const {
  const auto last = std::find_if(_terms.rbegin(), _terms.rend(), [](const Term& term) { return term.isAmount(); });
  // The distance to rend() includes the found term, hence the 1 less: for the last of 5 terms it
  // is 5, so the index is 4. Without any amount the result is 0, which looks the same as a find at
  // the first term.
  return last == _terms.rend() ? 0 : static_cast<std::size_t>(_terms.rend() - last) - 1;
}

std::vector<Ref<Sprite>> PartsTask::numeratorOf(std::size_t term) const {
  if (term >= _tiles.size()) return {};
  return {_tiles[term]->parts().front()};
}

std::vector<Ref<Sprite>> PartsTask::denominatorOf(std::size_t term) const {
  const auto parts = term < _tiles.size() ? _tiles[term]->parts() : std::vector<Ref<TypeItemController>>();
  // A tile of one part is what numeratorOf() returns already, so there is no denominator to show.
  return parts.size() > 1 ? std::vector<Ref<Sprite>>{parts.back()} : std::vector<Ref<Sprite>>();
}

// Nothing when it is not right, or has parts of several sizes.
std::optional<fractions::Parts> PartsTask::madeOf(std::size_t term) const {
  std::optional<Parts> made;
  for (const Bar& bar : _bars) {
    if (bar.plan.term != term || !bar.plan.isMade()) continue;
    const Parts now = bar.now();
    if (isWrong(bar) || (made && made->denominator != now.denominator)) return std::nullopt;
    // The bar of a mixed number also shows its wholes, which are spoken before.
    if (!bar.plan.isShare) return Parts{bar.plan.mixed ? now.rest() : now.numerator, now.denominator};
    // Adds up the shares: bars of 4/4 and 1/4 make 5/4, while 4/4 and 1/8 make nothing. One wrong
    // share leaves the whole term without a result.
    made = Parts{now.numerator + (made ? made->numerator : 0), now.denominator};
  }
  return made;
}

std::string PartsTask::spokenAmount(std::size_t term) const {
  const bool whole = !_terms[term].isAmount();
  if (term < _tiles.size() && _tiles[term]->isFill() && _tiles[term]->isCorrect()) {
    return whole ? _tiles[term]->currentValue() : heldIn(term).text();
  }
  if (whole) return _terms[term].values.front();
  const Parts answer = _terms[term].answers().front();
  // Without tiles the bars alone can tell what the pupil made. With tiles the first answer is said
  // here, and speakSentence() adds the name that the bars give it at the end.
  const Parts said = _tiles.empty() ? madeOf(term).value_or(answer) : answer;
  return fractions::speech::textOf(said);
}

std::string PartsTask::wordFor(const std::string& sign) const { return NumberSpeech::sign(sign); }

double PartsTask::speakSentence(double pause) {
  for (const BarRowItem& each : _barRow) each.item->setAlpha(1);
  std::vector<Spoken> words;
  for (std::size_t i = 0; i < _terms.size(); ++i) {
    if (followsWhole(_terms, i)) words.emplace_back("and");
    const bool sign = _terms[i].kind == Term::Kind::Sign;
    const std::string text = sign ? wordFor(_terms[i].values.front()) : spokenAmount(i);
    words.push_back(Spoken::number(text, shownFor(i), i + 1 == _terms.size(), style()));
    if (pause > 0) words.emplace_back(SoundCue{.pause = pause});
  }
  for (std::size_t i = 0; i < _tiles.size(); ++i) {
    const auto made = madeOf(i);
    // madeOf() is tested first, since it is empty for signs and for terms without a bar of the
    // pupil's. The tile is then taken out of what is shown, so that the first name lights the bars
    // and the second the tile.
    if (!made || *made == _terms[i].answers().front()) continue;
    auto bars = shownFor(i);
    std::erase(bars, _tiles[i]);
    const auto more = otherName(*made, bars, _terms[i].answers().front(), {_tiles[i]});
    words.insert(words.end(), more.begin(), more.end());
  }
  return speak(*this, words);
}

// "6 eighths equals 3 fourths."
std::vector<Spoken> PartsTask::otherName(const Parts& made, const std::vector<Ref<Sprite>>& shown, const Parts& given,
                                         const std::vector<Ref<Sprite>>& shownGiven) const {
  return {Spoken::number(fractions::speech::textOf(made), shown, false, style()),
          {"equals"},
          Spoken::number(given.text(), shownGiven, false, style())};
}

// The pupil has named the same amount in other parts than those of the bar.
double PartsTask::speakOtherName() {
  const std::size_t term = amount();
  if (term >= _tiles.size() || !_tiles[term]->isFill()) return 0;
  const auto answers = _terms[term].answers();
  const Parts held = heldIn(term);
  // A number among the answers needs no second name. If they hold only 2/3 and the pupil wrote
  // 4/6, "4 sixths equals 2 thirds" is spoken.
  if (std::find(answers.begin(), answers.end(), held) != answers.end()) return 0;
  return speak(*this, otherName(held, {_tiles[term]}, answers.front(), {_helpRow}));
}

double PartsTask::speakAmount() {
  const std::size_t term = amount();
  // Names the parts that the pupil's bars really have, if they are right, and otherwise those of
  // the first answer.
  const auto [painted, parts] = madeOf(term).value_or(_terms[term].answers().front());
  const bool improper = isImproper();
  const SoundCue pause{.pause = look().pause};
  // Where the pupil has written 4/6, the 2 and the 3 are seen on the bar alone.
  const bool written = term >= _tiles.size() || heldIn(term) == Parts{painted, parts};
  const std::vector<Ref<Sprite>> bars = {_helpRow};
  return speak(*this, {{improper ? "eachBarHas" : "theBarIsDivided"},
                       pause,
                       Spoken::number(numberText(parts), written ? denominatorOf(term) : bars),
                       {improper ? "equalParts" : "partsEnd"},
                       {SoundCue{.pause = 2 * look().pause}},
                       Spoken::counting(painted, "parts", written ? numeratorOf(term) : bars),
                       pause,
                       {improper       ? "partsBarsFilled"
                        : painted == 1 ? "partBarFilled"
                                       : "partsBarFilled"},
                       pause});
}

}  // namespace om
