/*
 * Draws a dimmed stage with a white box, a text and an OK button on it, hidden until show() sets
 * the text. OK hides it again and calls closed(), the hook for subclasses.
 */
#include "view/TextPanel.hpp"

#include "platform/Stage.hpp"
#include "view/TextButton.hpp"

namespace om {
namespace {

constexpr Rect PANEL = {(Stage::WIDTH - 520) / 2, (Stage::HEIGHT - 220) / 2, 520, 220};
constexpr double MARGIN = 24;

}  // namespace

TextPanel::TextPanel() {
  setVisible(false);
  graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0, 0.5));
  graphics().roundRect(PANEL, 24, fill(0xFFFFFF).withLine(2, 0x205780));
  _text = add(make<TextField>("", TextFieldStyle{.colour = 0x205780,
                                                 .size = 20,
                                                 .width = PANEL.width - 2 * MARGIN,
                                                 .multiline = true,
                                                 .align = Align::Centre}));
  _text->setPosition(PANEL.x + MARGIN, PANEL.y + MARGIN);
  const auto button = add(make<TextButton>("OK"));
  // The button's top is 220 - 24 - 48 = 148 beneath the box's top, which leaves 124 for the text
  // above it; a longer text would run into the button.
  button->setPosition(PANEL.centre().x - button->width() / 2, PANEL.bottom() - MARGIN - TextButton::HEIGHT);
  on(*button, Pointer::Click, [this] {
    // Hidden before the hook runs, so that closed() may call show() again for a next text.
    setVisible(false);
    closed();
  });
}

void TextPanel::show(const std::string& text) {
  _text->setText(text);
  setVisible(true);
}

}  // namespace om
