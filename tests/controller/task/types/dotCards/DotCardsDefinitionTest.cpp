/*
 * Builds tasks with rows of cards and numbers from short definitions and checks them from two
 * sides. The first tests ask which definitions are refused, and with what words. The others put a
 * task on the view, let time run, drop values on its blanks and look at the items, cards and
 * sounds that come of it. The tray is set through static fields of TaskModel, so it has to be set
 * before a task is made.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <set>
#include <sstream>

#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "tests/support/Narration.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {
namespace {

// Makes tasks of a given type from one sentence. The numbers in rows count the words of the
// sentence from 0, so 4 is the answer of 27 + 15 = 42. A row with -1 alone, or with an empty list,
// has no blank of its own.
class DotCardsDefinitionTest : public PlayedTaskTest<> {
 public:
  MadeTask made(int type, const std::string& sentence, const std::string& rows, const std::string& orient,
                const std::string& offered = "cardsnumbers") {
    // What is offered comes from here and not from the definition below, whose sliderType stays
    // cards in all cases. The default has both kinds, so a case can fail for its own flaw and not
    // for its tray.
    TaskModel::sliderType = offered;
    TaskModel::sliderContents = expandTrayTokens({"1s", "10s", "100s", "1000s", ".1s"});
    Json tokens = Json::array();
    // The sentence is split at its spaces, so numbers and signs must stand apart: 27+15 would be a
    // single word.
    std::istringstream words(sentence);
    for (std::string word; words >> word;) tokens.push_back(word);
    const auto definition = TaskDefinition::read({{"representation", "cards"},
                                                  {"taskType", std::to_string(type)},
                                                  {"sliderType", "cards"},
                                                  {"sliderContents", {"1s"}},
                                                  {"orient", orient},
                                                  {"taskArray", Json::array({tokens})},
                                                  {"displayArray", Json::parse(rows)}});
    return makeTaskType(definition.value(), *view, drags, *this);
  }
  // The blank for the answer of a sum in columns.
  Ref<TypeItemController> answerOf(const std::string& sum) {
    // The blank is word 4, which is the answer only when two numbers are added. A longer sum would
    // get its blank elsewhere.
    task = made(6, sum, R"([{"cards":[4]}])", "v").type;
    view->addAt(task, 0);
    run(3);
    const auto items = all<TypeItemController>();
    // The result is used without a check for the end, so there must be a blank among the items by
    // now.
    return *std::find_if(items.begin(), items.end(), [](const auto& item) { return item->isFill(); });
  }
};

TEST_F(DotCardsDefinitionTest, WhatCannotBeShownIsRefused) {
  // An empty flaw means that the task is taken. Many cases differ from a neighbour in one point:
  // 42 = 27 + 15 is refused in a column but taken in a row, and type 14 takes 12 groups but not
  // 13.
  const struct {
    int type;
    const char* orient;
    const char* sentence;
    const char* rows;
    const char* flaw;
  } cases[] = {
      {6, "v", "27 + 15 = 42", R"([{"cards":[4]}])", ""},
      {6, "v", "27 + 15 = 42", R"([{"cards":[3]}])", "asks for a sign in a column"},
      {6, "v", "+ 27 15 = 42", R"([{"cards":[4]}])", "has a sentence that can't stand in a column"},
      {6, "v", "42 = 27 + 15", R"([{"cards":[0]}])", "has a sentence that can't stand in a column"},
      {6, "v", "52 - 15 = 37", R"([{"cards":[4]}])", "has a sentence of another taskType"},
      {6, "h", "42 = 27 + 15", R"([{"cards":[0]}])", ""},
      {6, "h", "27 + 15 = 42", R"([{"bars":[4]}])", "has bars in its displayArray, which is neither cards nor numbers"},
      {6, "h", "27 + 15 = 42", R"([{"numbers":[4]}])", "has no cards in its displayArray"},
      {6, "h", "12000 + 1 = 12001", R"([{"cards":[4]}])", "has a number of which there are no cards"},
      {8, "h", "52 - 18 = 0.4", R"([{"cards":[4]}])", "has a sentence that is not true"},
      {21, "v", "52 - 18 = 34", R"([{"cards":[0]}])", ""},
      {27, "h", "230 ÷ 10 = 23", R"([{"cards":[-1]}])", "has no blank in its displayArray"},
      {28, "v", "4 + 5 = 9", R"([{"cards":[4]}])", "has a sentence of another taskType"},
      {12, "h", "3 + 4 = 7", R"([{"cards":[4]}])", "has a sentence that does not multiply or divide whole numbers"},
      {12, "h", "3 x 4 = 12", R"([{"cards":[]}])", "has no blank in its displayArray"},
      {12, "h", "3 x 4 = 12", R"([{"cards":[2,7]}])", ""},
      {14, "h", "3 x 4 = 12", R"([{"cards":[4]}])", "has no numbers in its displayArray"},
      {14, "h", "12 x 2 = 24", R"([{"cards":[-1]},{"numbers":[0]}])", ""},
      {14, "h", "13 x 2 = 26", R"([{"cards":[-1]},{"numbers":[0]}])", "asks for more than 12 groups"},
      {12, "h", "10 x 1 = 10", R"([{"cards":[0]}])", ""},
      {12, "h", "0 x 4 = 0", R"([{"cards":[0]}])", "asks for no group"},
      {12, "h", "12 x 1 = 12", R"([{"cards":[0]}])", "asks for more than 10 groups"},
      {12, "h", "3 x 12 = 36", R"([{"cards":[0]}])", "has no 12 in its sliderContents, of which its groups are built"},
      {18, "h", "27 + 15 = 42", R"([{"cards":[4]}])", "must have orient v"},
      {19, "v", "27 + 15 = 42", R"([{"cards":[4]}])", "must have cards and numbers in its displayArray"},
      {19, "v", "27 + 15 = 42", R"([{"cards":[4]},{"numbers":[4]}])", ""},
  };
  for (const auto& test : cases) {
    // The flaw must match word for word. The tasks are only made, not shown or played.
    EXPECT_EQ(made(test.type, test.sentence, test.rows, test.orient).flaw, test.flaw)
        << test.type << test.orient << " " << test.sentence << " " << test.rows;
  }
}

// Each picture of the sentence is of another kind, and the tray has values for all that is asked.
TEST_F(DotCardsDefinitionTest, WhatNobodyCouldLayIsRefused) {
  // Here the sentence and type stay the same, and only the tray and the rows change.
  const struct {
    const char* tray;
    const char* rows;
    const char* flaw;
  } cases[] = {
      {"cards", R"([{"cards":[4]}])", ""},
      {"numbers", R"([{"cards":[4]}])", "has blanks for cards, but sliderType numbers"},
      {"cards", R"([{"cards":[]}])", "has no blank in its displayArray"},
      {"cards", R"([{"cards":[4]},{"numbers":[]}])", ""},
      {"cards", R"([{"cards":[4]},{"numbers":[4]}])", "has blanks for numbers, but sliderType cards"},
      {"cardsnumbers", R"([{"cards":[4]},{"numbers":[4]}])", ""},
      {"cardsnumbers", R"([{"cards":[4]},{"cards":[0]}])", "has two rows of a kind in its displayArray"},
      {"cards", R"([{"cards":[-1,4]}])", "has a blank beyond its sentence"},
  };
  for (const auto& test : cases) {
    // These flaws don't depend on the direction, so each case must end the same way in a row and
    // in a column.
    for (const char* const orient : {"h", "v"}) {
      EXPECT_EQ(made(7, "27 + 15 = 42", test.rows, orient, test.tray).flaw, test.flaw)
          << test.tray << " " << test.rows << orient;
    }
  }
}

// Else 1 + 000 would pass for 0 + 821 or 821 + 0.
TEST_F(DotCardsDefinitionTest, DigitByDigitAllAnswersOfABlankHaveItsPlaces) {
  TaskModel::sliderType = "cards";
  // A blank with two right answers can't be written as a plain sentence, so the definition is
  // built here without made. 0 has one digit and 821 has three, so that task is refused; 405 has
  // three as well, and 405 + 821 = 1226 is played.
  for (const auto& [other, isPlayed] : {std::pair("0", false), std::pair("405", true)}) {
    const auto definition = TaskDefinition::read(
        {{"representation", "cards"},
         {"taskType", "18"},
         {"orient", "v"},
         {"taskArray",
          Json::array({{{other, "821"}, "+", {"821", other}, "=", other == std::string("0") ? "821" : "1226"}})},
         {"displayArray", Json::parse(R"([{"cards":[0,2]}])")}});
    ASSERT_TRUE(definition);
    // A refused definition gives no task at all, so the pointer tells whether it is played.
    EXPECT_EQ(makeTask(*definition) != nullptr, isPlayed) << other;
  }
}

TEST_F(DotCardsDefinitionTest, ThousandsInColumnsAreSetOffByACommaBetweenTheCards) {
  task = made(18, "1345 + 278 = 1623", R"([{"cards":[4]}])", "v").type;
  view->addAt(task, 0);
  run(3);
  // The answer is laid from the ones up, each digit as the amount it stands for: 3 + 20 + 600 +
  // 1000 = 1623. The items are asked for anew each time, and blanks that are complete are passed
  // over.
  for (const char* const digit : {"3", "20", "600", "1000"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (item->isFill() && !item->completeFill()) drop("cards", digit, item->dropPlace().centre());
    }
  }
  const auto commas = all<ThousandsComma>();
  // One comma belongs to 1345 and one to 1623; 278 has no thousands.
  EXPECT_EQ(commas.size(), 2U);
  for (const auto& comma : commas) {
    for (const auto& card : all<PlaceCard>()) EXPECT_FALSE(comma->touches(*card));
  }
}

TEST_F(DotCardsDefinitionTest, ADigitThatIsLiftedMayComeBackToItsPlace) {
  task = made(18, "345 + 278 = 623", R"([{"cards":[4]}])", "v").type;
  view->addAt(task, 0);
  run(3);
  std::vector<Ref<TypeItemController>> filled;
  for (const char* const digit : {"3", "20"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (!item->isFill() || item->completeFill()) continue;
      drop("cards", digit, item->dropPlace().centre());
      // The blanks are kept in the order in which they were filled, so the first one holds the 3
      // of the ones.
      filled.push_back(item);
    }
  }
  const Point ones = filled.front()->dropPlace().centre();
  // The digit is let go a short way from its place, and half a second gives it time to return. The
  // other blanks are checked too, since lifting one digit must not empty them.
  drag(ones, ones + Point{25, 25});
  run(0.5);
  for (const auto& item : filled) EXPECT_TRUE(item->completeFill());
}

TEST_F(DotCardsDefinitionTest, CardsBesideAColumnShowWhatThePupilHasWritten) {
  const auto begin = [this](const char* rows) {
    // The test plays two tasks in turn, so the first has to be left before the second is made.
    if (task) task->leave();
    task = made(23, "52 - 18 = 34", rows, "v").type;
    view->addAt(task, 0);
    run(3);
  };
  const auto cards = [this] {
    std::string shown;
    for (const auto& item : all<TypeItemController>()) {
      // Signs, items that can't be seen and cards without a number are passed over, so the text
      // lists just the numbers shown as cards.
      const bool isCard = item->itemType() == "cards" && item->alpha() > 0 && isNumber(item->written());
      if (isCard) shown += item->written() + " ";
    }
    return shown;
  };
  begin(R"([{"numbers":[4]},{"cards":[]}])");
  EXPECT_EQ(cards(), "52 18 ");
  // These make 35 although 34 is right: the cards must follow what was written, not the solution.
  // Before that there is no card for the answer.
  for (const char* const digit : {"5", "30"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (item->isFill() && !item->completeFill()) drop("numbers", digit, item->dropPlace().centre());
    }
  }
  EXPECT_EQ(cards(), "52 18 35 ");
  // Of two numbers only the cards tell which are meant.
  begin(R"([{"numbers":[0,2]},{"cards":[]}])");
  // Many pairs of numbers differ by 34, so here all three cards are there from the start, before
  // anything is laid.
  EXPECT_EQ(cards(), "52 18 34 ");
}

TEST_F(DotCardsDefinitionTest, AWholeNumberBesideDecimalsIsReadWithoutAPoint) {
  http.answer = [](const HttpRequest& request) { return narration(request); };
  task = made(7, "1.5 + 2 = 3.5", R"([{"numbers":[4]},{"cards":[-1]}])", "v").type;
  view->addAt(task, 0);
  run(3);
  // Both parts go to the same blank and make 3.5 together. It is not complete after the 3, so both
  // drops are made without asking.
  for (const char* const digit : {"3", "0.5"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (item->isFill()) drop("numbers", digit, item->dropPlace().centre());
    }
  }
  task->checkButtonAction();
  finish();
  // The 2 has to stand right between the plus and the equals, with no point and no zero after it.
  EXPECT_THAT(said(sound), testing::HasSubstr("plus pre_2 equals"));
}

// "Twenty plus two minus seven minus eight": both tens that came down make the twenty.
TEST_F(DotCardsDefinitionTest, AllTensThatAreOpenedGlowAtTheirWord) {
  http.answer = [](const HttpRequest& request) { return narration(request); };
  task = made(23, "82 - 37 - 28 = 17", R"([{"numbers":[6]},{"cards":[-1]}])", "v").type;
  view->addAt(task, 0);
  run(3);
  // The ones take 7 + 8 = 15 from 2, which needs two tens: 22 - 15 = 7. Of the 8 tens 6 are left,
  // and 6 - 3 - 2 = 1 gives the 10.
  for (const char* const digit : {"7", "10"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (item->isFill() && !item->completeFill()) drop("numbers", digit, item->dropPlace().centre());
    }
  }
  ASSERT_TRUE(task->allFills());
  task->checkButtonAction();
  // The glow comes and goes while the words are spoken, so it is looked at every 0.2 seconds and
  // the highest count is kept. A count of 2 means that both tens glowed at the same moment. The
  // limit of 100 steps ends the loop even if the task is not done.
  std::ptrdiff_t most = 0;
  for (int step = 0; step < 100 && done == 0; ++step) {
    run(0.2);
    const auto items = all<TypeItemController>();
    most = std::max(most, std::count_if(items.begin(), items.end(), [](const auto& item) {
                      return item->itemType() == "numbers" && item->written() == "10" && item->filter("spoken");
                    }));
  }
  EXPECT_EQ(most, 2);
}

// Of the one that is opened in 3.02 - 1.57, nine tenths stay above the tenths.
TEST_F(DotCardsDefinitionTest, WhatStaysOfAnOpenedOneStandsAboveItsColumn) {
  http.answer = [](const HttpRequest& request) { return narration(request); };
  task = made(23, "3.02 - 1.57 = 1.45", R"([{"numbers":[4]},{"cards":[-1]}])", "v").type;
  view->addAt(task, 0);
  run(3);
  for (const char* const digit : {"0.05", "0.4", "1"}) {
    for (const auto& item : all<TypeItemController>()) {
      if (item->isFill() && !item->completeFill()) drop("numbers", digit, item->dropPlace().centre());
    }
  }
  // The sentence has to be filled before it is checked, or the loop below would watch something
  // else than the finished task.
  ASSERT_TRUE(task->allFills());
  task->checkButtonAction();
  // All that is written at some time is collected, as the 0.9 need not be there any more at the
  // end. It comes from opening the 3: ten tenths, of which one goes to the hundredths. Then 12 - 7
  // = 5, 9 - 5 = 4 and 2 - 1 = 1 give 1.45.
  std::set<std::string> seen;
  for (int step = 0; step < 200 && done == 0; ++step) {
    run(0.2);
    for (const auto& item : all<TypeItemController>()) seen.insert(item->written());
  }
  EXPECT_TRUE(seen.contains("0.9"));
}

TEST_F(DotCardsDefinitionTest, AnAnswerInAColumnHasEmptyCardsForItsZeros) {
  const auto answer = answerOf("65 + 40 = 105");
  // Nothing is laid for the tens, yet 105 needs a card between the 1 and the 5 to keep its digits
  // in their columns.
  for (const char* const part : {"100", "5"}) drop("cards", part, answer->card()->boundsOnStage().centre());
  const auto& cards = shownDots(*answer)->cards();
  // The cards run from the highest place down, so the tens are at index 1. The size is asserted
  // first, as the lines below reach into the list.
  ASSERT_EQ(cards.size(), 3U);
  EXPECT_EQ(cards[1]->place(), Place::Tens);
  EXPECT_EQ(cards[1]->digit(), 0);
}

TEST_F(DotCardsDefinitionTest, AnAnswerOfThousandsStandsUnderItsColumns) {
  const auto answer = answerOf("1345 + 1278 = 2623");
  // The whole answer is laid as one value instead of digit by digit. It is moved over the blank
  // before HIT_TEST is sent, so that it is tested at that place.
  const auto value = drags->add(make<SliderItemController>("2623", false, drags, "cards"));
  value->setPosition(answer->dropPlace().centre());
  bus.dispatchEvent(TaskEvent::HIT_TEST, {.item = value});
  std::map<Place, double> columns;
  for (const auto& card : all<PlaceCard>()) {
    const double x = card->boundsOnStage().x;
    // The first card of a place sets the mark, since emplace keeps the entry that is there. Each
    // later card of that place, in whichever number, must have the same left edge to within 1.
    EXPECT_NEAR(columns.emplace(card->place(), x).first->second, x, 1);
  }
  // All three numbers have thousands, hundreds, tens and ones, so four columns must have been
  // seen.
  EXPECT_EQ(columns.size(), 4U);
}

}  // namespace
}  // namespace om
