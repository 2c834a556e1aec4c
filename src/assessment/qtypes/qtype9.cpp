/*
 * Draws a grid on which a point or a segment is marked, and turns the mark into text such as
 * "3:2", column before row. Pointer positions are snapped to the nearest crossing, and pointOf
 * leads back from there to the drawing. _start is set while a segment is being drawn and _marked
 * once a mark stands; together they decide what the next press does. The grid must be placed
 * before marks are drawn, since their size is corrected by its scale.
 */
#include "assessment/qtypes/qtype9.hpp"

#include <algorithm>
#include <cmath>

#include "assessment/quentaUI/ItemText.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr int MOST_LINES = 100;
constexpr int FINE = 12;  // columns; with more of them the cells of points and segments are halved
constexpr double CELL = 60;
constexpr double COORDINATE_CELL = 40;
constexpr double PEN = 2;  // of pictures; their lines lie on the grid's
constexpr double DOT = 7;
constexpr double SEGMENT = 4;
constexpr Colour MARK = 0x8E3F9F;
constexpr double AROUND = 20;  // so far beside the outer lines a press still counts

int lines(const std::string& text) { return std::clamp(static_cast<int>(toInt(text)), 0, MOST_LINES); }

}  // namespace

qtype9::qtype9(const Item& item, EngineHost& host)
    : NarratedQuestion(item, host),
      _task(item.text("taskOption") == "0"   ? Task::Point
            : item.text("taskOption") == "1" ? Task::Line
                                             : Task::Coordinate),
      _rows(lines(item.text("gridrows"))),
      _columns(lines(item.text("gridcols"))),
      _cell(_task == Task::Coordinate ? COORDINATE_CELL
            : _columns > FINE         ? CELL / 2
                                      : CELL) {}

void qtype9::build() {
  addQuestion(questionText(), textStyle(quentaTools::QUESTION_SIZE));
  addGrid();
  placeAnswers({_grid}, room(), {});
  listen();
}

void qtype9::addGrid() {
  _grid = add(make<Sprite>());
  _grid->setName("grid");
  const double width = _columns * _cell;
  const double height = _rows * _cell;
  const auto around = _grid->add(make<Sprite>());
  // Reaches 20 beyond the outer lines on all sides, which is why everything on the grid is shifted
  // by AROUND.
  around->graphics().rect({0, 0, width + 2 * AROUND, height + 2 * AROUND}, fill(tones::PALE));
  around->setAlpha(0);  // it still takes the pointer
  const auto drawing = _grid->add(make<Sprite>());
  drawing->setPosition(AROUND, AROUND);
  Graphics& graphics = drawing->graphics();
  graphics.rect({0, 0, width, height}, fill(tones::PALE).withLine(1, tones::INK));
  Path inside;
  for (int row = 0; row <= _rows; ++row) inside.moveTo(0, row * _cell).lineTo(width, row * _cell);
  for (int column = 0; column <= _columns; ++column) inside.moveTo(column * _cell, 0).lineTo(column * _cell, height);
  graphics.path(inside, line(1, tones::INK, 0.3));
  // The lines are hidden for this task, but snapping still follows them.
  if (_task == Task::Point) drawing->setAlpha(0);
  addPictureToGrid();
  // Added last, so that the mark lies over the picture.
  _mark = _grid->add(make<Sprite>());
  _grid->setChildrenTakePointer(false);
}

void qtype9::addPictureToGrid() {
  const std::string& content = item().text("qImg");
  if (content.empty()) return;
  const auto shown =
      _grid->add(isPicture(content) ? picture(content)
                                    : Ref<Sprite>(make<ItemText>(content, textStyle(quentaTools::QUESTION_SIZE))));
  shown->setPosition(AROUND, AROUND);
  const std::string& place = item().text("qImgLoc");
  if (place.empty()) return;
  // Without a colon the whole text is the column and the row is 0. "3:2" with cells of 60 puts the
  // picture at 20 + 180 - 2 = 198 across and 20 + 120 - 2 = 138 down.
  const auto colon = std::min(place.find(':'), place.size());
  const auto column = toInt(place.substr(0, colon));
  const auto row = colon < place.size() ? toInt(place.substr(colon + 1)) : 0;
  shown->setPosition(AROUND + column * _cell - PEN, AROUND + row * _cell - PEN);
}

void qtype9::listen() {
  on(*_grid, Pointer::Press, [this](const PointerEvent& event) {
    press(own(event));
    // Shown again after the press, because the press may have changed _marked and with it the
    // cursor.
    if (!event.touch) showCursor(true);
  });
  on(*_grid, Pointer::Release, [this](const PointerEvent& event) {
    release(own(event));
    if (!event.touch) showCursor(true);
  });
  on(*_grid, Pointer::Move, [this](const PointerEvent& event) {
    // A preview only: the answer stays as it is until finishLine.
    if (_start) drawLine(*_start, snapped(own(event)));
  });
  on(*_grid, Pointer::RollOver, [this](const PointerEvent& event) {
    if (!event.touch) showCursor(true);
  });
  on(*_grid, Pointer::RollOut, [this] { showCursor(false); });
}

void qtype9::press(Point at) {
  // The order matters: an open segment is finished first, and a standing mark is erased without
  // setting a new one, which takes another press.
  if (_start) {
    finishLine(at);
  } else if (_marked) {
    erase();
  } else if (_task == Task::Line) {
    _start = snapped(at);
  } else {
    Place place = snapped(at);
    // Points always go on the bottom line, however high the press was, so only the column can
    // vary.
    if (_task == Task::Point) place.row = _rows;
    drawDot(place);
    _marked = true;
    _answer = text(place);
  }
}

// Near to its start a segment stays in the hand, so that it can also be drawn with two clicks.
void qtype9::release(Point at) {
  if (!_start) return;
  const Point way = at - pointOf(*_start);
  const double half = cut(_cell / 2);
  // With cells of 60, moving more than 30 either way counts as a drag and ends the segment here.
  // Anything less leaves _start set for a second press.
  if (std::abs(way.x) > half || std::abs(way.y) > half) finishLine(at);
}

void qtype9::finishLine(Point at) {
  Place from = *_start;
  Place to = snapped(at);
  _start.reset();
  drawLine(from, to);
  _marked = true;
  // Orders the ends by row, then by column, so the direction of drawing does not matter: from 2:3
  // to 4:1 gives "4:1-2:3", as does the reverse.
  if (std::pair(to.row, to.column) < std::pair(from.row, from.column)) std::swap(from, to);
  _answer = from == to ? "" : text(from) + "-" + text(to);
}

void qtype9::erase() {
  _mark->graphics().clear();
  _marked = false;
  _answer.clear();
}

// Marks keep their size on a grid that was made smaller.
void qtype9::drawDot(const Place& place) {
  _mark->graphics().clear().circle(pointOf(place), DOT / _grid->scaleX(), fill(MARK));
}

void qtype9::drawLine(const Place& from, const Place& to) {
  const Point begin = pointOf(from);
  const Point end = pointOf(to);
  Style pen = line(SEGMENT / _grid->scaleX(), MARK);
  pen.outline->roundEnds = false;
  _mark->graphics().clear().path(Path().moveTo(begin.x, begin.y).lineTo(end.x, end.y), pen);
}

void qtype9::showCursor(bool over) {
  if (stage() == nullptr) return;
  // Shows what the next press would do: erase a standing mark, or draw.
  const char* const tool = _marked ? "delcursor" : "linecursor";
  stage()->setPointerPicture(*_grid, over ? make<Picture>(tool) : nullptr);
}

qtype9::Place qtype9::snapped(Point at) const {
  const auto nearest = [this](double position, int most) {
    return std::clamp(static_cast<int>(std::floor((cut(position) - AROUND) / _cell + 0.5)), 0, most);
  };
  return {nearest(at.x, _columns), nearest(at.y, _rows)};
}

Point qtype9::pointOf(const Place& place) const { return {AROUND + place.column * _cell, AROUND + place.row * _cell}; }

Point qtype9::pointOnStage(int column, int row) const { return _grid->toStage(pointOf({column, row})); }

std::string qtype9::text(const Place& place) { return std::to_string(place.column) + ":" + std::to_string(place.row); }

}  // namespace om::assessment
