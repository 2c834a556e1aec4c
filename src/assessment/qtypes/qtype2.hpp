#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/ChoiceQuestion.hpp"

namespace om::assessment {

// One of up to four answers belongs into the blank: of the question, of the text under it, or on its picture.
class qtype2 : public ChoiceQuestion {
 public:
  using ChoiceQuestion::ChoiceQuestion;

  void build() override;

  [[nodiscard]] bool isComplete() const override { return !marked().empty(); }
  [[nodiscard]] std::string answer() const override { return isComplete() ? *marked().begin() : ""; }

 private:
  void press(Sprite& card) override;
  [[nodiscard]] double textSize() const override;
  [[nodiscard]] bool answersArePictures() const;  // one of them at least
  [[nodiscard]] Ref<Sprite> makeContent(const Sprite& card) const;
  [[nodiscard]] ItemTextStyle answerStyle(double size) const;
  [[nodiscard]] Point blankSize(double size) const;
  void empty();
  void placeCopy();
  void write(const std::string& words);

  Ref<Sprite> _place;     // what the answer is put into
  Rect _blank;            // in it; empty for a picture
  Ref<Sprite> _copy;      // of the answer that was chosen
  std::string _sentence;  // of a reading item: the answer is written into it
};

}  // namespace om::assessment
