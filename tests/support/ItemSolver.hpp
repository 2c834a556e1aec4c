/*
 * Works an assessment item through a TestHand and reckons, from the same key fields, the answer
 * and score that the server should receive. The item's qType picks one routine, which presses or
 * carries things on the stage and builds the expected text alongside. The routines share the item
 * and the way that solve sets at its start, so none of them can run before it. Time passes through
 * the hand and, for timed facts, through the run function as well.
 */
#pragma once

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "assessment/Item.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"
#include "tests/support/TestHand.hpp"

namespace om {

// Answers an item of an assessment by its key or beside it, and tells what the server should hear of that.
class ItemSolver {
 public:
  enum class Way : char { Right, Wrong, Nothing };
  struct Heard {
    std::string answer;
    std::string score;
  };

  ItemSolver(TestHand& hand, std::function<void(double seconds)> run) : _hand(hand), _run(std::move(run)) {}

  // The item is kept by pointer and read through the text helpers, so it has to live until the
  // call returns. Kinds without a case of their own end in draw.
  Heard solve(const assessment::Item& item, Way way) {
    _item = &item;
    _way = way;
    const std::string& kind = item.text("qType");
    if (kind == "1" || kind == "2") return choose();
    if (kind == "3") return match();
    if (kind == "4") return count();
    if (kind == "5") return enter();
    if (kind == "6") return answerFacts();
    return kind == "8" ? mark() : draw();
  }

 private:
  [[nodiscard]] const std::string& text(const std::string& field) const { return _item->text(field); }
  [[nodiscard]] const std::string& text(char letter, const std::string& rest) const { return text(letter + rest); }
  // For kinds that are scored all or nothing; an item left alone gets "0.0" like a wrong one.
  [[nodiscard]] Heard whole(const std::string& answer) const { return {answer, _way == Way::Right ? "1.0" : "0.0"}; }
  // Hundredths are cut, not rounded: 2 of 3 gives 66.67, then 66, then 0.66. The small addend
  // keeps a quotient just below a whole number from losing a hundredth. The divisor must not be 0.
  static std::string share(int part, int of) { return numberText(cut(100.0 * part / of + 1e-6) / 100); }

  void type(const std::string& number) {
    // "3.5" presses key3, decimalkey and key5.
    for (const char key : number) _hand.press(key == '.' ? "decimalkey" : std::string("key") + key);
  }

  Heard choose() {
    if (_way == Way::Nothing) return whole(text("qType") == "1" ? "notassigned" : "");
    std::string letter = text("sCorrect");
    // Runs backwards and overwrites, so the first filled letter beside the key wins: "a" when the
    // key is "c", "b" when the key is "a".
    for (const char other : std::string("dcba")) {
      if (_way == Way::Wrong && !text(other, "Content").empty() && text("sCorrect")[0] != other) letter = other;
    }
    _hand.press(letter);
    return whole(letter);
  }

  // Beside the key: two answers change places.
  Heard match() {
    // A number in the key counts only the filled images, so 2 means the second entry here even
    // when an image before it is empty.
    std::vector<std::string> targets;
    for (const auto* const name : {"qImg1", "qImg2", "qImg3", "qImg4"}) {
      if (!text(name).empty()) targets.emplace_back(name);
    }
    std::map<char, int> places;
    std::vector<char> movable;
    for (const char letter : std::string("abcd")) {
      if (text(letter, "Content").empty()) continue;
      places[letter] = _way == Way::Nothing ? 0 : toInt(text(letter, "Correct"));
      if (places[letter] > 0) movable.push_back(letter);
    }
    // Needs two letters that belong to a target; with fewer, at() throws and the test fails.
    if (_way == Way::Wrong) std::swap(places.at(movable.at(0)), places.at(movable.at(1)));

    std::string answer;
    int hits = 0;
    int keys = 0;
    for (const char letter : std::string("abcd")) {
      // A letter whose Content field is missing altogether still counts as a key, though it has no
      // place and adds nothing to the answer. Only a field that is there but empty is left out of
      // the count.
      if (_item->has(letter + std::string("Content")) && text(letter, "Content").empty()) continue;
      ++keys;
      if (!places.contains(letter)) continue;
      const int target = places.at(letter);
      if (target > 0) {
        _hand.carry(std::string(1, letter), _hand.place(targets.at(static_cast<std::size_t>(target - 1))).centre());
      }
      // The comma follows every letter but d, so an answer with only a to c ends in one: "1,2,3,".
      answer += std::to_string(target) + (letter == 'd' ? "" : ",");
      if (std::to_string(target) == text(letter, "Correct")) ++hits;
    }
    // One key less is needed than there are, since the last pair follows from the others. With
    // four keys, all 4 hits are capped to 3 of 3; two swapped letters leave 2 hits, and 2 of 3
    // gives 0.66.
    return {answer, _way == Way::Nothing ? "0" : share(std::min(hits, keys - 1), keys - 1)};
  }

  // "a=24,b=3", or "a+b=20,b=12".
  [[nodiscard]] std::array<int, 4> wantedSums() const {
    std::array<int, 4> wanted{};
    int both = 0;
    for (const auto& rule : assessment::quentaTools::splitList(text("sCorrect"))) {
      // An equals sign at index 1 means a single letter, whose sum goes to its own slot; otherwise
      // the number is the sum of a and b together. "a+b=20,b=12" sets both to 20 and b to 12,
      // which leaves 8 for a.
      const auto equals = rule.find('=');
      (equals == 1 ? wanted.at(static_cast<std::size_t>(rule[0] - 'a')) : both) = toInt(rule.substr(equals + 1));
    }
    if (both > 0) wanted[0] = both - wanted[1];
    return wanted;
  }
  // A value below 1 counts as 1, so that each counter adds to a sum.
  [[nodiscard]] int valueOf(char kind) const { return std::max(1, static_cast<int>(toInt(text(kind, "Val")))); }

  [[nodiscard]] std::array<int, 4> sumsAtFirst() const {
    std::array<int, 4> sums{};
    std::size_t place = 0;
    for (const char number : std::string("1234")) {
      if (text("qImg" + std::string(1, number)).empty()) continue;
      for (const char kind : std::string("abcd")) {
        // Two counters worth 10 and three worth 1 make 23. Empty images don't advance the place,
        // so the sums stay packed from the front.
        sums.at(place) += toInt(text("img" + std::string{number, kind} + "Num")) * valueOf(kind);
      }
      ++place;
    }
    return sums;
  }

  // The largest counters first. Beside the key: the last one goes back.
  Heard count() {
    std::array<int, 4> sums = _way == Way::Nothing ? sumsAtFirst() : wantedSums();
    if (_way != Way::Nothing) {
      std::vector<std::pair<int, std::string>> counters;
      for (const char kind : std::string("abcd")) {
        for (int i = toInt(text(kind, "Num")); i > 0; --i) {
          counters.emplace_back(valueOf(kind), kind + std::to_string(i));
        }
      }
      // Sorting through reverse iterators puts the highest value first. Small counters placed
      // early could use up room that only a large one fills: 24 takes two tens before four ones.
      std::sort(counters.rbegin(), counters.rend());
      auto left = sums;
      std::pair<std::size_t, std::pair<int, std::string>> last;
      for (const auto& counter : counters) {
        takeOut(counter.second);  // some may lie in a place from the start
        const auto* const target =
            std::find_if(left.begin(), left.end(), [&](int sum) { return sum >= counter.first; });
        // A counter that fits nowhere stays outside, where takeOut has just put it.
        if (target == left.end()) continue;
        last = {static_cast<std::size_t>(target - left.begin()), counter};
        left.at(last.first) -= counter.first;
        // Looked up only now, because takeOut has moved the counter.
        const Rect place = _hand.place(counter.second);
        // The places go by names counted from 0 here, while the item's fields start at qImg1. The
        // hand holds the counter near its left edge, so the drop point lies half a width left of
        // the middle to bring the counter about to the centre.
        const Point middle = _hand.place("qImg" + std::to_string(last.first)).centre();
        _hand.carryFrom(gripOf(place), middle - Point{place.width / 2, 0});
      }
      if (_way == Way::Wrong) {
        // Relies on at least one counter having been placed; otherwise `last` names none.
        takeOut(last.second.second);
        sums.at(last.first) -= last.second.first;
      }
    }
    std::string answer;
    for (std::size_t i = 0; i < sums.size(); ++i) {
      // All four sums are told, even those at 0: "a:24,b:3,c:0,d:0". They are the wanted sums and
      // not measured ones, so the counters must be able to make them up exactly.
      answer += (i > 0 ? "," : "") + std::string(1, "abcd"[i]) + ":" + std::to_string(sums.at(i));
    }
    return whole(answer);
  }
  static Point gripOf(const Rect& counter) { return {counter.left() + 4, counter.centre().y}; }  // others may cover it
  void takeOut(const std::string& counter) { _hand.carryFrom(gripOf(_hand.place(counter)), {20, 700}); }

  Heard enter() {
    if (_way == Way::Nothing) return whole("");
    // The first listed number is typed; beside the key it gets one more digit, so "12" becomes
    // "121".
    const std::string number =
        assessment::quentaTools::splitList(text("sCorrect")).front() + (_way == Way::Wrong ? "1" : "");
    type(number);
    return whole(number);
  }

  // A fact can't be passed without a value. Beside the key: the first value is wrong, the last one comes too late.
  Heard answerFacts() {
    // The empty press must change nothing. After it the facts are answered as in the wrong way,
    // since the checks below only ask whether the way is Right.
    if (_way == Way::Nothing) _hand.press("type6gobutton");
    std::vector<std::string> keys;
    for (const auto* const name : {"sCorrect", "sCorrect2", "sCorrect3", "sCorrect4", "sCorrect5"}) {
      if (!text(name).empty()) keys.push_back(text(name));
    }
    // A comma means a list of values to pick from by pressing; without one the value is typed.
    const bool picks = text("userentry").find(',') != std::string::npos;
    // One second beyond the limit, so that a right value still comes too late.
    const int late = toInt(text("timeLimit")) + 1;
    std::string answer;
    int right = 0;
    for (std::size_t i = 0; i < keys.size(); ++i) {
      std::string value = keys[i];
      int seconds = i == 0 ? 1 : 0;
      // The hand also runs the clock after each press, so a long typed value could tip the whole
      // seconds expected below.
      _run(i == 0 ? 0.5 : 1.4);  // it fades in for a second; the first one has shown for another
      if (_way != Way::Right && i == 0) {
        const auto offered = assessment::quentaTools::splitList(text("userentry"));
        if (picks) {
          // Needs an offered value that differs from the first key, as the result is used without
          // a check.
          value = *std::find_if(offered.begin(), offered.end(), [&](const auto& each) { return each != keys[0]; });
        } else {
          value += "1";
        }
      } else if (_way != Way::Right && i + 1 == keys.size()) {
        _run(late);
        seconds += late;
      } else {
        ++right;
      }
      if (picks) {
        _hand.press(value);
      } else {
        type(value);
      }
      _hand.press("type6gobutton");
      answer += (i > 0 ? "," : "") + value + ":" + std::to_string(seconds);
    }
    // With five facts the first and last don't count, which leaves 3 of 5, or 0.6. A single fact
    // is only answered wrongly, never late.
    return {answer, share(right, static_cast<int>(keys.size()))};
  }

  // Beside the key: one too many.
  Heard mark() {
    if (_way == Way::Nothing) return {"", "0"};
    std::string answer;
    int right = 0;
    int wrong = 0;
    for (const char letter : std::string("abcdef")) {
      const bool belongs = text(letter, "Correct") == "1";
      if (text(letter, "Content").empty() || (!belongs && (_way == Way::Right || wrong > 0))) continue;
      ++(belongs ? right : wrong);
      _hand.press(std::string(1, letter));
      answer += (answer.empty() ? "" : ",") + std::string(1, letter);
    }
    // Each wrong mark takes away a right one: two right and one wrong give 1 of 2, or 0.5. At
    // least one letter must belong, or the share has no divisor.
    return {answer, share(right - wrong, right)};
  }

  // Beside the key: some columns away.
  Heard draw() {
    if (_way == Way::Nothing) return whole("notassigned");
    const auto accepted = assessment::quentaTools::splitList(text("sCorrect"));
    const auto isAccepted = [&](const std::string& answer) {
      return std::find(accepted.begin(), accepted.end(), answer) != accepted.end();
    };
    const int columns = toInt(text("gridcols"));
    std::string answer = accepted.front();
    // Tries one column to the right, then one to the left, then two, until the mark is no longer
    // accepted. A shift that doesn't fit returns the old mark, which is still accepted, so the
    // search goes on.
    for (int by = 1; _way == Way::Wrong && isAccepted(answer) && by <= columns; ++by) {
      answer = moved(accepted.front(), by, columns);
      if (isAccepted(answer)) answer = moved(accepted.front(), -by, columns);
    }
    std::vector<Point> points;
    for (const auto& [column, row] : pointsOf(answer)) {
      points.push_back(_hand.find({"grid", std::to_string(column), std::to_string(row)}));
    }
    // Just inside, where the pointer finds the grid.
    const Rect inside = _hand.place("grid").grown(-2);
    for (Point& point : points) {
      point = {std::clamp(point.x, inside.left(), inside.right()), std::clamp(point.y, inside.top(), inside.bottom())};
    }
    // One straight stroke from the first point to the last; points between them are not visited.
    _hand.carryFrom(points.front(), points.back());
    return whole(answer);
  }
  static std::vector<std::pair<int, int>> pointsOf(const std::string& mark) {
    std::vector<std::pair<int, int>> points;
    // For "3:2-5:4" it starts at 0 and at 4. When no dash follows, the minimum moves the start to
    // the end of the text and the loop stops.
    for (std::size_t from = 0; from < mark.size(); from = std::min(mark.find('-', from), mark.size() - 1) + 1) {
      points.emplace_back(toInt(mark.substr(from)), toInt(mark.substr(mark.find(':', from) + 1)));
    }
    return points;
  }
  // As it was, when it would leave the grid.
  static std::string moved(const std::string& mark, int by, int columns) {
    std::string answer;
    for (const auto& [column, row] : pointsOf(mark)) {
      // Grid lines are counted, so the column may equal the number of columns. One point outside
      // refuses the whole shift, which keeps the shape of the mark.
      if (column + by < 0 || column + by > columns) return mark;
      answer += (answer.empty() ? "" : "-") + std::to_string(column + by) + ":" + std::to_string(row);
    }
    return answer;
  }

  TestHand& _hand;
  std::function<void(double)> _run;
  const assessment::Item* _item = nullptr;
  Way _way = Way::Right;
};

}  // namespace om
