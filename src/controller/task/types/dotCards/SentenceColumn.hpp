#pragma once

#include <map>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/ExchangeToggleController.hpp"
#include "controller/task/types/TypeItemController.hpp"
#include "utils/Place.hpp"
#include "view/task/types/dotCards/Dot.hpp"

namespace om {

// A sentence as it is written on paper to reckon: the numbers below each other, their ones in line, and a bar for
// "equals". It fills a row whose origin is its top left corner.
class SentenceColumn {
 public:
  struct Options {
    bool digitByDigit = false;
    bool minuendExchanges = false;  // presses on the first number's places are exchanges too
  };

  SentenceColumn(const Ref<Sprite>& row, const DisplayRow& display, const Sentence& sentence, Options options);

  // One for each token, but for a number filled digit by digit those of its digits, the lowest first.
  [[nodiscard]] const std::vector<Ref<TypeItemController>>& items() const { return _items; }
  [[nodiscard]] std::vector<Ref<TypeItemController>> itemsAt(std::size_t position) const;  // of the sentence
  [[nodiscard]] std::vector<std::string> values() const;  // one for each token, as far as it is filled
  [[nodiscard]] double equalsY() const { return _equalsY * _row->scaleY(); }

  void arrange();                  // after numbers have changed their widths
  void showDigitsUpTo(int place);  // the higher ones are still to come

  // --- For the written method. Places are those of the row. ---

  [[nodiscard]] const Ref<Sprite>& row() const { return _row; }
  [[nodiscard]] const std::string& kind() const { return _kind; }
  [[nodiscard]] double scale() const { return _scale; }
  [[nodiscard]] const std::vector<Ref<TypeItemController>>& operators() const { return _operators; }
  [[nodiscard]] const Ref<Sprite>& answer() const { return _lines.back().sprite; }
  [[nodiscard]] double lineHeight() const { return _lineHeight; }
  // What shows a place of the number at this position of the sentence, a card or a tile; nullptr where it has none.
  [[nodiscard]] Ref<Sprite> digitAt(std::size_t position, Place place) const;
  [[nodiscard]] std::vector<Ref<Dot>> dotsAt(std::size_t position, Place place) const;
  [[nodiscard]] double middleOf(Place place) const;  // of its column
  [[nodiscard]] const std::vector<Ref<ExchangeToggleController>>& toggles() const { return _toggles; }
  [[nodiscard]] const std::vector<Ref<ExchangeToggleController>>& minuendToggles() const { return _minuendToggles; }

 private:
  // A blank that is filled digit by digit, from its lowest place on; each digit is a blank of its own.
  struct Number {
    std::size_t position;  // in the sentence
    std::map<int, Ref<TypeItemController>> digits;
    Ref<Sprite> point;
    Ref<Sprite> comma;
  };
  struct Line {
    Ref<Sprite> sprite;
    Ref<TypeItemController> item;  // nullptr: several digits
    double width;                  // that it has, or will have once it is filled
  };

  [[nodiscard]] Ref<TypeItemController> itemAt(std::size_t position, Place place) const;
  [[nodiscard]] Ref<TypeItemController> makeItem(const Token& token, bool isFill) const;
  void addNumber(const Token& token, std::size_t position);
  void addLine(const Line& line, double height);
  void addEquals();
  void addOperators();
  void addToggles(const Sentence& sentence);
  void addMinuendToggles(const Token& minuend);
  [[nodiscard]] double placeRight(int place) const;  // the right edge of this place's digits
  [[nodiscard]] double digitWidth() const;
  [[nodiscard]] double commaRoom(int place) const;  // behind this place

  Ref<Sprite> _row;
  std::string _kind;
  Options _options;
  int _decimals = 0;
  double _scale = 0.9;
  double _y = 0;
  double _equalsY = 0;
  double _lineHeight = 0;  // of a number
  double _width = 0;
  Ref<Sprite> _bar;
  std::vector<Ref<TypeItemController>> _items;
  std::vector<Ref<TypeItemController>> _operators;
  std::vector<Line> _lines;
  std::vector<Number> _numbers;
  std::vector<Ref<ExchangeToggleController>> _toggles;
  std::vector<Ref<ExchangeToggleController>> _minuendToggles;
};

}  // namespace om
