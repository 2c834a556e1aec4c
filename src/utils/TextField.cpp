/*
 * Builds a text in the application's bold font and then applies markup, input height and width, in
 * that order.
 */
#include "utils/TextField.hpp"

#include "model/AppModel.hpp"

namespace om {

TextField::TextField(const std::string& text, const TextFieldStyle& style)
    : Text(text, {.font = std::string(AppModel::font),
                  .size = style.size,
                  .colour = style.colour,
                  .bold = true,
                  .align = style.align}) {
  if (style.markup) {
    setSuperscriptFont(std::string(AppModel::superscriptFont));
    setMarkup(text);
  }
  if (style.input) {
    // One line high, however much is typed.
    setInput(true);
    setFieldHeight(textHeight() + 2 * BORDER);
  }
  // Any text that is no input is passed as multiline here, even if its style does not ask for it.
  if (style.width > 0) setFieldWidth(style.width, style.multiline || !style.input);
}

}  // namespace om
