/*
 * Adapts the common task with bars to decimals: sizes, tiles, bars, and what is shown or said when
 * an answer is checked or a hint is given. Nearly every method branches on the task type, often by
 * order (up to NAME, from OTHERS on), so the numbering of the types matters. What is not special
 * to decimals goes on to PartsTask. The methods that show or tell something return how long it
 * takes.
 */
#include "controller/task/types/fractions/DecimalsController.hpp"

#include <algorithm>

#include "controller/task/types/FractionItemController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"

namespace om {

namespace type = fractions::type;

namespace {

constexpr int AS_FRACTION = 11;  // the type with fractions whose numbers are asked for one by one
constexpr double LONG = 1000;
constexpr double LONG_WITH_BUTTONS = 940;

}  // namespace

PartsTask::Look DecimalsController::look() const {
  Look look{.top = 120, .rowGap = 20, .barWidth = 200, .barHeight = 200, .tileGap = 30, .pause = 0.5};
  look.inLines = _taskType >= type::OTHERS;
  // Sums come first, so their bars are small squares even where long bars are set.
  if (isSum()) {
    look.barWidth = look.barHeight = 160;
  } else if (_longBars || _taskType == type::OTHERS) {
    look.barWidth = _taskType == type::CUT ? LONG_WITH_BUTTONS : LONG;
    look.barHeight = 50;
  }
  if ((_longBars && _taskType <= type::FIND_SIGN) || look.inLines) look.top = 200;
  return look;
}

std::string DecimalsController::flaw() const {
  std::string flaw = PartsTask::flaw();
  // A flaw that the base finds goes before this one. Only the first term is looked at, as it is
  // what gets painted.
  if (!flaw.empty() || _taskType != type::BUILD) return flaw;
  const Term painted = fractions::readTerms(_taskArray).front();
  const bool needsMoreBars = painted.kind == Term::Kind::Fraction && painted.isImproper();
  return needsMoreBars ? "wants more painted than one bar has" : "";
}

std::vector<std::string> DecimalsController::forms() const {
  return _taskType == type::BUILD ? std::vector<std::string>{"D", "F"} : PartsTask::forms();
}

Ref<PartsBar> DecimalsController::makeBar(const fractions::BarPlan& plan, const PartsBarOptions& options) const {
  PartsBarOptions bar = options;
  if (_taskType == type::CUT) {
    // It comes cut: the pupil tries what the buttons do and finds back.
    bar.numerator = 0;
    bar.denominator = plan.answers.front().denominator;
    // One more than the answer, so a bar of tenths has a limit of 11 and the right cut is not
    // simply the highest.
    bar.maxSegments = bar.denominator + 1;
  }
  return make<DecimalsBarController>(bar);
}

Ref<TypeItemController> DecimalsController::makeTile(const Term& term, const std::vector<int>& fills) const {
  if (_taskType != AS_FRACTION || term.kind != Term::Kind::Fraction) return PartsTask::makeTile(term, fills);
  // Each half is a blank of its own: for a fraction at position 0, a fill of 2 asks for the
  // denominator only.
  return make<FractionItemController>("numbers", term.texts(), ItemOptions{.isFill = term.isNamed(fills)},
                                      FractionBlanks{.numerator = GeneralUtil::contains(fills, term.position),
                                                     .denominator = GeneralUtil::contains(fills, term.position + 2)});
}

// A sign that lies between the bars stays there until another one takes its place.
void DecimalsController::onHitTest(const HitTest& drop) {
  // The base deals with the drop first, so that the loop sees the signs as they lie afterwards.
  // Blanks among the tiles are passed over, and their signs can still be moved.
  PartsTask::onHitTest(drop);
  if (_taskType != type::FIND_SIGN) return;
  for (const auto& blank : _fillItems) {
    const bool betweenBars = std::find(_tiles.begin(), _tiles.end(), blank) == _tiles.end();
    if (const auto sign = blank->fill(); sign && betweenBars) sign->enable(false, false);
  }
}

// "3_10" where bars are built; beside numbers "pre_3", "tenths".
NumberSpeech::Style DecimalsController::style() const {
  return buildsBars() || _tiles.empty() ? NumberSpeech::Style::Plain : NumberSpeech::Style::InParts;
}

double DecimalsController::showParts() {
  if (_taskType <= type::NAME) {
    for (const Bar& bar : _bars) {
      bar.view->showDenominatorCheckingCircles();
      bar.view->showCheckingNumbers();
    }
    return _taskType == type::CUT ? look().pause : 0;
  }
  constexpr double ALL_PAUSES = 2;
  int fewest = 0;
  for (const Bar& bar : _bars) {
    const int parts = bar.now().denominator;
    // Only bars that the pupil makes count; 0 means that none has been found yet.
    if (bar.plan.isMade() && (fewest == 0 || parts < fewest)) fewest = parts;
  }
  // Many parts share two seconds, so tenths get 0.2 each. Four parts would get 0.5, the usual
  // pause, so the pace does not jump at the limit, and with no bar found nothing is divided by 0.
  return countParts(fewest > 3 ? ALL_PAUSES / fewest : look().pause) + look().pause;
}

// An equation is read out as it should be, and two bars are to be compared once more.
double DecimalsController::tellWrongSentence() {
  // The sentence is left unspoken where the bars follow the numbers or are built by the pupil.
  if (_taskType == type::COMPLETE_SUM || _taskType == type::COMPLETE_DIFFERENCE)
    return _barsFollow || buildsBars() ? 0 : speakSentence(look().pause);
  return _taskType == type::COMPARE && buildsBars() ? compareBars() : 0;
}

double DecimalsController::giveOwnHint() {
  if (_taskType < type::OTHERS) return PartsTask::giveOwnHint();
  double seconds = 0;
  for (const Bar& bar : _bars) {
    // The bars show their numbers side by side in time, so the seconds are not added up.
    seconds = std::static_pointer_cast<DecimalsBarController>(bar.view)->showComparisonNumbers();
  }
  return seconds;
}

}  // namespace om
