#pragma once

#include <string>
#include <utility>
#include <vector>

#include "constants/Constants.hpp"
#include "controller/task/SliderItemController.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"
#include "view/task/types/AbstractTypeItemView.hpp"

namespace om {

class NumberView;
class Text;

struct ItemOptions {
  bool isFill = false;
  bool addComma = false;
  std::string word = {};  // a label under the item, hidden until showWord
  bool animateFill = true;
  std::string justified = "center";  // or "right", "left": where a partial value sits in the blank
  bool highContrastFillGlow = false;
  bool separateWithZeroes = false;
  int forcedDecimalPlaces = -1;
  bool isVertical = false;
};

// One item of a task's row: a given, or a blank that the pupil fills, perhaps place by place (30 and then 4 make 34).
// The index of an accepted answer is the number of the solution to which it belongs.
//
// A fraction or a mixed number is such an item too (FractionItemController). It is made of parts, each of which takes
// values of its own; `parts` answers for all kinds.
class TypeItemController : public Sprite {
 public:
  // type: "numbers", "cards" or "numberLine".
  TypeItemController(std::string type, std::vector<std::string> values, ItemOptions options = {});

  [[nodiscard]] const std::string& itemType() const { return _type; }
  [[nodiscard]] std::string valueType() const { return _type == "numberLine" ? "numbers" : _type; }  // that it takes
  [[nodiscard]] bool isFill() const { return _options.isFill; }
  [[nodiscard]] const std::string& justified() const { return _options.justified; }
  [[nodiscard]] virtual const Ref<AbstractTypeItemView>& item() const { return _item; }
  [[nodiscard]] virtual Ref<Sprite> card() const;
  [[nodiscard]] virtual double tileW() const;
  [[nodiscard]] double width() const override;
  [[nodiscard]] double height() const override;

  [[nodiscard]] virtual std::vector<std::string> values() const { return _values; }
  virtual void setValues(const std::vector<std::string>& values);  // draws them as the place parts of one number
  void setValuesWithZeroes(const std::vector<std::string>& values);

  // --- What it says. ---

  // "7", "0.35", "3/4", "2 3/4"; of a blank what lies in it. Empty while nothing does, or while a fraction lacks a
  // part.
  [[nodiscard]] virtual std::string written() const;
  virtual void write(const std::string& number);   // of a given
  [[nodiscard]] std::string currentValue() const;  // the same, or the answer of a blank that holds nothing

  // What takes a value: of a fraction its whole number, numerator and denominator, as far as they show; else itself.
  [[nodiscard]] virtual std::vector<Ref<TypeItemController>> parts() { return {ref<TypeItemController>()}; }
  struct Missing {
    Ref<TypeItemController> part;
    std::string value;
  };
  // What has to lie where instead, for this solution.
  [[nodiscard]] virtual std::vector<Missing> missing(int solutionNo);
  [[nodiscard]] bool holdsValue();  // perhaps not a complete one

  // --- The value in a blank. ---

  [[nodiscard]] virtual Ref<SliderItemController> fill() const { return _fill; }
  virtual void setFill(const Ref<SliderItemController>& value);  // combined with the one it holds; nullptr empties it
  void replaceFill(const Ref<SliderItemController>& value);      // as it is
  void reduceFills();                                            // from now on only the leading digit is kept
  void setDropLock(int greatest);
  [[nodiscard]] virtual bool hitTest(const SliderItemController& dropped);
  [[nodiscard]] virtual Rect dropPlace() const;  // on the stage: the blank with all that is written there
  [[nodiscard]] bool lacksDigit() const { return _missing != nullptr; }  // 10, where 12 is to be built
  [[nodiscard]] virtual bool completeFill() const;                       // as many place parts as the answer needs
  // solutionNo -1: any solution.
  [[nodiscard]] virtual bool isCorrect(bool ignoreEmpty = false, int solutionNo = -1) const;
  [[nodiscard]] virtual int getSolutionNo() const;  // of the value held; -1 for a wrong one, else 0
  virtual void removeFill(int repeat = 2);          // shown as wrong, then taken out
  virtual void emptyFill();                         // at once

  // --- Look. ---

  virtual void glowAnimation(bool on);  // "fill me"
  virtual void highlightFill(bool show);
  bool showWord();  // false when there is none or it already shows
  [[nodiscard]] const std::string& word() const { return _options.word; }
  [[nodiscard]] bool wordVisible() const;
  virtual void showTile(bool show, double seconds = 0);  // with its text, but not the tick of a number line
  [[nodiscard]] virtual bool showsTile() const;
  virtual void hideFillPermanently(bool showTick = false);
  virtual void switchMode(ItemMode /*mode*/) {}

  // --- On a number line. ---

  virtual void showTick(bool show);
  virtual void moveTickX(double amount);
  [[nodiscard]] double getFillY() const;
  void resetScale(double scale);

  [[nodiscard]] const std::vector<Ref<NumberView>>& items() const { return _items; }  // digit tiles of a group
  [[nodiscard]] int placeValue() const { return _placeValue; }
  void setPlaceValue(int place) { _placeValue = place; }

 protected:
  // Builds nothing: for items made of several parts.
  TypeItemController(std::string type, ItemOptions options) : _type(std::move(type)), _options(std::move(options)) {}

  virtual void updateCard();  // after the picture has changed
  [[nodiscard]] virtual Ref<Sprite> shownFill() const { return _fill; }
  [[nodiscard]] std::string firstAnswer() const { return _values.empty() ? "" : _values.front(); }
  // The half of a number that is still to come.
  void markMissing(Sprite& number, const Rect& place);
  void unmarkMissing();
  Ref<Sprite> addCommaBehind(double width, double height);  // of what stands before it
  void addWord();

  std::string _type;
  std::vector<std::string> _values;
  ItemOptions _options;
  Ref<SliderItemController> _fill;
  Ref<AbstractTypeItemView> _item;
  Ref<Text> _wordTextField;
  double _width = 0;
  double _height = 0;
  Ref<Sprite> _fillBorder;
  bool _reduceFills = false;
  Ref<Sprite> _comma;
  int _placeValue = 0;
  int _dropLock = 1000;
  std::vector<Ref<NumberView>> _items;

 private:
  [[nodiscard]] Ref<AbstractTypeItemView> makeView() const;
  void moveComma();
  void measure();
  void removeFillComplete(const Ref<SliderItemController>& removed);  // nullptr: it was empty
  void put(const Ref<SliderItemController>& value, bool combine);
  void placeCards(double widthBefore);
  void placeInColumns(std::size_t frames, bool complete);  // frames: the least that are shown
  void placeNumber();

  Pulse _tilePulse;
  Pulse _borderPulse;
  Pulse _wrongPulse;
  Pulse _missingPulse;
  Ref<Sprite> _missing;
};

// The blank that a dropped value hits, where it can reach over several; nullptr: none.
[[nodiscard]] Ref<TypeItemController> mostCovered(const std::vector<Ref<TypeItemController>>& blanks,
                                                  const SliderItemController& value);

}  // namespace om
