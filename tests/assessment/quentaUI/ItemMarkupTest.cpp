/*
 * Checks how a line with markup is told apart from plain text and passages, and how it is cut into
 * pieces. kindOf() chooses among the three kinds, and readPieces() gives one piece for each word,
 * fraction, root or the like. The parts of a piece keep their own markup and are read again in
 * turn, so they must be shorter than the text they come from; the random test at the end holds the
 * reader to that.
 */
#include "assessment/quentaUI/ItemMarkup.hpp"

#include <gmock/gmock.h>

#include <random>

namespace om::assessment {

// GoogleTest finds this through the namespace of Piece, so it has to stay outside the unnamed
// namespace below; there it would be passed over and a failing test would print raw bytes.
void PrintTo(const Piece& piece, std::ostream* out) {
  *out << static_cast<int>(piece.kind) << " [" << piece.before << "|" << piece.upper << "|" << piece.lower << "|"
       << piece.after << "]";
}

namespace {

using Kind = Piece::Kind;
using ::testing::ElementsAreArray;

TEST(ItemMarkup, TellsTextsApart) {
  for (const char* const plain : {"What is 6 &times; 7?", "Is it so ?", "60 km<per>h", "", "2 > 1"})
    EXPECT_EQ(kindOf(plain), TextKind::Plain) << plain;
  // A question mark makes a text marked when it stands alone or between other parts, not when it
  // ends a sentence as above.
  for (const char* const marked : {"1/2", "?", "3 + ? = 5", "<u>x", "2 >>= 1", "one<br>two", "<i>x"})
    EXPECT_EQ(kindOf(marked), TextKind::Marked) << marked;
  EXPECT_EQ(kindOf("<p>1/2</p>"), TextKind::Passage);
}

TEST(ItemMarkup, TakesEachWordApart) {
  // The fields follow the order kind, before, upper, lower, after. Plain words sit in upper; for a
  // power, upper is the exponent and lower the base, so 5 to the power of 2 gives "2" and "5".
  const struct {
    const char* text;
    std::vector<Piece> pieces;
  } cases[] = {
      {"2<f>{1}{4}. x", {{Kind::Fraction, "2", "1", "4", "."}, {Kind::Text, "", "x"}}},
      {"<f>{a + b}{4 c}, x", {{Kind::Fraction, "", "a + b", "4 c", ","}, {Kind::Text, "", "x"}}},
      {"<f>{3<power>{2}}{4}", {{Kind::Fraction, "", "3<power>{2}", "4"}}},
      {"<f>{1}{2}<f>{3}{4}", {{Kind::Fraction, "", "1", "2", "<f>{3}{4}"}}},
      {"<f>{?}{<emptybox>}", {{Kind::Fraction, "", "?", "<emptybox>"}}},
      {"3/4", {{Kind::Fraction, "", "3", "4"}}},
      {"3/<emptybox>", {{Kind::Fraction, "", "3", "<emptybox>"}}},
      {"/4 1/2/3", {{Kind::Text, "", "/4"}, {Kind::Fraction, "", "1", "2"}}},
      {"0.1<rpt>{6}...", {{Kind::Repeating, "0.1", "6", "", "..."}}},
      {"x<power>{2}y<power>{3}", {{Kind::Power, "", "2", "x", "y<power>{3}"}}},
      {"5<power>2", {{Kind::Power, "", "2", "5"}}},
      {"<power>2", {{Kind::Text, "", "<power>2"}}},
      {"<angle> A", {{Kind::Angle}, {Kind::Text, "", "A"}}},
      {"<angle>ABC", {{Kind::Angle, "", "ABC"}}},
      {"2<sqrt>9 <cbrt>8", {{Kind::Root, "2", "9"}, {Kind::CubeRoot, "", "8"}}},
      {"<seg>AB. <line>CD.", {{Kind::Segment, "", "AB."}, {Kind::Line, "", "CD."}}},
      {"<triangle>ABC<br>2<pi>", {{Kind::Triangle, "", "ABC"}, {Kind::LineBreak}, {Kind::Text, "", "2<pi>"}}},
      {"<pi> >>= <<= <emptybox>", {{Kind::Pi}, {Kind::GreaterEqual}, {Kind::LessEqual}, {Kind::EmptyBox}}},
      {"a <u>{b c}, d",
       {{Kind::Text, "", "a"},
        {Kind::Underlined, "", "b "},
        {Kind::Underlined, "", "c", "", ","},
        {Kind::Text, "", "d"}}},
      {"<u>{a\nb <f>{1}{2}}",
       {{Kind::Underlined, "", "a "},
        {Kind::LineBreak},
        {Kind::Underlined, "", "b "},
        {Kind::Underlined, "", "<f>{1}{2}"}}},
      {"a<br><br>b", {{Kind::Text, "", "a"}, {Kind::LineBreak}, {Kind::LineBreak}, {Kind::Text, "", "b"}}},
      {"a<br/>b<br />c",
       {{Kind::Text, "", "a"}, {Kind::LineBreak}, {Kind::Text, "", "b"}, {Kind::LineBreak}, {Kind::Text, "", "c"}}},
      {"a  b ", {{Kind::Text, "", "a"}, {Kind::Text}, {Kind::Text, "", "b"}, {Kind::Text}}},
      // Broken ones stay as they are, and swallow nothing.
      {"<f>{1}{2 is", {{Kind::Text, "", "<f>{1}{2"}, {Kind::Text, "", "is"}}},
      {"<f>1 is", {{Kind::Text, "", "<f>1"}, {Kind::Text, "", "is"}}},
      {"<u>{a b", {{Kind::Text, "", "<u>{a"}, {Kind::Text, "", "b"}}},
      {"0.<rpt>3 0.<rpt>{3", {{Kind::Text, "", "0.<rpt>3"}, {Kind::Text, "", "0.<rpt>{3"}}},
      {"3<power>{2 x", {{Kind::Text, "", "3<power>{2"}, {Kind::Text, "", "x"}}},
  };
  for (const auto& each : cases) EXPECT_THAT(readPieces(each.text, true), ElementsAreArray(each.pieces)) << each.text;
}

TEST(ItemMarkup, AQuestionMarkIsABoxOnlyWhereThereAreBoxes) {
  EXPECT_EQ(readPieces("3 + ? = 5", true)[2].kind, Kind::AnswerBox);
  EXPECT_EQ(readPieces("3 + ? = 5", false)[2], (Piece{Kind::Text, "", "?"}));
}

TEST(ItemMarkup, ABlankMayStandInAFraction) {
  for (const char* const text : {"7+<emptybox>=12", "<f>{3}{<emptybox>} = 1/2", "<emptybox>/4"})
    EXPECT_EQ(withBlank(text), text);
  EXPECT_EQ(withBlank("<f>{3}{6} ="), "<f>{3}{6} = <emptybox>");
}

// Counts how deep the markup nests by reading each part again: plain text gives 0, "1/2" gives 1.
// Words are left out, as they are not read further.
std::size_t depth(const std::string& text) {
  if (kindOf(text) != TextKind::Marked) return 0;
  std::size_t deepest = 0;
  for (const auto& piece : readPieces(text, true)) {
    if (piece.kind == Kind::Text) continue;
    for (const auto& part : {piece.before, piece.upper, piece.lower, piece.after}) {
      EXPECT_LT(part.size(), text.size()) << text;
      // EXPECT_LT only reports, so this condition is what stops a part as long as its text from
      // recursing for ever.
      if (part.size() < text.size()) deepest = std::max(deepest, depth(part) + 1);
    }
  }
  return deepest;
}

TEST(ItemMarkup, PartsOfAnyTextAreShorterThanIt) {
  static const std::vector<std::string> BITS = {"<f>",    "{",       "}",      "{1}",   "/",          " ",     "<u>",
                                                "<rpt>",  "<power>", "<sqrt>", "<seg>", "<angle>",    "?",     ".",
                                                "<line>", "x",       "<br>",   "<pi>",  "<emptybox>", "<cbrt>"};
  // Taking remainders of mt19937 gives the same texts with every standard library, which a
  // distribution would not promise.
  std::mt19937 random(3);
  for (int i = 0; i < 20000; ++i) {
    std::string text;
    for (auto bits = random() % 12; bits > 0; --bits) text += BITS[random() % BITS.size()];
    // Eleven bits of at most ten characters make 110, so a reader that took off one character at
    // each level could still break this limit.
    EXPECT_LT(depth(text), 40U);
  }
}

}  // namespace
}  // namespace om::assessment
