#include "view/task/SliderTabView.hpp"

#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"

namespace om {

SliderTabView::SliderTabView(const std::string& label) {
  const auto back = add(make<Picture>("SliderTab"));
  const auto text = add(make<TextField>(label, TextFieldStyle{.colour = 0xFFFFFF, .size = 12}));
  text->setPosition((back->width() - text->width()) / 2, -2);
  text->setFilter(shadow(1, 90, 0, 1, 2));
}

}  // namespace om
