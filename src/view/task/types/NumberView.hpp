#pragma once

#include <string>
#include <vector>

#include "view/task/types/AbstractTypeItemView.hpp"

namespace om {

class TextField;

// The tile of a number, a sign or a word. "fill" is the empty square of a blank.
class NumberView : public AbstractTypeItemView {
 public:
  explicit NumberView(const std::string& symbol, Colour fillColour = 0xFFFFFF);

  void update(const std::vector<std::string>& parts) override;  // a first part of -1 gives an empty tile
  [[nodiscard]] double tileW() const override { return width(); }
  void setInvisibleWidth(double width) override;  // grows to the left
  void makeNarrow();  // as the labels of a number line are: a long number gets smaller digits

  [[nodiscard]] const std::string& text() const { return _shown; }  // with its thousands comma

 private:
  void draw(const std::string& background);

  std::string _shown;
  Ref<TextField> _text;
};

}  // namespace om
