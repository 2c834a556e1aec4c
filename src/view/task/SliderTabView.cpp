/*
 * Puts a centred label on a tab picture; choosing switches size, picture frame and label colour
 * together, so the three can't disagree.
 */
#include "view/task/SliderTabView.hpp"

#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"

namespace om {

namespace {

constexpr double CHOSEN_SCALE = 1.3;
constexpr double LABEL_Y = -16;  // its middle; the tab stands on its origin

}  // namespace

SliderTabView::SliderTabView(const std::string& label)
    : _back(add(make<Picture>("SliderTab"))), _label(add(make<TextField>(label, TextFieldStyle{.size = 18}))) {
  _label->setPosition((_back->width() - _label->width()) / 2, LABEL_Y - _label->height() / 2);
  choose(false);
}

void SliderTabView::choose(bool chosen) {
  // Scaling works from the origin, on which the tab stands, so a chosen tab grows upwards from its
  // foot.
  setScale(chosen ? CHOSEN_SCALE : 1);
  _back->show(chosen ? 2 : 1);
  TextFormat format = _label->format();
  format.colour = chosen ? tones::INK : tones::WHITE;
  _label->setFormat(format);
}

}  // namespace om
