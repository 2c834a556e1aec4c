/*
 * Exercises the items a bar task is built from: how an item stands on its line, takes in further
 * values, is picked up and put down, and how a slot changes its look with its mode. The fixture
 * tests place items through addItem and then steer them by direct calls, clicks or dispatched
 * events. The later tests build a BarView alone and use no fixture, so they create a TestPlatform
 * themselves. Many expectations are pixel distances or positions in a list of children, so a
 * changed layout or child order shows up here.
 */
#include "controller/task/types/numberBars/BarController.hpp"

#include "controller/task/types/numberBars/MultiplyingBarController.hpp"
#include "event/NumberBarEvent.hpp"
#include "platform/Numbers.hpp"
#include "tests/controller/task/ItemsTest.hpp"
#include "view/task/types/numberBars/BarView.hpp"

namespace om {
namespace {

using Texts = std::vector<std::string>;

class BarControllerTest : public ItemsTest {
 public:
  // The item joins the row before it is placed, and it is given the shared layer into which it
  // moves while it is carried.
  Ref<BarController> addItem(const std::string& type, const Texts& symbols, BarOptions options = {.scale = true}) {
    auto item = row->add(make<BarController>(type, symbols, options, layer));
    item->setPosition(300, 200);
    return item;
  }
};

TEST_F(BarControllerTest, StandsOnItsLineAsOneBarForEachPlace) {
  const auto item = addItem("bars", {"345"});
  const auto bars = item->getHighlightPlacement();
  ASSERT_EQ(bars.size(), 3U);
  // 345 gives the bars 300, 40 and 5 in this order, with a gap of 12. Below, the hundreds reach 33
  // further down than the ones, and the tens 13.
  EXPECT_EQ(bars[1].x, bars[0].right() + 12);
  // The fronts of tens and hundreds stand before the line.
  EXPECT_DOUBLE_EQ(bars[0].bottom() - bars[2].bottom(), 33);
  EXPECT_DOUBLE_EQ(bars[1].bottom() - bars[2].bottom(), 13);
  EXPECT_DOUBLE_EQ(item->yOnLine(), 340 - roundHalfUp(item->height()));
}

// A value fills only a place that is still free: 30 takes in 4 and becomes 34, but 34 ignores 20
// because its tens are taken. A zero holds no place, so 0 and 5 give 5.
TEST_F(BarControllerTest, TakesASecondValueIn) {
  const struct {
    const char* value;
    const char* other;
    const char* together;
  } cases[] = {{"30", "4", "34"}, {"300", "45", "345"}, {"34", "20", "34"}, {"0", "5", "5"}, {"5", "10000", "10005"}};
  for (const auto& test : cases) {
    for (const char* const type : {"bars", "numbers"}) {
      const auto item = addItem(type, {test.value});
      item->takeIn(test.other);
      EXPECT_EQ(item->value(), test.together);
    }
  }
}

TEST_F(BarControllerTest, IsCarriedByClicks) {
  struct Hearer : Owner {
    void hear(const Ref<BarController>& item) { heard.push_back(item); }
    std::vector<Ref<BarController>> heard;
  } hearer;
  GlobalDispatcher::getInstance().addEventListener(NumberBarEvent::REMOVE_SYMBOL, hearer, &Hearer::hear);
  const auto item = addItem("bars", {"7"});
  // Before enable is called, a click must not pick the item up.
  click(centreOf(*item));
  EXPECT_TRUE(hearer.heard.empty());
  item->enable(true);
  // The centre is measured before the item is picked up, because the later clicks are offsets from
  // the point where it was taken.
  const Point at = centreOf(*item);
  click(at);
  EXPECT_EQ(hearer.heard, (std::vector{item}));
  EXPECT_EQ(item->parent(), layer.get());
  // The second click drops the item only if it is more than 20 pixels away from the first: 20
  // still carries on, 21 drops.
  click(at + Point{0, 20});
  EXPECT_TRUE(dropped.empty());
  click(at + Point{0, 21});
  EXPECT_EQ(dropped.size(), 1U);
}

// Whoever builds its part of the sentence.
TEST_F(BarControllerTest, FadesInWhenTheHiddenRowIsRevealed) {
  const auto item = addItem("bars", {"7"});
  item->setAlpha(0);
  GlobalDispatcher::getInstance().dispatchEvent(NumberBarEvent::SHOW_HIDDEN, true);
  run(0.4);
  EXPECT_EQ(item->alpha(), 1);
}

TEST_F(BarControllerTest, ASlotFramesWhatLiesInItAndShowsWhereMoreGoes) {
  const auto slot = addItem("bars", {"45"}, {.isFill = true, .scale = true});
  const auto held = addItem("bars", {"40"});
  const double empty = slot->width();
  // Children of the card are found by index: 0 is the spotlight, 1 holds the frames. A new child
  // put in front of them would break this test.
  const auto& spotlight = *slot->item()->card()->children()[0];
  slot->switchMode("filled", held->getHighlightPlacement());
  EXPECT_FALSE(spotlight.visible());
  const auto& frames = *slot->item()->card()->children()[1];
  ASSERT_EQ(frames.children().size(), 1U);
  slot->switchMode("tens");
  EXPECT_TRUE(spotlight.visible());
  // The place for the ones lies 12 to the right of the framed tens, the same gap as between two
  // bars of one item.
  EXPECT_EQ(spotlight.x(), frames.ownBounds().right() + 12);
  slot->switchMode("empty");
  EXPECT_EQ(slot->width(), empty);
}

TEST_F(BarControllerTest, CopiesAreAddedAndTakenAwayByButtons) {
  const auto slot = row->add(make<MultiplyingBarController>("bars", Texts{"4"}, BarOptions{true, false, true}));
  const auto copy = addItem("bars", {"4"})->getHighlightPlacement().front();
  const Sprite& buttons = *slot->buttons();
  slot->switchMode("multiplication", {copy});
  const auto& minus = *buttons.children().back();
  // The position is copied as a number, because minus refers to the button itself, which the next
  // switch moves.
  const double before = minus.x();
  // The second copy lies 40 further right. The buttons stay two in number and move along with the
  // end of the row.
  slot->switchMode("multiplication", {copy, {copy.x + 40, copy.y, copy.width, copy.height}});
  EXPECT_EQ(buttons.children().size(), 2U);
  EXPECT_GT(minus.x(), before);
  EXPECT_TRUE(buttons.childrenTakePointer());
  slot->switchMode("filled", {copy});
  EXPECT_TRUE(buttons.children().empty());
}

TEST(BarViewTest, DrawsEveryValueOfATray) {
  const TestPlatform platform;
  for (const char* const value : {"0", "10", "1000", "2000", "10000", "20000", "45", "+", "!="}) {
    const auto view = make<numberBars::BarView>(Texts{value}, true);
    EXPECT_GT(view->width(), 0) << value;
    EXPECT_LE(view->height(), 277) << value;
    EXPECT_LE(view->width(), 500) << value;
  }
}

TEST(BarViewTest, MarksItsBarsRedButNotAZero) {
  const TestPlatform platform;
  numberBars::BarView bars({"300", "40", "5"}, true);
  numberBars::BarView zero({"0"}, true);
  for (auto* const view : {&bars, &zero}) view->turnRed();
  // Each of the three bars gets one red child, so 3 become 6, and removeRed takes just those away.
  // The zero keeps its single child.
  EXPECT_EQ(bars.card()->children().size(), 6U);
  EXPECT_EQ(zero.card()->children().size(), 1U);
  bars.removeRed();
  EXPECT_EQ(bars.card()->children().size(), 3U);
}

TEST(BarViewTest, ALowBarIsGrabbedAboveItAndCarriedInTheMiddle) {
  const TestPlatform platform;
  numberBars::BarView bar({"1"}, true);
  const Rect area = bar.invisibleBackground()->bounds();
  // A bar of 1 is low, so its grab area is kept 70 high. While it is dragged, the bar sits in the
  // middle of that area, and afterwards it returns to its resting height.
  EXPECT_EQ(area.height, 70);
  const double resting = bar.card()->children()[0]->y();
  bar.setDraggingY(true);
  EXPECT_DOUBLE_EQ(bar.card()->children()[0]->bounds().centre().y, area.centre().y);
  bar.setDraggingY(false);
  EXPECT_EQ(bar.card()->children()[0]->y(), resting);
}

}  // namespace
}  // namespace om
