/*
 * Gives marked-up text to readMarkup and checks both halves of the result: the letters without
 * their tags, and the spans that say up to which letter a look holds. Most cases go through
 * textOf, which looks at the letters alone, or styleAt, which finds the look at a marked place.
 * What cannot be read as a tag or sign has to stay in the text.
 */
#include "platform/text/Markup.hpp"

#include <gtest/gtest.h>

#include "platform/text/Utf8.hpp"

namespace om {

namespace {

std::string textOf(std::string_view markup) { return fromLetters(readMarkup(markup, {}).letters); }

// The look of the letter before which the marked-up text has a '|'.
TextStyle styleAt(const std::string& markup) {
  const auto marked = readMarkup(markup, {.size = 20, .bold = false}, {{"sup", {.font = "Raised"}}});
  const auto at = marked.letters.find(U'|');
  for (const auto& span : marked.spans) {
    // The end of a span is the first letter that no longer belongs to it, and the spans follow one
    // another, so the first that ends beyond the mark holds it. Without a mark the search gives
    // the largest number and the last span is taken.
    if (at < span.end) return span.style;
  }
  return marked.spans.back().style;
}

}  // namespace

TEST(Markup, ShowsWhatIsNoTagAsItStands) {
  // Signs are resolved just once: "&amp;amp;" becomes "&amp;" and not "&". Numbers that are no
  // letter, such as 0, half of a surrogate pair or one far too large, stay as written, and so does
  // a closing tag that nothing opened.
  const std::vector<std::pair<std::string, std::string>> cases = {
      {"<b>5</b><sup>2</sup>", "52"},
      {"one<br>two<BR/>three<br />four\r\nfive", "one\ntwo\nthree\nfour\nfive"},
      {"<p>one</p><p align='center'>two</p>", "one\ntwo"},
      {"one<p>two</p>three", "one\ntwo\nthree"},
      {"3 < 4 & 5 > 2", "3 < 4 & 5 > 2"},
      {"<foo>a</foo> </b> <b", "<foo>a</foo> </b> <b"},
      {"<font size>a <font size='3>b", "<font size>a <font size='3>b"},
      {"<<b>a</b>>", "<a>"},
      {"<b>bold<i>both</b>slanted</i>", "boldbothslanted"},
      {"<b>never closed", "never closed"},
      {"6 &divide; 2 &#215; 1 &#xF7; &lt;b&gt; &amp;amp;", "6 ÷ 2 × 1 ÷ <b> &amp;"},
      {"&iquest;Cu&aacute;ntos ni&ntilde;os?", "¿Cuántos niños?"},
      {"&nothing; &#0; &#xD800; &#99999999999; &", "&nothing; &#0; &#xD800; &#99999999999; &"},
      {"", ""},
  };
  for (const auto& [markup, text] : cases) EXPECT_EQ(textOf(markup), text) << markup;
}

TEST(Markup, TagsChangeTheLookOfWhatTheyHold) {
  EXPECT_FALSE(styleAt("<b>a</b>|").format.bold);
  // The tags overlap: closing the outer one ends bold alone, and italic goes on.
  EXPECT_TRUE(styleAt("<b><i>a</b>|</i>").format.italic);
  EXPECT_FALSE(styleAt("<b><i>a</b>|</i>").format.bold);
  EXPECT_TRUE(styleAt("a<u>|</u>").underlined);
  EXPECT_EQ(styleAt("<p align=\"right\">|</p>").format.align, Align::Right);

  const auto font = styleAt("<font color='#F2705E' size='+4' face='Other'>|</font>").format;
  EXPECT_EQ(font.colour, 0xF2705EU);
  // A sign before the size makes it a change: 20 + 4 = 24.
  EXPECT_EQ(font.size, 24);
  EXPECT_EQ(font.font, "Other");
  // Values that cannot be read leave the look as it was.
  EXPECT_EQ(styleAt("<font color='red' size='big'>|</font>"), styleAt("|"));
  EXPECT_EQ(styleAt("<font size='999999999'>|</font>").format.size, 500);

  const auto raised = styleAt("5<sup>|</sup>");
  // Checked as less and more than the base, not as exact numbers; the font comes from the style
  // that styleAt gives this tag.
  EXPECT_LT(raised.format.size, 20);
  EXPECT_GT(raised.raised, 0);
  EXPECT_EQ(raised.format.font, "Raised");
}

TEST(Markup, StyleSheetGivesTagsAndClassesTheirLook) {
  const MarkupStyles styles = {{"h1", {.size = 36, .align = Align::Centre, .leading = 30}},
                               {"p", {.size = 24, .indent = 25}},
                               {".noindent", {.colour = 0x333333, .indent = 0}}};
  // The five spans are A, b, c, d and the list item. The sheet says nothing of em, yet it has a
  // span of its own.
  const auto text = readMarkup("<h1>A</h1><p>b<em>c</em></p><p class='noindent'>d</p><li>e</li>", {}, styles);
  EXPECT_EQ(fromLetters(text.letters), "A\nbc\nd\n• e");
  ASSERT_EQ(text.spans.size(), 5U);
  EXPECT_EQ(text.spans[0].style.format, (TextFormat{.size = 36, .align = Align::Centre, .leading = 30}));
  // The letter c keeps the indent of the paragraph around it.
  EXPECT_EQ(text.spans[2].style.indent, 25);
  // The class is laid over the look of its tag: 24 stays from p, while the colour is added and the
  // indent goes back from 25 to 0.
  EXPECT_EQ(text.spans[3].style, (TextStyle{.format = {.size = 24, .colour = 0x333333}}));
  EXPECT_EQ(text.spans[4].style, TextStyle{});
}

TEST(Markup, HasLimits) {
  std::string deep;
  for (int level = 0; level < 100'000; ++level) deep += "<b>";
  // The tags alone are 300000 characters, so they cannot all have ended up as text, and so many
  // levels must not exhaust the stack.
  EXPECT_LT(readMarkup(deep + "x", {}).letters.size(), 200'000U);
  EXPECT_EQ(textOf(std::string(1'000'000, 'a')).size(), 200'000U);
}

}  // namespace om
