#pragma once

#include <string>

#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"
#include "view/task/types/fractions/BarView.hpp"

namespace om {

struct PartsBarOptions {
  int numerator = 0;  // of a bar that the pupil makes: the answer
  int denominator = 1;
  double width = 864;
  double height = 50;
  bool isFill = false;             // the pupil makes it
  bool numeratorActive = false;    // by painting parts
  bool denominatorActive = false;  // by cutting it
  bool showPlusMinus = false;      // the buttons that cut
  int maxSegments = 0;             // the most parts; 0: any number
  int fillPos = 0;                 // told with each change
};

// What bars of fractions and of decimals have in common: the pupil cuts them into equal parts with a plus and a minus
// button, paints the next part and erases the last one. The numerator counts painted parts, the denominator the parts
// of one whole; what is seen is always drawn from these two. Every change by the pupil raises "TaskEvent.HIT_TEST" with
// both and `fillPos`; setting them raises nothing.
class PartsBar : public Sprite {
 public:
  explicit PartsBar(const PartsBarOptions& options);

  [[nodiscard]] int numerator() const { return _numerator; }
  [[nodiscard]] int denominator() const { return _denominator; }
  void setNumerator(int numerator);
  void setDenominator(int denominator);
  [[nodiscard]] int numeratorAnswer() const { return _options.numerator; }
  [[nodiscard]] int denominatorAnswer() const { return _options.denominator; }
  [[nodiscard]] bool isFill() const { return _options.isFill; }
  void stopPulses();  // that ask for the first cut or part

  // --- Wrong answers: the seconds until the bar can be used again. ---

  double resetNumerator();  // glows red, then nothing is painted
  void resetDenominator();  // nothing is painted or cut, at once

  // --- Counting: a tick and a glowing circle for each part. The seconds until all are counted. ---

  double animateNumerator(int count);
  double animateDenominator(int count, double pause = 0);

 protected:
  // Draws the bar anew from numerator and denominator.
  virtual void rebuild() = 0;
  [[nodiscard]] virtual fractions::BarView& lastBar() const = 0;  // that is painted, and beside which the buttons stand
  virtual void highlightNumerator(int part, double seconds) = 0;
  virtual void highlightDenominator(int part, double seconds) = 0;
  virtual void cut(int parts) = 0;  // by the pupil: what becomes of the painted ones

  void placeButtons();
  void wire(fractions::BarView& bar);  // painting and erasing, with their pointer pictures
  void changedByPupil();

  PartsBarOptions _options;
  int _numerator;
  int _denominator;

 private:
  Ref<Sprite> _plusButton;
  Ref<Sprite> _minusButton;
  Ref<Sprite> _scissors;
  Pulse _plusPulse;
  Pulse _barPulse;
};

}  // namespace om
