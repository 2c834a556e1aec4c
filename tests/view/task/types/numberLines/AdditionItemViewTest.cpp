/*
 * Checks the jump drawn on a number line: an arc with an arrowhead and a label, stretched from a
 * start x to the x of a separate sprite. The fixture builds the jump and that end sprite in the
 * same row, then ties the curve to the sprite. Tests move the end, change the value or fill in the
 * label, and read back positions, visibility and text.
 */
#include "view/task/types/numberLines/AdditionItemView.hpp"

#include "tests/controller/task/ItemsTest.hpp"

namespace om {
namespace {

class AdditionItemViewTest : public ItemsTest {
 public:
  Ref<AdditionItemView> addJump(const std::string& value, double from, double to, const JumpOptions& options = {}) {
    auto jump = row->add(make<AdditionItemView>(from, value, options));
    // Replaced on every call, so `end` belongs to the latest jump only.
    end = row->add(make<Sprite>());
    end->setX(to);
    jump->animateCurve(end);
    return jump;
  }
  // Relies on child order in the curve: arc first, arrowhead last.
  static const Sprite& arrowOf(const AdditionItemView& jump) { return *jump.curve()->children().back(); }

 protected:
  Ref<Sprite> end;
};

TEST_F(AdditionItemViewTest, TheArcFollowsItsEndAndPointsItsWay) {
  row->setY(400);
  const auto jump = addJump("5", 300, 500);
  const auto arc = jump->curve()->children().front();
  EXPECT_NEAR(arc->boundsIn(*row).bottom(), 6, 3);
  // Midpoint of the jump: (300 + 500) / 2 = 400.
  EXPECT_NEAR(arc->boundsIn(*row).centre().x, 400, 1);
  EXPECT_TRUE(arrowOf(*jump).visible());
  EXPECT_GT(arrowOf(*jump).scaleX(), 0);

  // The end now lies left of the start, so the middle becomes (300 + 100) / 2 = 200 and the
  // arrowhead must mirror, giving a negative scaleX.
  end->setX(100);
  // Lets frames pass so the curve can catch up with the moved end.
  run(0.1);
  EXPECT_NEAR(arc->boundsIn(*row).centre().x, 200, 1);
  EXPECT_NEAR(arrowOf(*jump).boundsIn(*row).centre().x, 200, 1);
  EXPECT_NEAR(jump->item()->card()->boundsIn(*row).centre().x, 200, 1);
  EXPECT_LT(arrowOf(*jump).scaleX(), 0);

  // Leaves a span of 40, from 140 back to 100.
  jump->setStartX(140);  // too narrow for the arrowhead
  EXPECT_FALSE(arrowOf(*jump).visible());
}

TEST_F(AdditionItemViewTest, ItsLengthSaysWhatIsShown) {
  struct Case {
    std::string value;
    bool curve, label;
  };
  const auto jump = addJump("4", 300, 500);
  // Zero keeps its label but has no arc, while "none" hides both.
  for (const auto& [value, curve, label] :
       std::vector<Case>{{"0", false, true}, {"none", false, false}, {"3/4", true, true}, {"12", true, true}}) {
    jump->setValue(value);
    EXPECT_EQ(jump->curve()->visible(), curve) << value;
    EXPECT_EQ(jump->item()->visible(), label) << value;
  }
  jump->showFill(false);
  // "5" would normally show a label, so only showFill(false) can keep it hidden.
  jump->setValue("5");
  EXPECT_FALSE(jump->item()->visible());
}

TEST_F(AdditionItemViewTest, ItsLabelCanBeABlankForANumberOrForThePartsOfAFraction) {
  for (const char* value : {"12", "3/4", "1 3/4"}) {
    const auto label = addJump(value, 300, 500, {.isFill = true})->item();
    EXPECT_FALSE(label->completeFill());
    for (const auto& [part, missing] : label->missing(0)) drop(*part, missing);
    EXPECT_EQ(label->written(), value);
    EXPECT_TRUE(label->isCorrect());
  }
}

}  // namespace
}  // namespace om
