/*
 * Checks how input given to the stage reaches its objects as hover, press, click, wheel, drag and
 * focus events. Listeners write what they hear into a shared list, and take() returns and empties
 * it, so each expectation covers only what came since the last one. Input is fed in by calls on
 * the stage or through helpers such as click(), drag() and press(), while run() lets time pass.
 * When objects change under a resting pointer, this is noticed at the end of a turn or with the
 * next input, which is why some checks need platform.turn(0) first.
 */
#include <gmock/gmock.h>

#include <functional>

#include "platform/input/PointerLock.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// The fixture is an Owner itself, so listeners added with a plain on() belong to it. A listener
// ends with its owner, as ListenersMayComeGoAndDieMeanwhile shows.
class PointerTest : public PlatformTest, public Owner {
 protected:
  // A box of 100 x 100, transparent: it takes the pointer all the same.
  static Ref<Sprite> box(const Ref<Sprite>& parent, const std::string& name, double x = 0, double y = 0) {
    auto sprite = parent->add(make<Sprite>());
    sprite->graphics().rect({0, 0, 100, 100}, fill(0, 0));
    sprite->setPosition(x, y);
    sprite->setName(name);
    return sprite;
  }

  // Writes down what an object is told, as "name:what".
  void note(Sprite& object, Pointer kind, const std::string& what) {
    // The name is that of the object listening, not of the one hit: a panel writes its own name
    // also for events that come up from a tile in it.
    on(object, kind, [this, what](const PointerEvent& event) { told.push_back(event.listener->name() + ":" + what); });
  }
  void noteHover(Sprite& object) {
    note(object, Pointer::Over, "over");
    note(object, Pointer::Out, "out");
    note(object, Pointer::RollOver, "in");
    note(object, Pointer::RollOut, "away");
  }
  std::vector<std::string> take() { return std::exchange(told, {}); }

  std::string targetAt(Point at) {
    std::string name;
    // Moves go up to the stage from whatever was hit, so one listener there is enough. It writes
    // to a local variable and therefore has to end before the function returns. The pointer stays
    // at the new place, which can cause hover events.
    const auto heard = on(stage, Pointer::Move, [&](const PointerEvent& event) { name = event.target->name(); });
    stage.pointerMoved(at);
    Connection(heard).end();
    return name;
  }

  std::vector<std::string> told;
  Ref<Sprite> root = stage.ref();
};

TEST_F(PointerTest, FindsWhatTakesIt) {
  stage.setName("stage");
  const auto panel = box(root, "panel");
  const auto tile = box(panel, "tile");
  const auto top = box(panel, "top");
  struct Case {
    std::string expected;
    std::function<void()> change;  // on top of all before it
  };
  // All three boxes cover (50, 50) at first, with "top" in front. Alpha 0 still takes the pointer,
  // being invisible does not, and a window cuts off what lies outside it. A panel that takes no
  // pointer still lets its children have it; one whose children take none answers for them, even
  // with no graphics of its own. At x = -60 the panel ends at 40 and misses the point.
  const std::vector<Case> cases = {
      {"top", [] {}},
      {"top", [&] { top->setAlpha(0); }},
      {"tile", [&] { top->setVisible(false); }},
      {"top", [&] { top->setVisible(true); }},
      {"tile",
       [&] {
         top->setWindow(Rect{0, 0, 20, 20});
       }},
      {"panel", [&] { tile->setButton(false); }},
      {"stage", [&] { panel->setTakesPointer(false); }},
      {"top", [&] { top->setWindow(std::nullopt); }},
      {"tile", [&] { top->setScale(0), tile->setButton(true); }},
      {"stage", [&] { panel->setChildrenTakePointer(false); }},
      {"panel", [&] { panel->setTakesPointer(true); }},
      {"panel", [&] { panel->graphics().clear(); }},  // as one whole, of what it holds
      {"stage", [&] { panel->setPosition(-60, 0); }},
      {"panel", [&] { panel->setRotation(45), panel->setPosition(50, 0); }},
  };
  for (std::size_t i = 0; i < cases.size(); ++i) {
    cases.at(i).change();
    EXPECT_EQ(targetAt({50, 50}), cases.at(i).expected) << "case " << i;
  }
  // Turned by 45 degrees about (50, 0), the square is only about 10 wide at y = 5, from 45 to 55,
  // though its bounding box includes this point.
  EXPECT_EQ(targetAt({5, 5}), "stage") << "beside the turned square";

  const auto ring = box(root, "ring", 200, 0);
  ring->graphics().clear().circle({50, 50}, 50, fill(0xFF0000));
  // (203, 3) is 3, 3 within the box, about 66 from the centre of a circle with radius 50.
  EXPECT_EQ(targetAt({250, 50}), "ring");
  EXPECT_EQ(targetAt({203, 3}), "stage") << "by its form, not its box";
  box(root, "parked", -50, 200);
  EXPECT_EQ(targetAt({-10, 250}), "stage") << "what lies outside the stage is not seen";
}

TEST_F(PointerTest, TellsOverAndOutAlsoBetweenChildren) {
  const auto panel = box(root, "panel");
  const auto tile = box(panel, "tile", 100, 0);
  noteHover(*panel);
  noteHover(*tile);
  stage.pointerMoved({50, 50});
  EXPECT_THAT(take(), ElementsAre("panel:in", "panel:over"));
  stage.pointerMoved({60, 50});
  EXPECT_THAT(take(), IsEmpty());
  // Over and out go up through the containers, so the panel hears "over" again for its tile. "In"
  // and "away" count the children as part of the panel: it gets neither, as the pointer never left
  // it as a whole.
  stage.pointerMoved({150, 50});
  EXPECT_THAT(take(), ElementsAre("panel:out", "tile:in", "tile:over", "panel:over"));
  stage.pointerLeft();
  EXPECT_THAT(take(), ElementsAre("tile:out", "panel:out", "tile:away", "panel:away"));
}

TEST_F(PointerTest, NoticesWhatHappensUnderTheRestingPointer) {
  const auto tile = box(root, "tile", 300, 0);
  noteHover(*tile);
  stage.pointerMoved({50, 50});
  // The pointer rests at (50, 50) while the tile slides beneath it; no move is ever reported.
  tween(*tile, 0.1).x(0);
  run(0.2);
  EXPECT_THAT(take(), ElementsAre("tile:in", "tile:over"));
  tile->setButton(false);
  platform.turn(0);
  EXPECT_THAT(take(), ElementsAre("tile:out", "tile:away"));
  tile->setButton(true);
  stage.wheelTurned(1);  // an event before the turn's end
  EXPECT_THAT(take(), ElementsAre("tile:in", "tile:over"));
  tile->leave();
  platform.turn(0);
  EXPECT_THAT(take(), IsEmpty()) << "off the stage it hears no more";
}

TEST_F(PointerTest, ReleasesWhereItIsAndClicksWhereItWasPressed) {
  for (const auto& tile : {box(root, "a"), box(root, "b", 200, 0)}) {
    note(*tile, Pointer::Press, "press");
    note(*tile, Pointer::Release, "release");
    note(*tile, Pointer::Click, "click");
    note(*tile, Pointer::DoubleClick, "double");
  }
  // Pressed on one object and released on another makes no click for either.
  drag({50, 50}, {250, 50});
  EXPECT_THAT(take(), ElementsAre("a:press", "b:release"));
  click({50, 50});
  EXPECT_THAT(take(), ElementsAre("a:press", "a:release", "a:click"));
  // A second click after 0.3 seconds still makes a double click, one after 0.6 no longer does. A
  // double click uses up both clicks, so the third can only be the first of a new pair.
  run(0.3);
  click({50, 50});
  EXPECT_THAT(take(), ElementsAre("a:press", "a:release", "a:click", "a:double"));
  click({50, 50});
  EXPECT_THAT(take(), ElementsAre("a:press", "a:release", "a:click")) << "the third begins anew";
  run(0.6);
  click({50, 50});
  EXPECT_THAT(take(), ElementsAre("a:press", "a:release", "a:click")) << "too late";
  click({250, 50});
  EXPECT_THAT(take(), ElementsAre("b:press", "b:release", "b:click")) << "another object";
}

TEST_F(PointerTest, GoesUpThroughTheContainersUntilStopped) {
  const auto panel = box(root, "panel");
  const auto tile = box(panel, "tile");
  stage.setName("stage");
  panel->setTakesPointer(false);
  for (auto* object : {static_cast<Sprite*>(&stage), panel.get(), tile.get()}) note(*object, Pointer::Press, "press");
  stage.pointerPressed({50, 50});
  EXPECT_THAT(take(), ElementsAre("tile:press", "panel:press", "stage:press"));
  // Stopping keeps the event from the stage, but the panel's earlier listener has still heard it.
  on(*panel, Pointer::Press, [](const PointerEvent& event) { event.stop(); });
  stage.pointerPressed({50, 50});
  EXPECT_THAT(take(), ElementsAre("tile:press", "panel:press"));
}

TEST_F(PointerTest, TurnsTheWheelOverAnObjectAndSwipesTheStage) {
  const auto tile = box(root, "tile");
  Point turned;
  Point swiped;
  on(*tile, Pointer::Wheel, [&](const PointerEvent& event) { turned = event.direction; });
  // The pointer is over the tile, yet a swipe goes to the stage alone, so this must write nothing.
  on(*tile, Pointer::Swipe, [&] { told.emplace_back("swipe"); });
  on(stage, Pointer::Swipe, [&](const PointerEvent& event) { swiped = event.direction; });
  stage.pointerMoved({50, 50});
  stage.wheelTurned(-2);
  stage.swiped({1, 0});
  EXPECT_EQ(turned, (Point{0, -2}));
  EXPECT_EQ(swiped, (Point{1, 0}));
  EXPECT_THAT(take(), IsEmpty());
}

TEST_F(PointerTest, TouchNeedsNoHover) {
  const auto tile = box(root, "tile");
  noteHover(*tile);
  note(*tile, Pointer::Press, "press");
  note(*tile, Pointer::Move, "move");
  // No move came before, so the press itself has to bring "in" and "over" first. Lifting the
  // finger and leaving together end the hover just once.
  stage.pointerPressed({50, 50}, true);
  EXPECT_THAT(take(), ElementsAre("tile:in", "tile:over", "tile:press"));
  stage.pointerReleased({50, 50}, true);
  stage.pointerLeft();
  EXPECT_THAT(take(), ElementsAre("tile:out", "tile:away"));
}

TEST_F(PointerTest, ListenersMayComeGoAndDieMeanwhile) {
  const auto tile = box(root, "tile");
  auto dying = std::make_unique<Owner>();
  Connection ended;
  // Listeners ended or orphaned during an event are no longer called, and one added meanwhile
  // waits for the next event. The others still hear it, although the tile has just left the stage.
  on(*tile, Pointer::Press, [&] {
    told.emplace_back("first");
    ended.end();
    dying.reset();
    on(*tile, Pointer::Press, [&] { told.emplace_back("new"); });
    root->removeAll();
  });
  ended = on(*tile, Pointer::Press, [&] { told.emplace_back("ended"); });
  dying->on(*tile, Pointer::Press, [&] { told.emplace_back("dead"); });
  on(*tile, Pointer::Press, [&] { told.emplace_back("last"); });
  stage.pointerPressed({50, 50});
  EXPECT_THAT(take(), ElementsAre("first", "last"));
}

TEST_F(PointerTest, GoesOnAfterAFailingListener) {
  const auto tile = box(root, "tile");
  std::string message;
  platform.onUncaught = [&](const UncaughtError& error) { message = error.message; };
  on(*tile, Pointer::Press, [] { throw std::runtime_error("broken"); });
  note(*tile, Pointer::Press, "press");
  stage.pointerPressed({50, 50});
  EXPECT_EQ(message, "broken");
  EXPECT_THAT(take(), ElementsAre("tile:press"));
}

TEST_F(PointerTest, DragsWithinBounds) {
  const auto panel = root->add(make<Sprite>());
  panel->setScale(2);
  const auto tile = box(panel, "tile", 10, 10);
  stage.pointerMoved({40, 40});
  // Where the tile was grabbed is kept, so it does not jump. The panel is scaled by 2: 20 pixels
  // on the stage move the tile by 10.
  tile->startDrag();
  EXPECT_EQ(tile->position(), (Point{10, 10}));
  stage.pointerMoved({60, 40});
  EXPECT_EQ(tile->position(), (Point{20, 10}));

  // With true, the middle of the tile goes to the pointer, and the bounds limit its position in
  // the panel. (60, 40) is (30, 20) there; less half of 100 that gives (-20, -30), held at (0, 0).
  // Later x = 200 gives 100 - 50 = 50, and 900 gives 400, held at 100.
  tile->startDrag(true, Rect{0, 0, 100, 0});  // along a line
  EXPECT_EQ(tile->position(), (Point{0, 0}));
  stage.pointerMoved({200, 200});
  EXPECT_EQ(tile->position(), (Point{50, 0}));
  stage.pointerMoved({900, 200});
  EXPECT_EQ(tile->position(), (Point{100, 0}));
  tile->stopDrag();
  stage.pointerMoved({200, 200});
  EXPECT_EQ(tile->position(), (Point{100, 0}));

  tile->startDrag();
  tile->leave();
  // The drag must not go on once the tile is back on the stage.
  stage.pointerMoved({300, 200});
  panel->add(tile);
  stage.pointerMoved({400, 200});
  EXPECT_EQ(tile->position(), (Point{100, 0})) << "a drag ends with leaving the stage";
}

TEST_F(PointerTest, ShowsAHandOrAPictureOfItsOwn) {
  const auto tile = box(root, "tile");
  const auto label = box(tile, "label");
  tile->setHandCursor(true);
  stage.pointerMoved({50, 50});
  EXPECT_TRUE(stage.wantsHandCursor()) << "also over what is in it";
  tile->setButton(false);
  platform.turn(0);
  EXPECT_FALSE(stage.wantsHandCursor());
  tile->setButton(true);

  const auto brush = box(make<Sprite>(), "brush");
  stage.setPointerPicture(*tile, brush);
  EXPECT_TRUE(stage.pointerHidden());
  // Added after the picture, this would cover it unless the picture is brought to the front again.
  // (150, 50) is outside the tile, so the picture is shown there too, not only over its owner.
  box(root, "later");
  stage.pointerMoved({150, 50});
  EXPECT_EQ(brush->position(), (Point{150, 50}));
  EXPECT_EQ(stage.children().back(), brush) << "above what came later";
  EXPECT_EQ(targetAt({50, 50}), "later") << "never in the way";
  stage.setPointerPicture(*root, nullptr);
  EXPECT_TRUE(stage.pointerHidden()) << "it is not the root's";
  stage.setPointerPicture(*tile, nullptr);
  EXPECT_EQ(brush->parent(), nullptr);
  EXPECT_FALSE(stage.pointerHidden());

  stage.setPointerPicture(*tile, brush);
  tile->leave();
  platform.turn(0);
  EXPECT_EQ(brush->parent(), nullptr) << "it goes with its owner";
  EXPECT_FALSE(stage.pointerHidden());
}

TEST_F(PointerTest, LockHoldsWhileThereIsAReason) {
  const auto screen = box(root, "screen");
  box(screen, "button");
  PointerLock lock(screen);
  // Each reason is held by its name: taking back one leaves the lock in place as long as another
  // is set.
  lock.set("loading", true);
  lock.set("error", true);
  lock.set("loading", false);
  EXPECT_EQ(targetAt({50, 50}), "screen") << "clicks don't fall through to what lies beneath";
  lock.set("error", false);
  EXPECT_EQ(targetAt({50, 50}), "button");
}

class FocusTest : public PointerTest {
 protected:
  Ref<Text> field(const std::string& name, double y) {
    auto text = root->add(make<Text>());
    text->setInput(true);
    text->setFieldWidth(200);
    text->setFieldHeight(30);
    text->setY(y);
    on(*text, TextNotice::FocusIn, [this, name] { told.push_back(name + ":in"); });
    on(*text, TextNotice::FocusOut, [this, name] { told.push_back(name + ":out"); });
    return text;
  }
  Ref<Text> user = field("user", 0);
  Ref<Text> password = field("password", 100);
};

TEST_F(FocusTest, FollowsPressesAndTab) {
  click({20, 10});
  stage.textTyped("ann");
  EXPECT_EQ(user->text(), "ann");
  press(Key::Tab);
  stage.textTyped("x");
  EXPECT_EQ(password->text(), "x");
  EXPECT_THAT(take(), ElementsAre("user:in", "user:out", "password:in"));
  press(Key::Tab, true);
  EXPECT_EQ(stage.focus(), user);
  click({20, 500});
  EXPECT_EQ(stage.focus(), nullptr);
  stage.textTyped("lost");
  EXPECT_EQ(user->text(), "ann");
  // With no focus, the first Tab goes to the first field. The second passes over the hidden one
  // and comes round to the same field.
  password->setVisible(false);
  press(Key::Tab);
  press(Key::Tab);
  EXPECT_EQ(stage.focus(), user) << "hidden fields are passed over";
  stage.setFocus(nullptr);
  const auto panel = root->add(make<Sprite>());
  // Both fields lie within 200 x 130, wholly behind this panel, so Tab finds none to go to.
  panel->graphics().rect({0, 0, 300, 300}, fill(0));
  press(Key::Tab);
  EXPECT_EQ(stage.focus(), nullptr) << "so are those behind a panel";
  panel->leave();
  stage.setFocus(user);
  take();
  // Unlike hover events, the loss of focus is still told to a field that has left the stage.
  user->leave();
  platform.turn(0);
  EXPECT_EQ(stage.focus(), nullptr);
  EXPECT_THAT(take(), ElementsAre("user:out"));
}

TEST_F(FocusTest, KeysAreHeardStageWideBeforeTheField) {
  stage.setFocus(user);
  stage.textTyped("12");
  std::string seen;
  // On the way down the text is still "12", as the field deletes only after this listener; by the
  // time the key comes up it is "1".
  onKey([&](const KeyEvent& event) { seen += (event.down ? "down " : "up ") + user->text() + ";"; });
  press(Key::Backspace);
  EXPECT_EQ(seen, "down 12;up 1;");
  onKey([&](const KeyEvent& event) {
    // This takes the focus away in the middle of a key press, before the field would get its turn.
    if (event.is(Key::Enter) && event.down) stage.setFocus(nullptr);
  });
  press(Key::Enter);
  EXPECT_EQ(stage.focus(), nullptr);
}

TEST_F(PointerTest, TheFaceOfAButtonGoesDownWhileItIsHeld) {
  const auto button = stage.add(make<Sprite>());
  button->graphics().rect({0, 0, 100, 60}, fill(0));
  button->setButton(true);
  const auto face = button->add(make<Sprite>());
  face->setName("face");
  stage.pointerPressed({50, 30});
  EXPECT_EQ(face->y(), 4);
  // Letting go far outside the button must still bring the face back up.
  stage.pointerMoved({500, 500});
  stage.pointerReleased({500, 500});
  EXPECT_EQ(face->y(), 0);
}

}  // namespace
}  // namespace om
