/*
 * Checks the practice content itself, without any screen. The first test turns each sentence of a
 * task into a Question, which lists for every place the terms that may stand there, tries all
 * combinations, keeps those that isTrue() confirms and compares them with the accepted answers.
 * The second compares what the pupil hears and sees, in directions, word problem and rows, with
 * the first sentence of the task. Both run once for each file in the tasks folder and read the
 * definitions through Course.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <map>
#include <numeric>
#include <set>
#include <sstream>

#include "controller/NumberSpeech.hpp"
#include "controller/task/TaskDefinition.hpp"
#include "controller/task/TrayContents.hpp"
#include "controller/task/TrayLayout.hpp"
#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "server/Narration.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

// A pupil whose answer is true must not lose a point. So a task accepts every true answer that its tray can build, or
// it tells which one it wants.
namespace om {
namespace {

// Exact numbers, so that sums of decimals and fractions can be compared without rounding. Values
// made by of() are in lowest terms with the sign on the top, which lets the defaulted == compare
// field by field: 2/4 and 1/2 are the same. The default is 0/1, the start of every sum.
struct Fraction {
  std::int64_t top = 0;
  std::int64_t bottom = 1;

  static Fraction of(std::int64_t top, std::int64_t bottom) {
    // The factor moves a minus to the top: 3 over -6 has the common divisor 3, is divided by -3
    // and becomes -1/2. operator< multiplies crosswise and relies on bottoms that are not
    // negative.
    const auto common = std::gcd(top, bottom) * (bottom < 0 ? -1 : 1);
    // The common divisor is 0 only for 0 over 0, which must not be divided by it.
    return common == 0 ? Fraction{0, 0} : Fraction{top / common, bottom / common};
  }
  // "12", "2.5" or "3/4"
  static Fraction read(const std::string& text) {
    // Both sides are read as numbers of their own, so "1.5/2" is possible as well and gives 3/4.
    if (const auto line = text.find('/'); line != std::string::npos)
      return read(text.substr(0, line)) / read(text.substr(line + 1));
    std::int64_t bottom = 1;
    const auto point = text.find('.');
    // Counts a factor of 10 for each digit behind the point: "2.5" gives 10, then 25 over 10, then
    // 5/2. Without a point i is npos and the loop doesn't start.
    for (auto i = point; i != std::string::npos && i + 1 < text.size(); ++i) bottom *= 10;
    // Rounded, not cut off, because 0.29 * 100 is a little less than 29 in floating point.
    return of(std::llround(toNumber(text) * static_cast<double>(bottom)), bottom);
  }

  friend Fraction operator+(Fraction a, Fraction b) {
    return of(a.top * b.bottom + b.top * a.bottom, a.bottom * b.bottom);
  }
  friend Fraction operator-(Fraction a, Fraction b) { return a + Fraction{-b.top, b.bottom}; }
  friend Fraction operator*(Fraction a, Fraction b) { return of(a.top * b.top, a.bottom * b.bottom); }
  friend Fraction operator/(Fraction a, Fraction b) { return of(a.top * b.bottom, a.bottom * b.top); }
  friend bool operator<(Fraction a, Fraction b) { return a.top * b.bottom < b.top * a.bottom; }
  friend bool operator==(Fraction a, Fraction b) = default;
};

// A sign, or a number; a fraction is one number.
struct Term {
  // An empty sign marks a number. For a sign the number stays at its default, so that equal signs
  // are equal terms.
  std::string sign = {};
  Fraction number = {};

  friend bool operator==(const Term&, const Term&) = default;
  // Gives the order that std::set needs; numbers come before signs, because the empty text is the
  // smallest.
  friend bool operator<(const Term& a, const Term& b) {
    return a.sign != b.sign ? a.sign < b.sign : a.number < b.number;
  }
};

Term termOf(const std::string& text) {
  // "3/4" as a whole may not pass as a number, so a line together with a leading digit counts too;
  // a text such as "/" alone is left to be a sign.
  const bool number = isNumber(text) || (text.find('/') != std::string::npos && isNumber(text.substr(0, 1)));
  // The names that StringUtil::sign() returns are the ones that valueOf() and isTrue() compare
  // with, such as "plus" or "equals".
  return number ? Term{.number = Fraction::read(text)} : Term{.sign = StringUtil::sign(text)};
}

std::string textOf(const std::vector<Term>& terms) {
  std::string text;
  for (const auto& [sign, number] : terms) {
    text += sign.empty() ? std::to_string(number.top) : sign;
    if (sign.empty() && number.bottom != 1) text += "/" + std::to_string(number.bottom);
    text += " ";
  }
  return text;
}

using Terms = std::vector<Term>;

// What stands between two equals or comparison signs. Two numbers beside each other are a mixed one.
Fraction valueOf(Terms::const_iterator begin, Terms::const_iterator end) {
  std::vector<Fraction> addends;
  // The first number has nothing before it and is added like any other.
  std::string before = "plus";
  for (const auto& [sign, number] : Terms(begin, end)) {
    if (before == "multiply") {
      if (sign.empty()) addends.back() = addends.back() * number;
    } else if (before == "divide") {
      if (sign.empty()) addends.back() = addends.back() / number;
    } else if (sign.empty()) {
      addends.push_back(before == "minus" ? Fraction{} - number : number);
    }
    // For a number this is the empty text, which sends a number that follows directly to the last
    // branch.
    before = sign;
  }
  return std::accumulate(addends.begin(), addends.end(), Fraction{});
}

// A list of numbers is true when it has equal steps; what has no equals or comparison sign says nothing that could be
// false.
bool isTrue(const Terms& terms) {
  static const std::map<std::string, bool (*)(Fraction, Fraction)> COMPARISONS = {
      {"equals", [](Fraction a, Fraction b) { return a == b; }},
      {"less", [](Fraction a, Fraction b) { return a < b; }},
      {"greater", [](Fraction a, Fraction b) { return b < a; }}};
  const auto isSign = [](const Term& term) { return !term.sign.empty(); };
  const auto compares = [](const Term& term) { return COMPARISONS.contains(term.sign); };
  if (std::none_of(terms.begin(), terms.end(), isSign)) {
    // Every step is compared with the first one: 10, 20, 30 is true, 10, 20, 40 is not. Lists of
    // fewer than three numbers have nothing to compare and are true.
    for (std::size_t i = 2; i < terms.size(); ++i) {
      if (!(terms[i].number - terms[i - 1].number == terms[1].number - terms[0].number)) return false;
    }
    return true;
  }
  auto left = terms.begin();
  // Each comparison sign is tested with the stretches on its two sides, and the right one serves
  // as the left one of the next sign. In 2 + 3 = 5 < 6 this tests 5 = 5 and then 5 < 6. One false
  // step makes the whole false.
  for (auto sign = std::find_if(left, terms.end(), compares); sign != terms.end();) {
    const auto next = std::find_if(sign + 1, terms.end(), compares);
    if (!COMPARISONS.at(sign->sign)(valueOf(left, sign), valueOf(sign + 1, next))) return false;
    left = sign + 1;
    sign = next;
  }
  return true;
}

// What a tray can put into one blank: a sign, a value of each place together, or one number over another.
struct Tray {
  std::set<Term> signs = {};
  std::set<Term> numbers = {};

  explicit Tray(const std::vector<std::string>& values) {
    std::map<std::string, std::vector<Fraction>> places;
    for (const auto& value : values) {
      if (isNumber(value)) {
        places[placeLabel(value)].push_back(Fraction::read(value));
      } else {
        signs.insert(termOf(value));
      }
    }
    for (const auto& [place, parts] : places) {
      // The copy holds only what the earlier places gave, so two values of the same place are
      // never added. If 10 and 20 share one place and 1 and 2 another, the tray gives 11, 12, 21
      // and 22 but not 30.
      const auto before = numbers;
      for (const Fraction part : parts) {
        // A place may also stand alone, with the others left out.
        numbers.insert({.number = part});
        for (const Term& other : before) numbers.insert({.number = other.number + part});
      }
    }
  }

  // A number that can't be put together by places is written digit by digit.
  [[nodiscard]] std::set<Term> numbersFor(const Term& answer) const {
    if (numbers.contains(answer)) return numbers;
    std::set<Term> written;
    // Rises to the first power of ten above the top of the answer, so every number with as many
    // digits is a choice: 47 gives 0 to 99. The bottom of the answer is kept, so 5/2 gives the
    // halves from 0/2 to 9/2.
    std::int64_t end = 10;
    while (end <= answer.number.top) end *= 10;
    for (std::int64_t i = 0; i < end; ++i) written.insert({.number = Fraction::of(i, answer.number.bottom)});
    return written;
  }

  [[nodiscard]] std::set<Term> fractions() const {
    auto all = numbers;
    for (const Term& top : numbers) {
      for (const Term& bottom : numbers) {
        // Equal values fall together in the set, since 2 over 4 is reduced to 1/2. Zero is left
        // out as a bottom.
        if (bottom.number.top != 0) all.insert({.number = top.number / bottom.number});
      }
    }
    return all;
  }
};

// One sentence of a task, and what is asked for in it.
class Question {
 public:
  Question(const TaskDefinition& task, const Sentence& sentence) {
    const Tray tray(expandTrayTokens(asTexts(innerJson(task.data, "sliderContents").value_or(Json()))));
    // Decides how the blanks of a row are counted. In the tokens 1, f, 2, + the fraction elsewhere
    // takes the positions 0 to 2 and the plus 3; with this flag the fraction is 0 and the plus 1.
    const bool fractionsCountAsOne = asText(member(task.data, "representation")).starts_with("numberLine");
    for (std::size_t i = 0; i < sentence.size(); ++i) {
      // A top, the mark "f" or "d" and a bottom become one item. The length is tested first, so
      // the two tokens behind are there when they are read.
      const bool fraction =
          i + 2 < sentence.size() && (sentence[i + 1].first() == "f" || sentence[i + 1].first() == "d");
      std::vector<int> positions = {static_cast<int>(fractionsCountAsOne ? _items.size() : i)};
      // A fraction is asked for if its top or its bottom is blank, so both positions are kept.
      if (fraction && !fractionsCountAsOne) positions.push_back(positions.front() + 2);
      Item item;
      const auto& tops = sentence[i].values();
      const auto& bottoms = sentence[fraction ? i + 2 : i].values();
      // Tops and bottoms are paired by index, and the shorter list repeats its last value: tops 1
      // and 3 over the single bottom 4 give 1/4 and 3/4. For a plain token both lists are the same
      // one.
      for (std::size_t k = 0; k < std::max(tops.size(), bottoms.size()); ++k) {
        const auto& top = tops[std::min(k, tops.size() - 1)];
        item.answers.push_back(termOf(fraction ? top + "/" + bottoms[std::min(k, bottoms.size() - 1)] : top));
      }
      if (!isAsked(task, positions) || isNamed(task, item)) {
        // What is given or named stays fixed, so fill() has only this one term to try here.
        item.choices = {item.answers.front()};
      } else if (!item.answers.front().sign.empty()) {
        item.choices = tray.signs;
      } else {
        item.choices = fraction ? tray.fractions() : tray.numbersFor(item.answers.front());
      }
      _items.push_back(item);
      // Together with the step of the loop this goes past the mark and the bottom.
      if (fraction) i += 2;
    }
  }

  // Remainders and "1 HIGHER" are left to their families.
  [[nodiscard]] bool isArithmetic() const {
    return std::all_of(_items.begin(), _items.end(), [](const Item& item) {
      return item.answers.front().sign.empty() || StringUtil::isSign(item.answers.front().sign);
    });
  }

  // Answers in parallel lists belong together.
  [[nodiscard]] std::vector<Terms> accepted() const {
    // The k-th answers of all items form one sentence, and an item with fewer answers repeats its
    // last. With 3 or 4, plus, 4 or 3, equals, 7 this gives 3 + 4 = 7 and 4 + 3 = 7, but never 3 +
    // 3 = 7.
    std::size_t count = 1;
    for (const Item& item : _items) count = std::max(count, item.answers.size());
    std::vector<Terms> all(count);
    for (std::size_t k = 0; k < count; ++k) {
      for (const Item& item : _items) all[k].push_back(item.answers[std::min(k, item.answers.size() - 1)]);
    }
    return all;
  }

  [[nodiscard]] std::vector<Terms> trueOnes() const {
    std::vector<Terms> found;
    Terms terms;
    fill(terms, found);
    return found;
  }

 private:
  struct Item {
    std::vector<Term> answers = {};
    std::set<Term> choices = {};  // the one that is given, or all that the tray can put here
  };

  // A blank is no question when another row shows what belongs there, or its place on a line does.
  static bool isAsked(const TaskDefinition& task, const std::vector<int>& positions) {
    const auto isBlank = [&](const DisplayRow& row) {
      return std::find_first_of(row.fills.begin(), row.fills.end(), positions.begin(), positions.end()) !=
             row.fills.end();
    };
    return std::any_of(task.rows.begin(), task.rows.end(), isBlank) &&
           std::all_of(task.rows.begin(), task.rows.end(), [&](const DisplayRow& row) {
             return row.isHelp() || (isBlank(row) && row.kind != "numberLine");
           });
  }

  // Tells whether the directions or the word problem say which answer is wanted, so that other
  // true answers may be refused.
  static bool isNamed(const TaskDefinition& task, const Item& item) {
    std::set<Term> named;
    for (std::string file : task.directions) {
      file = file.substr(file.starts_with("pre_") ? 4 : file.starts_with("post_") ? 5 : 0);
      // File names write a fraction with an underscore: "3_4" becomes "3/4", which termOf() reads
      // as one number.
      std::replace(file.begin(), file.end(), '_', '/');
      named.insert(termOf(file));
    }
    std::string words = task.wordProblem.value_or("");
    // All but the digits turns into spaces, which leaves the numbers as separate words.
    std::replace_if(
        words.begin(), words.end(), [](char letter) { return letter < '0' || letter > '9'; }, ' ');
    std::istringstream numbers(words);
    for (std::string number; numbers >> number;) named.insert(termOf(number));
    // Where several answers are accepted, naming one of them settles nothing, and the blank stays
    // a question.
    return item.answers.size() == 1 && named.contains(item.answers.front());
  }

  // Goes through all choices item by item and tests a sentence once it is complete. The one list
  // of terms is shared by all levels, so each push needs its pop. The work is the product of the
  // choices: two blanks with 100 numbers each make 10000 sentences. An item without choices lets
  // no sentence be found.
  void fill(Terms& terms, std::vector<Terms>& found) const {
    if (terms.size() == _items.size()) {
      if (isTrue(terms)) found.push_back(terms);
      return;
    }
    const Item& item = _items[terms.size()];
    for (const Term& term : item.choices) {
      terms.push_back(term);
      fill(terms, found);
      terms.pop_back();
    }
  }

  std::vector<Item> _items;
};

class TaskContentTest : public testing::TestWithParam<std::string> {};

// Called while the tests are being registered, before any of them runs; a missing folder throws
// here. The folder is listed in no fixed order, so the names are sorted to keep the order of the
// tests the same.
std::vector<std::string> families() {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(std::string(PRACTICE_CONTENT) + "/tasks"))
    names.push_back(entry.path().stem().string());
  std::sort(names.begin(), names.end());
  return names;
}

TEST_P(TaskContentTest, AcceptsEveryTrueAnswerThatItsTrayCanBuild) {
  const Course course(PRACTICE_CONTENT);
  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + GetParam() + ".json");
  // Only the keys of the file are used. The definition comes from the course, as it does for a
  // pupil.
  for (const auto& [id, data] : tasks.items()) {
    const auto task = TaskDefinition::read(course.definition(toInt(id)));
    // Ends the test for the whole family, because nothing behind this line works without a
    // definition.
    ASSERT_TRUE(task) << id;
    for (const Sentence& sentence : task->subtasks) {
      const Question question(*task, sentence);
      if (!question.isArithmetic()) continue;
      const auto accepted = question.accepted();
      // The other direction: an accepted answer must also be true.
      for (const Terms& terms : accepted) EXPECT_TRUE(isTrue(terms)) << id << " accepts " << textOf(terms);
      const auto answers = question.trueOnes();
      // Finds the first true sentence that is missing, so a task is reported once and not for
      // every such answer. Whole sentences are compared, fractions by their value.
      const auto refused = std::find_if(answers.begin(), answers.end(), [&](const Terms& terms) {
        return std::find(accepted.begin(), accepted.end(), terms) == accepted.end();
      });
      if (refused != answers.end()) ADD_FAILURE() << id << " refuses " << textOf(*refused);
    }
  }
}

// "35", "10 LOWER", "45": so much lies between them. "98 ÷ 4 = 24 r 2": so much is left over.
bool isTrueInWords(const std::vector<std::string>& words) {
  const auto number = [&](std::size_t at) { return Fraction::read(words.at(at)); };
  // Tests 35 + 10 = 45, with the number taken from before the space of the middle word.
  if (words.size() == 3) return number(0) + Fraction::read(words[1].substr(0, words[1].find(' '))) == number(2);
  // The seven words have their numbers at 0, 2, 4 and 6, so this tests 4 * 24 + 2 = 98. Any other
  // length is false.
  return words.size() == 7 && words[5] == "r" && number(2) * number(4) + number(6) == number(0);
}

// The words of a text without its tags, numbers apart from all else.
std::vector<std::string> wordsOf(const std::string& text) {
  std::string plain;
  bool inTag = false;
  for (const char letter : text) {
    // A tag becomes spaces and not nothing, so "One<br>Two" stays two words. The closing bracket
    // ends the tag and must be blanked separately below.
    inTag = letter == '<' || (inTag && letter != '>');
    plain += inTag || letter == '>' ? ' ' : letter;
  }
  std::istringstream words(plain);
  return {std::istream_iterator<std::string>(words), {}};
}

// The numbers and signs that the pupil hears, as a sentence has them: pre_12, times, 3_4 are 12, x, 3/4.
std::vector<std::string> heard(const std::vector<std::string>& files) {
  static const std::map<std::string, std::string> SIGNS = {{"plus", "+"},     {"minus", "-"},  {"times", "x"},
                                                           {"groupsOf", "x"}, {"divide", "÷"}, {"dividedBy", "÷"}};
  std::vector<std::string> found;
  bool continues = false;  // "2", "and", "1/4" are one number
  for (std::string file : files) {
    file = file.substr(file.starts_with("pre_") ? 4 : file.starts_with("post_") ? 5 : 0);
    if (SIGNS.contains(file)) found.push_back(SIGNS.at(file));
    std::replace(file.begin(), file.end(), '_', '/');
    // "2", "and", "1_4" puts "2" on the list, then joins the fraction to it as "2 1/4". The flag
    // is set anew for each file, so only a fraction directly behind "and" is joined.
    if (continues && !found.empty() && Amount::isFraction(file)) {
      found.back() += " " + file;
    } else if (Amount::read(file)) {
      found.push_back(file);
    }
    continues = file == "and";
  }
  return found;
}

// The words of the first list must appear in the second in the same order, with others allowed
// between them. Amounts also match by value, whatever their spelling. An empty first list is in
// order.
bool areInOrder(const std::vector<std::string>& some, const std::vector<std::string>& all) {
  auto place = all.begin();
  return std::all_of(some.begin(), some.end(), [&](const std::string& word) {
    const auto amount = Amount::read(word);
    place = std::find_if(place, all.end(), [&](const std::string& each) {
      const auto other = Amount::read(each);
      return each == word || (amount && other && amount->equals(*other));
    });
    // The second half is true whenever it is reached; it is there to step past the match, so that
    // no word serves twice.
    return place != all.end() && place++ != all.end();
  });
}

// One sentence: a pupil who follows what is heard and seen is right.
TEST_P(TaskContentTest, SaysAndShowsTheSentenceThatItAccepts) {
  const Course course(PRACTICE_CONTENT);
  const Narration narration(PRACTICE_CONTENT);
  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + GetParam() + ".json");
  for (const auto& [id, data] : tasks.items()) {
    SCOPED_TRACE(id);
    const auto read = TaskDefinition::read(course.definition(toInt(id)));
    ASSERT_TRUE(read);
    for (const DisplayRow& row : read->rows) {
      if (row.isHelp() || row.kind == "numberLine" || row.kind == "grid") continue;
      const Sentence& sentence = read->subtasks.front();
      for (std::size_t i = 0; i < sentence.size(); ++i) {
        // The positions of the blanks count single tokens, so this check uses the definition
        // before its amounts are joined.
        const bool blank = std::find(row.fills.begin(), row.fills.end(), static_cast<int>(i)) != row.fills.end();
        EXPECT_TRUE(blank || sentence[i].values().size() == 1) << "one of several answers is shown at " << i;
      }
    }

    // An amount becomes one word here, as heard() returns it, so the two lists can be compared.
    const TaskDefinition task = withJoinedAmounts(*read);
    std::vector<std::string> words;
    for (const Token& token : task.subtasks.front()) words.push_back(token.first());
    const bool inWords = std::any_of(words.begin(), words.end(), [](const std::string& word) {
      return word == "r" || word.ends_with("HIGHER") || word.ends_with("LOWER");
    });
    // Reads as "if in words, then true"; the checks in the loop below are built in the same way.
    EXPECT_TRUE(!inWords || isTrueInWords(words));
    const auto said = heard(task.directions);
    EXPECT_TRUE(areInOrder(said, words));
    EXPECT_TRUE(task.audioPositions.empty() || !said.empty()) << "who listens once more hears no number";
    // A row that is no help and has no blanks shows one particular answer.
    const bool showsAll = std::any_of(read->rows.begin(), read->rows.end(),
                                      [](const DisplayRow& row) { return !row.isHelp() && row.fills.empty(); });
    for (const std::string& file : task.directions) {
      const bool takesAll = narration.words("english", file).find("makes it true") != std::string::npos;
      EXPECT_FALSE(takesAll && showsAll) << "only the answer that is shown is right";
      const auto amount = Amount::read(words.front());
      EXPECT_TRUE(!file.ends_with("ths") || (amount && file == NumberSpeech::partsWord(amount->denominator)));
      // words[1] is read only if the file name has this ending, so sentences of one word don't get
      // that far.
      EXPECT_TRUE(!file.ends_with("HigherThan") || words[1].ends_with("HIGHER"));
      EXPECT_TRUE(!file.ends_with("LowerThan") || words[1].ends_with("LOWER"));
      if (!file.starts_with("problem")) continue;
      ASSERT_TRUE(task.wordProblem);
      // The spoken and the shown problem must agree word for word once the tags are gone.
      EXPECT_EQ(wordsOf(narration.words("english", file)), wordsOf(*task.wordProblem));
    }
    EXPECT_TRUE(areInOrder(heard(wordsOf(task.wordProblem.value_or(""))), words));
  }
}

INSTANTIATE_TEST_SUITE_P(All, TaskContentTest, testing::ValuesIn(families()), [](const auto& family) {
  // Names of tests may hold only letters, digits and underscores, so "dot-cards" becomes
  // "dot_cards".
  std::string name = family.param;
  std::replace(name.begin(), name.end(), '-', '_');
  return name;
});

}  // namespace
}  // namespace om
