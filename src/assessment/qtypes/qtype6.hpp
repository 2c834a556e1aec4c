#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/NarratedQuestion.hpp"
#include "assessment/qtypes/TypedNumber.hpp"
#include "assessment/quentaUI/quentaBtn.hpp"
#include "assessment/quentaUI/quentaNumPad.hpp"
#include "assessment/stopwatch.hpp"

namespace om::assessment {

// Up to five facts one after the other, each against a stopwatch. The missing value is typed, or picked from a row.
class qtype6 : public NarratedQuestion {
 public:
  qtype6(const Item& item, EngineHost& host);

  [[nodiscard]] std::vector<std::string> pictures() const override { return picturesIn(_facts); }
  [[nodiscard]] std::vector<std::string> sounds() const override;
  void build() override;
  void begin() override;
  void narrated(const std::string& /*label*/) override {}  // it narrates nothing but its introduction

  [[nodiscard]] bool isComplete() const override { return !_entered.empty(); }
  [[nodiscard]] std::string answer() const override;

 private:
  void nextNumberFact();
  void showFact(const std::string& content);
  void addFact(const std::string& content);
  [[nodiscard]] Point blankSize() const;
  void addInputs();
  void placeInputs();
  void allowInput(bool allow);
  void enter(const std::string& value);
  void recordChoice();

  std::vector<std::string> _facts;   // the fields that have one
  std::vector<std::string> _values;  // to pick from; empty: there is the keypad
  std::size_t _next = 0;
  TypedNumber _typed;
  std::string _entered;               // for the fact that shows
  std::vector<std::string> _entries;  // value and seconds of each that is done

  Ref<quentaBtn> _go;
  Ref<stopwatch> _watch;
  Ref<quentaNumPad> _pad;
  std::vector<Ref<Sprite>> _buttons;
  Ref<Sprite> _box;   // the panel of the fact that shows
  Ref<Sprite> _fact;  // in it
  Rect _blank;        // in the fact
  double _factsTop = 0;
  Ref<Sprite> _shown;
};

}  // namespace om::assessment
