/*
 * Checks the grid question, in which points or segments are marked on crossings of lines. Tests
 * turn a column and row into a place on the stage with at(), press or drag there and read the
 * answer as "column:row". Rows are counted from the top, so the lowest line has the number of rows
 * as its index.
 */
#include "assessment/qtypes/qtype9.hpp"
#include "platform/drawing/ImageFile.hpp"
#include "server/assessment/ItemPictures.hpp"
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

class GridQuestionTest : public QuestionTest {
 protected:
  void show(const std::string& task, int columns, int rows) {
    QuestionTest::show({{"qType", "9"},
                        {"taskOption", task},
                        {"gridcols", std::to_string(columns)},
                        {"gridrows", std::to_string(rows)}});
  }
  // Works only while a question of kind 9 is shown; for another kind the cast gives null.
  [[nodiscard]] Point at(int column, int row) const {
    return std::dynamic_pointer_cast<qtype9>(question)->pointOnStage(column, row);
  }
};

TEST_F(GridQuestionTest, APressPlacesAPointAndTheNextTakesItAway) {
  show("2", 6, 5);
  EXPECT_EQ(question->answer(), "notassigned");
  // 15 beside the crossing in both directions still counts as 3:2. The next press takes the point
  // away and doesn't set another.
  pressAt(at(3, 2) + Point{15, -15});
  EXPECT_EQ(question->answer(), "3:2");
  pressAt(at(1, 1));
  EXPECT_EQ(question->answer(), "");
  EXPECT_FALSE(question->isComplete());

  // Here a press near row 0 lands on row 2, the last line, in the same column.
  show("0", 6, 2);  // only on the lowest line
  pressAt(at(4, 0) + Point{2, 2});
  EXPECT_EQ(question->answer(), "4:2");
}

// As beneath a number line, which is the grid's last line.
TEST_F(GridQuestionTest, APressJustBesideTheGridCounts) {
  for (const auto& [column, row, beside] : {std::tuple(4, 1, Point{2, 15}), {4, 1, {0, -15}}, {0, 1, {-15, 0}}}) {
    show("0", 6, 1);
    pressAt(at(column, row) + beside);
    EXPECT_EQ(question->answer(), std::to_string(column) + ":" + std::to_string(row));
  }
}

TEST_F(GridQuestionTest, ADotLiesOnItsTick) {
  const auto png = itemPicture("axis-6-0-1-1");
  host.pictures["axis.png"] = readImage({png->begin(), png->end()});
  QuestionTest::show({{"qType", "9"}, {"gridcols", "6"}, {"gridrows", "1"}, {"qImg", "axis.png"}, {"qImgLoc", "0:0"}});
  for (int column = 1; column < 6; ++column) {
    const Point dot = at(column, 1);
    // A strip 8 wide and 1 high, centred on the dot and 10 above it. If the tick lies exactly over
    // the dot, pixel 0 equals pixel 7, 1 equals 6, and so on.
    const auto tick = Stage::capture(stage, {dot.x - 4, dot.y - 10, 8, 1})->pixels();
    EXPECT_NE(tick[3], 0U) << column;
    for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(tick[i], tick[7 - i]) << column;
  }
}

TEST_F(GridQuestionTest, DrawsASegmentByDragAndByTwoClicks) {
  show("1", 8, 5);
  drag(at(5, 1), at(2, 1));
  // The order of drawing doesn't matter: the end higher up comes first, as in 4:0-1:3, and on the
  // same row the one further left.
  EXPECT_EQ(question->answer(), "2:1-5:1");
  pressAt(at(3, 3));
  EXPECT_EQ(question->answer(), "");
  pressAt(at(1, 3));
  pressAt(at(4, 0) + Point{0, 5});
  EXPECT_EQ(question->answer(), "4:0-1:3");
  // The first of these presses clears the old segment, the second begins a new one and the third
  // ends it at the same point, which leaves nothing.
  pressAt(at(1, 1));
  pressAt(at(1, 1));
  pressAt(at(1, 1));  // ends where it began
  EXPECT_EQ(question->answer(), "");
}

TEST_F(GridQuestionTest, SizesWithoutSenseDoNoHarm) {
  // A negative, an empty and a huge grid must all be drawn within the width of the stage and bear
  // a drag.
  for (const int size : {-3, 0, 1000000}) {
    show("1", size, size);
    drag({300, 300}, {600, 500});
    EXPECT_LE(question->find("grid")->boundsOnStage().right(), Stage::WIDTH);
  }
}

}  // namespace om::assessment
