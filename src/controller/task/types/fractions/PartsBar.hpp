#pragma once

#include <functional>
#include <string>
#include <vector>

#include "controller/task/types/fractions/Parts.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"
#include "view/task/types/fractions/BarView.hpp"

namespace om {

struct PartsBarOptions {
  int numerator = 0;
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
  [[nodiscard]] int numerator() const { return parts().numerator; }
  [[nodiscard]] int denominator() const { return _parts.denominator; }
  void setParts(const fractions::Parts& parts);
  void setNumerator(int numerator) { setParts({numerator, denominator()}); }
  void setDenominator(int denominator) { setParts({numerator(), denominator}); }
  [[nodiscard]] bool isFill() const { return _options.isFill; }
  void stopPulses();                    // that ask for the first cut or part
  [[nodiscard]] double middle() const;  // y of the line around which all its bars lie

  // --- Wrong answers: the seconds until the bar can be used again. ---

  double resetNumerator();  // glows red, then nothing is painted
  void resetDenominator();  // nothing is painted and, where the pupil cuts, nothing cut; at once

  // --- Counting: a tick and a glowing circle for each part. The seconds until all are counted. ---

  double animateNumerator(int times);

  // --- Circles and numbers. Parts are counted from 0, across all bars; the parts of one whole are those of the first
  // bar. What fades returns its seconds. ---

  [[nodiscard]] std::vector<fractions::CheckingDot> checkingDots() const;
  void highlightDenominatorCheckingCircle(int part, double seconds);
  void highlightNumeratorCheckingCircle(int part, double seconds);  // below 0: until it is hidden
  double showDenominatorCheckingCircles(bool show = true);
  double showNumeratorCheckingCircles(int count = fractions::BarView::ALL);
  double showCheckingNumbers(int count = fractions::BarView::ALL);
  double turnNumbersRed(int from = 0, int to = fractions::BarView::ALL);
  double hideCheckingItems();
  void hideNumeratorHighlights();
  void showNumeratorDot(int part);                       // glows until it is hidden
  void removeNumeratorDot(int fromEnd, double seconds);  // of the painted parts; glows, then fades

  // The painted parts of the first bar, to glow while they are spoken of; nothing while nothing is painted.
  [[nodiscard]] Ref<Sprite> getNumeratorSpriteForhighlighting() const;

 protected:
  struct EndLabels {
    double size;
    double below;  // the bar's lower edge
    std::string right = "1";
  };
  PartsBar(const PartsBarOptions& options, EndLabels labels);
  void start();  // at the end of the constructors

  struct ShownBar {
    fractions::Parts parts;
    Point place = {};
  };
  [[nodiscard]] virtual std::vector<ShownBar> shownBars() const = 0;
  [[nodiscard]] virtual Ref<fractions::BarView> makeBar() const = 0;
  [[nodiscard]] virtual fractions::Parts parts() const { return _parts; }
  virtual void cut(int parts) = 0;  // by the pupil: what becomes of the painted ones
  [[nodiscard]] virtual bool paintable() const { return _options.numeratorActive; }
  virtual void rebuild();  // draws all anew
  void onRemovedFromStage() override;

  [[nodiscard]] const std::vector<Ref<fractions::BarView>>& bars() const { return _bars; }
  // Where something can stand beside the last bar and its buttons, in its middle line.
  [[nodiscard]] Point besideBars() const;
  [[nodiscard]] std::vector<Ref<Sprite>> labelsOfLastBar() const;

  const PartsBarOptions _options;
  fractions::Parts _parts;

 private:
  // Its last bar is painted and erased; a press on an earlier one takes a whole away.
  struct Hovered {
    fractions::BarView* bar = nullptr;
    bool painted = false;
  };

  void addBar();
  void removeBar();
  void placeLabels(std::size_t bar);
  void addButtons();
  void updateButtons();
  void pressButton(int more);
  void pressBar(const fractions::BarView& bar, bool painted);
  void changedByPupil();
  void showHover();
  void showPointerPicture(const Ref<Sprite>& picture);
  // The bar in which the part lies, and the part's number there.
  void withPart(int part, const std::function<void(fractions::BarView&, int)>& run) const;

  const EndLabels _endLabels;
  std::vector<Ref<fractions::BarView>> _bars;
  std::vector<Ref<TextField>> _leftLabels;
  std::vector<Ref<TextField>> _rightLabels;
  Ref<Sprite> _plusButton;
  Ref<Sprite> _minusButton;
  Ref<Sprite> _scissors;
  Ref<Sprite> _paintIcon;
  Ref<Sprite> _eraseIcon;
  Hovered _hovered;
  bool _pointing = false;  // with one of the icons
  Pulse _plusPulse;
  Pulse _barPulse;
};

}  // namespace om
