/*
 * Builds a scroll pane around one text and lays a pale ground beneath it. The text goes into the
 * scrolled content but the ground into the pane itself, so that it stays while the text moves.
 */
#include "assessment/listUI/passage.hpp"

#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"

namespace om::assessment {

namespace {

constexpr double HEIGHT = area::HEIGHT - area::TOP - area::BORDER;
constexpr double BAR = 20;  // beside the text
constexpr Point MARGIN{10, 5};
constexpr Colour GROUND = 0xF5F5F5;

double textWidth(const PassageStyle& style) { return cut(area::TEXT_WIDTH * style.widthShare); }

}  // namespace

passage::passage(const std::string& text, const PassageStyle& style)
    : CustomScrollPane(textWidth(style) + BAR, HEIGHT),
      _textField(content()->add(quentaTools::makeText(
          text, {.width = textWidth(style), .size = style.size, .colour = 0x000000, .reading = true}))) {
  setName("passage");
  setScrollsAcross(false);
  _textField->setTakesPointer(false);
  const bool endsWithText = !style.fullHeight && _textField->height() < HEIGHT;
  const double height = endsWithText ? _textField->height() + 2 * MARGIN.y : HEIGHT;
  // Index 0 puts it behind the text. Where the ground ends with a text 200 high, `height` is 210
  // and the ground reaches from -5 to 215.
  addAt(make<Sprite>(), 0)
      ->graphics()
      .rect({-MARGIN.x, -MARGIN.y, textWidth(style) + BAR, height + 2 * MARGIN.y}, fill(GROUND));
}

}  // namespace om::assessment
