/*
 * Builds a choice question from the top down: introduction and question take their room first,
 * then picture and cards are placed together in what remains. A measuring tool comes last, because
 * it takes over the scale that the placing gave the picture. From then on _hand carries the tool,
 * the mouse events change its pointer picture, and a press on a card marks that card alone.
 */
#include "assessment/qtypes/qtype1.hpp"

#include <algorithm>

#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr double PICTURE_TEXT = 48;
constexpr double TALLEST_PICTURE = 280;  // less half of the question's text
constexpr double WITHIN_REACH = 20;      // so much of the tool stays in the area
constexpr double SLIDE = 1000;

}  // namespace

std::vector<std::string> qtype1::pictures() const {
  auto files = ChoiceQuestion::pictures();
  if (!item().text("configParams").empty()) files.push_back(item().text("configParams"));
  return files;
}

void qtype1::build() {
  openPassage();
  addIntroduction();
  const bool reading = host().isReading();
  const double above = room().y;
  addQuestion(questionText(), textStyle(reading ? readingSize() : quentaTools::QUESTION_SIZE));
  const std::string& shown = shownContent();
  auto picture = addPicture(shown, textStyle(reading ? readingSize() : PICTURE_TEXT),
                            isPicture(shown) ? Speaker::WithAnswers : Speaker::AtOnce);
  // The question has moved room().y down since above was read; if by 60, the picture may be 280 -
  // 30 = 250 high.
  if (isPicture(shown)) picture.tallest = TALLEST_PICTURE - (room().y - above) / 2;
  const bool hasTool = !item().text("configParams").empty();
  addCards({.underPicture = picture.picture || !questionText().empty() || hasTool});
  placeCards(picture);
  if (hasTool) addTool(isPicture(shown) ? picture.picture->scaleX() : 1);
}

// It measures the picture, and so is shrunk like it. It slides in from the right.
void qtype1::addTool(double scale) {
  const auto tool = add(picture(item().text("configParams")));
  tool->setName("floatingtool");
  tool->setScale(scale);
  const double width = tool->width();
  // At the left, up to half of the tool may pass the border, but at least 20 of it stay in the
  // area. The width is still 0 here and is filled in from right when the tool is offered.
  const Rect within{std::max(area::BORDER - width / 2, WITHIN_REACH - width), area::TOP, 0,
                    area::HEIGHT - area::BORDER - area::TOP - tool->height()};
  const double right = std::min(area::WIDTH + area::BORDER - width / 2, area::WIDTH - WITHIN_REACH);
  const auto grab = [this, picture = tool.get()](bool over) {
    if (stage() != nullptr) stage()->setPointerPicture(*picture, over ? make<Picture>("grabcursor") : nullptr);
  };
  on(*tool, Pointer::RollOver, [this, grab](const PointerEvent& event) {
    _pointsWithMouse = !event.touch;
    if (_pointsWithMouse) grab(true);
  });
  on(*tool, Pointer::RollOut, [this, grab] {
    // The pointer can slip off the tool while it is carried; the grab picture then stays.
    if (!isCarrying()) grab(false);
  });
  _hand.offer(*tool, {.within = Rect{within.x, within.y, right - within.x, within.height}, .lifted = [this, grab] {
                        if (_pointsWithMouse) grab(true);
                      }});
  const double home = area::WIDTH - area::BORDER - width;
  // Starts 1000 to the right of its home and unseen, so that the tween can bring it in.
  tool->setPosition(home + SLIDE, room().y + area::LEAST_GAP);
  tool->setAlpha(0);
  tween(*tool, 0.5).alpha(1).x(home).ease(Ease::Linear);
}

double qtype1::textSize() const { return host().isReading() ? readingSize() : ChoiceQuestion::textSize(); }

void qtype1::press(Sprite& card) {
  markOnly(&card);
  host().allowNext(true);
}

}  // namespace om::assessment
