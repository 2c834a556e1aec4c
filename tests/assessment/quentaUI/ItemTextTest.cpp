/*
 * Lays out texts with markup and checks their size, the room they leave for an answer and what is
 * really drawn. Measures come from the text itself; for bars and gaps the tests capture the
 * picture and look at its pixels. Where they look for a bar they draw in pure red, as
 * longestLine() counts no other colour.
 */
#include "assessment/quentaUI/ItemText.hpp"

#include "platform/drawing/Canvas.hpp"
#include "playing/Finder.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om::assessment {

class ItemTextTest : public PlatformTest {
 protected:
  // The longest row of its own red: a bar, where there is one.
  static int longestLine(const Ref<Sprite>& text) {
    // The capture below has to use this same width, as place % width finds the start of each row
    // by it. The 20 are the margins of 10 at each side.
    const int width = static_cast<int>(text->width()) + 20;
    int longest = 0;
    int length = 0;
    int place = 0;
    for (const auto pixel : Stage::capture(*text, {-10, -20, 1.0 * width, 100})->pixels()) {
      if (place++ % width == 0) length = 0;
      length = pixel == 0xFFFF0000 ? length + 1 : 0;
      longest = std::max(longest, length);
    }
    return longest;
  }
};

TEST_F(ItemTextTest, MeasuresItsLinesAndWraps) {
  const ItemText line("1 2");
  const ItemText fraction("Eat <f>{1}{2} of it");
  const ItemText longer("Eat <f>{1}{2} of it", ItemTextStyle{.width = 100});
  EXPECT_GT(fraction.height(), line.height());
  // Half a line more is enough to show that the text wrapped.
  EXPECT_GT(longer.height(), fraction.height() + line.height() / 2);
  EXPECT_LE(longer.width(), 102);

  const ItemText blank("7 + <emptybox> = 12", ItemTextStyle{.blank = {80, 60}});
  EXPECT_EQ(blank.blank().width, 80);
  EXPECT_GE(blank.blank().y, 0);
  EXPECT_LE(blank.blank().y + 60, blank.height());
}

TEST_F(ItemTextTest, BrokenMarkupIsDrawnAsItStands) {
  for (const auto* const text : {"<f>{1", "<f>", "<f>{1}{", "<power>", "2<power>{", "<rpt>", "0.<rpt>{3", "<u>{a b",
                                 "?", "<f>{<f>{1}{2}}{3}", "3<power>{2", "}{", "<f>{}{}", "/", "1/", " ", ""}) {
    const ItemText shown(text, ItemTextStyle{.answerBox = 1});
    EXPECT_GE(shown.height(), 0) << text;
  }
}

TEST_F(ItemTextTest, AFractionKeepsItsBarBesideABoxForTheAnswer) {
  const ItemTextStyle style{.colour = 0xFF0000, .answerBox = 2};
  for (const auto* const fraction : {"<f>{?}{8}", "<f>{3}{?}", "<f>{?}{?}"}) {
    const auto text = make<ItemText>(fraction, style);
    // A gap in the bar would cut the run short: a text 50 wide needs 40 red pixels in a row.
    EXPECT_GE(longestLine(text), 0.8 * text->width()) << fraction;
  }
}

TEST_F(ItemTextTest, AnAnswerHasItsRoomAboveOrUnderTheBarOfAFraction) {
  const ItemTextStyle style{.colour = 0xFF0000, .blank = {80, 60}};
  const ItemText above("1 = <f>{<emptybox>}{8}", style);
  const ItemText under("1 = <f>{8}{<emptybox>}", style);
  for (const auto* const text : {&above, &under}) {
    EXPECT_EQ(text->blank().width, 80);
    EXPECT_GE(text->blank().y, 0);
    EXPECT_LE(text->blank().bottom(), text->height());
    EXPECT_LE(text->blank().right(), text->width());
  }
  EXPECT_GT(under.blank().y, above.blank().y + 10);
}

TEST_F(ItemTextTest, TheBarsOfTwoFractionsAreTwo) {
  const auto text = make<ItemText>("<f>{10}{20}<f>{30}{40}", ItemTextStyle{.colour = 0xFF0000});
  // Joined into one, the bars would fill nearly the whole width; apart, each takes about half of
  // it, with some room up to 0.6.
  EXPECT_LT(longestLine(text), 0.6 * text->width());
}

TEST_F(ItemTextTest, AnUnderlinedPhraseGoesOnInTheNextLine) {
  const ItemTextStyle narrow{.width = 260};
  const auto text = make<ItemText>("<u>{the wind is strong today} and cold", narrow);
  EXPECT_LE(text->width(), narrow.width + 2);
  for (const auto& word : text->children()) {
    for (const auto& other : text->children()) {
      // Shrinking both by 6 lets neighbours touch at their edges; a word is not compared with
      // itself.
      const bool isCovered = word != other && word->bounds().grown(-6).overlaps(other->bounds().grown(-6));
      EXPECT_FALSE(isCovered);
    }
  }
}

TEST_F(ItemTextTest, WhatIsUnderlinedStandsOnItsLine) {
  stage.add(make<ItemText>("an area <u>{in cm<power>2}"));
  const auto top = [this](const char* word) { return Finder{stage}.named(word)->boundsOnStage().y; };
  EXPECT_NEAR(top("cm"), top("area"), 1);
}

TEST_F(ItemTextTest, FractionsInLinesBelowEachOtherKeepApart) {
  const auto bands = [](const char* text) {
    constexpr int WIDTH = 60;
    const auto pixels = Stage::capture(*make<ItemText>(text), {0, -20, WIDTH, 240})->pixels();
    int count = 0;
    bool wasInk = false;
    // The picture has whole rows of WIDTH pixels, so row meets end() exactly.
    for (auto row = pixels.begin(); row != pixels.end(); row += WIDTH) {
      const bool isInk = std::any_of(row, row + WIDTH, [](auto pixel) { return pixel != 0; });
      // Counts where ink begins after an empty row. If one fraction gives 3 bands, three must give
      // 9; two lines that touch would merge into one band and leave 8.
      count += isInk && !wasInk ? 1 : 0;
      wasInk = isInk;
    }
    return count;
  };
  EXPECT_EQ(bands("<f>{1}{2}<br><f>{3}{4}<br><f>{5}{6}"), 3 * bands("<f>{1}{2}"));
}

}  // namespace om::assessment
