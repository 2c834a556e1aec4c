#include "controller/task/types/DecimalItemController.hpp"
#include "controller/task/types/ExchangeToggleController.hpp"
#include "controller/task/types/FractionItemController.hpp"
#include "controller/task/types/MixedFractionItemController.hpp"
#include "controller/task/types/VerticalNumbersGroupController.hpp"
#include "tests/controller/task/ItemsTest.hpp"
#include "view/task/types/NumberView.hpp"

namespace om {
namespace {

class FractionItemTest : public ItemsTest {
 public:
  void put(FractionItemController& item, const std::string& which, const std::string& value) {
    item.fillFraction(makeValue(value), which);
  }
  Ref<FractionItemController> blank(FractionValues values, FractionOptions options = {}) {
    options.isFill = true;
    const auto item = row->add(make<FractionItemController>("numbers", std::move(values), options));
    item->setPosition(300, 200);
    return item;
  }
};

TEST_F(FractionItemTest, AcceptsTheAnswersAndWhatEqualsThem) {
  const struct {
    FractionValues answers;
    const char* numerator;
    const char* denominator;
    bool correct;
  } cases[] = {
      {{{"1"}, {"2"}}, "1", "2", true},
      {{{"1"}, {"2"}}, "2", "4", true},
      {{{"1"}, {"2"}}, "1", "4", false},
      {{{"1", "2"}, {"2", "4"}}, "2", "4", true},
      {{{"1", "2"}, {"2", "4"}}, "1", "4", false},
      {{{"1", "3"}, {"4", "4"}}, "3", "4", true},
      {{{"1", "1"}, {"2", "3"}}, "1", "3", true},
      {{{"1"}, {"0"}}, "1", "4", false},
  };
  for (const auto& test : cases) {
    const auto item = blank(test.answers);
    EXPECT_FALSE(item->completeFill());
    put(*item, "numerator", test.numerator);
    put(*item, "denominator", test.denominator);
    EXPECT_TRUE(item->completeFill());
    EXPECT_EQ(item->isCorrect(), test.correct) << test.numerator << "/" << test.denominator;
  }
}

TEST_F(FractionItemTest, TakesOutOnlyTheWrongPart) {
  const auto item = blank({{"1"}, {"4"}});
  put(*item, "numerator", "3");
  put(*item, "denominator", "4");
  item->removeFill();
  run(2);
  EXPECT_EQ(item->numeratorValue(), 0);
  EXPECT_EQ(item->denominatorValue(), 4);
}

TEST_F(FractionItemTest, GivesADropToThePartThatItCoversMost) {
  const auto item = blank({{"1"}, {"2"}});
  const double numeratorY = centreOf(*item->numeratorFill()).y;
  const double denominatorY = centreOf(*item->denominatorFill()).y;
  const struct {
    double y;
    const char* part;
  } cases[] = {{numeratorY, "numerator"},
               {denominatorY, "denominator"},
               {(2 * numeratorY + denominatorY) / 3, "numerator"},
               {(numeratorY + 2 * denominatorY) / 3, "denominator"}};
  for (const auto& test : cases) {
    const auto value = layer->add(makeValue("1"));
    value->setPosition(300, test.y - value->height() / 2);
    EXPECT_TRUE(item->hitTest(*value));
    EXPECT_EQ(item->fillType(), test.part);
    item->setFill(value);
    EXPECT_EQ(item->getRemovedFillType(*value), test.part);
  }
  const auto far = layer->add(makeValue("1"));
  EXPECT_FALSE(item->hitTest(*far));
}

TEST_F(FractionItemTest, AGivenDenominatorIsRight) {
  const auto item = blank({{"1"}, {"2"}}, {.denominatorIsFill = false});
  put(*item, "numerator", "1");
  EXPECT_TRUE(item->completeFill());
  EXPECT_TRUE(item->isCorrect());
  EXPECT_EQ(item->values().front(), "0.5");
}

TEST_F(FractionItemTest, SplitsOffTheWholePart) {
  const auto blankOf = [&](const char* numerator, const char* denominator) {
    return row->add(make<MixedFractionItemController>("numberLine", FractionValues{{numerator}, {denominator}},
                                                      FractionOptions{.isFill = true, .reduce = true}));
  };
  const auto mixed = blankOf("5", "4");
  put(*mixed, "numerator", "1");
  put(*mixed, "denominator", "4");
  EXPECT_FALSE(mixed->completeFill());
  put(*mixed, "whole", "2");
  EXPECT_TRUE(mixed->completeFill());
  EXPECT_FALSE(mixed->isCorrect());
  put(*mixed, "whole", "1");
  EXPECT_TRUE(mixed->isCorrect());

  const auto whole = blankOf("8", "4");
  put(*whole, "whole", "2");
  EXPECT_TRUE(whole->completeFill());
  EXPECT_TRUE(whole->isCorrect());
  whole->showFraction(true);
  run(0.6);
  EXPECT_EQ(whole->wholeFill()->card()->alpha(), 1);
  EXPECT_EQ(whole->numeratorFill()->card()->alpha(), 0);

  EXPECT_EQ(blankOf("3", "4")->wholeFill(), nullptr);
  EXPECT_EQ(blankOf("3", "0")->wholeFill(), nullptr);
}

TEST_F(FractionItemTest, ShowsAFractionAsADecimal) {
  const FractionValues values{{"45"}, {"100"}};
  const auto item = make<DecimalItemController>("numbers", values, ItemOptions{.isFill = true});
  EXPECT_EQ(item->correctValue(), "0.45");
  EXPECT_TRUE(item->hasHundredths());
  drop(*item, "0.4");
  EXPECT_FALSE(item->completeFill());
  drop(*item, "0.05");
  EXPECT_TRUE(item->completeFill());
  EXPECT_TRUE(item->isCorrect());
  EXPECT_TRUE(make<DecimalItemController>("numbers", values)->isCorrect());
}

class NumbersGroupTest : public ItemsTest {
 public:
  Ref<VerticalNumbersGroupController> addGroup(const std::string& value, NumbersGroupOptions options = {}) {
    const auto group = row->add(make<VerticalNumbersGroupController>("numbers", std::vector{value}, options));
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
  drop(*group, "4");
  EXPECT_EQ(group->children().back()->children().size(), 2U);
  EXPECT_TRUE(group->completeFill());
  EXPECT_TRUE(group->isCorrect());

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
  EXPECT_EQ(group->fill()->value(), "3.00");
  EXPECT_TRUE(group->isCorrect());
  group->removeFill();
  run(2);
  EXPECT_EQ(group->fill(), nullptr);
  EXPECT_EQ(group->children().size(), 1U);
}

TEST_F(NumbersGroupTest, AcceptsDropsOverTheWholeNumberWhenWidened) {
  const auto group = addGroup("345", {.isFill = true});
  const auto value = layer->add(makeValue("5"));
  value->setPosition(180, 200);
  EXPECT_FALSE(group->hitTest(*value));
  group->setInvisibleWidth(3 * 64);
  EXPECT_TRUE(group->hitTest(*value));
  drop(*group, "5");
  EXPECT_TRUE(group->hitTest(*value));
}

class ExchangeToggleTest : public ItemsTest {
 public:
  ExchangeToggleTest() {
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
    toggle->setToggle(true);
    toggle->setToggle(false);
    EXPECT_TRUE(clicked.empty());
    toggle->setCurrentValue("9");
    click(centreOf(*toggle));
    click(centreOf(*toggle));
    ASSERT_EQ(clicked.size(), 2U) << type;
    EXPECT_TRUE(clicked[0].show);
    EXPECT_FALSE(clicked[1].show);
    EXPECT_EQ(clicked[0].value, "10");
    EXPECT_EQ(clicked[0].id, toggle->name());
    toggle->leave();
  }
}

}  // namespace
}  // namespace om
