#pragma once

#include <string>

namespace om {

// A PDF file of one page with lines of text from its top to its bottom.
class PdfPage {
 public:
  struct Style {
    double size = 11;
    bool bold = false;
    double indent = 0;
  };

  void add(const std::string& text, const Style& style);
  void space(double height) { _y -= height; }

  [[nodiscard]] std::string file() const;

 private:
  static constexpr double TOP = 780;  // of A4, in points from the bottom

  std::string _drawn;
  double _y = TOP;
};

}  // namespace om
