/*
 * Drives a SliderController on a test stage and reads the tray back from the sprites it puts
 * there. build writes kind, values and shuffle flag into the static TaskModel and sends
 * UPDATE_SLIDER, at which the row is made anew; raise then brings the tray up with ACTIVE_SLIDER.
 * Swipes, hovering and clicks move the row, and run gives a movement time to finish before
 * positions are compared.
 */
#include "controller/task/SliderController.hpp"

#include <cmath>
#include <numeric>

#include "controller/AudioController.hpp"
#include "controller/task/SliderItemController.hpp"
#include "event/AppEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/TaskModel.hpp"
#include "tests/support/TestPlatform.hpp"
#include "utils/MathUtil.hpp"
#include "view/task/SliderView.hpp"

namespace om {
namespace {

using Values = std::vector<std::string>;

constexpr Point LEFT{-1, 0};
constexpr Point RIGHT{1, 0};

class SliderControllerTest : public PlatformTest, public Owner {
 public:
  // The members exist before this body runs, so the tray already hears of the drag layer. The
  // fixed seed repeats the same shuffle in each run; one that happened to keep the order would
  // fail the shuffle test.
  SliderControllerTest() {
    TaskModel::reset();
    MathUtil::seedRandom(4);
    bus.dispatchEvent(TaskEvent::SET_DRAG_LAYER, layer);
  }
  ~SliderControllerTest() override { TaskModel::reset(); }

 protected:
  void build(const std::string& type, Values values, int random = 0) {
    TaskModel::sliderType = type;
    TaskModel::sliderContents = std::move(values);
    TaskModel::randomSlider = random;
    bus.dispatchEvent(TaskEvent::UPDATE_SLIDER);
  }
  void buildLong() {
    Values values;
    // 1 to 19, then 200 to 300: nine values with one digit, ten with two and eleven with three,
    // hence three tabs.
    for (int i = 1; i <= 30; ++i) values.push_back(std::to_string(i < 20 ? i : i * 10));
    build("numbers", values);
    raise();
  }
  void raise() {
    bus.dispatchEvent(TaskEvent::ACTIVE_SLIDER, true);
    run(0.5);
  }

  // The row is the child of the holder whose first child is a value. An empty tray has none, so
  // item must not be called on it.
  [[nodiscard]] Ref<Sprite> row() const {
    for (const auto& child : view->holder()->children()) {
      if (!child->children().empty() && std::dynamic_pointer_cast<SliderItemController>(child->children().front()))
        return child;
    }
    return nullptr;
  }
  [[nodiscard]] Ref<SliderItemController> item(std::size_t index) const {
    return std::dynamic_pointer_cast<SliderItemController>(row()->children().at(index));
  }
  // The values from left to right.
  [[nodiscard]] Values order(const std::string& type) const {
    // The map sorts by x, as the order of the children need not be that of the places after a
    // shuffle.
    std::map<double, std::string> places;
    for (std::size_t i = 0; i < row()->children().size(); ++i) {
      if (item(i)->itemType() == type) places[item(i)->x()] = item(i)->value();
    }
    Values values;
    for (const auto& [x, value] : places) values.push_back(value);
    return values;
  }
  [[nodiscard]] Values active() const {
    Values values;
    for (std::size_t i = 0; i < row()->children().size(); ++i) {
      if (item(i)->handCursor()) values.push_back(item(i)->value() + " " + item(i)->itemType());
    }
    return values;
  }
  [[nodiscard]] std::vector<double> tabScales() const {
    std::vector<double> scales;
    if (view->sliderScrollBack()->children().empty()) return scales;
    for (const auto& tab : view->sliderScrollBack()->children().front()->children()) scales.push_back(tab->scaleX());
    return scales;
  }
  // Where the first and the last value may come to rest.
  [[nodiscard]] static double first() { return 50 + 18; }
  // The window reaches from 50 to 974 with a margin of 18, so the row's left edge rests between 68
  // and 956 less its width, which is negative for a long row.
  [[nodiscard]] double last() const { return 974 - 18 - row()->width(); }
  void hover(const Sprite& object, double seconds) {
    stage.pointerMoved(object.boundsOnStage().centre());
    run(seconds);
    // Takes the pointer off the object, so that the row stands still when it is measured.
    stage.pointerMoved({512, 100});
    run(0.1);
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController sounds;
  Ref<SliderView> view = stage.add(make<SliderView>());
  Ref<Sprite> layer = stage.add(make<Sprite>());
  SliderController tray{view};
};

TEST_F(SliderControllerTest, AShortTrayStandsInTheMiddleAndStays) {
  build("numbers", {"5", "40", "300"});  // three places, but nothing to scroll
  raise();
  EXPECT_FALSE(view->leftArrow()->visible() || view->rightArrow()->visible() || view->sliderScrollBack()->visible());
  const double x = row()->x();
  EXPECT_NEAR(row()->boundsOnStage().centre().x, 512, 1);
  stage.swiped(LEFT);
  run(2);
  EXPECT_EQ(row()->x(), x);
  EXPECT_NEAR(view->holder()->boundsOnStage().bottom(), 768, 1);

  build("numbers", {});
  EXPECT_EQ(row(), nullptr);
  build("none", {"5"});
  EXPECT_FALSE(view->visible());
}

// It can be pulled up before the directions have ended, though the last task has taken the pointer away.
TEST_F(SliderControllerTest, OffersOnlyCardsThatThereAre) {
  build("cards", {"9000", "10000"});
  EXPECT_EQ(row()->children().size(), 1U);
  build("numbers", {"9000", "10000"});
  EXPECT_EQ(row()->children().size(), 2U);
}

TEST_F(SliderControllerTest, IsPulledUpByItsHandleOnceItIsBuilt) {
  // The handle only announces the wish to come up; the tray rises on ACTIVE_SLIDER, which this
  // listener sends in answer.
  bus.addEventListener(TaskEvent::SHOW_SLIDER, *this, [this](const SliderChange& change) {
    EXPECT_TRUE(change.updateCheck);
    bus.dispatchEvent(TaskEvent::ACTIVE_SLIDER, change.show);
  });
  bus.dispatchEvent(TaskEvent::INACTIVE_SLIDER);
  build("numbers", {"5", "40"});
  EXPECT_EQ(view->holder()->y(), 0);
  click({512, 768 - 14});
  run(0.5);
  EXPECT_LT(view->holder()->y(), -100);
  click(item(0)->boundsOnStage().centre());
  EXPECT_TRUE(TaskModel::sliderObjBeingDragged);
}

TEST_F(SliderControllerTest, ALongTrayIsSwipedWithinItsEnds) {
  buildLong();
  ASSERT_GT(row()->width(), 924 * 2);
  EXPECT_EQ(row()->x(), first());
  const auto swipe = [this](Point direction) {
    stage.swiped(direction);
    run(1.6);
    return row()->x();
  };
  EXPECT_EQ(swipe(RIGHT), first());
  EXPECT_EQ(swipe({0, 1}), first());
  // One swipe moves the row by the window's 924 less 82, from 68 to -774, so a strip of 82 stays
  // in view. A second would lead to -1616, unless the row ends before.
  EXPECT_EQ(swipe(LEFT), first() - 924 + 82);
  EXPECT_EQ(swipe(LEFT), std::max(first() - 2 * (924 - 82), last()));
  swipe(LEFT);
  EXPECT_EQ(swipe(LEFT), last());

  stage.pointerMoved(item(29)->boundsOnStage().centre());
  stage.pointerPressed(stage.pointer());
  ASSERT_TRUE(TaskModel::sliderObjBeingDragged);
  // While a value is held, a swipe must leave the row where it is.
  EXPECT_EQ(swipe(RIGHT), last());
}

TEST_F(SliderControllerTest, ALongTrayMovesWhileThePointerIsOverAnArrow) {
  buildLong();
  hover(*view->leftArrow(), 1);  // there is nothing to the left
  EXPECT_EQ(row()->x(), first());
  hover(*view->rightArrow(), 0.5);
  // Half a second is worth 30 steps of 20, from 68 to about -532, give or take one step.
  EXPECT_NEAR(row()->x(), first() - 30 * 20, 21);
  const double x = row()->x();
  run(1);
  EXPECT_EQ(row()->x(), x);
  hover(*view->rightArrow(), 20);
  // Hovering halts 4 short of where a swipe would end, on either side.
  EXPECT_NEAR(row()->x(), last() + 4, 1);
  hover(*view->leftArrow(), 20);
  EXPECT_NEAR(row()->x(), first() - 4, 1);
}

TEST_F(SliderControllerTest, TabsLeadToTheFirstValueOfAPlaceAndFollow) {
  buildLong();
  EXPECT_EQ(tabScales(), (std::vector<double>{1.3, 1, 1}));
  const auto& tabs = view->sliderScrollBack()->children().front();
  click(tabs->children()[1]->boundsOnStage().centre());
  run(0.6);
  EXPECT_EQ(tabScales(), (std::vector<double>{1, 1.3, 1}));
  EXPECT_NEAR(item(9)->boundsOnStage().x, first(), 2);
  stage.swiped(LEFT);
  run(1.6);
  stage.swiped(LEFT);
  run(1.6);
  EXPECT_EQ(tabScales(), (std::vector<double>{1, 1, 1.3}));

  build("numbers", Values(30, "5"));
  EXPECT_TRUE(tabScales().empty());

  // A last tab with a single value.
  Values bars;
  // 1 to 9, then 10 to 100 in tens, so 100 stands alone behind the third tab.
  for (int i = 1; i <= 19; ++i) bars.push_back(std::to_string(i < 10 ? i : (i - 9) * 10));
  build("bars", bars);
  raise();
  ASSERT_EQ(tabScales().size(), 3U);
  click(view->sliderScrollBack()->children().front()->children().back()->boundsOnStage().centre());
  run(0.6);
  EXPECT_LT(row()->boundsOnStage().right(), 974);
}

TEST_F(SliderControllerTest, ShufflesCardsAndBarsTogetherWithTheirNumbers) {
  const Values values = {"1", "2", "3", "4", "5", "20", "300"};
  for (const std::string type : {"numbers", "cardsnumbers", "barsnumbers"}) {
    build(type, values, 1);
    const std::string above = type.substr(0, type.find("numbers"));
    EXPECT_NE(order("numbers"), values) << type;
    const auto together = [&] {
      if (above.empty()) return;
      for (std::size_t i = 0; i < values.size(); ++i) {
        // Children 2i and 2i + 1 are a number and its card or bar. They must share one centre,
        // which shows that the shuffle moved them as a pair.
        const double middle = item(2 * i)->x() + item(2 * i)->width() / 2;
        EXPECT_NEAR(item(2 * i + 1)->x() + item(2 * i + 1)->width() / 2, middle, 0.01) << type;
        EXPECT_EQ(item(2 * i + 1)->y(), item(1)->y()) << type;
      }
      EXPECT_EQ(order(above), order("numbers"));
    };
    together();
    bus.dispatchEvent(TaskEvent::UNSHUFFLE_SLIDER);
    run(2.1);
    EXPECT_EQ(order("numbers"), values) << type;
    together();
    EXPECT_EQ(TaskModel::randomSlider, 0);
  }
}

TEST_F(SliderControllerTest, OffersOnlyWhatATaskAllows) {
  const Values allowed = {"9", "5"};
  bus.dispatchEvent(TaskEvent::DEACTIVATE_SLIDER_ITEMS, allowed);
  run(1);
  build("cardsnumbers", {"4", "5", "5"});
  // Three values, each as card and number, make six. The limit was sent before this tray was
  // built, so it is kept and takes hold within the next 0.6 seconds.
  EXPECT_EQ(active().size(), 6U);
  run(0.6);
  // 9 is not in the tray, and of the two equal 5s a single card stays active, without its number.
  EXPECT_EQ(active(), (Values{"5 cards"}));
  bus.dispatchEvent(TaskEvent::ACTIVATE_SLIDER_ITEMS);
  EXPECT_EQ(active().size(), 6U);
  bus.dispatchEvent(TaskEvent::DEACTIVATE_SLIDER_ITEMS, Values{"9"});
  EXPECT_TRUE(active().empty());

  // What a task asked for that has gone does not concern the next one.
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
  // Sent between two changes of view: the second one drops the limit, so both values of the next
  // tray stay active.
  bus.dispatchEvent(TaskEvent::DEACTIVATE_SLIDER_ITEMS, allowed);
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "task");
  build("numbers", {"4", "5"});
  run(1);
  EXPECT_EQ(active().size(), 2U);
}

}  // namespace
}  // namespace om
