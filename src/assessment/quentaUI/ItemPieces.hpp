#pragma once

#include "assessment/quentaUI/ItemMarkup.hpp"
#include "assessment/quentaUI/ItemText.hpp"

namespace om::assessment {

// Draws the words of an item's text. Signs take their measures from the height of a line and the gap between words.
class ItemPieces {
 public:
  struct Built {
    Ref<Sprite> sprite;
    double width = 0;
    double height = 0;
    double rise = 0;  // how far it stands above the top of its line
    Rect blank = {};  // where in it an answer goes
  };

  explicit ItemPieces(const ItemTextStyle& style);

  [[nodiscard]] double line() const { return _line; }
  [[nodiscard]] double gap() const { return _gap; }

  // blank: the room that its first box keeps free for an answer; none: it is drawn.
  [[nodiscard]] Built build(const Piece& piece, Point blank = {}) const;
  // Letters as they are; "<i>" makes the next one italic. `factor`: of the text's size.
  [[nodiscard]] Built run(const std::string& text, double factor = 1, bool italic = false) const;

 private:
  [[nodiscard]] Built nested(const std::string& text, double factor = 1, int answerBox = 0) const;
  [[nodiscard]] Built withItalics(const std::string& text, double factor) const;
  [[nodiscard]] Built fraction(const Piece& piece, Point blank) const;
  // Digits that repeat, or what is underlined: `y` is where the bar lies.
  [[nodiscard]] Built barred(const Piece& piece, double y) const;
  [[nodiscard]] Built power(const Piece& piece) const;
  [[nodiscard]] Built root(const Piece& piece, bool cube) const;
  [[nodiscard]] Built angle(const std::string& label) const;
  [[nodiscard]] Built segment(std::string label) const;
  [[nodiscard]] Built straightLine(const std::string& label) const;
  [[nodiscard]] Built triangle(const std::string& label) const;
  [[nodiscard]] Built sign(const std::string& picture) const;
  [[nodiscard]] Built emptyBox(double width, double height) const;
  [[nodiscard]] Built answerBox() const;
  [[nodiscard]] Style pen() const;

  ItemTextStyle _style;
  double _line = 0;
  double _gap = 0;
};

}  // namespace om::assessment
