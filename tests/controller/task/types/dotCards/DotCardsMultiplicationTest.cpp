/*
 * Plays multiplication and division tasks on dot cards: a sentence such as "3 x 4 = 12" becomes a
 * task, values are dropped on its blanks, and it is checked or helped by hints. The tests then
 * look at the stage: the values held, the rows that are visible, the dots that are lit or red, and
 * whether the task counts as done. A task has to be started before anything is dropped, since
 * blanks are looked up among the items on the stage. After a check or a hint, time has to pass
 * before its effects can be read.
 */
#include <cmath>
#include <map>
#include <sstream>

#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/PlusMinusButton.hpp"
#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "utils/StringUtil.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {
namespace {

class DotCardsMultiplicationTest : public PlayedTaskTest<> {
 public:
  DotCardsMultiplicationTest() { representation = "cards"; }

  // "3 x 4 = 12" with the blanks of both rows as JSON. "3|4" is a list of answers.
  void start(int type, const std::string& sentence, const std::string& cards, const std::string& numbers = "") {
    // A word with a bar becomes a list of its two sides, so "3|4 x 4|3 = 12" gives five tokens,
    // the first and third of them lists. The positions in cards and numbers count these tokens
    // from 0: in a sentence of five, 4 is the last.
    Json tokens = Json::array();
    std::istringstream words(sentence);
    for (std::string word; words >> word;) {
      const std::size_t gap = word.find('|');
      tokens.push_back(gap == std::string::npos ? Json(word) : Json({word.substr(0, gap), word.substr(gap + 1)}));
    }
    const std::string rows =
        R"([{"cards":)" + cards + "}" + (numbers.empty() ? "]" : R"(,{"numbers":)" + numbers + "}]");
    // Two characters are the empty list "[]", so a longer text has something in it. "[4]" with
    // "[4]" gives a tray of both kinds, "[-1]" with "[4]" one of numbers, "[4]" with "[]" one of
    // cards.
    const bool both = cards.size() > 2 && numbers.size() > 2 && cards != "[-1]";
    PlayedTaskTest::start({{"taskType", std::to_string(type)},
                           {"wp", wordProblem.empty() ? Json() : Json(wordProblem)},
                           {"sliderType", both              ? "cardsnumbers"
                                          : cards == "[-1]" ? "numbers"
                                                            : "cards"},
                           {"sliderContents", {"1s", "10s", "100s", "444"}},
                           {"taskArray", Json::array({tokens})},
                           {"displayArray", Json::parse(rows)}});
  }

  // Looked up afresh at each call, because a drop can add or remove slots. The order is that of
  // all(), and the numbers in the steps rest on it.
  [[nodiscard]] std::vector<Ref<TypeItemController>> blanks(const std::string& kind) const {
    auto items = all<TypeItemController>();
    std::erase_if(items, [&](const auto& item) { return !item->isFill() || item->itemType() != kind; });
    return items;
  }
  // A number of several places is put together from the tray's.
  void take(const Step& step) override {
    // Steps count from 1, and at() throws if there is no such blank. The blank is picked before
    // the first part falls, so every part goes to the same one even if slots are added meanwhile;
    // its centre is read again for each part.
    const auto blank = blanks(step.kind).at(step.number - 1);
    for (const auto& part : StringUtil::separate(step.value)) {
      drop(step.kind, part, blank->card()->boundsOnStage().centre());
    }
  }

  // Sums of what the dots are worth, not numbers of dots: two lit tens and a lit one make 21. Red
  // dots of the groups and of the whole go into one sum.
  struct Picture {
    int groupsLit = 0;
    int wholeLit = 0;
    int red = 0;
  };
  [[nodiscard]] Picture picture() const {
    const auto rows = all<GroupsRow>();
    Picture seen;
    const auto add = [&](const Ref<TypeItemController>& item, int& lit) {
      for (const auto& dot : shownDots(*item)->dots()) {
        // The place serves as a power of ten, so a dot at place 1 counts 10. This is for whole
        // numbers: below place 0 the cast would leave 0.
        const int value = static_cast<int>(std::pow(10, static_cast<int>(dot->place())));
        if (dot->look() == Dot::Look::Lit) lit += value;
        if (dot->look() == Dot::Look::Red) seen.red += value;
      }
    };
    for (const auto& group : rows.front()->groups()) add(group, seen.groupsLit);
    add(rows.front()->whole(), seen.wholeLit);
    return seen;
  }
  // As it is when all groups are counted.
  Picture countedPicture(bool wrong) {
    // Looks every tenth of a second, for 30 seconds at most. Red ends the search at once, since it
    // marks what the count has left over. When the lit groups become fewer, the lights are going
    // out, and the picture before that is returned. With a right answer the search also ends once
    // the task is done.
    Picture last;
    for (int step = 0; step < 300; ++step) {
      run(0.1);
      const Picture now = picture();
      if (now.red > 0) return now;
      if (now.groupsLit < last.groupsLit) break;
      last = now;
      if (!wrong && done > 0) break;
    }
    return last;
  }

  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/dot-cards.json");
  // To be set before start(), which passes an empty one on as null.
  std::string wordProblem;
};

TEST_F(DotCardsMultiplicationTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const struct {
    const char* id;
    // Steps name the kind, the number of the blank and the value: 36012 gets 20 and 2 on its first
    // blank, which makes 22 where 12 is right. In 36212 and 36115 the mistake is one group too
    // many.
    const char* wrong;
    const char* answer;
    int scoreByHints;
  } cases[] = {
      {"36012", "cards 1 20, cards 1 2", "cards 1 10, cards 1 2", 1},
      {"36112", "cards 2 5", "cards 3 6", 0},
      {"36212", "cards 1 8, cards 2 8, cards 3 8", "cards 1 8, cards 2 8", 0},
      {"36013", "cards 1 20, cards 1 2, numbers 1 20, numbers 1 2", "cards 1 1, cards 1 20, numbers 1 1, numbers 1 20",
       0},
      {"36113", "cards 1 20, cards 1 4, numbers 1 20, numbers 1 3", "cards 1 20, cards 1 4, numbers 1 20, numbers 1 4",
       0},
      {"36014", "numbers 1 5, numbers 2 10, numbers 2 3", "numbers 1 5, numbers 2 10, numbers 2 5", 0},
      {"36015", "cards 1 10, cards 1 1", "cards 1 10, cards 1 2", 1},
      {"36115", "cards 1 7, cards 2 7, cards 3 7", "cards 1 7, cards 2 7", 0},
      {"36215", "cards 1 3", "cards 1 9", 0},
      {"36016", "cards 1 5, numbers 1 3", "cards 1 5, numbers 1 5", 0},
      {"36017", "numbers 1 4", "numbers 1 3", 0},
      {"36901", "cards 1 5, numbers 1 5", "cards 1 6, numbers 1 6", 0},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.id);
    expectToBeSolved(member(tasks, test.id), test.wrong, {test.answer}, test.scoreByHints);
  }
}

TEST_F(DotCardsMultiplicationTest, TheCountShowsWhatTheNumbersSay) {
  const struct {
    int type;
    const char* form;  // G groups of S are W
    const char* cards;
    const char* numbers;
    // The last letter is the number that the pupil gives, and the one that is made wrong below.
    const char* asked;
  } cases[] = {
      {12, "G x S = W", "[4]", "", "cards 1 W"},
      {12, "W = G x S", "[0]", "", "cards 1 W"},
      {12, "G x S = W", "[2]", "", "cards 1 S"},
      {12, "W = G x S", "[4]", "", "cards 1 S"},
      {13, "G x S = W", "[4]", "[4]", "cards 1 W, numbers 1 W"},
      {14, "G x S = W", "[-1]", "[4]", "numbers 1 W"},
      {14, "W = G x S", "[-1]", "[2]", "numbers 1 G"},
      {15, "W ÷ G = S", "[0]", "", "cards 1 W"},
      {15, "S = W ÷ G", "[0]", "", "cards 1 S"},
      {16, "S = W ÷ G", "[2]", "[]", "cards 1 W"},
      {17, "W ÷ G = S", "[-1]", "[4]", "numbers 1 S"},
      {17, "S = W ÷ G", "[-1]", "[4]", "numbers 1 G"},
  };
  const std::pair<int, int> products[] = {{1, 1}, {2, 10}, {3, 15}, {5, 6}, {8, 12}, {12, 11}};
  for (const auto& test : cases) {
    for (const auto& [groups, size] : products) {
      for (const int wrong : {0, 1, 3, -1}) {
        std::map<char, int> numbers = {{'G', groups}, {'S', size}, {'W', groups * size}};
        // Reads the numbers as they are when it is called. The sentence is filled in before the
        // answer is changed and stays right; the step is filled in afterwards and carries the
        // mistake.
        const auto filled = [&](const std::string& text) {
          std::string result;
          for (const char letter : text) {
            result += numbers.contains(letter) ? std::to_string(numbers[letter]) : std::string(1, letter);
          }
          return result;
        };
        const std::string sentence = filled(test.form);
        const char asked = std::string(test.asked).back();
        const auto parts = [&] { return StringUtil::separate(std::to_string(numbers[asked])).size(); };
        const std::size_t room = parts();
        numbers[asked] += wrong;
        // Skips mistakes that are not to be tried: 1 x 1 with one less would need a 0, 12 groups
        // with one more would be 13, and some values break into more or fewer parts than the right
        // answer does.
        if (numbers[asked] < 1 || parts() != room || (asked == 'G' && numbers[asked] > 12)) continue;
        SCOPED_TRACE(std::to_string(test.type) + ": " + sentence + ", " + filled(test.asked));
        start(test.type, sentence, test.cards, test.numbers);
        drop(filled(test.asked));
        ASSERT_TRUE(task->allFills());
        task->checkButtonAction();
        const Picture seen = countedPicture(wrong != 0);
        const int whole = numbers['W'];
        // The count goes group by group until the groups run out or the whole has too little left
        // for another. With 5 x 6 and an answer of 29, 29 / 6 gives 4 steps, so 24 are counted.
        const int steps = std::min(numbers['G'], whole / numbers['S']);
        const int counted = steps * numbers['S'];
        EXPECT_EQ(seen.groupsLit, counted);
        // Lit and red together must make up everything on show. In the example that is 29 + 30 =
        // 59: 24 lit on either side, and 11 red, which are 5 of the whole and one group of 6.
        EXPECT_EQ(seen.groupsLit + seen.wholeLit + seen.red, whole + numbers['G'] * numbers['S']);
        // Ones can't be seen in a hundred, so of a wrong whole a ten more may be left.
        EXPECT_NEAR(seen.wholeLit, counted, wrong != 0 && whole > 100 ? 9 : 0);
        EXPECT_EQ(seen.red > 0, wrong != 0);
        run(30);
        EXPECT_EQ(done, wrong == 0 ? 1 : 0);
      }
    }
  }
}

TEST_F(DotCardsMultiplicationTest, GroupsAreBuiltWithCardsOfTheirSizeAndWithButtons) {
  start(12, "10 x 4 = 40", "[0]");
  // "1 of 2" means one group built and one slot open for the next.
  const auto groups = [this] {
    const auto slots = blanks("cards");
    const auto built = std::count_if(slots.begin(), slots.end(), [](const auto& slot) { return slot->fill(); });
    return std::to_string(built) + " of " + std::to_string(slots.size());
  };
  // The buttons are looked up for each press, and plus comes first. A failed ASSERT leaves just
  // this lambda, not the test.
  const auto press = [&](const char* which) {
    const auto buttons = all<PlusMinusButton>();
    ASSERT_EQ(buttons.size(), 2U);
    clickOn(*buttons[*which == '+' ? 0 : 1]);
  };
  // A card of 5 does not fit groups of 4, so it must not stay in the slot.
  drop("cards 1 5");
  EXPECT_EQ(groups(), "0 of 1");
  EXPECT_FALSE(task->allFills());
  drop("cards 1 4");
  EXPECT_EQ(groups(), "1 of 2");
  press("-");
  EXPECT_EQ(groups(), "0 of 1");
  EXPECT_FALSE(task->allFills());
  drop("cards 1 4");
  // One card and twelve presses would make 13 groups. The presses past ten must change nothing,
  // and at ten no open slot is added.
  for (int i = 0; i < 12; ++i) press("+");
  EXPECT_EQ(groups(), "10 of 10");
  press("-");
  EXPECT_EQ(groups(), "9 of 10");
  // Nine groups of 4 are 36, not 40, so the check clears them and leaves a single open slot.
  task->checkButtonAction();
  run(25);
  EXPECT_EQ(groups(), "0 of 1");

  // Too many are no dead end for who presses only the hint.
  start(15, "8 ÷ 2 = 4", "[2]");
  drop("cards 1 4, cards 2 4, cards 3 4");
  task->hintButtonAction();
  run(25);
  EXPECT_EQ(done, 1);
}

TEST_F(DotCardsMultiplicationTest, OneDropFillsAllGroupsAndAMissClearsThem) {
  start(12, "3 x 12 = 36", "[2]");
  // A value and a space for each group, so three empty groups read as three spaces.
  const auto held = [this] {
    std::string values;
    for (const auto& group : blanks("cards")) values += shownValue(*group) + " ";
    return values;
  };
  // The two parts go to different groups, 10 to the second and 2 to the third. Both count for all
  // groups, so each ends up with 12.
  drop("cards 2 10");
  EXPECT_FALSE(task->allFills());
  drop("cards 3 2");
  EXPECT_EQ(held(), "12 12 12 ");
  // Let go away from the groups. This must empty all three, and no dragged card may be left behind
  // in drags.
  drop("cards", "5", {500, 500});
  EXPECT_EQ(held(), "   ");
  EXPECT_TRUE(drags->children().empty());
}

TEST_F(DotCardsMultiplicationTest, OfSeveralAnswersTheCardsShowTheFirst) {
  // The first answers read 3 x 4 = 12, so the cards stand for 3 groups of 4. Writing 4 and 3 below
  // them does not match that picture and is not accepted, although both numbers are in the lists.
  for (const auto& [numbers, right] : {std::pair("numbers 1 4, numbers 2 3", 0), {"numbers 1 3, numbers 2 4", 1}}) {
    start(13, "3|4 x 4|3 = 12", "[2]", "[0,2]");
    drop(std::string("cards 1 ") + (right ? "4, " : "3, ") + numbers);
    task->checkButtonAction();
    run(25);
    EXPECT_EQ(done, right) << numbers;
  }
}

TEST_F(DotCardsMultiplicationTest, TheCardsFollowTheNumbers) {
  start(14, "12 x 9 = 108", "[-1]", "[0,4]");
  const auto rows = all<GroupsRow>();
  // Reads the row whether it is visible or not, so the cards can be followed while alpha is still
  // 0.
  const auto shown = [&] {
    std::string values;
    for (const auto& item : rows.front()->items()) values += shownValue(*item) + " ";
    return values;
  };
  EXPECT_EQ(shown(), "= ");
  drop("numbers 1 3");
  EXPECT_EQ(shown(), "9 9 9 = ");
  EXPECT_EQ(rows.front()->alpha(), 0);
  drop("numbers 1 10");  // there is no room for 13 groups
  EXPECT_EQ(shown(), "9 9 9 = ");
  drop("numbers 2 100");
  EXPECT_EQ(shown(), "9 9 9 = 100 ");
  task->hintButtonAction();  // takes both out; a lone "=" would not help
  run(10);
  EXPECT_EQ(rows.front()->alpha(), 0);
  EXPECT_EQ(shown(), "9 9 9 9 9 9 9 9 9 9 9 9 = ");
  // The first hint gave the twelve groups but no whole. The second completes the sentence, and now
  // the row may appear.
  task->hintButtonAction();
  run(10);
  EXPECT_EQ(rows.front()->alpha(), 1);
}

TEST_F(DotCardsMultiplicationTest, TheCardsDoNotShowANumberThatTheDirectionsHaveRefused) {
  PlayedTaskTest::start(member(tasks, "36014"));  // "5 groups of 3"
  // 4 contradicts the 5 groups of the directions. The row does appear, but without groups, so the
  // refused number is not drawn.
  check("numbers 1 4, numbers 2 15");
  EXPECT_EQ(all<GroupsRow>().front()->alpha(), 1);
  EXPECT_TRUE(all<GroupsRow>().front()->groups().empty());
}

TEST_F(DotCardsMultiplicationTest, HiddenRowsDoNotTellTheAnswer) {
  // In both sentences the cards ask for 12, so the same steps serve: 10 and 3 are wrong, 10 and 2
  // are right. The row of numbers may become visible after the right ones, not before.
  for (const int type : {13, 16}) {
    const std::string sentence = type == 13 ? "3 x 4 = 12" : "12 ÷ 3 = 4";
    start(type, sentence, type == 13 ? "[4]" : "[0]", "[-1]");
    const auto numbers = [this] {
      auto items = all<TypeItemController>();
      std::erase_if(items, [](const auto& item) { return item->itemType() != "numbers"; });
      return items.front()->parent()->alpha();
    };
    EXPECT_EQ(numbers(), 0);
    check("cards 1 10, cards 1 3");
    EXPECT_EQ(numbers(), 0);
    check("cards 1 10, cards 1 2");
    EXPECT_EQ(numbers(), 1);
    EXPECT_EQ(done, 1);

    // Now the cards are the hidden row. Either sentence has three groups, which is why one
    // expectation fits both types.
    start(type, sentence, "[-1]", "[4]");
    const std::string answer = type == 13 ? "numbers 1 10, numbers 1 2" : "numbers 1 4";
    EXPECT_EQ(all<GroupsRow>().front()->alpha(), 0);
    check(answer);
    EXPECT_EQ(all<GroupsRow>().front()->groups().size(), 3U);
    EXPECT_EQ(done, 1);
  }
}

TEST_F(DotCardsMultiplicationTest, ACardInTheMiddleOfASlotCountsThere) {
  start(12, "5 x 444 = 2220", "[0]");  // made small to have room
  for (int built = 0; built < 5; ++built) {
    // The last slot is the open one. Its centre is taken anew for each card, as the slots may have
    // moved.
    drop("cards", "444", blanks("cards").back()->card()->boundsOnStage().centre());
    const auto slots = blanks("cards");
    EXPECT_EQ(std::count_if(slots.begin(), slots.end(), [](const auto& slot) { return slot->fill(); }), built + 1);
  }
}

TEST_F(DotCardsMultiplicationTest, EverythingHasItsPlaceOnTheStage) {
  const struct {
    int type;
    const char* sentence;
    const char* cards;
    const char* numbers;
  } cases[] = {{12, "10 x 9 = 90", "[4]", ""},      {12, "9 = 9 x 1", "[2]", ""},
               {13, "12 x 12 = 144", "[4]", "[4]"}, {13, "1 x 999 = 999", "[4]", "[]"},
               {16, "100 ÷ 10 = 10", "[0]", "[0]"}, {16, "10 = 100 ÷ 10", "[0]", "[0]"}};
  for (const auto& test : cases) {
    for (const char* const problem : {"", "Mia has some boxes.<br>How many shells are in them?"}) {
      SCOPED_TRACE(std::string(test.sentence) + problem);
      wordProblem = problem;
      start(test.type, test.sentence, test.cards, test.numbers);
      // Opens the tray and gives it a second to arrive, since its upper edge is the floor that the
      // cards must stay above.
      GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::ACTIVE_SLIDER, true);
      run(1);
      const auto items = all<TypeItemController>();
      const double floor = view->sliderView()->holder()->boundsOnStage().y;
      for (std::size_t i = 0; i < items.size(); ++i) {
        const Rect place = items[i]->card()->boundsOnStage();
        EXPECT_GE(place.left(), 90);  // beside the buttons
        EXPECT_LE(place.right(), Stage::WIDTH - 90);
        EXPECT_GE(place.top(), *problem == 0 ? 50 : WordProblemController::BOTTOM);
        EXPECT_LE(place.bottom(), floor);
        // Compares with earlier items alone, so each pair is tested once and no card with itself.
        for (std::size_t other = 0; other < i; ++other) EXPECT_FALSE(items[i]->card()->touches(*items[other]->card()));
      }
    }
  }
}

TEST_F(DotCardsMultiplicationTest, NumbersUnderWideCardsStayOnTheStage) {
  start(14, "9 x 25 = 225", "[-1]", "[0,4]");
  run(3);
  // One hint for each of the two blanks, so the widest numbers are in place when the right edge is
  // measured.
  for (int hint = 0; hint < 2; ++hint) {
    task->hintButtonAction();
    run(8);
  }
  for (const auto& item : all<TypeItemController>())
    EXPECT_LE(item->card()->boundsOnStage().right(), Stage::WIDTH - 90);
}

TEST_F(DotCardsMultiplicationTest, NoStepOfACheckOutlivesItsTask) {
  // Leaves at 24 different moments, from 0.25 to 11.75 seconds into the check of a wrong answer,
  // 13 instead of 12.
  for (double seconds = 0.25; seconds < 12; seconds += 0.5) {
    start(13, "3 x 4 = 12", "[4]", "[]");
    drop("cards 1 10, cards 1 3");
    task->checkButtonAction();
    run(seconds);
    // Listens from here on: an end announced before is not counted, but one sent by leave() itself
    // would be.
    const Heard ends(TaskEvent::CHECKING_SEQUENCE_COMPLETE);
    std::exchange(task, nullptr)->leave();
    // Compared again after 20 more seconds, in which a step left over from the check would change
    // the score or announce an end.
    const int score = TaskModel::score;
    run(20);
    EXPECT_EQ(ends.times, 0) << seconds;
    EXPECT_EQ(TaskModel::score, score) << seconds;
  }
}

}  // namespace
}  // namespace om
