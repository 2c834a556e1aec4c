/*
 * Checks the assessment's items: that the key gets the full score, that pictures and sounds exist,
 * that the arithmetic is right and that faulty items are named. forEachItem() hands each item of
 * the four practice tests to a check. rightAnswer() builds from an item's key the answer string
 * that the scoring reads, while Calculation, isTrue() and shownBy() reckon texts and picture names
 * independently of the key, so that the two can be compared. The tests share one bank; the one
 * about a folder of one's own writes a small bank to a temporary place and removes it at the end.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <regex>

#include "assessment/CAT/CATitem.hpp"
#include "assessment/CAT/itemScoring.hpp"
#include "platform/Numbers.hpp"
#include "server/assessment/ItemBank.hpp"
#include "server/assessment/ItemFlaws.hpp"
#include "server/assessment/ItemPictures.hpp"

namespace om {
namespace {

using assessment::Item;

// Loaded at the first call and then shared, so the practice content is read only once for all
// tests.
const ItemBank& bank() {
  static const ItemBank BANK(PRACTICE_CONTENT);
  return BANK;
}

// ASSERT_TRUE can only stand in a function that returns nothing, and it leaves just this function:
// a missing test ends the walk, not the program. The trace puts id and question text beside any
// failure inside the check.
void forEachItem(const std::function<void(const Item& item)>& check) {
  for (const char* const name : {"benchmark", "short", "kinds", "reading"}) {
    ASSERT_TRUE(bank().test(name)) << name;
    for (const auto& id : bank().test(name)->items) {
      SCOPED_TRACE(id + " " + bank().item(id)->at("qTxt"));
      check(Item(*bank().item(id)));
    }
  }
}

// The search goes on behind the inserted text, so a replacement that contains what is looked for
// isn't replaced again. What is looked for must not be empty, or the loop would find it at every
// place.
std::string replaced(std::string text, const std::string& from, const std::string& to) {
  for (auto at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
  return text;
}

// "<f>{3}{4}" as "(3:4)", and so on.
std::string withoutMarkup(const std::string& text) {
  static const std::regex FRACTION(R"(<f>\{(\d+)\}\{(\d+)\})");
  static const std::regex POWER(R"((\d+)<power>\{?(\d+)\}?)");
  static const std::regex THOUSANDS(R"((\d),(\d{3}))");
  // The brackets keep a fraction together when it is divided by another: 1/2 by 3/4 becomes
  // (1:2):(3:4), about 0.67, while 1:2:3:4 would be about 0.04.
  std::string plain = std::regex_replace(text, FRACTION, "($1:$2)");
  plain = std::regex_replace(plain, POWER, "$1^$2");
  plain = std::regex_replace(plain, THOUSANDS, "$1$2");
  // All signs for division end up as a colon, so Calculation has to know only one.
  return replaced(replaced(replaced(replaced(plain, "&times;", "*"), "&divide;", ":"), "/", ":"), " ", "");
}

// What an item's text adds up to; NaN when it is no calculation.
class Calculation {
 public:
  explicit Calculation(const std::string& text) : _text(withoutMarkup(text)) {}
  // Text left over means that it was no calculation. A whole number right before a fraction, as in
  // 1(1:2), stops at the bracket and gives NaN. Reading moves _at forward for good, so each object
  // gives its value once; valueOf() makes a new one each time.
  double value() {
    const double sum = terms();
    return _at == _text.size() ? sum : std::nan("");
  }

 private:
  // Moves on only when the sign matches. The comparison after the increment is true for every step
  // forward and is there to make the step part of the condition.
  bool take(char sign) { return _at < _text.size() && _text[_at] == sign && ++_at > 0; }
  // Works from left to right, so 10-3-2 is 5. Products are finished in factors() before they are
  // added, so 2+3*4 is 14.
  double terms() {
    double sum = factors();
    while (_at < _text.size()) {
      if (take('+')) {
        sum += factors();
      } else if (take('-')) {
        sum -= factors();
      } else {
        break;
      }
    }
    return sum;
  }
  // Takes its signs from left to right as they come: 12:3*2 is 4*2 = 8.
  double factors() {
    double product = number();
    while (_at < _text.size()) {
      if (take('*')) {
        product *= number();
      } else if (take(':')) {
        product /= number();
      } else if (take('^')) {
        product = std::pow(product, number());
      } else {
        break;
      }
    }
    return product;
  }
  // A bracket starts again at terms(), so brackets can be nested. A missing closing bracket or a
  // place without digits gives NaN, and so does a number with a minus in front, since the sign is
  // only known between two terms.
  double number() {
    if (take('(')) {
      const double inside = terms();
      return take(')') ? inside : std::nan("");
    }
    // With no other character behind the digits the search gives npos, which min() turns into the
    // end of the text.
    const std::size_t end = std::min(_text.find_first_not_of("0123456789.", _at), _text.size());
    const std::string digits = _text.substr(_at, end - _at);
    _at = end;
    return isNumber(digits) ? toNumber(digits) : std::nan("");
  }

  std::string _text;
  std::size_t _at = 0;
};

double valueOf(const std::string& text) { return Calculation(text).value(); }
// Results of division and decimals are seldom exact: 0.1 + 0.2 is not quite 0.3 as a double. NaN
// equals nothing here.
bool areEqual(double a, double b) { return std::abs(a - b) < 1e-9; }

// "7 + 5 = 12", "3 > 2"; nothing when a side is no calculation.
std::optional<bool> isTrue(const std::string& sentence) {
  // The markup has to go first, or the bracket that opens a fraction's tag would be taken for
  // "less than".
  const std::string plain = withoutMarkup(sentence);
  const auto sign = plain.find_first_of("=<>");
  if (sign == std::string::npos) return std::nullopt;
  const double left = valueOf(plain.substr(0, sign));
  const double right = valueOf(plain.substr(sign + 1));
  if (std::isnan(left) || std::isnan(right)) return std::nullopt;
  return plain[sign] == '=' ? areEqual(left, right) : plain[sign] == '<' ? left < right : left > right;
}

// The number that a picture shows.
double shownBy(const std::string& picture) {
  // Collects each run of digits in the name, so "array-3-4" gives 3 and 4. The inner search jumps
  // over the run just read; when the name ends with it, both searches give npos and the loop
  // stops.
  std::vector<int> numbers;
  for (std::size_t at = picture.find_first_of("0123456789"); at != std::string::npos;
       at = picture.find_first_of("0123456789", picture.find_first_not_of("0123456789", at)))
    numbers.push_back(toInt(picture.substr(at)));
  const auto is = [&](const char* kind) { return picture.find(kind) != std::string::npos; };
  if (numbers.empty()) return std::nan("");
  // The first kind that is found in the name decides. Here the numbers are multiplied, 3 and 4 to
  // 12; the start value 1.0 makes it a product of doubles.
  if (is("array") || is("tiles") || is("cubes"))
    return std::accumulate(numbers.begin(), numbers.end(), 1.0, std::multiplies<>());
  // Here each number counts by itself: 10, 5 and 1 make 16.
  if (is("coins") || is("pans")) return std::accumulate(numbers.begin(), numbers.end(), 0.0);
  // Such a picture needs two numbers, where the pencil begins and where it ends: from 2 to 7 it is
  // 5 long.
  if (is("pencil")) return numbers[1] - numbers[0];
  // The factor 1.0 prevents a division of whole numbers, in which 3 of 4 would be 0 instead of
  // 0.75.
  if (is("pie") || is("bar-")) return 1.0 * numbers[0] / numbers[1];
  if (is("things") || is("heap") || is("frame") || is("blocks") || is("strip")) return numbers[0];
  // An unknown kind gives NaN, so the checks pass over it instead of failing.
  return std::nan("");
}

// Units are taken off first, so 25¢ counts as 25 and 7 cm as 7; with them the text would be no
// calculation.
double meant(const std::string& content) {
  return assessment::isPicture(content) ? shownBy(content) : valueOf(replaced(replaced(content, "¢", ""), " cm", ""));
}

// Only choices that have content count, in the order of the alphabet.
std::string letters(const Item& item) {
  std::string all;
  for (const char letter : std::string("abcdef"))
    if (!item.text(letter + std::string("Content")).empty()) all += letter;
  return all;
}

// Each qType has its own form of answer. Types without a branch of their own use the key itself,
// up to its first comma.
std::string rightAnswer(const Item& item) {
  const std::string& type = item.text("qType");
  const std::string& key = item.text("sCorrect");
  std::string answer;
  if (type == "3") {
    // One target number for each choice, in the order of the letters: with 2, 1, 0 and 3 as the
    // Correct fields of a to d it is "2,1,0,3".
    for (const char letter : std::string("abcd"))
      if (!item.text(letter + std::string("Content")).empty())
        answer += item.text(letter + std::string("Correct")) + (letter == 'd' ? "" : ",");
    return answer;
  }
  if (type == "4") {
    // All four regions are named even when the key is silent about some: "a=3,b=2" becomes
    // "a:3,b:2,c:0,d:0". The map keeps them in order.
    std::map<char, int> regions = {{'a', 0}, {'b', 0}, {'c', 0}, {'d', 0}};
    // Steps from one comma to the next. When none is left, min() gives the last character, and
    // adding 1 ends the loop; an empty key never enters it.
    for (std::size_t at = 0; at < key.size(); at = std::min(key.find(',', at), key.size() - 1) + 1)
      if (key[at + 1] == '=') regions[key[at]] = toInt(key.substr(at + 2));
    // If only a sum is asked for, a gets what b leaves of it: "a+b=5" alone becomes a:5 and b:0.
    if (key.starts_with("a+b=")) regions['a'] = toInt(key.substr(4)) - regions['b'];
    for (const auto& [region, value] : regions)
      answer += (region == 'a' ? "" : ",") + std::string(1, region) + ":" + std::to_string(value);
    return answer;
  }
  if (type == "6") {
    // The first field has no number, the others run from 2 to 5. Each answer is joined to the time
    // limit, so 6 with a limit of 9 is "6:9".
    for (const char* const number : {"", "2", "3", "4", "5"}) {
      const std::string& value = item.text(std::string("sCorrect") + number);
      if (!value.empty()) answer += (answer.empty() ? "" : ",") + value + ":" + item.text("timeLimit");
    }
    return answer;
  }
  if (type == "8") {
    for (const char letter : letters(item))
      if (item.text(letter + std::string("Correct")) == "1")
        answer += (answer.empty() ? "" : ",") + std::string(1, letter);
    return answer;
  }
  // Of several accepted spellings the first is used: "0.5, .5" gives "0.5". Without a comma the
  // whole key is taken.
  return key.substr(0, key.find(','));
}

TEST(AssessmentItems, TheKeyGivesTheFullScoreAndTheHighestCategory) {
  forEachItem([](const Item& item) {
    const std::string score = assessment::itemScoring::scoreItem(item, rightAnswer(item));
    EXPECT_EQ(toNumber(score), 1) << rightAnswer(item);
    const assessment::CATitem calibrated(item);
    EXPECT_TRUE(calibrated.isCalibrated());
    // A full score alone isn't enough: the calibrated item must also sort it into its highest
    // category.
    EXPECT_EQ(calibrated.addobs(score).category, calibrated.addobs(score).highest);
  });
}

TEST(AssessmentItems, EveryPictureAndSoundIsThere) {
  forEachItem([](const Item& item) {
    for (const auto& [field, value] : *bank().item(item.text("questionID"))) {
      // The bank's own fields are searched rather than a fixed list, so a picture or sound counts
      // whatever field it is in. Both endings have four characters, which are cut off for the
      // lookup.
      if (value.ends_with(".png")) {
        EXPECT_TRUE(itemPicture(value.substr(0, value.size() - 4))) << value;
      }
      if (value.ends_with(".mp3")) {
        EXPECT_FALSE(bank().said(value.substr(0, value.size() - 4)).empty()) << value;
      }
    }
  });
}

// Of each text that is a calculation, whatever it looks for must come out, and no other choice may.
TEST(AssessmentItems, AnswersAreRightByArithmetic) {
  // Counts what was really compared. Texts that are no calculation are passed over silently, so
  // without the count a broken reader would let the test succeed with nothing checked.
  int reckoned = 0;
  const std::string box = "<emptybox>";
  forEachItem([&](const Item& item) {
    const std::string& type = item.text("qType");
    const std::string& text = item.text("qTxt");
    const std::string& picture = item.text("qImg");
    const auto checkChoices = [&](const std::function<std::optional<bool>(const std::string& content)>& isRight) {
      for (const char letter : letters(item)) {
        const std::string& content = item.text(letter + std::string("Content"));
        const auto right = isRight(content);
        if (!right) continue;
        ++reckoned;
        // With type 8 each choice has its own mark, as several can be right; with the other types
        // sCorrect names the one letter.
        EXPECT_EQ(*right, type == "8" ? item.text(letter + std::string("Correct")) == "1"
                                      : item.text("sCorrect") == std::string(1, letter))
            << content;
      }
    };
    const auto equals = [](double value) {
      // The value is captured as a copy, because the inner function is used after equals() has
      // returned.
      return [value](const std::string& content) -> std::optional<bool> {
        const double own = meant(content);
        if (std::isnan(value) || std::isnan(own)) return std::nullopt;
        return areEqual(value, own);
      };
    };
    // Cuts out what stands between the 8 characters of the opening and the last question mark:
    // "What is 7 + 5?" leaves "7 + 5".
    if (type == "1" && text.starts_with("What is ")) checkChoices(equals(valueOf(text.substr(8, text.rfind('?') - 8))));
    if (type == "1" && text.starts_with("Which") && text.find("equals ") != std::string::npos) {
      const auto from = text.find("equals ") + 7;
      checkChoices(equals(valueOf(text.substr(from, text.rfind('?') - from))));
    }
    if ((type == "1" || type == "2") && !picture.empty()) checkChoices(equals(shownBy(picture)));
    // The box can stand in the text or in qImg. Each choice is put into it in turn: in "7 + box =
    // 12" a 5 makes the sentence true and a 6 makes it false.
    if (type == "2" && (text + picture).find(box) != std::string::npos) {
      checkChoices([&](const std::string& content) {
        return isTrue(replaced(text.find(box) == std::string::npos ? picture : text, box, content));
      });
    }
    if (type == "8" && text.find(" equal ") != std::string::npos) {
      const auto from = text.find(" equal ") + 7;
      checkChoices(equals(valueOf(text.substr(from, text.rfind('.') - from))));
    }
    // Without a picture the calculation is what stands before " = ?", so "7 + 5 = ?" asks for 12.
    if (type == "5") {
      const double asked = picture.empty() ? valueOf(text.substr(0, text.find(" = ?"))) : shownBy(picture);
      if (!std::isnan(asked)) {
        EXPECT_TRUE(areEqual(asked, toNumber(item.text("sCorrect"))));
        ++reckoned;
      }
    }
    if (type == "3") {
      for (const char letter : letters(item)) {
        const int target = toInt(item.text(letter + std::string("Correct")));
        const double own = meant(item.text(letter + std::string("Content")));
        for (int number = 1; number <= 4; ++number) {
          const double asked = meant(item.text("qImg" + std::to_string(number)));
          if (std::isnan(own) || std::isnan(asked)) continue;
          // Each choice is held against each target, and equal values must go with the key in both
          // directions. A choice with target 0 belongs nowhere, so it may not equal any of them.
          EXPECT_EQ(areEqual(own, asked), target == number) << letter << " " << number;
          ++reckoned;
        }
      }
    }
    if (type == "6") {
      for (const char* const number : {"", "2", "3", "4", "5"}) {
        const std::string& fact = item.text(std::string("qImg") + number);
        if (fact.empty()) continue;
        // Comparing with true also fails when isTrue() gives nothing, so a fact that can't be
        // reckoned is reported here and not passed over.
        EXPECT_EQ(isTrue(replaced(fact, box, item.text(std::string("sCorrect") + number))), true) << fact;
        ++reckoned;
      }
    }
  });
  EXPECT_GT(reckoned, 500);
}

TEST(AssessmentItems, WhatNobodyCouldAnswerIsNamed) {
  // The practice bank itself must be free of flaws; the cases below then show that flaws are
  // noticed at all.
  for (const auto& [id, item] : bank().items()) EXPECT_EQ(flawOf(item), "") << id;
  using Fields = ItemBank::Item;
  // These items are sound as they stand. Each case changes one field of one of them, so a new rule
  // needs a base item that already keeps all the others.
  const Fields choice = {{"qType", "1"}, {"aContent", "4"}, {"bContent", "5"}, {"sCorrect", "b"}};
  const Fields match = {{"qType", "3"}, {"qImg1", "3 + 4"}, {"aContent", "7"}, {"aCorrect", "1"}};
  const Fields counters = {{"qType", "4"}, {"qImg1", "tray.png"}, {"aContent", "counter-1.png"},
                           {"aNum", "5"},  {"aVal", "1"},         {"sCorrect", "a=3"}};
  const Fields typed = {{"qType", "5"}, {"ccsgrade", "4"}, {"sCorrect", "0.5, .5"}};
  const Fields timed = {
      {"qType", "6"}, {"qImg", "3 + ? = 9"}, {"sCorrect", "6"}, {"userentry", "5, 6"}, {"timeLimit", "9"}};
  const Fields marks = {{"qType", "8"}, {"aContent", "1/2"}, {"bContent", "2/4"}, {"aCorrect", "1"}, {"bCorrect", "1"}};
  // A mark is column and then row, so 4:1 lies in the fourth of 9 columns and in the only row.
  const Fields grid = {{"qType", "9"}, {"taskOption", "0"}, {"gridrows", "1"}, {"gridcols", "9"}, {"sCorrect", "4:1"}};
  // Targets 1 and 3 with none between them. bCorrect passes both as 2 and as 3, but aCorrect 3 is
  // wrong.
  const Fields gap = {{"qType", "3"},    {"qImg1", "3 + 4"}, {"qImg3", "1 + 1"}, {"aContent", "7"},
                      {"aCorrect", "1"}, {"bContent", "2"},  {"bCorrect", "2"}};
  const Fields onPad = {{"qType", "6"}, {"qImg", "3 + ? = 9"}, {"sCorrect", "6"}, {"timeLimit", "9"}};
  const Fields points = {{"qType", "9"}, {"gridrows", "5"}, {"gridcols", "9"}, {"sCorrect", "4:1"}};
  const struct {
    Fields item;
    std::string name;
    std::string value;
    std::string flaw;
  } cases[] = {
      {choice, "qType", "", "has no qType"},
      {choice, "qType", "7", "has an unknown qType"},
      {choice, "qType", "10", "has an unknown qType"},  // though it could be scored, nothing shows it
      {choice, "bContent", "", "has an sCorrect that is no answer"},
      {choice, "sCorrect", "", "has no sCorrect"},
      {choice, "sCorrect", "c", "has an sCorrect that is no answer"},
      {match, "aCorrect", "", "has no aCorrect"},  // then a wrong answer would get all points
      {match, "aCorrect", "0", "has no choice that belongs to a target, as aCorrect 1"},
      {match, "aCorrect", "2", "has a wrong aCorrect"},
      {match, "aCorrect", "1.0", "has a wrong aCorrect"},
      {match, "qImg2", "1 + 1", "has fewer choices than targets"},  // no way leads on
      {gap, "aCorrect", "3", "has a wrong aCorrect"},               // by its field, while bCorrect counts
      {counters, "aNum", "", "has no counters, as aContent with aNum 5"},
      {counters, "qImg1", "", "has no qImg1"},
      {counters, "sCorrect", "3", "has an sCorrect that is not like a=3"},
      {counters, "aContent", "one", "has in aContent no picture"},
      {typed, "sCorrect", "1/2", "has an sCorrect that can't be typed"},
      {typed, "ccsgrade", "3", "has an sCorrect that can't be typed"},  // there the keypad has no point
      {typed, "sCorrect", "-5", "has an sCorrect that can't be typed"},
      {timed, "userentry", "4, 5", "has a userentry without 6"},
      {choice, "loc", "-0,5", "has a loc that is no number: -0,5"},
      {timed, "qImg2", "1 + ? = 2", "has no sCorrect2"},
      {onPad, "sCorrect", "1/4", "has an sCorrect that can't be typed"},
      {marks, "aCorrect", "0", "has fewer than two right answers, as aCorrect 1"},
      {marks, "aContent", "", "has no aContent"},  // but it is among the right ones
      {grid, "gridcols", "nine", "has a wrong gridcols"},
      {points, "sCorrect", "4:1-6:1", "has no taskOption"},
  };
  for (auto [item, name, value, flaw] : cases) {
    // Tested before the change too, so the flaw can come only from the field that is set next. The
    // loop works on copies, so the base items stay as they are for later cases.
    EXPECT_EQ(flawOf(item), "") << flaw;
    item[name] = value;
    EXPECT_EQ(flawOf(item), flaw);
  }
  // Changes that look doubtful but must not be called flaws, so that the check doesn't turn away
  // items that can be asked.
  const struct {
    Fields item;
    std::string name;
    std::string value;
  } sound[] = {
      {choice, "aContent", ""},  {match, "aCorrect", " 1"},
      {counters, "aVal", ""},    {typed, "sCorrect", "12, twelve"},
      {timed, "userentry", ""},  {marks, "aCorrect", "2"},
      {grid, "taskOption", ""},  {gap, "bCorrect", "3"},
      {timed, "sCorrect2", "2"}, {counters, "bContent", "counter-10.png"},
  };
  for (auto [item, name, value] : sound) {
    item[name] = value;
    EXPECT_EQ(flawOf(item), "") << name;
  }
}

TEST(AssessmentItems, AFolderOfOnesOwnHasSharedStoriesAndNothingThatCannotBeAsked) {
  const auto folder = std::filesystem::path(testing::TempDir()) / "own-items";
  std::filesystem::create_directories(folder / "assessment/items");
  // The stream is a temporary that closes at the end of the statement, so the items are completely
  // written before the bank reads them.
  std::ofstream(folder / "assessment/items/own.json") << R"([
    {"questionID": "1", "qType": "1", "aContent": "A kite", "sCorrect": "a", "sharedItems": "1,2",
     "qImg": "<p>Tom has a kite.</p>", "image_narrfile": "kite.mp3"},
    {"questionID": "2", "qType": "1", "aContent": "Tom", "sCorrect": "a", "sharedItems": "1, 2"},
    {"questionID": "3", "qType": "1 ", "aContent": "  4<br>+ 12", "sCorrect": "a", "narAud": "four.mp3 "},
    {"questionID": "4", "qType": "1", "aContent": "4"},
    {"questionID": "5", "qType": "1", "aContent": "Ann", "sCorrect": "a", "sharedItems": "", "qImg": "<p>Ann</p>"},
    {"questionID": "6", "qType": "3", "qImg1": "1 + 1", "qImg2": "3 + 4", "cContent": "2", "cCorrect": "1 ",
     "dContent": "7", "dCorrect": "2", "sharedItems": ""}])";
  std::ofstream(folder / "assessment/tests.json") << R"({"all": {"items": ["own"]}, "one": {"items": ["4", "3"]}})";
  const ItemBank own(folder.string());
  // Items 1 and 2 name the same group, once with a blank after the comma and once without. Item 2
  // has no story of its own and gets that of item 1 with its sound.
  EXPECT_EQ(own.item("2")->at("qImg"), "<p>Tom has a kite.</p>");
  EXPECT_EQ(own.item("2")->at("image_narrfile"), "kite.mp3");
  EXPECT_EQ(own.item("2")->at("sharedItems"), own.item("1")->at("sharedItems"));
  const Item slips(*own.item("3"));
  // Item 3 belongs to no group, so it gets no story. The blanks at the end of its qType and narAud
  // are gone.
  EXPECT_EQ(slips.text("qImg"), "");
  EXPECT_EQ(slips.text("qType"), "1");
  EXPECT_EQ(slips.text("narAud"), "four.mp3");
  EXPECT_EQ(slips.text("aContent"), "  4<br>+ 12") << "in the first of several lines blanks mean something";
  const Item shareless(*own.item("6"));
  // An empty sharedItems is no group: item 5 has one as well, but its story doesn't pass to item
  // 6.
  EXPECT_EQ(shareless.text("qImg"), "");
  EXPECT_EQ(assessment::itemScoring::scoreItem(shareless, "0,0,1,2"), "1") << "it has no a and b";
  // Item 4 has no sCorrect and so is missing, though the file holds it; the test "one" names it
  // first and keeps only 3.
  EXPECT_EQ(own.test("all")->items, (std::vector<std::string>{"1", "2", "3", "5", "6"}));
  EXPECT_EQ(own.test("one")->items, std::vector<std::string>{"3"});
  std::filesystem::remove_all(folder);
}

TEST(AssessmentItems, CountersSufficeAndMarksLieOnTheGrid) {
  forEachItem([](const Item& item) {
    if (item.text("qType") == "4") {
      int total = 0;
      int all = 0;
      for (const char kind : letters(item)) {
        const int count = toInt(item.text(kind + std::string("Num")));
        all += count;
        total += count * toInt(item.text(kind + std::string("Val")));
      }
      int asked = 0;
      const std::string answer = rightAnswer(item);
      // Adds up the number behind each colon: "a:3,b:2,c:0,d:0" asks for 5.
      for (auto at = answer.find(':'); at != std::string::npos; at = answer.find(':', at + 1))
        asked += toInt(answer.substr(at + 1));
      // Compares values, not pieces: 5 counters worth 1 and 2 worth 10 can lay 25. The limit after
      // it is on pieces.
      EXPECT_GE(total, asked);
      EXPECT_LE(all, 12);  // more don't fit beside each other
    }
    if (item.text("qType") == "9") {
      const std::string key = item.text("sCorrect") + ",";
      static const std::regex MARK(R"((\d+):(\d+))");
      // Finds each corner in a key such as 4:1-6:1, first 4:1 and then 6:1. The iterator only
      // refers to the text and the pattern, so both need a name and must outlive the loop.
      for (std::sregex_iterator mark(key.begin(), key.end(), MARK), end; mark != end; ++mark) {
        EXPECT_LE(toInt(mark->str(1)), toInt(item.text("gridcols")));
        EXPECT_LE(toInt(mark->str(2)), toInt(item.text("gridrows")));
      }
    }
  });
}

}  // namespace
}  // namespace om
