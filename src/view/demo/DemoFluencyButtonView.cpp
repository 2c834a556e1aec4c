/*
 * Builds a button from a picture and a label with the level's number.
 */
#include "view/demo/DemoFluencyButtonView.hpp"

#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"

namespace om {
namespace {

constexpr double LABEL_Y = -1;

}  // namespace

DemoFluencyButtonView::DemoFluencyButtonView(int level) {
  const auto picture = add(make<Picture>("DemoFluencyButton"));
  const auto label =
      make<TextField>("Fluency " + std::to_string(level), TextFieldStyle{.colour = tones::LABEL, .size = 14});
  // The label becomes a child of the face, so it goes wherever the face goes, yet it is centred by
  // the width of the whole picture.
  picture->find("face")->add(label)->setPosition((picture->width() - label->width()) / 2, LABEL_Y);
  setButton(true);
}

}  // namespace om
