/*
 * Draws a question as a row of tiles and returns it as a texture. asked shows the task with what
 * has been typed in its blanks, and solved shows it complete on a dark plate. The places listed in
 * displayArray are the blanks, and answers gives what belongs there, in the same order in which
 * asked uses up `typed`. A Row must have all its tiles before addPlate and centre, as both work
 * from its final width.
 */
#include "view/mastery/QuestionPicture.hpp"

#include <algorithm>

#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/GeneralUtil.hpp"
#include "view/task/types/NumberView.hpp"
#include "view/task/types/TileParts.hpp"

namespace om {
namespace {

constexpr int HEARD = 4;  // wayOfKnowing
constexpr double GAP = 20;
constexpr double TOP = 40;
constexpr double PLATE_EDGE = 8;
constexpr Rect WHOLE{0, 0, QuestionPicture::WIDTH, QuestionPicture::WIDTH};

// Tiles beside each other, centred on the picture; smaller when they are too many.
class Row : public Sprite {
 public:
  void append(const Ref<Sprite>& tile, double width) {
    // Two tiles of 100 stand at 0 and 120 and make a width of 220, with no gap after the last.
    add(tile)->setX(_width > 0 ? _width + GAP : 0);
    _width = tile->x() + width;
  }
  void append(const std::string& token) {
    const auto tile = make<NumberView>(token);
    append(tile, tile->tileW());
  }
  // On which white tiles are seen before a bright sky.
  void addPlate() {
    const Rect tiles{0, 0, _width, TILE_SIZE};
    graphics().roundRect(tiles.grown(PLATE_EDGE), 28, fill(tones::INK));
  }
  // An anchor of 0 puts the top of the tiles at y, and 1 their bottom.
  void centre(double y, double anchor) {
    // Never enlarges. The max avoids a division by 0 when the row is empty.
    const double scale = std::min(1.0, (QuestionPicture::WIDTH - GAP) / std::max(_width, 1.0));
    setScale(scale);
    setPosition((QuestionPicture::WIDTH - _width * scale) / 2, y - anchor * TILE_SIZE * scale);
  }

 private:
  double _width = 0;
};

// Stands for a number that is only heard.
Ref<Sprite> makeHiddenTile() {
  constexpr double LINE = 6;
  constexpr double CORNER = 20;
  auto tile = make<Sprite>();
  // A line is drawn half to each side of its path, so the path lies 3 further in and the tile
  // keeps its size.
  tile->graphics().roundRect(Rect{0, 0, TILE_SIZE, TILE_SIZE}.grown(-LINE / 2), CORNER, line(LINE, 0xFFFFFF, 0.4));
  return tile;
}

}  // namespace

std::vector<std::string> QuestionPicture::answers(const NextQuestion& question) {
  std::vector<std::string> result;
  for (std::size_t i = 0; i < question.taskArray.size(); ++i) {
    if (GeneralUtil::contains(question.displayArray, i)) result.push_back(question.taskArray[i]);
  }
  return result;
}

Ref<Texture> QuestionPicture::asked(const NextQuestion& question, const std::vector<std::string>& typed) {
  Sprite picture;
  picture.add(make<Picture>("PlaneTexture"));
  const auto row = picture.add(make<Row>());
  std::size_t blanks = 0;
  for (std::size_t i = 0; i < question.taskArray.size(); ++i) {
    // Asked first, so blanks are shown even in a question that is heard.
    if (GeneralUtil::contains(question.displayArray, i)) {
      // Counted by blanks, not by places: if only place 4 is blank, it takes typed[0]. Blanks not
      // reached yet get the "fill" tile.
      const std::string entry = blanks < typed.size() ? typed[blanks] : "";
      ++blanks;
      row->append(entry.empty() ? "fill" : entry);
    } else if (question.wayOfKnowing == HEARD) {
      row->append(makeHiddenTile(), TILE_SIZE);
    } else {
      row->append(question.taskArray[i]);
    }
  }
  row->centre(TOP, 0);
  return Texture::of(picture, WHOLE, WIDTH, WIDTH);
}

Ref<Texture> QuestionPicture::solved(const NextQuestion& question) {
  Sprite picture;
  const auto row = picture.add(make<Row>());
  for (const auto& token : question.taskArray) row->append(token);
  row->addPlate();
  // The tiles end PLATE_EDGE above the lower edge, which leaves room for the plate around them.
  row->centre(WIDTH - PLATE_EDGE, 1);
  return Texture::of(picture, WHOLE, WIDTH, WIDTH);
}

}  // namespace om
