/*
 * Checks the tree of sprites: who is told of coming to and leaving the stage, how long objects
 * live, how they are found and measured, and when the stage is drawn again. Witness sprites write
 * their calls into a shared list, which take() empties, so each check sees only what happened
 * since the last one. Callbacks may change the tree while it is still telling its members, and
 * several tests do just that.
 */
#include "platform/display/Sprite.hpp"

#include <gmock/gmock.h>

#include <array>
#include <functional>
#include <map>
#include <random>

#include "platform/drawing/Canvas.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class SpriteTest : public PlatformTest {
 protected:
  // Writes down "+name" and "-name" and may do something at each.
  class Witness : public Sprite {
   public:
    // Keeps the address of the list, which therefore has to outlive the witness.
    Witness(std::string name, std::vector<std::string>& told) : _told(&told) { setName(std::move(name)); }
    std::function<void()> whenAdded;
    std::function<void()> whenRemoved;

   protected:
    void onAddedToStage() override { tell("+", whenAdded); }
    void onRemovedFromStage() override { tell("-", whenRemoved); }

   private:
    void tell(const std::string& sign, const std::function<void()>& then) {
      // Written before the callback runs, so what the callback causes comes later in the list.
      _told->push_back(sign + name());
      if (then) then();
    }
    std::vector<std::string>* _told;
  };

  Ref<Witness> witness(const std::string& name) { return make<Witness>(name, told); }
  std::vector<std::string> take() { return std::exchange(told, {}); }
  static Ref<Sprite> box(double width, double height) {
    auto sprite = make<Sprite>();
    sprite->graphics().rect({0, 0, width, height}, fill(0));
    return sprite;
  }

  std::vector<std::string> told;
};

TEST_F(SpriteTest, TellsWholeTreesOfTheStageOutermostFirst) {
  const auto a = witness("a");
  const auto b = a->add(witness("b"));
  b->add(witness("c"));
  a->add(witness("d"));
  const auto shelf = make<Sprite>();
  shelf->add(a);
  // The shelf isn't on the stage yet, so nobody is told.
  EXPECT_THAT(take(), IsEmpty());

  stage.add(shelf);
  EXPECT_THAT(take(), ElementsAre("+a", "+b", "+c", "+d"));
  const auto other = stage.add(make<Sprite>());
  // A move to another parent counts as leaving and coming again, for b and for the child it brings
  // along.
  other->add(b);
  EXPECT_THAT(take(), ElementsAre("-b", "-c", "+b", "+c"));
  EXPECT_EQ(b->parent(), other.get());
  EXPECT_EQ(a->children().size(), 1U);
  b->toFront();
  // The place 7 is beyond the end, as b is the only child, and it is accepted.
  other->addAt(b, 7);
  EXPECT_THAT(take(), IsEmpty()) << "another place in the same parent is no coming or going";
  stage.removeAll();
  // The stage lets go of its last child first, so b's tree comes before a's; within a tree the
  // outermost is still told first.
  EXPECT_THAT(take(), ElementsAre("-b", "-c", "-a", "-d"));
  EXPECT_EQ(a->stage(), nullptr);
}

TEST_F(SpriteTest, ChildrenComeAndGoInsideTheCallbacks) {
  const auto a = witness("a");
  const auto b = a->add(witness("b"));
  const auto c = a->add(witness("c"));
  const auto late = witness("late");
  a->whenAdded = [&] {
    // b goes before its turn to be told, so it gets neither "+b" nor "-b".
    b->leave();
    // a is already on the stage, so late is told at once, ahead of c.
    a->add(late);
    c->add(witness("deep"));  // c itself is told first
  };
  stage.add(a);
  EXPECT_THAT(take(), ElementsAre("+a", "+late", "+c", "+deep"));

  // Adding late to the stage takes it out of a, so "-late" comes first. Its own callback then
  // fetches c, which is told to go with "deep" before all three come back under late.
  a->whenRemoved = [&] { stage.add(late); };
  late->whenRemoved = [&] { late->add(c); };
  a->leave();
  EXPECT_THAT(take(), ElementsAre("-a", "-late", "-c", "-deep", "+late", "+c", "+deep"));

  late->whenAdded = [&] { late->leave(); };
  late->whenRemoved = nullptr;
  a->whenRemoved = nullptr;
  a->whenAdded = nullptr;
  a->add(late);
  // Throws away the "-late" from moving it into a, which is off the stage.
  take();
  stage.add(a);
  // late leaves in its own callback: both calls come, in that order, and it ends without a parent.
  EXPECT_THAT(take(), ElementsAre("+a", "+late", "-late"));
  EXPECT_EQ(late->parent(), nullptr);
}

// Whatever callbacks do to the tree: each object is told of coming and going in turn, and knows in the end where it is.
TEST_F(SpriteTest, StaysRightWhateverCallbacksDo) {
  // The fixed seed makes every run take the same steps, so a failing round can be repeated.
  std::mt19937 random(7);  // NOLINT(bugprone-random-generator-seed,cert-msc51-cpp)
  std::array<Ref<Witness>, 8> all;
  int budget = 0;
  const auto any = [&]() -> Witness& { return *all.at(random() % all.size()); };
  const auto disturb = [&] {
    // Each change can call back into this function. The budget of 4 a round ends what could
    // otherwise go on for ever.
    if (--budget < 0) return;
    switch (random() % 4) {
      case 0:
        any().leave();
        break;
      case 1:
        any().removeAll();
        break;
      case 2:
        stage.add(any().ref());
        break;
      default: {
        Witness& container = any();
        const auto child = any().ref();
        // Skips moves that would put a container into something it already holds.
        if (!container.isInside(*child)) container.addAt(child, random() % 3);
      }
    }
  };
  for (std::size_t i = 0; i < all.size(); ++i) {
    all.at(i) = witness(std::to_string(i));
    all.at(i)->whenAdded = disturb;
    all.at(i)->whenRemoved = disturb;
  }
  std::map<std::string, char> last;
  for (int round = 0; round < 3000; ++round) {
    budget = 4;
    disturb();
    for (const auto& line : take()) {
      // A name seen for the first time has 0 before it, so its first line must be "+". After that
      // the signs must alternate.
      const char before = std::exchange(last[line.substr(1)], line[0]);
      ASSERT_EQ(line[0], before == '+' ? '-' : '+') << "round " << round;
    }
    for (const auto& object : all) {
      // The last line an object got must agree with where it really is.
      ASSERT_EQ(last[object->name()] == '+', object->stage() != nullptr) << "round " << round;
      const Sprite* const parent = object->parent();
      // The parent must also list the object: an index below the number of children means it was
      // found.
      ASSERT_TRUE(!parent || parent->indexOf(*object) < parent->children().size()) << "round " << round;
    }
    // Ends the turn without letting time pass.
    platform.turn(0);
  }
}

TEST_F(SpriteTest, RefusesToHoldItself) {
  const auto a = stage.add(witness("a"));
  const auto b = a->add(witness("b"));
  // a already holds b, so this would close a loop. It is refused, as are a sprite inside itself
  // and an empty reference, and the tree stays as it was.
  b->add(a);
  a->add(a);
  b->add(Ref<Sprite>());
  EXPECT_EQ(a->parent(), &stage);
  EXPECT_THAT(b->children(), IsEmpty());
}

TEST_F(SpriteTest, LivesToTheEndOfTheTurnWhenItRemovesItself) {
  std::weak_ptr<Sprite> life;
  int calls = 0;
  {
    const auto tile = stage.add(make<Sprite>());
    life = tile;
    // A plain pointer is captured because a Ref would keep the tile alive by itself and hide what
    // is tested. The local Ref ends with this block, leaving the stage to hold the tile.
    tile->after(0.1, [&calls, self = tile.get()] {
      self->leave();
      // Uses the tile after it has left its last holder; it must still be there until the turn is
      // over.
      calls += self->children().empty() ? 1 : 0;
    });
  }
  platform.turn(0.05);
  EXPECT_FALSE(life.expired());
  // Together 0.15 has passed, so the timer of 0.1 is due.
  platform.turn(0.1);
  EXPECT_EQ(calls, 1);
  EXPECT_TRUE(life.expired());
}

TEST_F(SpriteTest, FindsTheNearestOfAName) {
  const auto deep = stage.add(make<Sprite>())->add(make<Sprite>());
  deep->setName("label");
  EXPECT_EQ(stage.find("label"), deep);
  const auto near = stage.add(make<Sprite>());
  near->setName("label");
  // It was added later but lies less deep, and so it wins over the first.
  EXPECT_EQ(stage.find("label"), near);
  EXPECT_EQ(stage.find("none"), nullptr);
  // Sprites without a given name get different ones, so they aren't mistaken for each other.
  EXPECT_NE(make<Sprite>()->name(), make<Sprite>()->name());
}

TEST_F(SpriteTest, MeasuresAllThatItHolds) {
  const auto row = stage.add(make<Sprite>());
  EXPECT_EQ(row->width(), 0);
  const auto first = row->add(box(10, 20));
  const auto second = row->add(box(10, 20));
  second->setPosition(30, 0);
  second->setVisible(false);
  second->setFilter(glow(0xFFFFFF, 1, 30));
  // The second box, from 30 to 40, counts although it is hidden, and its glow adds nothing.
  EXPECT_EQ(row->ownBounds(), (Rect{0, 0, 40, 20}));
  second->setScaleX(-1);
  // Mirrored about its position 30, the second box covers 20 to 30.
  EXPECT_EQ(row->ownBounds(), (Rect{0, 0, 30, 20}));
  second->setRotation(90);
  EXPECT_EQ(second->bounds(), (Rect{10, -10, 20, 10}));
  second->leave();
  EXPECT_EQ(row->width(), 10);

  // A change deep inside is seen by all containers, also through a drawing that is kept.
  auto& drawing = first->graphics();
  row->setScale(2);
  EXPECT_EQ(row->width(), 20);
  // Drawn through a reference taken before the row was measured; a width remembered from then
  // would be out of date. 50 at scale 2 is 100.
  drawing.rect({0, 0, 50, 20}, fill(0));
  EXPECT_EQ(row->width(), 100);
  EXPECT_EQ(stage.ownBounds(), (Rect{0, 0, 100, 40}));
}

TEST_F(SpriteTest, IsScaledByItsSize) {
  struct Case {
    double scaleX, rotation, expectedX, expectedY;
  };
  for (const auto& [scaleX, rotation, expectedX, expectedY] :
       {Case{1, 0, 6, 1}, Case{0, 0, 6, 1}, Case{-1, 0, -6, 1}, Case{1, 90, 1, 3}}) {
    const auto sprite = box(10, 20);
    sprite->setScaleX(scaleX);
    sprite->setRotation(rotation);
    sprite->setWidth(60);
    EXPECT_EQ(sprite->scaleX(), expectedX) << rotation;
    EXPECT_EQ(sprite->scaleY(), expectedY) << rotation;
    EXPECT_EQ(sprite->width(), 60);
  }
  const auto empty = make<Sprite>();
  empty->setWidth(60);
  // Without a size there is nothing to divide by, so the scale stays at 1.
  EXPECT_EQ(empty->scaleX(), 1);
}

TEST_F(SpriteTest, MeasuresInOtherSpaces) {
  const auto left = stage.add(make<Sprite>());
  left->setPosition(100, 0);
  left->setScale(2);
  const auto tile = left->add(box(10, 10));
  tile->setX(5);
  const auto right = stage.add(make<Sprite>());
  right->setPosition(50, 50);
  // 100 + 2 * 5 = 110, and 10 units at scale 2 are 20 wide. Taking off right's position of 50, 50
  // gives 60, -50.
  EXPECT_EQ(tile->boundsOnStage(), (Rect{110, 0, 20, 20}));
  EXPECT_EQ(tile->boundsIn(*left), (Rect{5, 0, 10, 10}));
  EXPECT_EQ(tile->boundsIn(*right), (Rect{60, -50, 20, 20}));
  EXPECT_EQ(tile->fromStage({120, 10}), (Point{5, 5}));

  const auto other = right->add(box(10, 10));
  // Its left edge is at 50 + 80 = 130, exactly where the tile ends. One unit to the left, they
  // overlap.
  other->setPosition(80, -50);
  EXPECT_FALSE(tile->touches(*other)) << "edges that only meet";
  other->setX(79);
  EXPECT_TRUE(tile->touches(*other));
}

TEST_F(SpriteTest, IsDrawnAgainOnlyAfterAChange) {
  const auto tile = stage.add(make<Sprite>())->add(make<Sprite>())->add(box(10, 10));
  Image window(102, 77);
  // Leaving comes last, because the other changes need the tile on the stage to show.
  const std::vector<std::pair<const char*, std::function<void()>>> changes = {
      {"place", [&] { tile->setX(3); }},
      {"alpha", [&] { tile->setAlpha(0.5); }},
      {"drawing",
       [&] {
         tile->graphics().rect({5, 5, 10, 10}, fill(0xFF0000));
       }},
      {"tint", [&] { tile->setTint(0xFF0000); }},
      {"glow", [&] { tile->setFilter(glow(0xFFFFFF)); }},
      {"leaving", [&] { tile->leave(); }},
  };
  // Draws the new tree once, so that the loop begins with nothing waiting.
  stage.draw(window);
  for (const auto& [name, change] : changes) {
    // The draw at the end of the previous round has used up that change, so this one must find
    // nothing to do.
    EXPECT_TRUE(stage.draw(window).empty()) << "before " << name;
    change();
    EXPECT_FALSE(stage.draw(window).empty()) << name;
  }
}

}  // namespace
}  // namespace om
