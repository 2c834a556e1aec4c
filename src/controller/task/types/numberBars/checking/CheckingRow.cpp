#include "controller/task/types/numberBars/checking/CheckingRow.hpp"

#include <algorithm>

#include "constants/Constants.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

using Items = CheckingController::Items;

// Builds the copy token by token.
class RowBuilder {
 public:
  RowBuilder(CheckingRow& row, const CheckedTask& task, const Items& placed, const Items& items)
      : _row(row), _task(task), _placed(placed), _items(items) {
    const auto isEquals = [](const Token& token) { return token.first() == "="; };
    const auto last = std::find_if(task.tokens.rbegin(), task.tokens.rend(), isEquals);
    _equalsAt = last == task.tokens.rend() ? 0 : static_cast<int>(task.tokens.rend() - last) - 1;
  }

  void build() {
    std::size_t item = 0;
    for (const DisplayRow& display : _task.rows) {
      const auto numbers = display.kind == "bars" ? nullptr : make<Sprite>();
      for (int position = 0; position < static_cast<int>(_task.tokens.size()); ++position, ++item) {
        const auto shown = item < _items.size() ? _items[item] : nullptr;
        if (!shown) continue;
        const auto filled = placedAt(display, position);
        if (numbers) {
          copyNumber(*numbers, filled, position, shown->x());
        } else {
          copyBars(filled, position, filled ? filled->x() : shown->x());
        }
      }
      if (numbers) _row.numbers = numbers;
      _slots += display.isHelp() ? 0 : static_cast<int>(display.fills.size());
    }
    seat(_row.left, _leftParts, _leftBars);
    seat(_row.right, _rightParts, _rightBars);
  }

 private:
  // What the pupil put into the blank at this position, if there is one.
  [[nodiscard]] Ref<BarController> placedAt(const DisplayRow& display, int position) const {
    const auto fill = std::find(display.fills.begin(), display.fills.end(), position);
    if (fill == display.fills.end()) return nullptr;
    const int slot = _slots + static_cast<int>(fill - display.fills.begin());
    const auto last =
        std::find_if(_placed.rbegin(), _placed.rend(), [&](const auto& item) { return item->pos() == slot; });
    return last == _placed.rend() ? nullptr : *last;
  }

  void copyNumber(Sprite& numbers, const Ref<BarController>& filled, int position, double x) const {
    const Token& token = _task.tokens[static_cast<std::size_t>(position)];
    const bool comma = !filled && _task.addComma && position + 1 < static_cast<int>(_task.tokens.size());
    const std::vector<std::string> values = filled ? std::vector{filled->value()} : token.values();
    const BarOptions options{.addComma = comma, .scale = TaskModel::sliderType == "barsnumbers"};
    const auto copy = numbers.add(make<BarController>("numbers", values, options));
    copy->setX(x);
  }

  void copyBars(const Ref<BarController>& filled, int position, double x) {
    const std::string value = filled ? filled->value() : _task.tokens[static_cast<std::size_t>(position)].first();
    const bool sign = StringUtil::isSign(value);
    if (value == "-") sideAt(position).subtracts = true;
    const auto parts = sign ? std::vector{value} : StringUtil::separate(value);
    for (const auto& part : parts) {
      const auto bar = _row.container->add(make<BarController>("bars", std::vector{part}, BarOptions{.scale = !sign}));
      bar->setPosition(x, bar->yOnLine());
      x += bar->width() + Constants::BAR_SPACER;
      _row.homes.push_back({bar, bar->position()});
      if (position == _equalsAt) {
        _row.equals = bar;
      } else if (sign) {
        _row.signs.push_back(bar);
      } else {
        const bool left = position < _equalsAt;
        (left ? _leftParts : _rightParts).push_back({toInt(part), left ? _leftOperand : _rightOperand});
        (left ? _leftBars : _rightBars).push_back(bar);
      }
    }
    if (!sign) ++(position < _equalsAt ? _leftOperand : _rightOperand);
  }

  BarSide& sideAt(int position) { return position < _equalsAt ? _row.left : _row.right; }

  void seat(BarSide& side, const std::vector<BarPart>& parts, const Items& bars) {
    const auto seats = seatParts(parts, side.subtracts);
    for (std::size_t i = 0; i < seats.size(); ++i) {
      BarColumn& column = side.at(seats[i].place);
      const BarEntry entry{bars[i], parts[i].value};
      if (seats[i].isBase) {
        column.base = entry;
      } else {
        column.stackers.push_back(entry);
      }
    }
    // Where there is nothing to take from, an unseen 0 holds the place until something is borrowed.
    for (BarColumn& column : side.columns) {
      if (column.base || column.stackers.empty()) continue;
      const auto& first = column.stackers.front().bar;
      column.base = BarEntry{_row.addBar(0, first->position(), 0), 0};
    }
  }

  CheckingRow& _row;
  const CheckedTask& _task;
  const Items& _placed;
  const Items& _items;
  int _equalsAt = 0;
  int _slots = 0;  // of the rows before
  int _leftOperand = 0;
  int _rightOperand = 0;
  std::vector<BarPart> _leftParts;
  std::vector<BarPart> _rightParts;
  Items _leftBars;
  Items _rightBars;
};

}  // namespace

CheckingRow::CheckingRow(const CheckedTask& task, const Items& placed, const Items& items) {
  RowBuilder(*this, task, placed, items).build();
}

Ref<BarController> CheckingRow::addBar(int value, Point at, double alpha) {
  const auto bar =
      container->add(make<BarController>("bars", std::vector{std::to_string(value)}, BarOptions{.scale = true}));
  bar->setPosition(at);
  bar->setAlpha(alpha);
  return bar;
}

}  // namespace om
