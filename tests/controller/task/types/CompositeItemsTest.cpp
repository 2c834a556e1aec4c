/*
 * Drives composite items through drops, clicks and passing time with the helpers of ItemsTest. A
 * fraction passes each drop on to one of its parts and judges the parts together, while a number
 * group holds a single fill and shows it digit by digit. The toggle at the end reports its presses
 * through the global dispatcher, where the fixture collects them.
 */
#include "controller/task/types/ExchangeToggleController.hpp"
#include "controller/task/types/FractionItemController.hpp"
#include "controller/task/types/VerticalNumbersGroupController.hpp"
#include "tests/controller/task/ItemsTest.hpp"
#include "view/task/types/NumberView.hpp"

namespace om {
namespace {

class FractionItemTest : public ItemsTest {
 public:
  Ref<FractionItemController> blank(const std::vector<std::string>& answers, const FractionBlanks& blanks = {}) {
    auto item = row->add(make<FractionItemController>("numbers", answers, ItemOptions{.isFill = true}, blanks));
    item->setPosition(300, 200);
    return item;
  }
  // Into its parts, from the first on.
  void fill(FractionItemController& item, const std::vector<std::string>& values) {
    for (std::size_t i = 0; i < values.size(); ++i) {
      // Emptied first, so that the value lands as a fresh drop and is not combined with what the
      // part holds. at() throws when a case lists more values than there are parts.
      item.parts().at(i)->emptyFill();
      drop(*item.parts().at(i), values[i]);
    }
  }
};

TEST_F(FractionItemTest, AcceptsTheAnswersAndWhatEqualsThem) {
  // Parts run from the whole number over the numerator to the denominator, so 1 1/4 takes three
  // values. 2 0/4 leaves only its whole number to fill and takes one. A solution of -1 means that
  // no answer is equal to what was written, as with 1/0.
  const struct {
    std::vector<std::string> answers;
    std::vector<std::string> values;
    const char* written;
    int solution;  // that it belongs to
  } cases[] = {
      {{"1/2"}, {"1", "2"}, "1/2", 0},
      {{"1/2"}, {"2", "4"}, "2/4", 0},
      {{"1/2"}, {"1", "4"}, "1/4", -1},
      {{"1/2"}, {"1", "0"}, "1/0", -1},
      {{"1/4", "3/4"}, {"3", "4"}, "3/4", 1},
      {{"12/8"}, {"6", "4"}, "6/4", 0},  // complete, although 12 has two digits
      {{"1 1/4"}, {"1", "1", "4"}, "1 1/4", 0},
      {{"1 1/4"}, {"2", "1", "4"}, "2 1/4", -1},
      {{"2 0/4"}, {"2"}, "2", 0},
  };
  for (const auto& test : cases) {
    const auto item = blank(test.answers);
    ASSERT_EQ(item->parts().size(), test.values.size()) << test.written;
    EXPECT_FALSE(item->completeFill());
    EXPECT_EQ(item->written(), "");
    fill(*item, test.values);
    EXPECT_TRUE(item->completeFill());
    EXPECT_EQ(item->written(), test.written);
    EXPECT_EQ(item->getSolutionNo(), test.solution) << test.written;
    EXPECT_EQ(item->isCorrect(), test.solution >= 0) << test.written;
  }
}

// Else the tray would go while its second half is still to come.
TEST_F(FractionItemTest, ATenOnItsWayToTwelveIsNotComplete) {
  // For 5/12, the 10 below may still become 12, so 5/10 has to wait; the 2 makes it 5/12, which is
  // right. For 6/12, 5/10 already equals the answer and is complete as it stands, and there the 2
  // spoils it by turning it into 5/12. That is why the verdict after the 2 is the opposite of the
  // one before.
  const struct {
    const char* answer;
    std::vector<std::string> begun;
    std::size_t part;  // that gets the 2
    bool right;        // as it stands
  } cases[] = {{"5/12", {"5", "10"}, 1, false},
               {"12/5", {"10", "5"}, 0, false},
               {"1 5/12", {"1", "5", "10"}, 2, false},
               {"6/12", {"5", "10"}, 1, true}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.answer);
    const auto item = blank({test.answer});
    fill(*item, test.begun);
    EXPECT_EQ(item->isCorrect(), test.right);
    EXPECT_EQ(item->completeFill(), test.right);
    drop(*item->parts()[test.part], "2");
    EXPECT_TRUE(item->completeFill());
    EXPECT_EQ(item->isCorrect(), !test.right);
  }
}

TEST_F(FractionItemTest, TakesOutOnlyTheWrongPart) {
  const auto item = blank({"1/4"});
  fill(*item, {"3", "4"});
  // The value goes over time, so the clock must run on before the part is empty. Of 3/4 against
  // 1/4 only the 3 differs, and the 4 has to stay.
  item->removeFill();
  run(2);
  EXPECT_EQ(item->parts().front()->written(), "");
  EXPECT_EQ(item->parts().back()->written(), "4");
}

TEST_F(FractionItemTest, TellsWhatIsMissing) {
  // What is still needed comes as the whole number, then the denominator, then the numerator: 2 4
  // 1 for 2 1/4. A wrong value counts as not there, so 3/4 for 1/4 asks for the 1. With 1/2 and
  // 2/3 as answers, a 3 below fits only the second, hence the 2.
  const struct {
    std::vector<std::string> answers;
    std::vector<std::string> values;
    const char* missing;
  } cases[] = {{{"1/4"}, {}, "4 1"},
               {{"1/4"}, {"1"}, "4"},
               {{"1/4"}, {"3", "4"}, "1"},
               {{"1/2", "2/3"}, {"", "3"}, "2"},  // of the solution that has been begun
               {{"2 1/4"}, {}, "2 4 1"}};
  for (const auto& test : cases) {
    const auto item = blank(test.answers);
    for (std::size_t i = 0; i < test.values.size(); ++i) {
      // An empty text leaves its part alone, which lets a case begin with the denominator.
      if (!test.values[i].empty()) drop(*item->parts()[i], test.values[i]);
    }
    std::string missing;
    for (const auto& each : item->missing(0)) missing += (missing.empty() ? "" : " ") + each.value;
    EXPECT_EQ(missing, test.missing);
  }
}

TEST_F(FractionItemTest, GivesADropToThePartThatItCoversMost) {
  const auto item = blank({"1/2"});
  const auto parts = item->parts();
  const double numeratorY = centreOf(*parts.front()).y;
  const double denominatorY = centreOf(*parts.back()).y;
  // The last two heights lie a third of the way from one centre to the other, so the nearer part
  // has to win.
  const struct {
    double y;
    std::size_t part;
  } cases[] = {{numeratorY, 0},
               {denominatorY, 1},
               {(2 * numeratorY + denominatorY) / 3, 0},
               {(numeratorY + 2 * denominatorY) / 3, 1}};
  for (const auto& test : cases) {
    const auto value = layer->add(makeValue("1"));
    // Sets the middle of the value, not its top edge, at the height under test.
    value->setPosition(300, test.y - value->height() / 2);
    EXPECT_TRUE(item->hitTest(*value));
    // Nothing is emptied between the cases: a part with a one-digit answer is full after one
    // digit, so each new 1 replaces the one before and becomes the part's child itself.
    item->setFill(value);
    EXPECT_EQ(value->parent(), parts[test.part].get());
  }
  EXPECT_FALSE(item->hitTest(*layer->add(makeValue("1"))));
}

TEST_F(FractionItemTest, AGivenDenominatorIsRight) {
  // With the denominator given, the numerator is the first part to fill, and one value completes
  // the fraction.
  const auto item = blank({"1/2"}, {.denominator = false});
  fill(*item, {"1"});
  EXPECT_TRUE(item->completeFill());
  EXPECT_TRUE(item->isCorrect());
}

TEST_F(FractionItemTest, AGivenCanBeWrittenAnew) {
  const auto item = row->add(make<FractionItemController>("numberLine", std::vector<std::string>{"1/4"}));
  // The same item goes from a fraction to a mixed number to a whole number, so write() has to cope
  // with a change of shape and not only of digits.
  for (const char* number : {"3/4", "2 1/4", "2"}) {
    item->write(number);
    EXPECT_EQ(item->written(), number);
  }
  item->showTile(false);
  EXPECT_FALSE(item->showsTile());
}

class NumbersGroupTest : public ItemsTest {
 public:
  Ref<VerticalNumbersGroupController> addGroup(const std::string& value, const NumbersGroupOptions& options = {}) {
    auto group = row->add(make<VerticalNumbersGroupController>("numbers", std::vector{value}, options));
    group->setPosition(300, 200);
    return group;
  }
  // Hidden digits in brackets.
  static std::string shown(const VerticalNumbersGroupController& group) {
    std::string text;
    for (const auto& tile : group.items()) text += tile->visible() ? tile->text() : "(" + tile->text() + ")";
    return text;
  }
};

TEST_F(NumbersGroupTest, ShowsANumberDigitByDigit) {
  // 12345.5 with two places reads 12,345.50: seven digits, a comma and a point make nine children.
  // Hiding a trailing zero only makes its tile invisible, so the count stays at nine. The zero
  // within 3.05 is not a trailing one and remains visible. A sign gets no decimal places at all.
  const struct {
    const char* value;
    int places;
    bool hide;
    const char* digits;
    std::size_t children;  // with point and comma
  } cases[] = {{"305", 0, true, "305", 3},          {"12345.5", 2, true, "123455(0)", 9},
               {"12345.5", 2, false, "1234550", 9}, {"34", 2, true, "34(0)(0)", 5},
               {"3.05", 2, true, "305", 4},         {"+", 2, true, "", 1}};
  for (const auto& test : cases) {
    const auto group = addGroup(test.value, {.maxDecimalPlaces = test.places, .hideTrailingZeroes = test.hide});
    EXPECT_EQ(shown(*group), test.digits);
    EXPECT_EQ(group->children().size(), test.children) << test.value;
  }
}

TEST_F(NumbersGroupTest, ShowsADropAsDigitsThatCanBePickedUp) {
  const auto group = addGroup("34", {.isFill = true, .justified = "right"});
  drop(*group, "30");
  ASSERT_EQ(group->children().size(), 2U);
  EXPECT_EQ(group->children().back()->children().size(), 3U);  // 3, 0 and the mark over the ones
  // 30 and 4 make 34, which fills the ones, so their mark goes and only the two digits are left.
  drop(*group, "4");
  EXPECT_EQ(group->children().back()->children().size(), 2U);
  EXPECT_TRUE(group->completeFill());
  EXPECT_TRUE(group->isCorrect());

  // Kept before the click, because picking the value up moves it to the layer and leaves the group
  // without a fill.
  const auto value = group->fill();
  click(centreOf(*group->children().back()));
  ASSERT_EQ(removed.size(), 1U);
  EXPECT_EQ(removed.front().fill, group);
  EXPECT_EQ(value->parent(), layer.get());
  EXPECT_EQ(group->fill(), nullptr);
  EXPECT_EQ(group->children().size(), 1U);
}

TEST_F(NumbersGroupTest, TakesAWrongNumberOut) {
  const auto group = addGroup("3.0", {.isFill = true, .maxDecimalPlaces = 2});
  drop(*group, "3");
  // The 3 is padded to the two places of the group, and still equals the answer 3.0 because values
  // are compared as numbers.
  EXPECT_EQ(group->fill()->value(), "3.00");
  EXPECT_TRUE(group->isCorrect());
  // removeFill() does not ask for the verdict: 3.00 is right here and is taken out all the same.
  group->removeFill();
  run(2);
  EXPECT_EQ(group->fill(), nullptr);
  EXPECT_EQ(group->children().size(), 1U);
}

TEST_F(NumbersGroupTest, AcceptsDropsOverTheWholeNumberWhenWidened) {
  const auto group = addGroup("345", {.isFill = true});
  const auto value = layer->add(makeValue("5"));
  // Well to the left of the group at 300, so only the widened area can reach it.
  value->setPosition(180, 200);
  EXPECT_FALSE(group->hitTest(*value));
  group->setInvisibleWidth(3 * 64);
  EXPECT_TRUE(group->hitTest(*value));
  drop(*group, "5");
  // A drop must not narrow the area again: the same spot still hits once the group holds the 5.
  EXPECT_TRUE(group->hitTest(*value));
}

class ExchangeToggleTest : public ItemsTest {
 public:
  ExchangeToggleTest() {
    // Registered with the test object itself as owner, whose method onToggle then gets each event.
    GlobalDispatcher::getInstance().addEventListener(TaskEvent::EXCHANGE_TOGGLE_CLICKED, *this,
                                                     &ExchangeToggleTest::onToggle);
  }
  void onToggle(const ExchangeToggle& toggle) { clicked.push_back(toggle); }

  std::vector<ExchangeToggle> clicked;
};

TEST_F(ExchangeToggleTest, TellsEachPress) {
  for (const std::string type : {"numbers", "cards", "invisible"}) {
    clicked.clear();
    const auto toggle = row->add(make<ExchangeToggleController>(type, "10", true, 40, 40));
    toggle->setPosition(300, 200);
    // Setting the state from code sends no event. It ends at false, so the first click below
    // switches on and the second one off.
    toggle->setToggle(true);
    toggle->setToggle(false);
    EXPECT_TRUE(clicked.empty());
    // Changes what is current, not what is reported: the events still carry the 10 that the toggle
    // was made with.
    toggle->setCurrentValue("9");
    click(centreOf(*toggle));
    click(centreOf(*toggle));
    ASSERT_EQ(clicked.size(), 2U) << type;
    EXPECT_TRUE(clicked[0].show);
    EXPECT_FALSE(clicked[1].show);
    EXPECT_EQ(clicked[0].value, "10");
    EXPECT_EQ(clicked[0].id, toggle->name());
    // Each round puts its toggle at the same spot, so this one has to go before the next is
    // clicked.
    toggle->leave();
  }
}

}  // namespace
}  // namespace om
