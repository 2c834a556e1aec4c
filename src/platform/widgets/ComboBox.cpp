/*
 * Draws a box with the selected entry's label, and builds its list of rows anew at each opening.
 * Whatever changes the entries or the width closes the list first, so open rows do not carry
 * outdated indexes. A click on a row goes to choose, which closes, selects and tells the
 * listeners, while select alone tells nobody. The open list is a child of the stage and not of the
 * box, so close has to take it away.
 */
#include "platform/widgets/ComboBox.hpp"

#include <algorithm>

#include "platform/display/Stage.hpp"

namespace om {

namespace {

constexpr Colour INK = 0x205780;

Ref<Text> makeLabel(const std::string& text, double rowWidth, double rowHeight) {
  auto label = make<Text>(text, TextFormat{.size = 14, .colour = INK});
  // A label 18 high in a row of 24 stands at 3, and its field then reaches the remaining 21 down
  // to the row's edge.
  label->setPosition(4, (rowHeight - label->height()) / 2);
  label->setFieldWidth(std::max(1.0, rowWidth - 4), false);
  label->setFieldHeight(rowHeight - label->y());
  return label;
}

}  // namespace

ComboBox::ComboBox(double width, int rowsShown) : _width(width), _rowsShown(rowsShown) {
  setButton(true);
  on(*this, Pointer::Press, [this] { isOpen() ? close() : open(); });
  draw();
}

void ComboBox::draw() {
  const double arrow = _width - ARROW / 2;
  graphics()
      .clear()
      .roundRect({1, 1, _width - 2, HEIGHT - 2}, 6, fill(0xFFFFFF).withLine(2, 0x61A6E2))
      .polygon({{arrow - 5, 10}, {arrow + 3, 10}, {arrow - 1, 15}}, fill(INK));
  // The old label has to go, or the new one would lie on top of it.
  if (_label) _label->leave();
  _label = add(makeLabel(_selected < 0 ? "" : _entries[_selected].label, _width - ARROW, HEIGHT));
}

void ComboBox::setWidth(double width) {
  close();
  _width = width;
  draw();
}

void ComboBox::addEntry(const std::string& label, const std::string& data) {
  close();
  _entries.push_back({label, data.empty() ? label : data});
  if (_selected < 0) select(0);
}

void ComboBox::clear() {
  close();
  _entries.clear();
  _selected = -1;
  draw();
}

std::string ComboBox::value() const { return _selected < 0 ? "" : _entries[_selected].data; }

void ComboBox::select(int index) {
  // An index out of range leaves the selection as it is, so only clear can bring back -1.
  if (index < 0 || index >= static_cast<int>(_entries.size())) return;
  _selected = index;
  draw();
}

Connection ComboBox::whenChosen(const Owner& owner, std::function<void()> run) {
  return _listeners.add(owner.life(), std::move(run));
}

void ComboBox::choose(int index) {
  // Listeners find the list closed already. Choosing the selected entry again closes it and tells
  // nothing.
  close();
  if (index == _selected) return;
  select(index);
  _listeners.tell(index);
}

Ref<Sprite> ComboBox::makeRow(int index, double width) {
  auto row = make<Sprite>();
  // At rest clear, so that no seams show between the rows.
  const auto paint = [width, row = row.get()](double alpha) {
    row->graphics().clear().rect({0, 0, width, ROW}, fill(0x61A6E2, alpha));
  };
  // The selected row keeps a faint tint, to which it returns when the pointer leaves.
  const double resting = index == _selected ? 0.15 : 0;
  paint(resting);
  row->add(makeLabel(_entries[index].label, width, ROW));
  row->setPosition(0, index * ROW);
  row->setButton(true);
  row->on(*row, Pointer::RollOver, [paint] { paint(0.3); });
  row->on(*row, Pointer::RollOut, [paint, resting] { paint(resting); });
  on(*row, Pointer::Click, [this, index] { choose(index); });
  return row;
}

void ComboBox::open() {
  if (isOpen() || stage() == nullptr || _entries.empty()) return;
  const int count = static_cast<int>(_entries.size());
  const double height = ROW * std::min(count, _rowsShown);
  _list = make<ScrollPane>(_width, height);
  // With 8 entries and 5 shown the list is 100 high and its rows leave room for the scroll bar;
  // with 3 it is 60 high and the rows take the full width.
  const double rowWidth = _width - (count > _rowsShown ? ScrollBar::THICKNESS : 0);
  for (int index = 0; index < count; ++index) _list->content()->add(makeRow(index, rowWidth));
  // The pane measured its content while that was still empty, so it has to measure again.
  _list->refresh();
  // Lies beneath the rows, which are clear at rest, and does not scroll with them.
  _list->addAt(make<Sprite>(), 0)->graphics().rect({0, 0, _width, height}, fill(0xFFFFFF));
  // Asks for the selected row's top edge in the middle: entry 4 with 100 shown gives 4 * 20 - 50 =
  // 30.
  _list->scrollTo(_selected * ROW - height / 2);
  _list->setFilter(shadow(2, 90, 0, 0.4, 8));

  // Below the box as it stands on the stage, or as far up as it has to be.
  const Rect box = boundsOnStage();
  // The list does not inherit the box's scale: a box 48 high on the stage gives a scale of 2.
  const double scale = box.height / HEIGHT;
  _list->setScale(scale);
  _list->setPosition(box.left(), std::max(0.0, std::min(box.bottom(), Stage::HEIGHT - height * scale)));
  stage()->add(_list);
  _elsewhere = on(*stage(), Pointer::Press, [this](const PointerEvent& event) {
    // A press on the box itself is left to its own handler, which closes the list; otherwise both
    // would act on one press.
    const bool inside = event.target->isInside(*this) || event.target->isInside(*_list);
    if (!inside) close();
  });
}

void ComboBox::close() {
  _elsewhere.end();
  // _list is empty before the list leaves, so isOpen is already false by then. Closing a closed
  // box changes nothing.
  if (const auto list = std::exchange(_list, nullptr)) list->leave();
}

}  // namespace om
