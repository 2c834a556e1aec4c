/*
 * Draws one unit of a place as a disc, rod, plate or block and redraws it when its state changes.
 * Look, crossing out and opening are kept in fields from which draw rebuilds the whole drawing, so
 * a change sets its fields first. An open dot holds ten child dots of the next lower place, which
 * can be opened in turn, so looks and row counts run down this tree. Movement and fading are
 * tweens, which reset stops before it restores the plain state.
 */
#include "view/task/types/dotCards/Dot.hpp"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include "pictures/Tones.hpp"

namespace om {

namespace {

constexpr Colour LIT = 0xFFE14D;
constexpr Colour LIT_LIGHT = 0xFFF6C2;
constexpr tones::Place RED{0xFF0000, 0xFF8A80, 0x8F0000};

const tones::Place& coloursOf(Place place) {
  static constexpr std::array COLOURS = {tones::THOUSANDTHS, tones::HUNDREDTHS, tones::TENTHS,   tones::ONES,
                                         tones::TENS,        tones::HUNDREDS,   tones::THOUSANDS};
  // The table runs in the order of the Place values, so the lowest one is subtracted to get an
  // index: Thousandths gives 0. With a value outside the table, at throws.
  return COLOURS.at(static_cast<std::size_t>(static_cast<int>(place) - static_cast<int>(Place::Thousandths)));
}

Rect around(double width, double height) { return {-width / 2, -height / 2, width, height}; }

// The forms that tell the places apart.
struct Toy {
  Graphics& graphics;
  tones::Place colours;
  double line;
  bool shines;  // small ones are clearer without

  [[nodiscard]] Style body() const { return fill(colours.face).withLine(line, colours.edge); }

  void disc(double size) const {
    graphics.ellipse(around(size, size), body());
    if (shines) graphics.ellipse({-size * 0.25, -size * 0.36, size * 0.5, size * 0.22}, fill(colours.light));
  }

  // A rod or a plate.
  void board(const Rect& board) const {
    const double thickness = std::min(board.width, board.height);
    graphics.roundRect(board, thickness * 0.4, body());
    if (!shines) return;
    const double inset = thickness * 0.18;
    const double shine = thickness * 0.16;
    graphics.roundRect({board.x + inset, board.y + inset, board.width - 2 * inset, shine}, shine, fill(colours.light));
  }

  // Seen a little from above and from the right.
  void block(double size) const {
    const Rect all = around(size, size);
    const double depth = size * 0.28;
    const Point corner{all.right() - depth, all.top() + depth};
    const std::vector<Point> back = {{all.left(), corner.y},   {all.left() + depth, all.top()},
                                     {all.right(), all.top()}, {all.right(), all.bottom() - depth},
                                     {corner.x, all.bottom()}, {all.left(), all.bottom()}};
    const std::vector<Point> side = {corner, {all.right(), all.top()}, back[3], back[4]};
    graphics.polygon(back, fill(colours.light).withLine(line, colours.edge));
    graphics.polygon(side, fill(colours.edge));
    graphics.rect({all.x, corner.y, size - depth, size - depth}, body());
  }
};

}  // namespace

Dot::Dot(Place place, Room room) : _place(place), _room(room) { draw(); }

void Dot::light() {
  show(Look::Lit);
  swell();
}

void Dot::turnRed() {
  // Cleared before show, which redraws: otherwise the stroke would stay. The fading of crossOut is
  // taken back as well.
  _crossed = false;
  tween(*this, SECONDS / 4).alpha(1);
  show(Look::Red);
  swell();
}

void Dot::crossOut() {
  constexpr double FADED = 0.1;
  _crossed = true;
  draw();
  tween(*this, SECONDS / 2).alpha(FADED).ease(Ease::QuadIn);  // late, so that the stroke is seen
}

void Dot::reset() {
  // Stopped first, or a running tween would go on changing the scale and alpha set below. The
  // position is left alone; PlaceCard puts it back.
  stopTweens();
  _size = 1;
  setScale(1);
  setAlpha(1);
  for (const auto& dot : std::exchange(_small, {})) remove(*dot);
  _crossed = false;
  _look = Look::Plain;
  draw();
}

void Dot::open(bool animated) {
  if (isOpen() || _place == Place::Thousandths) return;
  constexpr int COLUMNS = 5;
  constexpr double FOLDED = 0.3;
  // Two rows of five: a room of 77 by 42 gives cells of 15 by 20. The dot with i = 7 then lies in
  // the third column of the second row, at 0, 10.
  const Room cell{(_room.width - 2) / COLUMNS, (_room.height - 2) / 2};
  for (int i = 0; i < 2 * COLUMNS; ++i) {
    const auto dot = add(make<Dot>(static_cast<Place>(static_cast<int>(_place) - 1), cell));
    _small.push_back(dot);
    const Point at{(i % COLUMNS - 2) * cell.width, (i < COLUMNS ? -0.5 : 0.5) * cell.height};
    dot->setPosition(animated ? at * FOLDED : at);
    if (!animated) continue;
    dot->setScale(FOLDED);
    tween(*dot, SECONDS).position(at.x, at.y).scale(1);
  }
  draw();
}

// way is a path of indexes: {2, 5} opens the sixth small one of the third. Each dot on it but the
// last must be open already, or at throws because there are no small ones to look in.
void Dot::openInside(const std::vector<std::size_t>& way) {
  if (way.empty()) return open(true);
  const auto& dot = _small.at(way.front());
  // Room and target are set before it opens: open divides the new room into cells, and rows would
  // afterwards count this dot too. The first one moved out goes down by one room height, the next
  // by two if nothing inside the first is open.
  if (!dot->isOpen()) {
    dot->_room = _room;
    tween(*dot, SECONDS).position(0, rows() * _room.height);
  }
  dot->openInside({way.begin() + 1, way.end()});
}

int Dot::rows() const {
  int rows = 1;
  for (const auto& dot : _small) rows += dot->isOpen() ? dot->rows() : 0;
  return rows;
}

void Dot::show(Look look) {
  _look = look;
  for (const auto& dot : _small) dot->show(look);
  draw();
}

void Dot::swell() {
  // Returns to _size and not to 1, because moveTo may have given it another size. The field is
  // read when the second tween starts, so a newer size counts.
  tween(*this, SECONDS / 4).scale(1.25 * _size).then([this] { tween(*this, SECONDS / 2).scale(_size); });
}

void Dot::moveTo(Point place, double size) {
  _size = size;
  tween(*this, SECONDS).position(place.x, place.y).scale(size);
}

void Dot::draw() {
  graphics().clear();
  if (isOpen()) {
    // What it was stays around them.
    const tones::Place& colours = coloursOf(_place);
    graphics().roundRect(around(_room.width - 1.5, _room.height - 1.5), 12,
                         fill(colours.light, 0.5).withLine(1.5, colours.face));
  } else {
    drawForm();
  }
  if (!_crossed) return;
  const double reach = _room.height / 2 - 2;
  graphics().path(Path().moveTo(-reach, reach).lineTo(reach, -reach), line(_room.height / 8, tones::INK));
}

void Dot::drawForm() {
  constexpr double SMALL = 20;
  const double room = std::min(_room.width, _room.height);
  const bool small = room < SMALL;
  const bool lit = _look == Look::Lit;
  const double line = (small ? 1.5 : 3) * (lit ? 1.4 : 1);
  const double size = room - line - 0.5;
  tones::Place colours = _look == Look::Red ? RED : coloursOf(_place);
  if (lit) colours = {LIT, LIT_LIGHT, colours.edge};
  const Toy toy{graphics(), colours, line, !small};
  // Without its sign the value gives the form alone: tens and tenths share the rod, hundreds and
  // hundredths the plate, and the colour tells them apart.
  switch (std::abs(static_cast<int>(_place))) {
    case 0:
      return toy.disc(size);
    case 1: {
      // Along the longer side of its room.
      const double length = std::max(_room.width, _room.height) - line - 2;
      const double width = size * 0.6;
      return toy.board(_room.width > _room.height ? around(length, width) : around(width, length));
    }
    case 2:
      return toy.board(around(size, size));
    default:
      return toy.block(size);
  }
}

}  // namespace om
