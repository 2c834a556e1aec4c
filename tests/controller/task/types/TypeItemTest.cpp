/*
 * Follows single items through filling, judging, emptying and picking up, with the stage and clock
 * of ItemsTest. A blank combines each drop with what it holds, and its fill is a child that is
 * replaced, taken out over time or handed back to the layer by a click. Further tests measure
 * where cards stand in a column, which values a blank accepts, and how words, plus and minus
 * buttons and number tiles show.
 */
#include "controller/task/types/TypeItemController.hpp"

#include "controller/task/types/MultiplyingTypeItemController.hpp"
#include "tests/controller/task/ItemsTest.hpp"
#include "view/task/types/NumberView.hpp"

namespace om {
namespace {

class TypeItemTest : public ItemsTest {
 public:
  Ref<TypeItemController> addItem(const std::string& type, const std::vector<std::string>& values,
                                  ItemOptions options = {}) {
    auto item = row->add(make<TypeItemController>(type, values, std::move(options)));
    item->setPosition(300, 200);
    return item;
  }
  // The glow is a filter on the card, so its presence is the whole test.
  static bool glows(const TypeItemController& item) { return item.card()->filter("pulse").has_value(); }
};

TEST_F(TypeItemTest, ABlankFillsUpAndEmptiesWhenItsValueIsPickedUp) {
  const auto item = addItem("numbers", {"34"}, {.isFill = true});
  run(0.2);
  EXPECT_TRUE(glows(*item));
  EXPECT_FALSE(item->isCorrect());
  // With true an empty blank is let pass; without it, being empty counts as wrong.
  EXPECT_TRUE(item->isCorrect(true));

  drop(*item, "30");
  EXPECT_FALSE(item->completeFill());
  EXPECT_EQ(item->fill()->children().size(), 2U);  // the place for the ones is marked
  // Held on to because the 4 does not change this value: a new one with 34 takes its place, and
  // the old one must end up without a parent.
  const auto first = item->fill();
  drop(*item, "4");
  EXPECT_EQ(first->parent(), nullptr);
  EXPECT_EQ(item->fill()->value(), "34");
  EXPECT_EQ(item->fill()->children().size(), 1U);
  EXPECT_TRUE(item->completeFill());
  EXPECT_TRUE(item->isCorrect());
  EXPECT_FALSE(glows(*item));

  // The click empties the blank, so the value is kept here to compare it with the one in the event
  // and to find it on the layer.
  const auto value = item->fill();
  click(centreOf(*value));
  ASSERT_EQ(removed.size(), 1U);
  EXPECT_EQ(removed.front().fill, item);
  EXPECT_EQ(removed.front().sliderItem, value);
  EXPECT_EQ(item->fill(), nullptr);
  EXPECT_EQ(value->parent(), layer.get());
  run(0.2);
  EXPECT_TRUE(glows(*item));
}

TEST_F(TypeItemTest, TakesAWrongValueOutButNotTheOneThatCameSince) {
  const auto item = addItem("numbers", {"4"}, {.isFill = true});
  drop(*item, "5");
  const auto wrong = item->fill();
  item->removeFill();
  EXPECT_FALSE(item->isCorrect());
  run(1.4);
  // By 1.4 the wrong value has risen above the top of the item, and by 1.6 it is gone from both
  // the blank and the stage.
  EXPECT_LT(wrong->y(), 0);
  run(0.2);
  EXPECT_EQ(item->fill(), nullptr);
  EXPECT_EQ(wrong->parent(), nullptr);

  drop(*item, "5");
  item->removeFill();
  after(1.5, [&] { drop(*item, "4"); });  // the hint lands at the same moment
  run(2);
  ASSERT_TRUE(item->fill());
  EXPECT_TRUE(item->isCorrect());

  drop(*item, "5");
  // The right value lands 1 after the removal began. It has to outlast the rest of the removal and
  // stay a child of the item, not leave with the 5.
  item->removeFill(6);
  run(1);
  drop(*item, "4");
  run(4);
  ASSERT_TRUE(item->fill());
  EXPECT_EQ(item->fill()->value(), "4");
  EXPECT_EQ(item->fill()->parent(), item.get());
}

TEST_F(TypeItemTest, AcceptsWhatLandsOnItOfItsKind) {
  const struct {
    const char* type = "";
    const char* valueType = "";
    const char* value = "";
    // The greatest value that is let in, itself included: a lock of 5 turns a 6 away and accepts a
    // 5.
    int lock = 0;
    Point at;
    bool hit = false;
  } cases[] = {
      {"numbers", "numbers", "5", 1000, {330, 220}, true},   {"numbers", "numbers", "5", 1000, {500, 220}, false},
      {"numbers", "cards", "5", 1000, {330, 220}, false},    {"numberLine", "numbers", "5", 1000, {310, 210}, true},
      {"numberLine", "cards", "5", 1000, {310, 210}, false}, {"numbers", "numbers", "6", 5, {330, 220}, false},
      {"numbers", "numbers", "5", 5, {330, 220}, true},
  };
  for (const auto& test : cases) {
    const auto item = addItem(test.type, {"5"}, {.isFill = true});
    item->setDropLock(test.lock);
    const auto value = layer->add(makeValue(test.value, test.valueType));
    value->setPosition(test.at);
    EXPECT_EQ(item->hitTest(*value), test.hit) << test.type << " " << test.valueType << " " << test.value;
  }
}

TEST_F(TypeItemTest, KeepsOnlyTheLeadingDigitWhereAsked) {
  const auto item = addItem("numbers", {"3"}, {.isFill = true});
  // Has to come before the drop, which is then held as its leading digit.
  item->reduceFills();
  drop(*item, "300");
  EXPECT_EQ(item->fill()->value(), "3");
}

TEST_F(TypeItemTest, CopiesACompleteValueUnchanged) {
  const auto item = addItem("numbers", {"34"}, {.isFill = true});
  drop(*item, "30");
  // Bypasses the combining: dropped on the 30, a 5 would make 35, but here it stands alone.
  item->replaceFill(makeValue("5"));
  EXPECT_EQ(item->fill()->value(), "5");
}

TEST_F(TypeItemTest, ACardsBlankShowsAFrameForWhatIsStillToCome) {
  const auto item = addItem("cards", {"34"}, {.isFill = true});
  // Counts what the card of the blank holds. The 30 adds a frame for the ones, which stays when
  // the 4 fills them and goes only when the blank is emptied.
  const auto frames = [&] { return item->card()->children().size(); };
  EXPECT_EQ(frames(), 1U);
  drop(*item, "30", "cards");
  EXPECT_EQ(frames(), 2U);
  drop(*item, "4", "cards");
  EXPECT_EQ(frames(), 2U);
  EXPECT_EQ(item->fill()->card()->children().size(), 2U);
  item->removeFill();
  run(2);
  EXPECT_EQ(frames(), 1U);
}

TEST_F(TypeItemTest, EachOfSeveralAnswersCompletesABlank) {
  // 40 still lacks the ones that 67 has, so it must wait. 50 is an answer as it stands, although
  // its ones are zero.
  for (const std::string type : {"cards", "numbers"}) {
    SCOPED_TRACE(type);
    const auto item = addItem(type, {"67", "50"}, {.isFill = true});
    drop(*item, "40", type);
    EXPECT_FALSE(item->completeFill());
    drop(*item, "50", type);
    EXPECT_TRUE(item->completeFill());
  }
}

TEST_F(TypeItemTest, InAColumnTheOnesStayAtTheRightWhileThePlacesBeforeThemCome) {
  const auto item = addItem("cards", {"2485"}, {.isFill = true, .justified = "right", .isVertical = true});
  // From the ones up, so each card adds a place on the left, and the right edge may shift by no
  // more than 5.
  for (const char* const card : {"5", "80", "400", "2000"}) {
    drop(*item, card, "cards");
    EXPECT_NEAR(item->fill()->boundsOnStage().right(), item->card()->boundsOnStage().right(), 5) << card;
  }
}

TEST_F(TypeItemTest, InAColumnTheHighestCardMayComeFirst) {
  const auto item = addItem("cards", {"2485"}, {.isFill = true, .justified = "right", .isVertical = true});
  // From one place to the next: the width of a tile and a gap of 5.
  const double step = item->tileW() + 5;
  const auto right = [&] { return item->card()->boundsOnStage().right(); };
  drop(*item, "400", "cards");
  // The tens and ones are still open, so the 400 ends two steps before the right edge.
  EXPECT_NEAR(item->fill()->boundsOnStage().right(), right() - 2 * step, 1);
  drop(*item, "5", "cards");
  EXPECT_NEAR(item->fill()->boundsOnStage().right(), right(), 1);
  // 405 now reaches from the hundreds to the ones: two steps and one more tile.
  EXPECT_NEAR(item->fill()->boundsOnStage().left(), right() - 2 * step - item->tileW(), 1);
}

TEST_F(TypeItemTest, TheCommaOfAListStandsBehindTheBlankWhileItFills) {
  const auto item = addItem("cards", {"335"}, {.isFill = true, .addComma = true});
  // Fetched while the blank is empty, since values dropped later become children of the item too.
  const auto comma = item->children().back();
  // Measured against the card, which can widen with each drop, so the comma has to move along.
  const auto gap = [&] { return comma->boundsOnStage().left() - item->card()->boundsOnStage().right(); };
  EXPECT_NEAR(gap(), 5, 2);
  for (const char* const value : {"300", "30", "5"}) {
    drop(*item, value, "cards");
    EXPECT_NEAR(gap(), 5, 2) << value;
  }
}

// Else it would hang beside the pointer once it is lifted.
TEST_F(TypeItemTest, InAColumnAValueIsAsWideAsItsCards) {
  const auto item = addItem("cards", {"2485"}, {.isFill = true, .justified = "right", .isVertical = true});
  drop(*item, "5", "cards");
  EXPECT_EQ(item->card()->children().size(), 2U);
  // The column is four places wide, but the lone 5 must be no wider than one tile.
  EXPECT_NEAR(item->fill()->boundsOnStage().width, item->tileW(), 1);
}

TEST_F(TypeItemTest, AColumnOfTenthsHasRoomForHundredthsFromTheTray) {
  const auto item = addItem("cards", {"5.5"}, {.isFill = true, .justified = "right", .forcedDecimalPlaces = 1});
  // 0.05 needs a place that neither the answer 5.5 nor the one forced decimal provides. The right
  // edges must meet both before and after the 5 makes it 5.05.
  for (const char* const card : {"0.05", "5"}) {
    drop(*item, card, "cards");
    EXPECT_NEAR(item->fill()->boundsOnStage().right(), item->card()->boundsOnStage().right(), 1) << card;
  }
  EXPECT_EQ(item->card()->children().size(), 3U);
}

TEST_F(TypeItemTest, OnANumberLineAValueIsAsSmallAsItsLabel) {
  const auto item = addItem("numberLine", {"34"}, {.isFill = true});
  drop(*item, "30");
  // One half is exact in binary, so a strict comparison will do.
  EXPECT_DOUBLE_EQ(item->fill()->scaleX(), 0.5);
}

TEST_F(TypeItemTest, ShowsItsWordOnce) {
  const auto item = addItem("numbers", {"4"}, {.word = "more"});
  EXPECT_FALSE(item->wordVisible());
  // True only for the call that brings the word up; a second one finds it visible and reports
  // false.
  EXPECT_TRUE(item->showWord());
  run(0.6);
  EXPECT_TRUE(item->wordVisible());
  EXPECT_FALSE(item->showWord());
}

TEST_F(TypeItemTest, OffersPlusAndMinusWhileItMultiplies) {
  const auto item = row->add(make<MultiplyingTypeItemController>("cards", std::vector<std::string>{"3"}));
  item->setPosition(300, 200);
  // An Owner, as the dispatcher takes the object along with the method to call. It strings the
  // values together, so the order of the clicks is checked as well.
  struct Hearer : Owner {
    void hear(const std::string& value) { heard += value; }
    std::string heard;
  } hearer;
  GlobalDispatcher::getInstance().addEventListener(TaskEvent::SLIDER_PLUS_MINUS_CLICKED, hearer, &Hearer::hear);
  item->switchMode(ItemMode::Multiplication);
  // Switched twice on purpose: a second call must not add another pair of buttons, so there are
  // three children, with plus and minus after the first.
  item->switchMode(ItemMode::Multiplication);
  ASSERT_EQ(item->children().size(), 3U);
  click(centreOf(*item->children()[1]));
  click(centreOf(*item->children()[2]));
  EXPECT_EQ(hearer.heard, "+-");
  item->switchMode(ItemMode::Normal);
  EXPECT_EQ(item->children().size(), 1U);
}

TEST_F(TypeItemTest, NumberTilesShowTheirTextOnAFittingTile) {
  // The tile goes by the written text and not by the digits alone: 100 and 3.05 both have three,
  // but the point makes the latter longer and calls for a wider tile. With its comma 123,456 is
  // seven characters long, as is 1,234.5, and both take the same tile. For -1 and the sign the
  // text is empty.
  const struct {
    const char* symbol;
    const char* text;
    const char* tile;
  } cases[] = {
      {"34", "34", "Gbck64"},
      {"100", "100", "Gbck100"},
      {"1234", "1,234", "Gbck1000"},
      {"12345", "12,345", "Gbck1000"},
      {"123456", "123,456", "GbckMaxDecimal"},
      {"12.34", "12.34", "Gbck1000"},
      {"1234.5", "1,234.5", "GbckMaxDecimal"},
      {"3.05", "3.05", "Gbck1000"},
      {"3.40", "3.40", "Gbck1000"},
      {"-1", "", "Gbck64"},
      {">", "", "Ggreater"},
      {"more", "more", "Gbck1000"},
  };
  for (const auto& test : cases) {
    const auto view = make<NumberView>(test.symbol);
    EXPECT_EQ(view->text(), test.text);
    EXPECT_EQ(view->card()->name(), std::string("assets.types.dotCards.numbers.") + test.tile) << test.symbol;
    // An update with nothing in it must leave the text as it was.
    view->update({});
    EXPECT_EQ(view->text(), test.text);
  }
}

}  // namespace
}  // namespace om
