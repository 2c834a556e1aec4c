/*
 * Plays a task through the screen as a pupil would: gives a right answer, gives a wrong one or
 * asks for a hint. The steps come from a table if the task's id is listed there; otherwise they
 * are worked out from the task's definition and from what is shown, be it a grid to pull, a bar to
 * cut and paint, or blanks to fill. Clicks and drags go out through does(), then the check button
 * is pressed. start() has to come first, since everything else depends on the task it sets.
 */
#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <sstream>
#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"
#include "controller/task/types/fractions/PartsBar.hpp"
#include "controller/task/types/fractions/PartsSentence.hpp"
#include "controller/task/types/grids/GridNumbers.hpp"
#include "controller/task/types/grids/ResizableGridController.hpp"
#include "tests/plays/Solver.hpp"

namespace om {

// Does any task that the practice server has, of every family: TaskHand hand; hand.start(66225); hand.solve();
// What blanks, bars and grids want is read from the screen and from the task.
class TaskHand : public Solver {
 public:
  using Solver::Solver;

  // The id is kept as the key for listed(). Until the first start it is 0, which has no entry in
  // the table.
  void start(int id) {
    _id = id;
    Solver::start(id);
  }
  [[nodiscard]] bool isDone() { return sees("text Score:"); }

  // With as many answers as the task asks for.
  void solve() {
    // Each answer gets its own check. Task 5111 has two right entries in the table, so it takes
    // two rounds; a task outside the table takes one round for each subtask.
    const std::size_t answers = listed() ? listed()->right.size() : definition().subtasks.size();
    for (std::size_t i = 0; i < answers && !isDone(); ++i) {
      if (i > 0) awaitNext(2);
      // The score can appear during awaitNext(), after the loop's own condition was tested.
      if (isDone()) return;
      if (listed()) {
        take(listed()->right.at(i));
      } else {
        make(true);
      }
      checkNow();
    }
  }
  // A complete answer, but a wrong one; then its check and what helps.
  void err() {
    if (listed()) {
      take(listed()->wrong);
    } else {
      make(false);
    }
    checkNow();
    awaitNext(18);
  }
  void takeHint() {
    hint();
    awaitNext(16);
  }

 private:
  // Where the pupil draws jumps or makes copies, and where several answers are asked for: clicks on what has a name,
  // and values that go to a blank of a kind.
  struct Listed {
    // Steps are parted by commas and read by take(). One with " to " in it fills a blank; any
    // other is clicked by its name.
    std::string wrong;
    std::vector<std::string> right;
  };
  [[nodiscard]] const Listed* listed() const {
    // Built once, at the first call, so the pointer that listed() returns stays valid. The order
    // of steps can matter: for 44082, 6 and then 14 is wrong, 14 and then 6 is right.
    static const std::map<int, Listed> ALL = {
        {37002, {"tick 15", {"tick 13"}}},
        {37102, {"tick 40", {"tick 35"}}},
        {416, {"tick 17", {"tick 16"}}},
        {417, {"tick 25", {"tick 20"}}},
        {66302, {"tick 0.3", {"tick 0.5"}}},
        {37105, {"tick 3, tick 7", {"tick 3, tick 8"}}},
        {428, {"tick 6, tick 8", {"tick 6, tick 9"}}},
        {44082, {"tick 6, tick 14", {"tick 14, tick 6"}}},
        {44083, {"tick 16, tick 8", {"tick 16, tick 9"}}},
        {518, {"tick 18, tick 9", {"tick 18, tick 10"}}},
        {44112, {"tick 3, tick 6, tick 9, tick 12", {"tick 5, tick 1, tick 20"}}},
        {44113, {"tick 6, tick 12", {"tick 6, tick 12, tick 18"}}},
        {918, {"tick 3, tick 6, tick 9, tick 12, tick 15", {"tick 2, tick 4, tick 6, tick 8, tick 10"}}},
        {37114, {"tick 12, tick 9, tick 6, tick 3, tick 0", {"tick 12, tick 8, tick 15, tick 0"}}},
        {1218, {"tick 14, tick 8, tick 2, tick 0", {"tick 14, tick 7, tick 1"}}},
        {66225, {"tick 2/6, tick 4/6", {"tick 1/6, tick 4/6"}}},
        {66245, {"tick 2/5, tick 4/5", {"tick 3/5, tick 4/5"}}},
        {66265, {"tick 1/4, tick 2/4", {"tick 2/4, tick 3/4"}}},
        {2017, {"tick 1/5, tick 3/5", {"tick 2/5, tick 3/5"}}},
        {66228, {"tick 4/5, tick 2/5", {"tick 4/5, tick 1/5"}}},
        {66231, {"tick 1/4, tick 2/4", {"tick 1/4, tick 2/4, tick 3/4"}}},
        {66325, {"tick 0.5, tick 0.9", {"tick 0.4, tick 0.9"}}},
        {66328, {"tick 0.6, tick 0.3", {"tick 0.6, tick 0.2"}}},
        {51003, {"4 to 1 bars, scissorsMore, scissorsMore", {"4 to 1 bars, scissorsMore"}}},
        {51004,
         {"3 to 1 bars, scissorsMore, scissorsMore, scissorsMore, scissorsMore",
          {"3 to 1 bars, scissorsMore, scissorsMore, scissorsMore"}}},
        {51303, {"6 to 1 bars, scissorsMore, scissorsMore", {"6 to 1 bars, scissorsMore"}}},
        {36212, {"8 to 1 cards, scissorsMore, scissorsMore", {"8 to 1 cards, scissorsMore"}}},
        {36115, {"7 to 1 cards, scissorsMore, scissorsMore", {"7 to 1 cards, scissorsMore"}}},
        {316, {"20 to 1 numbers", {"50 to 1 numbers"}}},
        {5104, {"20 to 1 numbers", {"50 to 1 numbers"}}},
        {5109,
         {"20 to 1 bars, 2 to 1 bars, 20 to 1 numbers, 2 to 1 numbers",
          {"20 to 1 bars, 3 to 1 bars, 20 to 1 numbers, 3 to 1 numbers"}}},
        {5110,
         {"30 to 1 bars, 3 to 1 bars, 30 to 1 numbers, 3 to 1 numbers",
          {"30 to 1 bars, 4 to 1 bars, 30 to 1 numbers, 4 to 1 numbers"}}},
        {317,
         {"40 to 1 bars, 4 to 1 bars, 40 to 1 numbers, 4 to 1 numbers",
          {"40 to 1 bars, 3 to 1 bars, 40 to 1 numbers, 3 to 1 numbers"}}},
        {5111, {"3 to 1 bars, 6 to 2 bars", {"3 to 1 bars, 7 to 2 bars", "4 to 1 bars, 6 to 2 bars"}}},
        {5112, {"4 to 1 bars", {"5 to 1 bars", "3 to 1 bars"}}},
    };
    const auto found = ALL.find(_id);
    return found == ALL.end() ? nullptr : &found->second;
  }
  void take(const std::string& steps) {
    std::istringstream all(steps);
    for (std::string step; std::getline(all >> std::ws, step, ',');) {
      const auto to = step.find(" to ");
      if (to == std::string::npos) {
        clickOn(step);
      } else {
        // "7 to 2 bars" is cut into the value 7, the number 2 and the kind bars, which is whatever
        // follows the last blank.
        fill({{step.substr(0, to), toInt(step.substr(to + 4)), step.substr(step.rfind(' ') + 1), 0}});
      }
    }
  }

  void make(bool right) {
    const std::string representation = asText(member(definition().data, "representation"));
    // The order decides: the representation is asked first, then the screen, for a grid and after
    // that for a bar. What is left is taken as blanks.
    if (representation == "cards" || representation == "bars") {
      fill(right ? answer() : mistake());
    } else if (!all<ResizableGridController>().empty()) {
      pullGrid(right);
    } else if (const auto bars = barsToMake(); !bars.empty()) {
      makeBar(*bars.front(), right);
    } else {
      fillBlanks(right);
    }
  }

  // --- Blanks know what they take. ---

  void fillBlanks(bool right) {
    constexpr int MOST = 20;
    for (int i = 0; i < MOST; ++i) {
      // Looked up anew in each round, because a completed blank drops out and the next one moves
      // to the front.
      auto open = all<TypeItemController>();
      std::erase_if(open, [](const auto& each) { return !each->isFill() || !each->item() || each->completeFill(); });
      if (open.empty()) return;
      const auto& blank = open.front();
      auto parts = partsOf(blank->values().front());
      // One wrong part is enough, so only the first blank gets it, in place of its last part.
      if (!right && i == 0) parts.back() = wrongInsteadOf(parts, blank->values());
      for (const std::string& part : parts) {
        reach({part, 1, "", 0});
        const Rect place = blank->card() ? blank->card()->boundsOnStage() : blank->boundsOnStage();
        does("drag tray " + quoted(part) + " to " + spot(place.centre()) + "\nwait 0.6");
      }
    }
  }
  [[nodiscard]] std::vector<std::string> partsOf(const std::string& value) const {
    const auto offered = tray();
    // A value that the tray offers whole, or that is no number, goes in as one part. Any other
    // number is put together from its place parts. The result is never empty, so callers may use
    // back().
    if (!isNumber(value) || std::find(offered.begin(), offered.end(), value) != offered.end()) return {value};
    const auto parts = grids::placeParts(value);
    return parts.empty() ? std::vector<std::string>{"0"} : parts;
  }
  // Of the tray, and as long as the last part. A zero would leave the number as it is.
  [[nodiscard]] std::string wrongInsteadOf(const std::vector<std::string>& parts,
                                           const std::vector<std::string>& accepted) const {
    // Say the last part is 3, and the only accepted value, 43, splits into 40 and 3. A tray of 0,
    // 1, 3 and 40 then gives 1: 0 is barred, 3 is right and 40 is too long. If nothing fits, the
    // last part itself comes back.
    const std::string& last = parts.back();
    for (const std::string& value : tray()) {
      if (value.size() != last.size() || value == last || value == "0" || isNumber(value) != isNumber(last)) continue;
      const auto holds = [&](const std::string& answer) { return partsOf(answer).back() == value; };
      if (std::none_of(accepted.begin(), accepted.end(), holds)) return value;
    }
    return last;
  }

  // --- Bars that the pupil cuts and paints. ---

  [[nodiscard]] std::vector<Ref<PartsBar>> barsToMake() {
    auto bars = all<PartsBar>();
    std::erase_if(bars, [](const auto& bar) { return !bar->isFill(); });
    return bars;
  }
  [[nodiscard]] fractions::Parts wantedParts() const {
    const auto terms = fractions::readTerms(definition().subtasks.front());
    for (const DisplayRow& row : definition().rows) {
      for (std::size_t i = 0; i < terms.size(); ++i) {
        if (!terms[i].isAmount() || !terms[i].isNamed(row.fills)) continue;
        fractions::Parts wanted = terms[i].answers().front();
        // A whole number in front is turned into parts: 1 and 2/3 becomes 2 + 1 * 3 = 5 parts of
        // 3.
        if (fractions::followsWhole(terms, i))
          wanted.numerator += toInt(terms[i - 1].values.front()) * wanted.denominator;
        return wanted;
      }
    }
    return {};
  }
  void makeBar(PartsBar& bar, bool right) {
    auto wanted = wantedParts();
    const bool onlyCut = toInt(definition().taskTypes.front()) == fractions::type::CUT;
    // When the task is only to cut, the wrong bar has one part too few; otherwise one painted part
    // too few.
    if (!right) --(onlyCut ? wanted.denominator : wanted.numerator);
    // From 1/4 the step before leaves 0/4, a bar with nothing painted. 2/4 is wrong too, but it is
    // an answer.
    if (!right && wanted.numerator == 0) wanted.numerator = 2;
    constexpr int MOST = 120;
    for (int i = 0; i < MOST && bar.denominator() != wanted.denominator; ++i) {
      clickAt(*bar.find(bar.denominator() < wanted.denominator ? "PlusButton" : "MinusButton"));
    }
    for (int i = 0; i < MOST && !onlyCut && bar.numerator() < wanted.numerator; ++i) {
      // The bars are collected only after this click, so that one added by it is among them.
      if (const auto further = bar.find("furtherBar")) clickAt(*further->find("PlusButton"));
      auto painted = all<fractions::BarView>(bar);
      // The bar inside furtherBar is left out, or it could be the last one and get the click.
      std::erase_if(painted, [](const auto& each) { return each->parent()->name() == "furtherBar"; });
      const Rect place = painted.back()->boundsOnStage();
      // Two thirds of a part in from the right edge, so inside the last part: with a width of 300
      // and 5 parts that is 2 * 300 / 3 / 5 = 40, while a part is 60 wide.
      clickOn(spot({place.right() - 2 * place.width / 3 / wanted.denominator, place.y + 10}));
    }
  }

  // --- Grids that are pulled to their size. ---

  void pullGrid(bool right) {
    auto wanted = grids::sizesOf(grids::read(definition().subtasks.front()).front()).back();
    // The wrong grid keeps the right columns and gets one row too many.
    if (!right) ++wanted.rows;
    constexpr int MOST = 4;
    // Size and cell are read again in each round, so a pull that fell short is made up for in the
    // next. Once both sizes agree, a round does nothing.
    for (int i = 0; i < MOST; ++i) {
      const auto grid = all<ResizableGridController>().front();
      const auto [rows, columns] = grid->size();
      const Rect cell = grid->view()->part(0, 0, 1, 1);
      // The extra 0.2 of a cell carries the handle past the line when the grid grows: from 3 to 5
      // columns of 40 it moves (5 - 3 + 0.2) * 40 = 88 instead of 80.
      if (columns != wanted.columns)
        pull(*grid->find("ExpandWidthButton"), {(wanted.columns - columns + 0.2) * cell.width, 3});
      if (rows != wanted.rows) pull(*grid->find("ExpandHeightButton"), {3, (wanted.rows - rows + 0.2) * cell.height});
    }
  }
  void pull(const Sprite& handle, const Point& way) {
    const Point from = handle.boundsOnStage().centre();
    does("drag " + spot(from) + " to " + spot(from + way) + "\nwait 0.6");
  }

  // --- Eyes and hand. ---

  template <class Kind>
  std::vector<Ref<Kind>> all(Sprite& within) {
    std::vector<Ref<Kind>> found;
    om::eachShown(within, [&](const Ref<Sprite>& object) {
      if (auto each = std::dynamic_pointer_cast<Kind>(object)) found.push_back(each);
      return false;
    });
    return found;
  }
  template <class Kind>
  std::vector<Ref<Kind>> all() {
    return all<Kind>(player().platform().stage());
  }
  static std::string spot(const Point& place) { return numberText(place.x) + " " + numberText(place.y); }
  void clickOn(const std::string& what) { does("click " + what + "\nwait 0.6"); }
  void clickAt(const Sprite& object) { clickOn(spot(object.boundsOnStage().centre())); }
  void checkNow() { does("await shown CheckBtn\nclick CheckBtn"); }

  [[nodiscard]] std::vector<std::string> tray() const {
    return expandTrayTokens(asTexts(innerJson(definition().data, "sliderContents").value_or(Json())));
  }
  // Until the pupil can go on, or has come to the end.
  void awaitNext(int seconds) {
    does("wait " + std::to_string(seconds));
    // Without a tray there is no sign to wait for, so the given seconds and one more have to do.
    const bool hasTray = asText(member(definition().data, "sliderType")) != "none";
    constexpr int MOST = 60;
    // hasTray and isDone() are tested before tray().front(), which needs a tray with something in
    // it.
    for (int i = 0; i < MOST && hasTray && !isDone() && !sees("shown tray " + quoted(tray().front())); ++i)
      does("wait 1");
    does("wait 1");
  }

  int _id = 0;
};

}  // namespace om
