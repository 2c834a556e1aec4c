#pragma once

#include <optional>
#include <string>
#include <vector>

#include "controller/task/types/fractions/PartsBar.hpp"

namespace om {

struct FractionsBarOptions {
  PartsBarOptions bar = {};                                // what the pupil makes of it begins unpainted and uncut
  int startCircleNumber = 1;                               // in the first circle of each bar
  std::optional<std::string> amountNumber = std::nullopt;  // instead, the same number in all circles
  std::string rightLabelNumber = "1";                      // under the right end
  bool isMixed = false;                                    // full bars are drawn as wholes, without their parts
  bool allowMultipleBars = true;                           // it may grow past one whole
};

// A fraction as painted parts of bars: 7/4 is a full bar and one with three of four. When the last bar is full, the
// pupil can add a further one; a press on an earlier bar takes that away. A given number of uncut wholes lies in one
// pile, until the bars are reset.
class FractionsBarController final : public PartsBar {
 public:
  explicit FractionsBarController(const FractionsBarOptions& options);

  void setMax(int numerator);                  // no more bars than this answer may need
  void setBarViewRowCutoff(int bars);          // in a row
  [[nodiscard]] double getBarsHeight() const;  // without labels and buttons

  // "improper": the wholes of a mixed number show their parts; "mixed": as wholes again.
  void convertToImproperOrMixed(const std::string& kind);

  double showIncorrectCheckingNumbers(int from = 0);  // red, up to the last painted part

  // --- To glow while they are spoken of. ---

  [[nodiscard]] std::vector<Ref<Sprite>> getWholesPartOfMixed() const;    // the full bars
  [[nodiscard]] std::vector<Ref<Sprite>> getFractionPartOfMixed() const;  // the one after them, if it is there
  [[nodiscard]] std::vector<Ref<Sprite>> getEndLabels() const { return labelsOfLastBar(); }

 protected:
  [[nodiscard]] std::vector<ShownBar> shownBars() const override;
  [[nodiscard]] Ref<fractions::BarView> makeBar() const override;
  [[nodiscard]] fractions::Parts parts() const override;
  void cut(int parts) override;
  void rebuild() override;

 private:
  [[nodiscard]] bool mayGrow() const;
  void offerBar();
  void grow();

  const FractionsBarOptions _look;
  fractions::BarRows _rows;
  int _maxNumerator = 1000;
  bool _piled;
  bool _growing = false;  // the next drawing shows the further bar at once
  bool _grown = false;    // that bar is there, though nothing is painted in it
  Ref<Sprite> _offered;   // a faint bar with a button
};

}  // namespace om
