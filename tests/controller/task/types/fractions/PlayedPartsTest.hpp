/*
 * Gives tests a fixture that loads the fraction and decimal tasks, turns written steps into clicks
 * and drops, and reads amounts and signs back from the stage. take() sends a step either to
 * makeBar() or to a blank, and the reading helpers look at the sprites instead of asking the task
 * for its verdict. Bars and blanks are found in stage order, so their numbers in a step depend on
 * the task that was started.
 */
#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "controller/task/types/fractions/PartsTask.hpp"
#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "tests/controller/task/types/fractions/PrintParts.hpp"
#include "tests/support/Narration.hpp"

namespace om {

// Tasks with fraction and decimal bars, and a pupil's hands for them.
class PlayedPartsTest : public PlayedTaskTest<> {
 public:
  PlayedPartsTest() {
    longestCheck = 60;
    http.answer = [](const HttpRequest& request) { return narration(request); };
    // Both files end up in one object, so an id has to be unique across them.
    for (const char* const family : {"fraction", "decimal"}) {
      const Json read = readContent(std::string(PRACTICE_CONTENT) + "/tasks/" + family + "-bars.json");
      for (const auto& [id, data] : read.items()) tasks[id] = data;
    }
  }
  [[nodiscard]] std::vector<Ref<TypeItemController>> blanks() const {
    auto found = all<TypeItemController>();
    std::erase_if(found, [](const auto& item) { return !item->isFill() || !item->item(); });
    return found;
  }

  // With the buttons and the paint, as a pupil does it.
  void makeBar(PartsBar& bar, const fractions::Parts& wanted) {
    for (int i = 0; i < 30 && bar.denominator() != wanted.denominator; ++i) {
      clickOn(*bar.find(bar.denominator() < wanted.denominator ? "PlusButton" : "MinusButton"));
    }
    for (int i = 0; i < 120 && bar.numerator() < wanted.numerator; ++i) {
      if (const auto further = bar.find("furtherBar")) {
        clickOn(*further->find("PlusButton"));
      }
      std::vector<Ref<fractions::BarView>> bars;
      collect(bar, bars);
      // The bar inside furtherBar is only an offer and must not be painted, so the last of the
      // others is taken.
      std::erase_if(bars, [](const auto& each) { return each->parent()->name() == "furtherBar"; });
      const Rect place = bars.back()->boundsOnStage();
      // Aims into the last part, two thirds of its width from the right edge: 300 wide in 3 parts
      // gives 2 * 300 / 3 / 3, about 67.
      click({place.right() - 2 * place.width / 3 / wanted.denominator, place.y + 10});
      run(0.3);
    }
  }
  // "bar 3 3/4, blank 1 9": what the pupil makes of the third bar, and drops into the first blank.
  void take(const Step& step) override {
    const auto& [kind, number, value] = step;
    if (kind == "bar") {
      // The second number is what follows the slash. Without a slash the whole value is read
      // again, so 5 would mean 5/5.
      makeBar(*all<PartsBar>().at(number - 1), {toInt(value), toInt(value.substr(value.find('/') + 1))});
    } else {
      drop("numbers", value, blanks().at(number - 1)->card()->boundsOnStage().centre());
    }
  }

  // --- What is seen. Amounts are told in units of which every part of a bar has a whole number. ---

  static constexpr int WHOLE = 12600;

  static int paintedIn(const Sprite& item) {
    std::vector<Ref<fractions::BarView>> bars;
    collect(item, bars);
    int units = 0;
    // Multiplied before it is divided, so 3/8 gives exactly 4725. The same holds for 2 to 10 parts
    // and for 100.
    for (const auto& bar : bars) units += bar->numerator() * WHOLE / bar->denominator();
    return units;
  }
  [[nodiscard]] int litCircles() const {
    int lit = 0;
    for (const auto& bar : all<fractions::BarView>()) {
      for (const auto& dot : bar->checkingDots()) lit += dot.filledCircle->filter("counted") ? 1 : 0;
    }
    return lit;
  }
  // The row of bars as a child reads it.
  [[nodiscard]] bool barsAreTrue() const {
    const Sprite* row = all<PartsBar>().front().get();
    while (row->parent()->parent()->parent() != task.get()) row = row->parent();
    int left = 0;
    int sum = 0;
    int factor = 1;
    std::string comparison;
    for (const auto& item : row->parent()->children()) {
      const auto sign = std::dynamic_pointer_cast<TypeItemController>(item);
      // A dropped sign counts before the printed one; whatever is no sign is an amount.
      const std::string text = !sign ? "" : sign->fill() ? sign->fill()->value() : sign->values().front();
      if (text.empty()) {
        sum += factor * paintedIn(*item);
      } else if (text == "+" || text == "-") {
        factor = text == "-" ? -1 : 1;
      } else {
        comparison = text;
        // Closes the left side and starts the right one at 0. A further sign of this sort would
        // replace what was closed before.
        left = std::exchange(sum, 0);
        factor = 1;
      }
    }
    return comparison == "<" ? left < sum : comparison == ">" ? left > sum : left == sum;
  }

  Json tasks;

 private:
  const EverythingIsSaid _said;
};

}  // namespace om
