#include <algorithm>
#include <sstream>

#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "model/TaskModel.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {
namespace {

class DotCardsDefinitionTest : public PlayedTaskTest<> {
 public:
  Ref<AbstractType> made(int type, const std::string& sentence, const std::string& rows, const std::string& orient,
                         const std::string& offered = "cardsnumbers") {
    TaskModel::sliderType = offered;
    Json tokens = Json::array();
    std::istringstream words(sentence);
    for (std::string word; words >> word;) tokens.push_back(word);
    const auto definition = TaskDefinition::read({{"representation", "cards"},
                                                  {"taskType", std::to_string(type)},
                                                  {"sliderType", "cards"},
                                                  {"sliderContents", {"1s"}},
                                                  {"orient", orient},
                                                  {"taskArray", Json::array({tokens})},
                                                  {"displayArray", Json::parse(rows)}});
    return definition ? makeTask(*definition) : nullptr;
  }
};

TEST_F(DotCardsDefinitionTest, WhatCannotBeShownIsRefused) {
  const struct {
    int type;
    const char* orient;
    const char* sentence;
    const char* rows;
    bool sound;
  } cases[] = {
      {6, "v", "27 + 15 = 42", R"([{"cards":[4]}])", true},
      {6, "v", "27 + 15 = 42", R"([{"cards":[3]}])", false},
      {6, "v", "+ 27 15 = 42", R"([{"cards":[4]}])", false},
      {6, "v", "42 = 27 + 15", R"([{"cards":[0]}])", false},
      {6, "v", "52 - 15 = 37", R"([{"cards":[4]}])", false},
      {6, "h", "42 = 27 + 15", R"([{"cards":[0]}])", true},
      {6, "h", "27 + 15 = 42", R"([{"bars":[4]}])", false},
      {6, "h", "12000 + 1 = 12001", R"([{"cards":[4]}])", false},
      {8, "h", "52 - 18 = 0.4", R"([{"cards":[4]}])", false},
      {21, "v", "52 - 18 = 34", R"([{"cards":[0]}])", true},
      {27, "h", "230 ÷ 10 = 23", R"([{"cards":[-1]}])", false},
      {28, "v", "4 + 5 = 9", R"([{"cards":[4]}])", false},
      {18, "h", "27 + 15 = 42", R"([{"cards":[4]}])", false},
      {19, "v", "27 + 15 = 42", R"([{"cards":[4]}])", false},
      {19, "v", "27 + 15 = 42", R"([{"cards":[4]},{"numbers":[4]}])", true},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(made(test.type, test.sentence, test.rows, test.orient) != nullptr, test.sound)
        << test.type << test.orient << " " << test.sentence << " " << test.rows;
  }
}

// Each picture of the sentence is of another kind, and the tray has values for all that is asked.
TEST_F(DotCardsDefinitionTest, WhatNobodyCouldLayIsRefused) {
  const struct {
    const char* tray;
    const char* rows;
    bool sound;
  } cases[] = {
      {"cards", R"([{"cards":[4]}])", true},
      {"numbers", R"([{"cards":[4]}])", false},
      {"cards", R"([{"cards":[]}])", false},
      {"cards", R"([{"cards":[4]},{"numbers":[]}])", true},
      {"cards", R"([{"cards":[4]},{"numbers":[4]}])", false},
      {"cardsnumbers", R"([{"cards":[4]},{"numbers":[4]}])", true},
      {"cardsnumbers", R"([{"cards":[4]},{"cards":[0]}])", false},
      {"cards", R"([{"cards":[-1,4]}])", false},
  };
  for (const auto& test : cases) {
    for (const char* const orient : {"h", "v"}) {
      EXPECT_EQ(made(7, "27 + 15 = 42", test.rows, orient, test.tray) != nullptr, test.sound)
          << test.tray << " " << test.rows << orient;
    }
  }
}

// Else 1 + 000 would pass for 0 + 821 or 821 + 0.
TEST_F(DotCardsDefinitionTest, DigitByDigitAllAnswersOfABlankHaveItsPlaces) {
  TaskModel::sliderType = "cards";
  for (const auto& [other, isPlayed] : {std::pair("0", false), std::pair("405", true)}) {
    const auto definition = TaskDefinition::read(
        {{"representation", "cards"},
         {"taskType", "18"},
         {"orient", "v"},
         {"taskArray",
          Json::array({{{other, "821"}, "+", {"821", other}, "=", other == std::string("0") ? "821" : "1226"}})},
         {"displayArray", Json::parse(R"([{"cards":[0,2]}])")}});
    ASSERT_TRUE(definition);
    EXPECT_EQ(makeTask(*definition) != nullptr, isPlayed) << other;
  }
}

TEST_F(DotCardsDefinitionTest, ThousandsInColumnsAreSetOffByACommaBetweenTheCards) {
  task = made(18, "1345 + 278 = 1623", R"([{"cards":[4]}])", "v");
  view->addAt(task, 0);
  run(3);
  for (const char* const digit : {"3", "20", "600", "1000"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (item->isFill() && !item->completeFill()) drop("cards", digit, item->dropPlace().centre());
    }
  }
  const auto commas = all<ThousandsComma>();
  EXPECT_EQ(commas.size(), 2U);
  for (const auto& comma : commas) {
    for (const auto& card : all<PlaceCard>()) EXPECT_FALSE(comma->touches(*card));
  }
}

TEST_F(DotCardsDefinitionTest, AnAnswerInAColumnHasEmptyCardsForItsZeros) {
  task = made(6, "65 + 40 = 105", R"([{"cards":[4]}])", "v");
  view->addAt(task, 0);
  run(3);
  const auto items = all<TypeItemController>();
  const auto answer = *std::find_if(items.begin(), items.end(), [](const auto& item) { return item->isFill(); });
  for (const char* const part : {"100", "5"}) drop("cards", part, answer->card()->boundsOnStage().centre());
  const auto& cards = shownDots(*answer)->cards();
  ASSERT_EQ(cards.size(), 3U);
  EXPECT_EQ(cards[1]->place(), Place::Tens);
  EXPECT_EQ(cards[1]->digit(), 0);
}

}  // namespace
}  // namespace om
