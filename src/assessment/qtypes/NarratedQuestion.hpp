#pragma once

#include <string>
#include <vector>

#include "assessment/Area.hpp"
#include "assessment/QuestionType.hpp"
#include "assessment/qtypes/PictureAndAnswers.hpp"
#include "assessment/quentaUI/ItemText.hpp"

namespace om::assessment {

// A question that stands at the top as a text, with perhaps a picture under it. To the youngest an introduction is
// read, then the text.
class NarratedQuestion : public QuestionType {
 public:
  using QuestionType::QuestionType;

  [[nodiscard]] std::vector<std::string> sounds() const override;  // that are heard by themselves
  void begin() override;
  void narrated(const std::string& label) override;

 protected:
  enum class Speaker : char { AtOnce, WithAnswers };  // when it shows
  static constexpr Point TO_LETTERS{-4, 4};           // a speaker stands beside them, with some air between

  // Whether the text is read by itself after the introduction.
  [[nodiscard]] virtual bool readsOn() const { return true; }

  [[nodiscard]] const std::string& questionText() const;  // as the item has it
  [[nodiscard]] ItemTextStyle textStyle(double size) const;
  [[nodiscard]] std::vector<std::string> picturesIn(const std::vector<std::string>& fields) const;
  [[nodiscard]] Ref<Sprite> picture(const std::string& file) const;  // an empty sprite when it is missing

  // A passage stands at the left, and what is added from now on beside it.
  void openPassage();
  [[nodiscard]] bool hasPassage() const;
  // The item's "qImg": a picture or a text under the question, unless it is the passage.
  [[nodiscard]] const std::string& shownContent() const;

  // From the top down. An introduction has only a speaker; where the item has none, nothing is added.
  void addIntroduction();
  Ref<ItemText> addQuestion(const std::string& text, const ItemTextStyle& style, Speaker speaker = Speaker::AtOnce);
  [[nodiscard]] const Rect& room() const { return _room; }  // beneath what was added
  // A file, or a text in place of a picture. It still needs its place.
  ShownPicture addPicture(const std::string& content, const ItemTextStyle& style, Speaker speaker = Speaker::AtOnce);

 private:
  // Beside nothing that the question shows.
  void addSpeaker(const std::string& field, const std::string& label, Point at, Narrated::Place place);
  void takeRoom(double height);

  Rect _room{area::BORDER, area::TOP, area::TEXT_WIDTH, area::HEIGHT - area::BORDER - area::TOP};
};

}  // namespace om::assessment
