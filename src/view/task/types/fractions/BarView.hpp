#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"
#include "utils/TextField.hpp"
#include "view/task/Pulse.hpp"

namespace om::fractions {

// The counting circle and the numbers in the middle of one part. All are transparent until a check shows them.
struct CheckingDot {
  Ref<Sprite> emptyCircle;
  Ref<Sprite> filledCircle;
  Ref<TextField> number;
  Ref<TextField> incorrectNumber;  // the same in red
};

struct Numbering {
  int first = 1;                                         // in the first circle
  std::optional<std::string> everywhere = std::nullopt;  // instead, the same in all circles
};

// A bar cut into equal parts, the first of them painted. It only draws: FractionsBarController and
// DecimalsBarController say what is painted and cut. Operations that fade or glow return their seconds; what they ask
// of parts that the bar does not have is left out.
class BarView : public Sprite {
 public:
  BarView(double width, double height, Numbering numbering = {});

  // More painted parts than there are count as all. Uncut, several painted wholes lie one on the other. With no parts
  // at all, the bare bar is left.
  void updateBar(int numerator, int denominator);
  [[nodiscard]] int numerator() const { return _numerator; }
  [[nodiscard]] int denominator() const { return _denominator; }
  [[nodiscard]] double barWidth() const { return _width; }  // without what hangs over
  [[nodiscard]] double barHeight() const { return _height; }
  [[nodiscard]] double getLeftLabelShift() const;  // how far the "0" under the bar moves aside for such wholes

  // --- The pupil's hand. Whoever owns the bar listens on the two areas, which lie above all that is drawn. ---

  [[nodiscard]] const Ref<Sprite>& denominatorHitSprite() const { return _denominatorHitSprite; }  // paints
  [[nodiscard]] const Ref<Sprite>& numeratorHitSprite() const { return _numeratorHitSprite; }      // erases
  void showDeleteX(bool show);

  // --- Counting. Parts are counted from 0; `to` is the first that is no longer meant. ---

  static constexpr int ALL = -1;

  [[nodiscard]] const std::vector<CheckingDot>& checkingDots() const { return _checkingDots; }
  void highlightDenominatorCheckingCircle(int part, double seconds);  // stays when the glow has gone
  void highlightNumeratorCheckingCircle(int part, double seconds);    // below 0: the glow stays until it is hidden
  void hideNumeratorHighlights();
  double showNumeratorCheckingCircles(int to = ALL);
  double hideNumeratorCheckingCircle(int part, double seconds = FADE);
  double showDenominatorCheckingCircles();
  double hideDenominatorCheckingCircles();
  double showCheckingNumbers(int to = ALL);
  double showIncorrectCheckingNumbers(int from, int to = ALL);
  double hideCheckingItems();
  double highlightNumeratorError();  // the painted parts glow red, or where the first would be

  // To glow while they are spoken of; nothing while nothing is painted.
  [[nodiscard]] const Ref<Sprite>& getNumeratorSpriteForhighlighting() const { return _numeratorFill; }

 protected:
  static constexpr double FADE = 0.5;
  struct ErrorTimes {
    double glowing;
    double all;  // until the bar may be emptied
  };

  // What a decimal bar does otherwise.
  virtual void drawDividers(Sprite& into) const;
  [[nodiscard]] virtual bool countsPart(int /*part*/) const { return true; }  // shown when circles and numbers are
  [[nodiscard]] virtual bool numbersGlowingParts() const { return true; }
  [[nodiscard]] virtual ErrorTimes errorTimes() const { return {1, 1.5}; }

  [[nodiscard]] double edgeOf(int part) const;  // its left one
  void fade(Sprite& item, double alpha, double seconds = FADE);

 private:
  [[nodiscard]] Ref<Sprite> drawPaint() const;
  void addCheckingDots();
  [[nodiscard]] CheckingDot makeCheckingDot(int part, double diameter, Point centre) const;
  // Runs `show` for the parts from `from` up to `to` that are counted.
  template <class Show>
  double forCounted(int from, int to, const Show& show);

  int _numerator = 0;
  int _denominator = 0;
  Numbering _numbering;
  double _width;
  double _height;
  Ref<Sprite> _value;  // all that is drawn for the present numbers
  Ref<Sprite> _numeratorFill;
  std::vector<CheckingDot> _checkingDots;
  Ref<Sprite> _denominatorHitSprite;
  Ref<Sprite> _numeratorHitSprite;
  Ref<Sprite> _deleteX;
  Pulse _error;
};

}  // namespace om::fractions
