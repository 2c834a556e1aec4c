#pragma once

#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/fractions/PartsBar.hpp"

namespace om {

struct FractionsBarOptions {
  PartsBarOptions bar = {};
  int startCircleNumber = 1;                       // in the first circle of each bar
  std::optional<int> amountNumber = std::nullopt;  // instead, the same number in all circles
  std::string rightLabelNumber = "1";              // under the right end
  bool isMixed = false;                            // full bars are drawn as wholes, without their parts
  bool allowMultipleBars = true;                   // it may grow past one whole
};

// A fraction as painted parts of bars: 7/4 is a full bar and one with three of four. When the last bar is full, the
// pupil can add a further one; a press on an earlier bar takes that away.
class FractionsBarController : public PartsBar {
 public:
  explicit FractionsBarController(const FractionsBarOptions& options);

  void setMax(int numerator);            // no more bars than this answer may need
  void setBarViewRowCutoff(int bars);    // in a row
  void resetBarViewXAfterFill(bool on);  // it keeps its middle when it grows

  // "improper": the wholes of a mixed number show their parts; "mixed": as wholes again.
  void convertToImproperOrMixed(const std::string& kind);

  // --- Counting; parts are counted from 0 across all bars. ---

  [[nodiscard]] std::vector<fractions::CheckingDot> checkingDots() const;
  void highlightDenominatorCheckingCircle(int part, double seconds);
  void highlightNumeratorCheckingCircle(int part, double seconds);
  void showNumeratorCheckingCircles(int numerator);
  double showCheckingNumbers(int count = fractions::BarView::ALL);
  void showIncorrectCheckingNumbers(int from = 0);
  void hideCheckingItems();
  void hideNumeratorHighlights();
  void showNumeratorDot(int part);                       // glows until it is hidden
  void removeNumeratorDot(int fromEnd, double seconds);  // glows, then fades

  // --- To glow while they are spoken of. ---

  [[nodiscard]] std::vector<Ref<Sprite>> getWholesPartOfMixed() const;
  [[nodiscard]] Ref<Sprite> getFractionPartOfMixed() const;
  [[nodiscard]] std::vector<Ref<Sprite>> getEndLabels() const;  // of the last bar
  [[nodiscard]] Ref<Sprite> getNumeratorSpriteForhighlighting() const;
  [[nodiscard]] std::vector<Ref<Sprite>> getDeniminatorSpritesForHighlighting() const;
};

}  // namespace om
