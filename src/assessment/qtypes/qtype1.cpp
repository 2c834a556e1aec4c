#include "assessment/qtypes/qtype1.hpp"

#include "assessment/quentaUI/quentaTools.hpp"

namespace om::assessment {

namespace {

constexpr double PICTURE_TEXT = 48;

}  // namespace

void qtype1::build() {
  addIntroduction();
  addQuestion(questionText(), textStyle(quentaTools::QUESTION_SIZE));
  const std::string& shown = item().text("qImg");
  const auto picture =
      addPicture(shown, textStyle(PICTURE_TEXT), isPicture(shown) ? Speaker::WithAnswers : Speaker::AtOnce);
  addCards({.underPicture = picture.picture || !questionText().empty()});
  placeAnswers(cards(), room(), picture);
}

void qtype1::press(Sprite& card) {
  markOnly(&card);
  host().allowNext(true);
}

}  // namespace om::assessment
