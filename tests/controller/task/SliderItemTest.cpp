/*
 * Plays tray items through the stage's pointer events, from the pick-up in the tray to the carry
 * on the drag layer and the drop. Most tests put an item into the row with inTray, move the
 * pointer, and read the outcome from the list of dropped items, from the children of row and
 * layer, and from the static flag TaskModel::sliderObjBeingDragged. A pick-up moves the item
 * itself to the layer and leaves a copy in the row, so a later click at the same point takes the
 * copy.
 */
#include "tests/controller/task/ItemsTest.hpp"

namespace om {
namespace {

constexpr Point TRAY{300, 600};

class SliderItemTest : public ItemsTest {
 public:
  Ref<SliderItemController> inTray(const std::string& value, const std::string& type = "numbers") {
    auto item = row->add(make<SliderItemController>(value, true, layer, type));
    // The copy that a pick-up leaves behind is expected at exactly this position.
    item->setPosition(TRAY);
    item->enable(true, true);
    return item;
  }
};

TEST_F(SliderItemTest, IsCarriedByClicksAndLeavesACopy) {
  const auto item = inTray("7");
  // With a second child behind the item, finding the copy at the front of two shows that it takes
  // the item's old index and is not appended.
  row->add(make<Sprite>());
  const Point at = centreOf(*item);
  click(at);
  EXPECT_TRUE(TaskModel::sliderObjBeingDragged);
  EXPECT_EQ(item->parent(), layer.get());
  ASSERT_EQ(row->children().size(), 2U);
  const auto copy = std::dynamic_pointer_cast<SliderItemController>(row->children().front());
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->value(), "7");
  EXPECT_EQ(copy->position(), TRAY);

  // 20 along both axes must not drop the item, while 21 along x alone does so below, though the
  // straight distance here is the longer one: 28.3 against 21.
  click(at + Point{20, -20});
  EXPECT_TRUE(dropped.empty());
  stage.pointerMoved(at + Point{200, 0});
  EXPECT_NEAR(centreOf(*item).x, at.x + 200, 1);  // still follows
  click(at + Point{21, 0});
  ASSERT_EQ(dropped.size(), 1U);
  EXPECT_EQ(dropped.front(), item);
  EXPECT_FALSE(TaskModel::sliderObjBeingDragged);
  EXPECT_EQ(layer->children().size(), 1U);  // no catcher
  EXPECT_TRUE(removed.empty());

  click(centreOf(*copy));
  EXPECT_TRUE(TaskModel::sliderObjBeingDragged);  // the copy can be picked up in its turn
}

TEST_F(SliderItemTest, IsDroppedAfterTenSecondsAwayFromItsPlace) {
  const auto item = inTray("7");
  const Point at = centreOf(*item);
  click(at);
  // Ten seconds are over, but the item still lies at its place, so time alone must not drop it.
  run(10.5);
  EXPECT_TRUE(dropped.empty());
  drag(at, at + Point{0, -100});
  EXPECT_EQ(dropped.size(), 1U);

  click(at);
  stage.pointerMoved(at + Point{0, -100});
  // 9.9 seconds keep the item and 9.9 + 0.2 = 10.1 drop it, which holds the limit from both sides.
  run(9.9);
  EXPECT_EQ(dropped.size(), 1U);
  run(0.2);
  EXPECT_EQ(dropped.size(), 2U);
}

TEST_F(SliderItemTest, IsDroppedWhereverThePointerIsLetGo) {
  const auto item = inTray("7");
  drag(centreOf(*item), {Stage::WIDTH + 100, 300});
  EXPECT_EQ(dropped.size(), 1U);

  const auto other = inTray("8");
  // The layer's children stop taking the pointer after the press, so the move and the release must
  // reach the carry by another way than through them.
  stage.pointerPressed(centreOf(*other));
  layer->setChildrenTakePointer(false);  // sounds are being loaded
  stage.pointerMoved({500, 250});
  stage.pointerReleased({500, 250});
  EXPECT_EQ(dropped.size(), 2U);
}

// The task or the screen has changed.
TEST_F(SliderItemTest, EndsTheCarryWhenTheDragLayerIsCleared) {
  const auto item = inTray("7");
  const Point at = centreOf(*item);
  click(at);
  stage.pointerMoved(at + Point{0, -300});
  layer->removeAll();
  EXPECT_FALSE(TaskModel::sliderObjBeingDragged);
  EXPECT_FALSE(item->filter("pulse"));
  // Longer than the ten seconds, so a timer that outlived the carry would show as a drop here, and
  // a pointer listener that outlived it at the next click.
  run(11);
  click({500, 100});
  EXPECT_TRUE(dropped.empty());
  click(at);
  EXPECT_TRUE(TaskModel::sliderObjBeingDragged);
}

TEST_F(SliderItemTest, CarriesACardAtItsNormalSize) {
  const auto item = inTray("3", "cards");
  // Read before the click, because the pick-up changes the scale of this same item from 0.4 to
  // 0.5.
  const double inTheTray = item->card()->scaleX();
  click(centreOf(*item));
  const auto copy = std::dynamic_pointer_cast<SliderItemController>(row->children().front());
  EXPECT_DOUBLE_EQ(copy->card()->scaleX(), 0.4);
  EXPECT_DOUBLE_EQ(inTheTray, 0.4);
  EXPECT_DOUBLE_EQ(item->card()->scaleX(), 0.5);
}

TEST_F(SliderItemTest, ABarStandsOnItsOriginAndIsCarriedByItsMiddle) {
  const auto bar = inTray("40", "bars");
  EXPECT_DOUBLE_EQ(bar->height(), make<SliderItemController>("40", false, layer, "bars")->height() * 0.48);
  EXPECT_NEAR(bar->card()->boundsOnStage().bottom(), TRAY.y, 15);  // tens are shifted down a little
  const Point at = centreOf(*bar->card());
  click(at);
  EXPECT_NEAR(centreOf(*bar->card()).x, at.x, 1);
  EXPECT_NEAR(centreOf(*bar->card()).y, at.y, 15);

  // Unlike the bar above, which shrinks to 0.48 of its height, a sign is equally high with and
  // without scaling.
  const auto sign = [&](bool scale) { return make<SliderItemController>("+", scale, layer, "bars")->height(); };
  EXPECT_DOUBLE_EQ(sign(true), sign(false));
}

TEST_F(SliderItemTest, IsOfTheTraysKind) {
  TaskModel::sliderType = "cards";
  // Without the fourth argument the item takes its type from TaskModel::sliderType, which must
  // therefore be set before it is made.
  EXPECT_EQ(make<SliderItemController>("4", true, layer)->itemType(), "cards");
}

}  // namespace
}  // namespace om
