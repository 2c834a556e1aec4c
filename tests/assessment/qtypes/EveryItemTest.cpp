#include <algorithm>
#include <sstream>

#include "assessment/CAT/itemScoring.hpp"
#include "assessment/qtypes/qtype9.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"
#include "platform/drawing/ImageFile.hpp"
#include "server/assessment/ItemBank.hpp"
#include "server/assessment/ItemPictures.hpp"
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

// Every item that is served, answered by its key with the pointer.
class EveryItemTest : public QuestionTest {
 protected:
  using Fields = std::map<std::string, std::string>;

  static std::string field(const Fields& item, const std::string& name) {
    const auto found = item.find(name);
    return found == item.end() ? "" : found->second;
  }

  void showItem(const Fields& item) {
    for (const auto& [name, value] : item) {
      if (!isPicture(value)) continue;
      const auto png = itemPicture(value.substr(0, value.find(".png")));
      ASSERT_TRUE(png) << value;
      host.pictures[value] = readImage({png->begin(), png->end()});
    }
    show(item);
  }

  void answer(const Fields& item) {
    const std::string kind = field(item, "qType");
    if (kind == "1" || kind == "2") press(field(item, "sCorrect"));
    if (kind == "3") match(item);
    if (kind == "4") count(item);
    if (kind == "5") type(quentaTools::splitList(field(item, "sCorrect")).front());
    if (kind == "6") answerFacts(item);
    if (kind == "8") {
      for (const char letter : std::string("abcdef")) {
        if (field(item, std::string(1, letter) + "Correct") == "1") press(std::string(1, letter));
      }
    }
    if (kind == "9") draw(quentaTools::splitList(field(item, "sCorrect")).front());
  }

 private:
  void type(const std::string& number) {
    for (const char key : number) press(key == '.' ? "decimalkey" : std::string("key") + key);
  }

  void match(const Fields& item) {
    std::vector<std::string> targets;
    for (const auto* const name : {"qImg1", "qImg2", "qImg3", "qImg4"}) {
      if (!field(item, name).empty()) targets.emplace_back(name);
    }
    for (const char letter : std::string("abcd")) {
      const int target = toInt(field(item, std::string(1, letter) + "Correct"));
      if (target > 0) carry(std::string(1, letter), place(targets.at(static_cast<std::size_t>(target - 1))).centre());
    }
  }

  // "a=24,b=3", or "a+b=20,b=12".
  static std::map<char, int> sums(const std::string& rules) {
    std::map<char, int> wanted;
    int both = 0;
    for (const auto& rule : quentaTools::splitList(rules)) {
      const auto equals = rule.find('=');
      (equals == 1 ? wanted[rule[0]] : both) = toInt(rule.substr(equals + 1));
    }
    if (both > 0) wanted['a'] = both - wanted['b'];
    return wanted;
  }

  // The largest counters first.
  void count(const Fields& item) {
    auto wanted = sums(field(item, "sCorrect"));
    std::vector<std::pair<int, std::string>> counters;
    for (const char letter : std::string("abcd")) {
      const std::string kind(1, letter);
      for (int i = toInt(field(item, kind + "Num")); i > 0; --i) {
        counters.emplace_back(std::max(1, static_cast<int>(toInt(field(item, kind + "Val")))),
                              kind + std::to_string(i));
      }
    }
    std::sort(counters.rbegin(), counters.rend());
    for (const auto& [value, name] : counters) {
      const auto corner = [&] { return Point{place(name).left() + 4, place(name).centre().y}; };
      carryFrom(corner(), {20, 700});  // some may lie in a place from the start
      for (auto& [letter, left] : wanted) {
        if (left < value) continue;
        left -= value;
        const Point target = place("qImg" + std::to_string(letter - 'a')).centre();
        carryFrom(corner(), target - Point{place(name).width / 2, 0});
        break;
      }
    }
  }

  void answerFacts(const Fields& item) {
    const bool picks = field(item, "userentry").find(',') != std::string::npos;
    for (const auto* const name : {"sCorrect", "sCorrect2", "sCorrect3", "sCorrect4", "sCorrect5"}) {
      const std::string value = field(item, name);
      if (value.empty()) continue;
      if (picks) {
        press(value);
      } else {
        type(value);
      }
      press("type6gobutton");
      run(1.2);
    }
  }

  void draw(const std::string& answer) {
    std::string numbers = answer;
    std::replace_if(
        numbers.begin(), numbers.end(), [](char each) { return each == ':' || each == '-'; }, ' ');
    std::istringstream words(numbers);
    const auto grid = std::dynamic_pointer_cast<qtype9>(question);
    std::vector<Point> points;
    for (int column = 0, row = 0; words >> column >> row;) points.push_back(grid->pointOnStage(column, row));
    // Just inside, where the pointer finds the grid.
    const Rect inside = grid->find("grid")->boundsOnStage().grown(-2);
    for (Point& point : points) {
      point = {std::clamp(point.x, inside.left(), inside.right()), std::clamp(point.y, inside.top(), inside.bottom())};
    }
    if (points.size() == 1) pressAt(points[0]);
    if (points.size() == 2) carryFrom(points[0], points[1]);
  }
};

TEST_F(EveryItemTest, IsWorthAllWhenAnsweredByItsKeyAndNothingBefore) {
  const ItemBank bank(PRACTICE_CONTENT);
  int answered = 0;
  for (const auto& [id, item] : bank.items()) {
    if (field(item, "qType").size() != 1) continue;  // those kinds have no screen
    touch = answered % 2 == 1;
    host.reading = field(item, "orvantaID").starts_with("E");
    showItem(item);
    EXPECT_EQ(toNumber(itemScoring::scoreItem(Item(item), question->answer())), 0) << id;
    answer(item);
    EXPECT_EQ(toNumber(itemScoring::scoreItem(Item(item), question->answer())), 1)
        << id << ", kind " << field(item, "qType") << ": " << question->answer() << " for " << field(item, "sCorrect");
    EXPECT_TRUE(question->isComplete()) << id;
    ++answered;
  }
  EXPECT_GT(answered, 200);
}

}  // namespace om::assessment
