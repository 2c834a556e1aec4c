#pragma once

#include <string>
#include <vector>

#include "view/task/types/AbstractTypeItemView.hpp"
#include "view/task/types/dotCards/PlaceCard.hpp"
#include "view/task/types/dotCards/ThousandsComma.hpp"

namespace om {

struct DotOptions {
  bool isFill = false;
  bool scale = false;  // the smaller size that cards have in the tray
  std::string justified = "center";
  bool separateWithZeroes = false;  // empty places are shown as empty cards
  int forcedDecimalPlaces = -1;     // so many places after the point, whatever the number has
  bool isVertical = false;          // a blank of a column, one card wide
};

// A value as dot cards, one for each place: 345 is a card of hundreds, one of tens and one of ones. A blank shows empty
// frames in a box as wide as its answer. The card container holds the cards from the highest place to the lowest.
class DotView : public AbstractTypeItemView {
 public:
  explicit DotView(const std::string& symbol, DotOptions options = {});

  void update(const std::vector<std::string>& parts) override;        // for a blank: one frame for each entry
  void showEveryPlace(const std::string& number, int decimalPlaces);  // with empty cards, as in a column
  void resetToNormalScale() override;
  [[nodiscard]] double tileW() const override;
  [[nodiscard]] double tileH() const override;

  // --- Its dots; a blank and a sign have none. ---

  [[nodiscard]] const std::vector<Ref<PlaceCard>>& cards() const { return _placeCards; }  // from the highest place
  [[nodiscard]] std::vector<Ref<Dot>> dots(Place place) const;                            // of this place's own card
  // All as they are seen, from the highest place; an open one stands for its ten small ones.
  [[nodiscard]] std::vector<Ref<Dot>> dots() const;
  void resetDots();

 private:
  struct Places {
    std::vector<std::string> whole;
    std::vector<std::string> decimals;  // with the zeros before them: "4", "05"
  };

  void addForcedPlaces();
  [[nodiscard]] Places places() const;
  void addPiece(const Ref<Sprite>& piece);
  // index: where in the number it stands, as a Place.
  void addWholePlace(const std::string& part, int index);
  void addDecimalPlace(const std::string& part, int index);
  void addCard(Place place, char digit);
  [[nodiscard]] Ref<Sprite> makeFrame() const;
  void place();
  void drawBox();

  DotOptions _options;
  double _scale;
  bool _sign;
  int _itemsNo = 1;  // card places that the box spans
  double _cardW = 0;
  double _cardH = 0;
  double _end = 0;  // where the next card goes
  std::vector<std::string> _values;
  Ref<ThousandsComma> _comma;
  std::vector<Ref<PlaceCard>> _placeCards;
};

}  // namespace om
