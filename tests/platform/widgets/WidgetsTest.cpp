/*
 * Presses, drags, wheel turns and finger strokes are sent to the stage, and the tests look at what
 * a combo box or a scroll pane makes of them. The box opens its list as the last child of the
 * stage, not inside itself, so the tests find it there. Places are given in stage coordinates and
 * depend on where addBox() puts the box.
 */
#include "platform/widgets/ComboBox.hpp"

#include "platform/input/WindowInput.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {

namespace {

class WidgetsTest : public PlatformTest {
 protected:
  Ref<ComboBox> addBox(int entries, int rowsShown) {
    auto box = make<ComboBox>(100, rowsShown);
    for (int entry = 0; entry < entries; ++entry) box->addEntry(std::to_string(entry), "data" + std::to_string(entry));
    box->setPosition(200, 100);
    // Takes a plain pointer, since a Ref in here would make the box's own handler hold the box.
    box->whenChosen(*box, [this, seen = box.get()] { chosen += seen->value() + " "; });
    stage.add(make<Sprite>())->add(box);
    // A strip above the box's layer that ends at y = 90, clear of the box at 100. A press at (50,
    // 50) lands on it.
    stage.add(make<Sprite>())->graphics().rect({0, 0, 1024, 90}, fill(0));
    return box;
  }
  // The middle of a row that is shown.
  static Point row(int index) { return {230, 124.0 + 20 * index + 10}; }

  std::string chosen;
};

// Swallows the wheel, to show that a subclass can replace the pane's own handling.
struct Unmoved : ScrollPane {
  using ScrollPane::ScrollPane;
  void handleWheel(double /*lines*/) override {}
};

}  // namespace

TEST_F(WidgetsTest, ChoosingAnEntryTellsAndCloses) {
  const auto box = addBox(4, 8);
  EXPECT_EQ(box->value(), "data0");
  click({210, 110});
  ASSERT_TRUE(box->isOpen());
  // Four entries of 20 each; the eight rows allowed are a limit, not a fixed height.
  EXPECT_EQ(stage.children().back()->height(), 80);
  // row(2) is y = 124 + 20 * 2 + 10 = 174, the middle of the third row.
  click(row(2));
  EXPECT_FALSE(box->isOpen());
  click({210, 110});
  click(row(2));
  EXPECT_EQ(chosen, "data2 ") << "the same entry again is no change";

  box->clear();
  EXPECT_EQ(box->selected(), -1);
  box->addEntry("");
  box->addEntry("label alone");
  box->select(1);
  // An entry without data of its own has its label as value. Selecting it from code tells no
  // listener, so chosen stays as it was.
  EXPECT_EQ(box->value(), "label alone");
  EXPECT_EQ(chosen, "data2 ");
}

TEST_F(WidgetsTest, ListClosesByAPressElsewhereAndWithItsBox) {
  const auto box = addBox(4, 8);
  const auto atRest = stage.children().size();
  // The bare stage, the box itself and the strip that covers another layer.
  for (const Point elsewhere : {Point{800, 600}, Point{210, 110}, Point{50, 50}}) {
    click({210, 110});
    ASSERT_TRUE(box->isOpen());
    click(elsewhere);
    EXPECT_FALSE(box->isOpen());
  }
  box->open();
  box->parent()->leave();
  // One less for the parent that left; an orphaned list would make the count equal to atRest.
  EXPECT_EQ(stage.children().size(), atRest - 1);
}

TEST_F(WidgetsTest, LongListScrollsAndStaysOnTheStage) {
  const auto box = addBox(100, 35);
  box->setPosition(200, 400);
  click({210, 410});
  const auto list = stage.children().back();
  // 35 rows of 20 are 700 high and don't fit below a box at 400, so the list moves up until it
  // ends with the stage.
  EXPECT_DOUBLE_EQ(list->y() + list->height(), Stage::HEIGHT);
  // The wheel has no place of its own and goes to what is under the pointer, so that has to be
  // over the list first.
  stage.pointerMoved({230, 700});
  stage.wheelTurned(-1000);
  click({230, 760});
  EXPECT_EQ(chosen, "data99 ");
}

TEST_F(WidgetsTest, PaneShowsBarsThatTheContentNeeds) {
  const auto pane = stage.add(make<ScrollPane>(200, 100));
  const auto fits = [&](const Rect& content) {
    pane->content()->graphics().clear().rect(content, fill(0xFF0000));
    pane->refresh();
    std::string bars;
    // One digit for each child in order; the content itself gives 0, so "010" is the upright bar
    // alone and "011" both bars.
    for (const auto& child : pane->children()) bars += child != pane->content() && child->visible() ? "1" : "0";
    return bars;
  };
  EXPECT_EQ(fits({0, 0, 200, 100}), "000");
  EXPECT_EQ(fits({0, 0, 180, 101}), "010");
  // The upright bar takes some of the width, so a content of 200 no longer fits across and needs
  // the second bar too.
  EXPECT_EQ(fits({0, 0, 200, 101}), "011");
  EXPECT_EQ(fits({0, 0, 201, 90}), "011");
  pane->setScrollsAcross(false);
  EXPECT_EQ(fits({0, 0, 300, 400}), "010");
  EXPECT_EQ(pane->width(), 200);

  // The thumb is a quarter of the bar; all of its way shows the end.
  drag({192, 10}, {192, 300});
  EXPECT_EQ(pane->scrolled(), 300);
  // The thumb is at the lower end, so a press above it goes back by one page: 300 - 100 = 200.
  click({192, 10});
  EXPECT_EQ(pane->scrolled(), 200);
  stage.pointerMoved({50, 50});
  stage.wheelTurned(1);
  EXPECT_LT(pane->scrolled(), 200);
  pane->scrollTo(0);
  EXPECT_EQ(pane->content()->y(), 0);
}

TEST_F(WidgetsTest, AFingerMovesTheContentOfAPaneButNotFromAButton) {
  const auto content = make<Sprite>();
  content->graphics().rect({0, 0, 100, 500}, fill(0));
  const auto button = content->add(make<Sprite>());
  button->graphics().rect({0, 60, 100, 40}, fill(0));
  // Among the shapes here, the hand cursor is what makes this one count as a button.
  button->setHandCursor(true);
  const auto pane = stage.add(make<ScrollPane>(200, 100, content));
  const auto stroke = [&](double from, double to, bool touch) {
    stage.pointerPressed({50, from}, touch);
    stage.pointerMoved({50, to}, touch);
    stage.pointerReleased({50, to}, touch);
    // Moves on after the release, which must not scroll any more.
    stage.pointerMoved({50, 0}, touch);
    return pane->scrolled();
  };
  EXPECT_EQ(stroke(50, 20, false), 0) << "a mouse has the bar and its wheel";
  // Begins at 80, on the button that reaches from 60 to 100.
  EXPECT_EQ(stroke(80, 20, true), 0);
  EXPECT_EQ(stroke(50, 20, true), 30);
  // Would lead to 30 - 80 = -50, and is held at the start.
  EXPECT_EQ(stroke(10, 90, true), 0);
}

// A thumb that holds the tablet there, or a finger that the machine takes away.
TEST_F(WidgetsTest, APaneStaysWhereItIsWhenItsFingerIsNotLifted) {
  const auto content = make<Sprite>();
  content->graphics().rect({0, 0, 100, 500}, fill(0));
  const auto pane = stage.add(make<ScrollPane>(200, 100, content));
  WindowInput input{stage};
  // With the window as large as the stage, window and stage coordinates are the same.
  input.setSize(Stage::WIDTH, Stage::HEIGHT);
  pane->scrollTo(100);
  // This finger stays down through the rest of the test, while others come and go.
  input.fingerPressed(1, {50, 50}, 0);
  input.fingerPressed(2, {500, 500}, 1);
  input.fingerReleased(2, {500, 500}, 1.1);
  EXPECT_EQ(pane->scrolled(), 100);
  for (const double x : {50, 190}) {  // on the content, and on the bar
    input.fingerPressed(3, {x, 25}, 2);
    input.fingerLost(3);
    EXPECT_EQ(pane->scrolled(), 100) << x;
  }
}

TEST_F(WidgetsTest, PaneTakesAnotherWheelHandler) {
  const auto content = make<Sprite>();
  content->graphics().rect({0, 0, 100, 500}, fill(0));
  const auto pane = stage.add(make<Unmoved>(200, 100, content));
  stage.pointerMoved({50, 50});
  // Negative lines go towards the end, so an ordinary pane would have scrolled here.
  stage.wheelTurned(-5);
  EXPECT_EQ(pane->scrolled(), 0);
}

}  // namespace om
