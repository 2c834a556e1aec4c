/*
 * Shows fraction and decimal bars on a test stage, works them with clicks or through their
 * methods, and compares three things: the numbers the bar holds, the changes it tells through
 * HIT_TEST, and the parts that can be seen in its pixels. The fixture listens to the event and
 * collects the changes in told, which tests clear or read in order. Changes by clicks must be
 * told, while those made through the setters must not. Movements take time, so tests call run()
 * before they look at the result.
 */
#include "controller/task/types/fractions/PartsBar.hpp"

#include <gmock/gmock.h>

#include <random>

#include "controller/AudioController.hpp"
#include "controller/task/types/fractions/DecimalsBarController.hpp"
#include "controller/task/types/fractions/FractionsBarController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/drawing/Canvas.hpp"
#include "tests/controller/task/types/fractions/PrintParts.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using fractions::Parts;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Numbers = std::vector<int>;

constexpr double SIDE = 200;
// The fill position is an arbitrary mark that hear() expects back with each change.
constexpr PartsBarOptions MADE_BY_PUPIL{.width = SIDE,
                                        .height = SIDE,
                                        .isFill = true,
                                        .numeratorActive = true,
                                        .denominatorActive = true,
                                        .showPlusMinus = true,
                                        .maxSegments = 10,
                                        .fillPos = 3};

class PartsBarTest : public PlatformTest, public Owner {
 public:
  PartsBarTest() { GlobalDispatcher::getInstance().addEventListener(TaskEvent::HIT_TEST, *this, &PartsBarTest::hear); }

  void hear(const HitTest& change) {
    EXPECT_EQ(change.fillPos, 3);
    // Both numbers are optional in the event and are read unchecked, so each change must carry
    // both.
    told.push_back({*change.numerator, *change.denominator});
  }

  template <class Bar, class Options>
  Ref<Bar> show(const Options& options) {
    auto bar = stage.add(make<Bar>(options));
    bar->setPosition(100, 250);
    return bar;
  }

  // Only direct children count, in the order in which the widget holds them.
  static std::vector<Ref<fractions::BarView>> barsIn(const PartsBar& widget) {
    std::vector<Ref<fractions::BarView>> bars;
    for (const auto& child : widget.children()) {
      if (auto bar = std::dynamic_pointer_cast<fractions::BarView>(child)) bars.push_back(std::move(bar));
    }
    return bars;
  }

  void press(const Sprite& widget, const std::string& button) {
    click(widget.find(button)->boundsOnStage().centre());
    // The pointer is moved away because a bar under it can get a further child, a cross, which
    // would be in the picture that seen() takes.
    stage.pointerMoved({1, 1});
  }
  // At the right end of a bar it paints, while there is something to paint; at the left it erases.
  void touch(const fractions::BarView& bar, bool leftEnd) {
    click(bar.toStage({leftEnd ? 4 : bar.barWidth() - 4, bar.barHeight() / 2}));
    stage.pointerMoved({1, 1});
  }

  // What can be seen of a bar: how many parts, and how many of them in colour.
  static Parts seen(fractions::BarView& bar) {
    const int width = static_cast<int>(bar.barWidth());
    // One row of pixels at half height is enough, as the parts lie side by side.
    const auto pixels = Stage::capture(bar, {0, bar.barHeight() / 2, bar.barWidth(), 1})->pixels();
    constexpr int RIM = 4;  // what is narrower is no part
    Parts parts{0, 0};
    std::vector<int> edges;
    for (int x = 0, same = 0; x < width; ++x) {
      const std::uint32_t pixel = pixels[static_cast<std::size_t>(x)];
      const bool painted = pixel == 0xFF61A6E2;
      // Counts how many pixels before this one have the same colour without a break. It equals RIM
      // just once in a run, at its fifth pixel, so each wide run is one part and its edge lies RIM
      // pixels back. Two painted parts are told apart only by the line between them.
      same = x > 0 && pixel == pixels[static_cast<std::size_t>(x - 1)] ? same + 1 : 0;
      if (same != RIM || !(painted || pixel == 0xFFFFFFFF)) continue;
      ++parts.denominator;
      if (painted) ++parts.numerator;
      edges.push_back(x - RIM);
    }
    for (int part = 0; part < parts.denominator; ++part) {
      // The parts must also be equally wide: in a bar of 200 with 4 parts they begin near 0, 50,
      // 100 and 150.
      EXPECT_NEAR(edges[static_cast<std::size_t>(part)], bar.barWidth() * part / parts.denominator, 4);
    }
    return parts;
  }

  static Parts seenIn(const PartsBar& widget) {
    Parts all{0, 0};
    for (const auto& bar : barsIn(widget)) {
      const Parts one = seen(*bar);
      // Painted parts add up over the bars, while the cut is the same in each: 3, 3 and 1 of 3
      // parts make 7/3.
      all = {all.numerator + one.numerator, one.denominator};
    }
    return all;
  }

  // Any of the things that can be done, in any order.
  void playWith(const PartsBar& widget, unsigned seed) {
    std::mt19937 random(seed);
    for (int step = 0; step < 100; ++step) {
      const auto bars = barsIn(widget);
      const auto further = widget.find("furtherBar");
      const Parts before{widget.numerator(), widget.denominator()};
      // Of ten draws, 0 joins parts, 1 and 2 cut, and 3 and 4 ask for a further bar. Without one
      // to ask for, 3 and 4 erase as 5 does; 6 to 9 paint.
      const auto what = random() % 10;
      told.clear();
      if (what < 3) {
        press(widget, what == 0 ? "MinusButton" : "PlusButton");
      } else if (what < 5 && further) {
        press(*further, "PlusButton");
        EXPECT_THAT(told, IsEmpty()) << "an empty bar changes no number";
      } else {
        touch(*bars[random() % bars.size()], what < 6);
      }
      const Parts now{widget.numerator(), widget.denominator()};
      ASSERT_EQ(seenIn(widget), now) << "seed " << seed << ", step " << step;
      // A step that changes the numbers is told exactly once, with the new pair, and one that
      // changes nothing is not told at all.
      ASSERT_EQ(told, now == before ? std::vector<Parts>{} : std::vector{now});
      ASSERT_TRUE(now.numerator >= 0 && now.denominator >= 1 && now.denominator <= 10);
    }
  }

  AudioController audio;
  std::vector<Parts> told;
};

TEST_F(PartsBarTest, ShowsAndTellsExactlyWhatWasDone) {
  for (const unsigned seed : {1U, 2U, 3U}) {
    const auto fraction = show<FractionsBarController>(FractionsBarOptions{.bar = MADE_BY_PUPIL});
    playWith(*fraction, seed);
    // Each widget leaves before the next is shown at the same place, so that clicks and events
    // belong to one of them.
    fraction->leave();
    const auto oneWhole =
        show<FractionsBarController>(FractionsBarOptions{.bar = MADE_BY_PUPIL, .allowMultipleBars = false});
    playWith(*oneWhole, seed);
    EXPECT_LE(oneWhole->numerator(), oneWhole->denominator());
    oneWhole->leave();
    const auto decimal = show<DecimalsBarController>(MADE_BY_PUPIL);
    playWith(*decimal, seed);
    decimal->leave();
  }
}

TEST_F(PartsBarTest, IsCutWithinItsLimits) {
  const auto bar = show<FractionsBarController>(FractionsBarOptions{.bar = MADE_BY_PUPIL});
  press(*bar, "MinusButton");
  EXPECT_THAT(told, IsEmpty()) << "a whole has nothing to join";
  for (int cut = 0; cut < 12; ++cut) press(*bar, "PlusButton");
  // From 1 part to 10 there are nine cuts; the other three of the twelve presses change nothing
  // and are not told.
  EXPECT_EQ(told.size(), 9U);
  EXPECT_EQ(told.back(), (Parts{0, 10}));
  bar->setDenominator(4);
  EXPECT_EQ(told.size(), 9U) << "only the pupil's changes are told";
  press(*bar, "PlusButton");
  EXPECT_EQ(told.back(), (Parts{0, 5}));
}

TEST_F(PartsBarTest, GrowsPastAWholeWhileTheAnswerMayNeedIt) {
  const auto bar = show<FractionsBarController>(FractionsBarOptions{.bar = MADE_BY_PUPIL});
  bar->setMax(7);
  bar->setDenominator(4);
  // With 4 parts and a maximum of 7, a further bar is offered when the first or second bar is just
  // full, at 4 and 8, but not at 11 or 12.
  for (const int full : {4, 8, 12}) {
    bar->setNumerator(full - 1);
    EXPECT_EQ(bar->find("furtherBar"), nullptr);
    bar->setNumerator(full);
    EXPECT_EQ(bar->find("furtherBar") != nullptr, full < 12);
  }
  bar->setNumerator(4);
  press(*bar, "PlusButton");
  // A full bar stays full when it is cut: 4/4 becomes 5/5.
  EXPECT_EQ(told.back(), (Parts{5, 5}));
  EXPECT_EQ(barsIn(*bar).size(), 2U) << "cut anew, it shows the next bar at once";

  // One that is only cut, or that fills the screen, stays alone: its buttons would leave the screen.
  PartsBarOptions onlyCut = MADE_BY_PUPIL;
  onlyCut.numerator = 1;
  onlyCut.numeratorActive = false;
  PartsBarOptions wide = MADE_BY_PUPIL;
  wide.width = 864;
  for (const auto& options : {onlyCut, wide}) {
    const auto alone = show<FractionsBarController>(FractionsBarOptions{.bar = options});
    alone->setNumerator(1);
    press(*alone, "PlusButton");
    EXPECT_EQ(told.back(), (Parts{2, 2}));
    EXPECT_EQ(barsIn(*alone).size(), 1U);
    alone->leave();
  }
}

TEST_F(PartsBarTest, ShowsUnderThePointerWhatAPressWillDo) {
  const auto bar = show<FractionsBarController>(FractionsBarOptions{.bar = MADE_BY_PUPIL});
  bar->setDenominator(4);
  // Five of 4 parts fill the first bar and paint one part of the second.
  bar->setNumerator(5);
  const auto bars = barsIn(*bar);
  const auto pointAt = [&](const fractions::BarView& where, double x) { stage.pointerMoved(where.toStage({x, 100})); };
  // The picture that stands in for the pointer is the last child of the stage, and counts only
  // while the pointer is hidden.
  const auto picture = [&] { return stage.pointerHidden() ? stage.children().back()->name() : ""; };
  pointAt(*bars[1], 190);
  EXPECT_EQ(picture(), "PaintIcon");
  pointAt(*bars[1], 10);
  EXPECT_EQ(picture(), "ErasePaintIcon");
  const auto withoutCross = bars[0]->children().size();
  pointAt(*bars[0], 190);
  EXPECT_EQ(picture(), "");
  EXPECT_EQ(bars[0]->children().size(), withoutCross + 1);

  // The pointer rests where the bar before was; the next press would paint.
  click(bars[0]->toStage({190, 100}));
  // A press on the full first bar takes its four parts away together: 5 - 4 leaves 1.
  EXPECT_EQ(told.back(), (Parts{1, 4}));
  // The pointer has not moved since the press; the picture is brought up to date in the next turn.
  platform.turn(0);
  EXPECT_EQ(picture(), "PaintIcon");
  EXPECT_EQ(bars[0]->children().size(), withoutCross);
  bar->leave();
  EXPECT_EQ(picture(), "");
}

TEST_F(PartsBarTest, ADecimalIsCutBeforeItIsPainted) {
  const auto bar = show<DecimalsBarController>(MADE_BY_PUPIL);
  const auto view = barsIn(*bar).front();
  touch(*view, false);
  EXPECT_THAT(told, IsEmpty());
  press(*bar, "PlusButton");
  touch(*view, false);
  touch(*view, false);
  press(*bar, "MinusButton");
  // The first touch is missing here, as an uncut decimal bar cannot be painted. Joining two
  // painted parts leaves one painted whole.
  EXPECT_THAT(told, ElementsAre(Parts{0, 2}, Parts{1, 2}, Parts{2, 2}, Parts{1, 1}));
}

TEST_F(PartsBarTest, AMixedNumberShowsWholesOrTheirParts) {
  PartsBarOptions small = MADE_BY_PUPIL;
  small.width = small.height = 100;
  const auto bar = show<FractionsBarController>(FractionsBarOptions{.bar = small, .isMixed = true});
  bar->setBarViewRowCutoff(6);
  bar->setDenominator(3);
  bar->setNumerator(7);
  EXPECT_EQ(bar->getBarsHeight(), 100);
  EXPECT_EQ(bar->getWholesPartOfMixed().size(), 2U);
  // 7/3 is two wholes and 1/3: each whole has one dot, and the bar with the rest has one for each
  // of its 3 parts.
  EXPECT_EQ(bar->checkingDots().size(), 1U + 1U + 3U);
  bar->convertToImproperOrMixed("improper");
  EXPECT_EQ(seenIn(*bar), (Parts{7, 3}));
  bar->convertToImproperOrMixed("mixed");
  EXPECT_EQ(bar->checkingDots().size(), 1U + 1U + 3U);
}

TEST_F(PartsBarTest, CountsAcrossItsBars) {
  const auto bar = show<FractionsBarController>(FractionsBarOptions{.bar = {.numerator = 9, .denominator = 4}});
  EXPECT_EQ(bar->checkingDots().size(), 12U);
  // Takes a pointer to a member of CheckingDot and lists the parts where that member can be seen,
  // numbered on from bar to bar.
  const auto visible = [&](auto member) {
    Numbers parts;
    const auto dots = bar->checkingDots();
    for (std::size_t part = 0; part < dots.size(); ++part) {
      if ((dots[part].*member)->alpha() > 0) parts.push_back(static_cast<int>(part));
    }
    return parts;
  };
  bar->showNumeratorCheckingCircles(6);
  bar->showIncorrectCheckingNumbers(6);
  run(0.6);
  EXPECT_THAT(visible(&fractions::CheckingDot::filledCircle), ElementsAre(0, 1, 2, 3, 4, 5));
  // Of the 9 painted parts the first 6 were counted as right, so the wrong ones are 6 to 8; the
  // empty parts 9 to 11 get no mark.
  EXPECT_THAT(visible(&fractions::CheckingDot::incorrectNumber), ElementsAre(6, 7, 8));

  const double seconds = bar->animateNumerator(9);
  EXPECT_GT(seconds, 0);
  run(seconds + 0.1);
  EXPECT_THAT(visible(&fractions::CheckingDot::number), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8));
  bar->hideCheckingItems();
  run(0.6);
  EXPECT_THAT(visible(&fractions::CheckingDot::number), IsEmpty());
}

TEST_F(PartsBarTest, IsEmptiedAfterAWrongAnswer) {
  const auto fraction = show<FractionsBarController>(FractionsBarOptions{.bar = MADE_BY_PUPIL});
  const auto decimal = show<DecimalsBarController>(MADE_BY_PUPIL);
  // The two pointers have different types, so the list needs the common base named.
  for (PartsBar* const bar : std::initializer_list<PartsBar*>{fraction.get(), decimal.get()}) {
    bar->setDenominator(10);
    bar->setNumerator(3);
    const double seconds = bar->resetNumerator();
    EXPECT_DOUBLE_EQ(seconds, bar == fraction.get() ? 1.6 : 2.1);
    // The returned time is a promise: the paint still counts shortly before it is over and is gone
    // at its end, while the cut stays until resetDenominator().
    run(seconds - 0.2);
    EXPECT_EQ(bar->numerator(), 3);
    run(0.2);
    EXPECT_EQ(bar->numerator(), 0);
    EXPECT_EQ(bar->denominator(), 10);
    bar->resetDenominator();
    EXPECT_EQ(bar->denominator(), 1);
  }
  EXPECT_THAT(told, IsEmpty());
}

}  // namespace
}  // namespace om
