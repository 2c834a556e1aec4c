/*
 * Collects drawing commands line by line and wraps them into a complete PDF when asked. Each add
 * moves the shared height down and appends to the drawn text; file only reads that text, so it can
 * be called again after more lines.
 */
#include "server/PdfPage.hpp"

#include <array>
#include <cstdio>
#include <vector>

#include "platform/Numbers.hpp"
#include "platform/text/Utf8.hpp"

namespace om {

namespace {

constexpr double LEFT = 60;
constexpr double LINE = 1.5;  // of the size of the letters

// The fonts that every reader has know the letters of western Europe.
std::string quoted(const std::string& text) {
  std::string letters = "(";
  // Brackets and the backslash have a meaning inside a PDF string and need a backslash before
  // them. A letter from 256 up does not fit into one byte and becomes a question mark.
  for (const char32_t letter : toLetters(text)) {
    if (letter == U'(' || letter == U')' || letter == U'\\') letters += '\\';
    letters += letter < 256 ? static_cast<char>(letter) : '?';
  }
  return letters + ")";
}

std::string font(const std::string& name) {
  return "<< /Type /Font /Subtype /Type1 /Encoding /WinAnsiEncoding /BaseFont /" + name + " >>";
}

}  // namespace

void PdfPage::add(const std::string& text, const Style& style) {
  // Down first, then draw: at size 11 the first line stands at 780 - 16.5 = 763.5.
  _y -= LINE * style.size;
  _drawn += "BT /" + std::string(style.bold ? "Bold " : "Plain ") + numberText(style.size) + " Tf " +
            numberText(LEFT + style.indent) + " " + numberText(_y) + " Td " + quoted(text) + " Tj ET\n";
}

std::string PdfPage::file() const {
  const std::string fonts = "<< /Font << /Plain 5 0 R /Bold 6 0 R >> >>";
  // The order is fixed: an object's number is its index plus one, and references such as "5 0 R"
  // rely on it.
  const std::vector<std::string> objects = {
      "<< /Type /Catalog /Pages 2 0 R >>",
      "<< /Type /Pages /Kids [3 0 R] /Count 1 >>",
      "<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources " + fonts + " >>",
      "<< /Length " + std::to_string(_drawn.size()) + " >>\nstream\n" + _drawn + "endstream",
      font("Helvetica"),
      font("Helvetica-Bold")};
  std::string file = "%PDF-1.4\n";
  std::string places;
  for (std::size_t i = 0; i < objects.size(); ++i) {
    // A table entry must be exactly 20 bytes; the 21st is for the closing zero. The offset is
    // taken before the object is appended.
    std::array<char, 21> place{};
    std::snprintf(place.data(), place.size(), "%010zu 00000 n \n", file.size());
    places += place.data();
    file += std::to_string(i + 1) + " 0 obj\n" + objects[i] + "\nendobj\n";
  }
  // One more than the objects, for the free entry 0 that heads the table.
  const std::string count = std::to_string(objects.size() + 1);
  const std::string start = std::to_string(file.size());
  file += "xref\n0 " + count + "\n0000000000 65535 f \n" + places;
  return file + "trailer\n<< /Size " + count + " /Root 1 0 R >>\nstartxref\n" + start + "\n%%EOF\n";
}

}  // namespace om
