#pragma once

#include <memory>
#include <string>
#include <vector>

#include "controller/task/TaskCarry.hpp"
#include "platform/display/Sprite.hpp"
#include "view/task/Pulse.hpp"
#include "view/task/types/AbstractTypeItemView.hpp"

namespace om {

struct BarOptions {
  bool isFill = false;  // a slot: it starts empty and takes what the pupil drops
  bool addComma = false;
  bool scale = false;  // the smaller size: of bars, and of numbers that stand with bars
};

// One item of a number-bar row, a value, a sign or a slot: as bars, one for each place ("bars"), or as a number tile
// ("numbers"). The pupil can carry it; a drop raises "TaskEvent.HIT_TEST" with it. Every item hears
// "NumberBarEvent.SHOW_HIDDEN".
class BarController : public Sprite {
 public:
  static constexpr double ROOM = 984;             // a row that is wider is drawn smaller
  static constexpr double BETWEEN_BUTTONS = 850;  // there, tall bars cover neither help nor hint
  static constexpr double ROW_TOP = -100;         // of the first row of a display
  static constexpr double BASE_LINE = 340;        // in a row: on it stand the bars

  // symbols: the accepted answers. An item that is no slot shows the first of them.
  BarController(std::string type, std::vector<std::string> symbols, BarOptions options = {},
                const Ref<Sprite>& dragsLayer = nullptr);

  [[nodiscard]] const std::string& type() const { return _type; }
  [[nodiscard]] bool isFill() const { return _options.isFill; }
  [[nodiscard]] const BarOptions& options() const { return _options; }
  [[nodiscard]] const Ref<AbstractTypeItemView>& item() const { return _item; }

  [[nodiscard]] const std::vector<std::string>& symbols() const { return _symbols; }
  [[nodiscard]] const std::string& value() const;  // the whole first answer, "345" or "+"; what was taken in included
  [[nodiscard]] int intValue() const;              // of a sign 0
  [[nodiscard]] std::vector<std::string> parts() const;  // 345 is 300, 40, 5
  void setSymbols(std::vector<std::string> symbols);     // the picture stays

  // Its own digits stay, its empty places get those of the other value: 30 and 4 are 34.
  void takeIn(const std::string& value);

  // The index of its token; of a placed item that of its slot.
  [[nodiscard]] int pos() const { return _pos; }
  void setPos(int pos) { _pos = pos; }

  void enable(bool pickable);
  void invite() { _invitation.start(*_item); }  // a glow without end: "here, please"

  // "empty", "filled", "tens" or "multiplication"; see BarView.
  virtual void switchMode(const std::string& mode, const std::vector<Rect>& placements = {});
  [[nodiscard]] std::vector<Rect> getHighlightPlacement() const { return _item->getHighlightPlacement(); }
  void highlightTen();  // the right half of a number, where the next digit goes
  void turnRed() { _item->turnRed(); }
  void removeRed() { _item->removeRed(); }
  void reveal(bool shown);  // fades in, or hides at once

  // How far its bars reach above the usual height.
  [[nodiscard]] double getYAdjust() const { return _item->getYAdjust(); }
  // Where its feet stand on a line of its row.
  [[nodiscard]] double yOnLine(double line = BASE_LINE) const;

  // Of the picture, and the width with the comma.
  [[nodiscard]] double width() const override;
  [[nodiscard]] double height() const override;
  void setWidth(double width) override;
  void setHeight(double height) override;
  void changeFillSize(double width, double height);  // the comma moves along
  void moveComma();

 protected:
  void onRemovedFromStage() override { _carry.abandon(); }

 private:
  [[nodiscard]] Ref<AbstractTypeItemView> makeView() const;
  void pickUp();
  void drop();

  std::string _type;
  std::vector<std::string> _symbols;
  BarOptions _options;
  std::weak_ptr<Sprite> _dragsLayer;  // which may hold this item
  Ref<AbstractTypeItemView> _item;
  Ref<Sprite> _comma;
  Ref<Sprite> _nextDigit;
  Pulse _nextDigitPulse;
  Pulse _invitation;
  int _pos = 0;
  Connection _press;
  TaskCarry _carry;
};

}  // namespace om
