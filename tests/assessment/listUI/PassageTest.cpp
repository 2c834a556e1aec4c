/*
 * Checks the size of the reading pane, the ground drawn behind its text, and that the text moves
 * by its bar but not by the wheel. The figures are in stage pixels and depend on the font and on
 * the sentence that show() repeats.
 */
#include "assessment/listUI/passage.hpp"

#include "tests/support/TestPlatform.hpp"

namespace om::assessment {
namespace {

class PassageTest : public PlatformTest {
 protected:
  Ref<passage> show(std::size_t sentences, const PassageStyle& style = {}) {
    std::string text;
    for (std::size_t i = 0; i < sentences; ++i) text += "<p>The little boat lay in the tall grass.</p>";
    return stage.add(make<passage>(text, style));
  }
  // Relies on the pane adding its ground before its other children.
  static Rect ground(const passage& pane) { return pane.children().front()->bounds(); }
};

TEST_F(PassageTest, IsAsLargeAsTheAreaAllows) {
  const auto pane = show(2);
  EXPECT_EQ(pane->width(), 613);
  EXPECT_EQ(pane->height(), 592);
  EXPECT_EQ(pane->getScrollPaneTextField()->width(), 593);
  EXPECT_EQ(ground(*pane), (Rect{-10, -5, 613, 602}));
  EXPECT_EQ(show(2, {.widthShare = 0.5})->width(), 491);
}

TEST_F(PassageTest, ItsGroundMayEndWithAShortText) {
  const auto brief = show(2, {.fullHeight = false});
  EXPECT_EQ(ground(*brief).height, brief->getScrollPaneTextField()->height() + 20);
  // Sixty sentences are more than fit, so the ground stops at the full 602 instead of growing with
  // the text.
  EXPECT_EQ(ground(*show(60, {.fullHeight = false})).height, 602);
}

TEST_F(PassageTest, OnlyItsBarScrolls) {
  const auto pane = show(60);
  stage.pointerMoved({300, 300});
  stage.wheelTurned(-3);
  EXPECT_EQ(pane->scrolled(), 0);
  for (const bool touch : {false, true}) {
    pane->scrollTo(0);
    // The pane is 613 wide and its text 593. The mouse presses on the bar at 605, the finger 12
    // beyond the pane's edge, and both must catch it.
    const double x = touch ? 625 : 605;  // a finger is broad
    stage.pointerPressed({x, 10}, touch);
    stage.pointerMoved({x, 700}, touch);
    stage.pointerReleased({x, 700}, touch);
    const Rect text = pane->getScrollPaneTextField()->boundsOnStage();
    EXPECT_NEAR(text.bottom(), pane->height(), 1);
  }
}

}  // namespace
}  // namespace om::assessment
