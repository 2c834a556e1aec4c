/*
 * Puts text fields on the test stage and checks how they measure, wrap, draw and take input. The
 * fixture adds fields of one size and sends clicks and keys through the stage, so focus, caret and
 * selection work together as for a user. Many numbers rest on a border of 2 on each side: a field
 * is 4 wider and higher than its text, and its first letter begins at 2.
 */
#include "platform/text/Text.hpp"

#include "platform/drawing/Canvas.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {

namespace {

class TextTest : public PlatformTest {
 protected:
  // Letter widths are given as parts of this size: a digit of 0.571 is 11.42 wide.
  static constexpr double EM = 20;

  Ref<Text> add(const std::string& text, Align align = Align::Left) {
    return stage.add(make<Text>(text, TextFormat{.size = EM, .align = align}));
  }
  Ref<Text> addInput(double width) {
    auto field = add("");
    field->setInput(true);
    field->setFieldWidth(width, false);
    // The click gives the field its focus. It has to come after the width is set, as an empty
    // field is just 4 wide and would be missed at 5.
    click({5, 5});
    return field;
  }
  void pressControl(char key) { stage.keyChanged({.down = true, .code = key, .control = true}); }
};

}  // namespace

TEST_F(TextTest, FieldIsAsLargeAsItsTextAndTheBorder) {
  const auto text = add("25");
  EXPECT_NEAR(text->textWidth(), 2 * 0.571 * EM, 0.05);
  EXPECT_NEAR(text->textHeight(), 1.362 * EM, 0.05);
  EXPECT_DOUBLE_EQ(text->width(), text->textWidth() + 4);
  EXPECT_DOUBLE_EQ(text->height(), text->textHeight() + 4);

  const double line = text->textHeight();
  // The pair \r\n is one line break, and the \n at the end opens a third, empty line.
  text->setText("25\r\n1\n");
  EXPECT_EQ(text->lines(), 3);
  EXPECT_DOUBLE_EQ(text->height(), 3 * line + 4);
  text->setFormat({.size = EM, .leading = 5});
  // Leading stands between lines only, so three lines get it twice.
  EXPECT_DOUBLE_EQ(text->height(), 3 * line + 2 * 5 + 4);

  text->setText("");
  EXPECT_DOUBLE_EQ(text->width(), 4);
  // Even without letters a field keeps the height of one line.
  EXPECT_DOUBLE_EQ(text->height(), line + 4);
  text->setText("a");
  const double narrow = text->width();
  text->setText("a ");
  EXPECT_GT(text->width(), narrow);
}

TEST_F(TextTest, PairsStandCloserThanTheirLettersAlone) {
  EXPECT_LT(add("AV")->textWidth(), add("A")->textWidth() + add("V")->textWidth());
}

TEST_F(TextTest, SuperscriptKeepsTheLineHeight) {
  const auto text = add("");
  // An empty field gives the height of a plain line to compare with.
  const double line = text->textHeight();
  text->setMarkup("5<sup>2</sup>");
  EXPECT_EQ(text->text(), "52");
  EXPECT_NEAR(text->textHeight(), line, 1e-9);
  EXPECT_LT(text->characterBounds(1).width, text->characterBounds(0).width * 0.7);
  // The look outside the tags can still be changed.
  text->setFormat({.size = 2 * EM});
  // The new size is the base for the raised letter too: it grows along and stays smaller than the
  // one before it.
  EXPECT_NEAR(text->textHeight(), 2 * line, 1e-9);
  EXPECT_LT(text->characterBounds(1).width, text->characterBounds(0).width * 0.7);
}

TEST_F(TextTest, WrapsAtBlanksAndInsideLongWords) {
  const auto text = add("one two");
  // The width it already has must be enough; a rounding mistake here would wrap a text that fits.
  text->setFieldWidth(text->width());
  EXPECT_EQ(text->lines(), 1);
  text->setFieldWidth(text->width() - 1);
  EXPECT_EQ(text->lines(), 2);
  EXPECT_DOUBLE_EQ(text->characterBounds(4).left(), 2) << "a line begins with its word";
  // The blank at which the line was broken does not count, else the first line would be wider than
  // its word.
  EXPECT_DOUBLE_EQ(text->textWidth(), std::max(add("one")->textWidth(), add("two")->textWidth()));

  text->setText("wwwwwwwwww");
  EXPECT_GT(text->lines(), 1);
  EXPECT_LE(text->textWidth(), text->width() - 4);
  // Narrower than the border alone, so no letter fits; still each line must take one, or wrapping
  // would never come to an end.
  text->setFieldWidth(1);
  EXPECT_EQ(text->lines(), 10) << "at least one letter a line";
  text->setFieldWidth(30, false);
  EXPECT_EQ(text->lines(), 1);
}

TEST_F(TextTest, OnlyTheFirstLineOfAParagraphIsIndented) {
  const auto text = add("");
  text->setStyles({{"p", {.indent = 25}}});
  text->setMarkup("<p>one two</p><p>three</p>");
  // One less than needed breaks the longer paragraph between its words, which gives three lines.
  text->setFieldWidth(text->width() - 1);
  ASSERT_EQ(text->lines(), 3);
  // An indent of 25 and the border of 2. Letter 4 begins the second word and letter 8 the next
  // paragraph, as the line break counts as letter 7.
  EXPECT_DOUBLE_EQ(text->characterBounds(0).left(), 27);
  EXPECT_DOUBLE_EQ(text->characterBounds(4).left(), 2);
  EXPECT_DOUBLE_EQ(text->characterBounds(8).left(), 27);
}

TEST_F(TextTest, AlignsInItsWidth) {
  // In a field of 100 the text has room from 2 to 98, with its middle at 50. Which edge of the
  // letter is measured depends on the alignment.
  for (const auto& [align, left] : {std::pair(Align::Left, 2.0), {Align::Centre, 50.0}, {Align::Right, 98.0}}) {
    const auto text = add("8", align);
    text->setFieldWidth(100);
    const Rect letter = text->characterBounds(0);
    EXPECT_NEAR(align == Align::Left     ? letter.left()
                : align == Align::Centre ? letter.centre().x
                                         : letter.right(),
                left, 1e-9);
  }
}

TEST_F(TextTest, FixedFieldCutsItsTextOff) {
  const auto text = add("WWWWWWWW\nWWWW");
  text->setFieldWidth(40, false);
  // Lower than one line, which is about 27 high, so the text is cut off below as well as at the
  // right.
  text->setFieldHeight(20);
  EXPECT_DOUBLE_EQ(text->width(), 40);
  EXPECT_DOUBLE_EQ(text->height(), 20);
  // Larger than the field on purpose of the check: letters that spill over would land in the
  // picture and be counted.
  const auto picture = Stage::capture(*text, {0, 0, 100, 60});
  const auto pixels = picture->pixels();
  int inside = 0;
  int outside = 0;
  for (int at = 0; at < static_cast<int>(pixels.size()); ++at) {
    // The picture is 100 wide, so the remainder is x and the quotient y.
    if (pixels[at] != 0) ++(at % 100 < 40 && at / 100 < 20 ? inside : outside);
  }
  EXPECT_GT(inside, 100);
  EXPECT_EQ(outside, 0);
}

TEST_F(TextTest, TypingEditsTheFieldInFocus) {
  const auto field = addInput(200);
  Owner listener;
  std::string heard;
  listener.on(*field, TextNotice::Changed, [&] { heard += field->text() + ";"; });
  ASSERT_TRUE(field->focused());

  // The line break is dropped. Left and Backspace then take the ñ, a letter of two bytes, as one.
  // Backspace at the very beginning changes nothing and tells nothing. Right with shift selects
  // the a, which the 2 replaces, and Delete takes the ÷ behind the caret. That makes five notices.
  stage.textTyped("añ÷\n");
  press(Key::Left);
  press(Key::Backspace);
  press(Key::Home);
  press(Key::Backspace);
  stage.textTyped("1");
  press(Key::Right, true);
  stage.textTyped("2");
  press(Key::Delete);
  EXPECT_EQ(heard, "añ÷;a÷;1a÷;12÷;12;");

  field->setText("one two");
  // Selects everything, so the one Delete empties the field and adds a single ";" to what is
  // heard.
  pressControl('A');
  press(Key::Delete);
  EXPECT_EQ(field->text(), "");
  EXPECT_EQ(heard, "añ÷;a÷;1a÷;12÷;12;;") << "what the program sets is not told";
}

TEST_F(TextTest, PointerPlacesTheCaretAndSelects) {
  const auto field = addInput(400);
  field->setText("one two");
  // One pixel inside the left edge of a letter, so that a click there puts the caret before it.
  const auto at = [&](std::size_t letter) { return Point{field->characterBounds(letter).left() + 1, 10}; };
  // Keeps this click apart from the one that gave the focus, or the two would count as a double
  // click.
  run(1);
  click(at(3));
  stage.textTyped("!");
  EXPECT_EQ(field->text(), "one! two");
  run(1);
  drag(at(0), at(4));
  stage.textTyped("A");
  EXPECT_EQ(field->text(), "A two");
  run(1);
  click(at(3));
  // The second click at once makes it a double click, which selects the whole word: letter 3 of "A
  // two" is the w.
  click(at(3));
  stage.textTyped("B");
  EXPECT_EQ(field->text(), "A B");
}

TEST_F(TextTest, LongInputMovesWithTheCaret) {
  const auto field = addInput(60);
  stage.textTyped(std::string(20, 'w'));
  // The room between the borders, 2 to 58, with a tenth to spare for rounding.
  const auto inField = [&](const Rect& letter) { return letter.left() >= 1.9 && letter.right() <= 58.1; };
  EXPECT_TRUE(inField(field->characterBounds(19)));
  EXPECT_FALSE(inField(field->characterBounds(0)));
  press(Key::Home);
  EXPECT_TRUE(inField(field->characterBounds(0)));
  press(Key::End);
  // One letter is left. The text must move back with the caret, or that letter would stay out of
  // sight to the left.
  for (int letter = 0; letter < 19; ++letter) press(Key::Backspace);
  EXPECT_TRUE(inField(field->characterBounds(0)));
  EXPECT_DOUBLE_EQ(field->width(), 60);
}

TEST_F(TextTest, PasswordShowsDotsOnly) {
  const auto field = add("iii");
  const double narrow = field->width();
  field->setPassword(true);
  EXPECT_GT(field->width(), narrow);
  const double dots = field->width();
  field->setText("WWW");
  // The width depends on the number of letters alone, so narrow and wide ones look alike.
  EXPECT_DOUBLE_EQ(field->width(), dots);
  EXPECT_EQ(field->text(), "WWW");
}

TEST_F(TextTest, CaretBlinksOnlyInFocus) {
  Image window(1024, 768);
  const auto changesWithin = [&](double seconds) {
    run(seconds);
    // Drawing takes up the changes as well as reporting them, so each check needs a draw before it
    // to start from nothing changed.
    return !stage.draw(window).empty();
  };
  const auto field = addInput(100);
  Owner listener;
  std::string heard;
  listener.on(*field, TextNotice::FocusIn, [&] { heard += "in "; });
  listener.on(*field, TextNotice::FocusOut, [&] { heard += "out "; });
  stage.draw(window);
  EXPECT_TRUE(changesWithin(0.6));
  // Lands outside the field, which takes its focus away.
  click({500, 500});
  stage.draw(window);
  EXPECT_FALSE(changesWithin(2));
  stage.setFocus(field);
  field->setInput(false);
  EXPECT_FALSE(field->focused());
  // The listener came after the click in addInput, so the first focus is not heard. Ending the
  // input gives up the focus by itself and must tell so.
  EXPECT_EQ(heard, "out in out ");
  stage.draw(window);
  EXPECT_FALSE(changesWithin(2));
}

TEST_F(TextTest, SerifsAndRareSignsHaveAFaceOfTheirOwn) {
  const auto widthIn = [this](const std::string& font, const std::string& text, bool bold = false) {
    return stage.add(make<Text>(text, TextFormat{.font = font, .size = EM, .bold = bold}))->textWidth();
  };
  // Widths stand for the faces here: two names with the same face measure the same, and different
  // faces do not.
  EXPECT_NE(widthIn("Palatino", "Winter"), widthIn("Open Sans", "Winter"));
  EXPECT_EQ(widthIn("Book Antiqua", "Winter"), widthIn("Palatino", "Winter"));
  EXPECT_GT(widthIn("Palatino", "Winter", true), widthIn("Palatino", "Winter"));
  EXPECT_GT(widthIn("Open Sans", "●"), 0.7 * EM) << "a box is 0.6 wide";
}

TEST_F(TextTest, UnreadableBytesAreShownAsSuch) {
  // A \xC3 needs a second byte, but a bracket follows: the lone byte becomes the replacement sign
  // and the bracket must survive. After it come a sequence that breaks off and half of a surrogate
  // pair, which UTF-8 does not allow.
  const auto text = add("a\xC3(\xF0\x9F\xED\xA0\x80");
  EXPECT_EQ(text->text().find("a\xEF\xBF\xBD("), 0U);
  // A whole letter of four bytes stays as it is.
  EXPECT_EQ(add("\xF0\x9F\x98\x80")->text(), "\xF0\x9F\x98\x80");
}

}  // namespace om
