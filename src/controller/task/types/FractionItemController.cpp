/*
 * Builds a fraction or mixed number from separate items and judges them together. setValues()
 * reads the answers, creates the parts and lays them out; drops then go to single parts, and
 * written() joins what they hold into one text for isCorrect() to compare. The parts stand in the
 * order wholes, numerator, denominator, and much of the code relies on the first and last place.
 * Solution numbers mean the same answer in each part, which lets a wrong fraction be traced to its
 * wrong parts.
 */
#include "controller/task/types/FractionItemController.hpp"

#include <algorithm>

#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"

namespace om {

namespace {

// A part can have a fill whose value is empty; that does not count as holding something.
bool holds(const TypeItemController& part) { return part.fill() && !part.fill()->value().empty(); }

}  // namespace

FractionItemController::FractionItemController(std::string type, const std::vector<std::string>& answers,
                                               const ItemOptions& options, const FractionBlanks& blanks)
    : TypeItemController(std::move(type), options), _blanks(blanks), _tile(add(make<Sprite>())) {
  // Must come before the comma, which is placed by the size that the layout works out.
  FractionItemController::setValues(answers);
  if (_options.addComma) _comma = addCommaBehind(_width, _height);
  if (!_options.word.empty()) addWord();
}

// --- Its parts. ---

void FractionItemController::setValues(const std::vector<std::string>& answers) {
  _values = answers;
  _answers.clear();
  for (const auto& answer : answers) _answers.push_back(Amount::read(answer).value_or(Amount{0, 1}));
  // Keeps at least one answer in the list, since the first one is read next and decides the form.
  if (_answers.empty()) _answers.emplace_back();
  const Amount& first = _answers.front();
  _hasWhole = first.form == Amount::Form::Number || (first.form == Amount::Form::Mixed && first.wholes() > 0);
  // Without wholes there is always a fraction, so at least one part exists and _marked is never
  // null after this. "2 0/4" gives wholes only, and "0 3/4" a fraction only.
  const bool hasFraction = !_hasWhole || (first.form == Amount::Form::Mixed && first.rest() > 0);

  std::vector<std::string> wholes;
  std::vector<std::string> numerators;
  std::vector<std::string> denominators;
  for (const Amount& answer : _answers) {
    wholes.push_back(numberText(answer.wholes()));
    // Beside a whole part the numerator is only the rest: 2 3/4 gives 2, 3 and 4.
    numerators.push_back(numberText(_hasWhole ? answer.rest() : answer.numerator));
    denominators.push_back(numberText(answer.denominator));
  }
  _tile->removeAll();
  _parts.clear();
  // The bar also tells the other methods whether there is a fraction, so an old one must not
  // remain.
  _vinculum = nullptr;
  if (_hasWhole) _marked = addPart(wholes, _blanks.whole);
  if (hasFraction) {
    // In a mixed number the numerator takes the mark over from the wholes.
    _marked = addPart(numerators, _blanks.numerator);
    _vinculum = _tile->add(make<Picture>("assets.types.fractions.Vinculum"));
    addPart(denominators, _blanks.denominator);
  }
  layOut();
}

Ref<TypeItemController> FractionItemController::addPart(const std::vector<std::string>& answers, bool isBlank) {
  // A part is a blank only if the entire item is one and its own flag allows it. The comma and the
  // word are not passed on, since they belong to the item as a whole.
  const ItemOptions options{.isFill = isFill() && isBlank, .animateFill = _options.animateFill};
  return _parts.emplace_back(_tile->add(make<TypeItemController>(_type, answers, options)));
}

void FractionItemController::layOut() {
  constexpr double BAR_GAP = 4;
  constexpr double SMALLER = 0.42;  // beside a whole number on a line, instead of half
  const bool onLine = _type == "numberLine";
  const double gap = onLine ? 2 : 8;
  for (const auto& part : _parts) {
    part->showTick(part == _marked);
    // Must happen before the widths are read below.
    if (onLine && _hasWhole && _vinculum) part->resetScale(SMALLER);
  }
  const double left = _hasWhole ? whole()->card()->width() : 0;
  if (!_vinculum) {
    _width = left;
    _height = whole()->card()->height();
    return;
  }
  const auto& numerator = _marked;
  const auto& denominator = _parts.back();
  const double x = left + (_hasWhole ? gap : 0);
  // The bar is as wide as the wider of the two, and the narrower is centred: a numerator of 20
  // over a denominator of 40 starts 10 further right.
  const double width = std::max(numerator->card()->width(), denominator->card()->width());
  numerator->setX(x + (width - numerator->card()->width()) / 2);
  _vinculum->setWidth(width);
  _vinculum->setPosition(x, numerator->card()->height() + BAR_GAP);
  denominator->setPosition(x + (width - denominator->card()->width()) / 2,
                           _vinculum->y() + _vinculum->height() + BAR_GAP - denominator->getFillY());
  _width = x + width;
  _height = denominator->y() + denominator->card()->height();
  if (_hasWhole) whole()->setY((_height - whole()->card()->height()) / 2);
  // Moves the tick from the middle of the fraction to the middle of the entire item. With wholes
  // of 30, a gap of 2 and a fraction of 20, that is 26 - 32 - 10 = -16; without wholes it is 0.
  numerator->moveTickX(_width / 2 - x - width / 2);
}

std::string FractionItemController::written() const {
  // A partly filled item gives no text, so it is not mistaken for a smaller number.
  if (!isFull()) return "";
  std::string wholes = _hasWhole ? whole()->written() : "";
  if (!_vinculum) return wholes;
  return wholes + (_hasWhole ? " " : "") + _marked->written() + "/" + _parts.back()->written();
}

// --- What the pupil has put there. ---

void FractionItemController::setFill(const Ref<SliderItemController>& value) {
  // No value means that all parts are emptied. A value that covers no part changes nothing.
  if (!value) return emptyFill();
  if (const auto part = mostCovered(_parts, *value)) part->setFill(value);
}

void FractionItemController::emptyFill() {
  for (const auto& part : _parts) part->emptyFill();
}

bool FractionItemController::completeFill() const {
  const auto isHalf = [](const auto& part) { return part->lacksDigit(); };
  // For the answer 12/24, a held 10/20 has only tens in both parts, but it equals the answer and
  // so counts as complete.
  return isFull() && (std::none_of(_parts.begin(), _parts.end(), isHalf) || isCorrect());
}

bool FractionItemController::isFull() const {
  // Parts that are not blanks count as full.
  return std::all_of(_parts.begin(), _parts.end(), [](const auto& part) { return !part->isFill() || holds(*part); });
}

bool FractionItemController::isCorrect(bool /*ignoreEmpty*/, int solutionNo) const {
  if (!isFill()) return true;
  const auto held = Amount::read(written());
  if (!held) return false;
  const int last = static_cast<int>(_answers.size()) - 1;
  for (int solution = 0; solution <= last; ++solution) {
    // A number beyond the last answer is taken as the last; a negative one lets each answer be
    // tried.
    if (solutionNo >= 0 && solution != std::min(solutionNo, last)) continue;
    const Amount& answer = _answers[static_cast<std::size_t>(solution)];
    // Equal fractions pass, but beside a whole part the wholes must agree as well.
    if (answer.equals(*held) && (!_hasWhole || answer.wholes() == held->wholes())) return true;
  }
  return false;
}

int FractionItemController::getSolutionNo() const {
  if (!isFill()) return 0;
  for (int solution = 0; solution < std::ssize(_answers); ++solution) {
    if (isCorrect(false, solution)) return solution;
  }
  return -1;
}

// Finds the first answer that agrees with each part filled so far; empty parts fit any answer.
int FractionItemController::nearestSolution() const {
  const auto fits = [](const auto& part, int solution) { return !holds(*part) || part->isCorrect(false, solution); };
  if (std::none_of(_parts.begin(), _parts.end(), [](const auto& part) { return holds(*part); })) return -1;
  for (int solution = 0; solution < std::ssize(_answers); ++solution) {
    if (std::all_of(_parts.begin(), _parts.end(), [&](const auto& part) { return fits(part, solution); }))
      return solution;
  }
  // If no answer fits all parts, the denominator decides. For 1/2 and 3/4, a held 1/4 fits
  // neither, but its 4 belongs to the second, so the numerator is the wrong part.
  return holds(*_parts.back()) ? _parts.back()->getSolutionNo() : -1;
}

std::vector<std::size_t> FractionItemController::wrongParts(int solutionNo) const {
  std::vector<std::size_t> wrong;
  // Needed for equal fractions: 2/4 is right for 1/2, although neither of its parts matches.
  if (isCorrect(false, solutionNo)) return wrong;
  for (std::size_t i = 0; i < _parts.size(); ++i) {
    if (!_parts[i]->isCorrect(false, solutionNo)) wrong.push_back(i);
  }
  return wrong;
}

// One that is right by itself does not belong to the others.
void FractionItemController::removeFill(int repeat) {
  // For a right fraction wrongParts() finds nothing, so this flag is what makes all of its blanks
  // go.
  const bool alone = isCorrect();
  // Worked out before the loop, because each removal may change what the nearest solution is.
  const auto wrong = wrongParts(nearestSolution());
  for (std::size_t i = 0; i < _parts.size(); ++i) {
    const bool isWrong = alone || std::find(wrong.begin(), wrong.end(), i) != wrong.end();
    if (_parts[i]->isFill() && isWrong) _parts[i]->removeFill(repeat);
  }
}

std::vector<TypeItemController::Missing> FractionItemController::missing(int solutionNo) {
  const int near = nearestSolution();
  // What the parts already hold goes before the solution asked for, which is used only if nothing
  // is near.
  const int solution = near < 0 ? solutionNo : near;
  std::vector<Missing> all;
  for (const std::size_t i : wrongParts(solution)) {
    const auto one = _parts[i]->missing(solution);
    // The numerator comes after its denominator.
    const bool before = _vinculum && i + 1 == _parts.size() && !all.empty() && all.back().part == _marked;
    // The denominator goes in just ahead of the numerator: wholes, numerator, denominator become
    // wholes, denominator, numerator.
    all.insert(before ? all.end() - 1 : all.end(), one.begin(), one.end());
  }
  return all;
}

// --- Its look. ---

void FractionItemController::glowAnimation(bool on) {
  for (const auto& part : _parts) {
    if (part->isFill()) part->glowAnimation(on);
  }
}

void FractionItemController::showTile(bool show, double seconds) {
  for (const auto& part : _parts) part->showTile(show, seconds);
  if (!_vinculum) return;
  tween(*_vinculum, seconds).alpha(show ? 1 : 0);
  // Without a duration the bar gets its final alpha at once.
  if (seconds == 0) _vinculum->setAlpha(show ? 1 : 0);
}

void FractionItemController::hideFillPermanently(bool showTick) {
  // The tick can stay only on the marked part, so that a mixed number does not show several.
  for (const auto& part : _parts) part->hideFillPermanently(showTick && part == _marked);
  if (_vinculum) _vinculum->setVisible(false);
}

}  // namespace om
