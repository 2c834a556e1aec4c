#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/NarratedQuestion.hpp"
#include "assessment/qtypes/TypedNumber.hpp"

namespace om::assessment {

// The answer is a number, typed on a keypad.
class qtype5 : public NarratedQuestion {
 public:
  qtype5(const Item& item, EngineHost& host);

  [[nodiscard]] std::vector<std::string> pictures() const override { return picturesIn({"qImg"}); }
  void build() override;

  [[nodiscard]] bool isComplete() const override { return !_number.text().empty(); }
  [[nodiscard]] std::string answer() const override { return _number.text(); }

 private:
  [[nodiscard]] Ref<Sprite> makeEntry();
  void showNumber();

  TypedNumber _number;
  Ref<Sprite> _entry;  // the box, its unit and the keypad
  Ref<Sprite> _shown;
  Point _end;  // of the shown number: its right end and its top
};

}  // namespace om::assessment
