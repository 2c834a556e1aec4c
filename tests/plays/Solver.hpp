#pragma once

#include <algorithm>
#include <sstream>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/TrayContents.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"
#include "server/Course.hpp"
#include "start/BeginProgram.hpp"
#include "utils/StringUtil.hpp"

namespace om {

// Solves any task whose blanks take values from the tray, with mouse and eyes: Solver solver; solver.start(36006);
class Solver {
 public:
  // A value of the tray, and the blank of its kind where it goes, as Finder counts them.
  struct Drop {
    std::string value;
    int blank;
    std::string kind;
    std::size_t step;  // of a number that is filled digit by digit
  };

  explicit Solver(const std::string& content = PRACTICE_CONTENT) { _player.contentFolder = content; }

  void start(int id) {
    _definition = *TaskDefinition::read(Course(_player.contentFolder).definition(id));
    does("start taskID=" + std::to_string(id));
    if (asText(member(_definition.data, "sliderType")) == "none") {
      does("wait 11");
      return;
    }
    const auto tray = expandTrayTokens(asTexts(innerJson(_definition.data, "sliderContents").value_or(Json())));
    does("wait 1");
    does("await shown tray " + quoted(tray.front()));
    does("wait 6");
  }

  // What the first accepted answer is made of.
  [[nodiscard]] std::vector<Drop> answer() const {
    std::vector<Drop> drops;
    for (const DisplayRow& row : _definition.rows) {
      if (row.isHelp()) continue;
      std::vector<std::size_t> lengths;  // of the numbers before
      for (const int position : row.fills) {
        const auto parts = partsOf(_definition.subtasks.front().at(static_cast<std::size_t>(position)).first());
        for (std::size_t i = 0; i < parts.size(); ++i) {
          // Of a number that is filled digit by digit each digit is a blank, the present one and those below it.
          int blank = 1;
          for (const std::size_t length : lengths)
            blank += static_cast<int>(digitByDigit() ? std::min(i + 1, length) : 1);
          drops.push_back({parts[i], blank, row.kind, digitByDigit() ? i : 0});
        }
        lengths.push_back(parts.size());
      }
    }
    std::stable_sort(drops.begin(), drops.end(),
                     [](const Drop& one, const Drop& other) { return one.step < other.step; });
    return drops;
  }

  // Complete, but each number is wrong at one of its places.
  [[nodiscard]] std::vector<Drop> mistake() const {
    auto drops = answer();
    for (std::size_t i = 0; i < drops.size(); ++i) {
      const bool last = i + 1 == drops.size() || drops[i + 1].kind != drops[i].kind;
      if (digitByDigit() ? drops[i].step == 0 : last) drops[i].value = wrongInsteadOf(drops[i], drops);
    }
    return drops;
  }

  void fill(const std::vector<Drop>& drops) {
    for (const Drop& drop : drops) {
      const std::string from = "tray " + quoted(drop.value) + " " + drop.kind;
      reach(drop);
      does("drag " + from + " to blank " + std::to_string(drop.blank) + " " + drop.kind);
      does("wait 0.6");
    }
  }
  void check() { does("click CheckBtn"); }
  void hint() { does("click 974 105"); }

  // A wait of at most two minutes; false when it was in vain.
  bool awaits(const std::string& what) { return does("await " + what); }
  bool sees(const std::string& what) {
    std::ostringstream ignored;
    std::swap(_complaints, ignored);
    const bool seen = _player.play(Script::read("expect " + what));
    std::swap(_complaints, ignored);
    return seen;
  }
  bool does(const std::string& line) { return _player.play(Script::read(line)); }
  [[nodiscard]] std::string complaints() const { return _complaints.str(); }
  [[nodiscard]] Player& player() { return _player; }
  template <class Kind>
  void eachShown(const std::function<void(Kind&)>& visit) {
    om::eachShown(_player.platform().stage(), [&](const Ref<Sprite>& object) {
      if (auto* const found = dynamic_cast<Kind*>(object.get())) visit(*found);
      return false;
    });
  }

 protected:
  [[nodiscard]] const TaskDefinition& definition() const { return _definition; }
  static std::string quoted(const std::string& value) { return '"' + value + '"'; }

  // Moves a long tray until the value lies between its arrows: to its end, and then back.
  void reach(const Drop& drop) {
    constexpr double FIRST = 80;
    constexpr double LAST = 940;
    constexpr int TO_THE_END = 40;
    for (int i = 0; i < 2 * TO_THE_END; ++i) {
      std::size_t at = 0;
      const auto value = Finder{_player.platform().stage()}.find({"tray", drop.value, drop.kind}, at);
      if (value.found && value.place.x >= FIRST && value.place.x <= LAST) return;
      const bool back = value.found ? value.place.x < FIRST : i >= TO_THE_END;
      const std::string arrow = back ? "LeftArrowEnable" : "RightArrowEnable";
      if (!sees("shown " + arrow)) continue;
      does("move " + arrow);
      does("wait 0.2");
      does("move 512 200");
    }
  }

 private:
  [[nodiscard]] bool digitByDigit() const {
    const int type = toInt(_definition.taskTypes.front());
    return asText(member(_definition.data, "representation")) == "cards" && type >= 18 && type <= 23;
  }

  // 3.25 is 3, 0.2 and 0.05; digit by digit from the lowest place on, with its zeros.
  [[nodiscard]] std::vector<std::string> partsOf(const std::string& value) const {
    auto parts = StringUtil::separateWithFullDecimalValues(value, 1, digitByDigit(), 0);
    if (!digitByDigit() && parts.size() > 1) std::erase(parts, "0");
    for (auto& part : parts) {
      if (part.front() == '.') part.insert(0, "0");
    }
    if (digitByDigit()) std::reverse(parts.begin(), parts.end());
    return parts;
  }

  // Of the same place, in none of the accepted answers, and not dropped elsewhere: a value is found by its number.
  [[nodiscard]] std::string wrongInsteadOf(const Drop& right, const std::vector<Drop>& drops) const {
    const std::string& value = right.value;
    const auto isTaken = [&](const std::string& part) {
      const auto hasIt = [&](const Drop& drop) {
        return drop.value == part && drop.kind == right.kind && drop.blank != right.blank;
      };
      if (std::any_of(drops.begin(), drops.end(), hasIt)) return true;
      const Sentence& sentence = _definition.subtasks.front();
      return std::any_of(sentence.begin(), sentence.end(), [&](const Token& token) {
        return token.isList() && std::find(token.values().begin(), token.values().end(), part) != token.values().end();
      });
    };
    if (!isNumber(value)) return value == "=" ? "<" : "=";
    const auto digit = value.find_first_not_of("0.");
    if (digit == std::string::npos) return "1";
    std::string wrong = value;
    for (wrong[digit] = '1'; wrong == value || isTaken(wrong);) ++wrong[digit];
    return wrong;
  }

  TaskDefinition _definition;
  std::ostringstream _complaints;
  Player _player{beginProgram, _complaints};
};

}  // namespace om
