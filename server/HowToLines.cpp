/*
 * Plays a film on a number line from the small script in the entry's "steps". Each step is a text
 * of acts separated by semicolons, and is played while its own line is spoken. The acts are all
 * read before the first is played, so that the blanks they fill can be drawn from the start. A
 * counter then goes through the blanks in the order in which they were added.
 */
#include "server/HowToLines.hpp"

#include <algorithm>
#include <optional>
#include <sstream>
#include <string>
#include <vector>

#include "platform/Numbers.hpp"
#include "server/HowToThings.hpp"

namespace om {

namespace {

constexpr double HEIGHT = 170;  // of the line
constexpr double HEIGHT_OVER_QUESTION = 118;

struct Act {
  std::string name;
  std::vector<std::string> words;

  // Words that an act leaves out read as empty, so a jump without a third word has an arc without
  // a number.
  [[nodiscard]] std::string text(std::size_t index) const { return index < words.size() ? words[index] : ""; }
  [[nodiscard]] double number(std::size_t index) const { return toNumber(text(index)); }
};

// "start 2; jump 2 8 ?6" gives two acts: start with the word 2, and jump with 2, 8 and ?6.
std::vector<Act> actsOf(const std::string& step) {
  std::vector<Act> acts;
  std::istringstream parts(step);
  for (std::string part; std::getline(parts, part, ';');) {
    std::istringstream words(part);
    Act act;
    words >> act.name;
    for (std::string word; words >> word;) act.words.push_back(word);
    acts.push_back(act);
  }
  return acts;
}

class LineTask {
 public:
  LineTask(FilmMaker& film, const Json& entry)
      : _film(film), _line(film, entry, entry.contains("question") ? HEIGHT_OVER_QUESTION : HEIGHT) {
    for (const auto& step : asTexts(member(entry, "steps"))) _steps.push_back(actsOf(step));
    // The steps must be complete here. "take 7 5" puts a blank for 7 beneath the value 5; a "take"
    // without words adds none and fills whichever comes next.
    eachAct("take", [this](const Act& act) {
      if (act.words.empty()) return;
      _blanks.emplace_back(_film, act.words.at(0), _line.at(act.number(1)) + Point{0, 34}, 0.5);
    });
    // These follow the blanks at the line, and those of jumps come later still, while playing.
    // Since _filled counts in this order, the acts must take them in it.
    for (const auto& blank : addQuestion(_film, asTexts(member(entry, "question")))) _blanks.push_back(blank);
    if (!asTexts(member(entry, "tray")).empty()) _tray.emplace(film, entry);
  }

  [[nodiscard]] std::size_t steps() const { return _steps.size(); }
  void lowerTray() {
    if (_tray) _tray->lower();
  }

  void play(std::size_t step) {
    for (const Act& act : _steps[step]) play(act);
    const auto asks = [](const Act& act) { return act.name == "take"; };
    if (step + 1 < _steps.size() && std::any_of(_steps[step + 1].begin(), _steps[step + 1].end(), asks))
      _film.rest();  // the hand would lie over the place that is asked for
  }

 private:
  // "jump 2 8 ?6" asks for its length.
  void jump(const Act& act) {
    const std::string text = act.text(2);
    const bool asks = text.starts_with('?');
    _line.jump(act.number(0), act.number(1), asks ? "" : text);
    if (!asks) return;
    // The arc is drawn without a number, and the blank for what follows the "?" goes where that
    // number would be.
    const auto [middle, scale] = _line.labelOf(act.number(0), act.number(1), text);
    _blanks.emplace_back(_film, text.substr(1), middle, scale);
  }

  template <class Do>
  void eachAct(const std::string& name, const Do& run) const {
    for (const auto& step : _steps) {
      for (const Act& act : step) {
        if (act.name == name) run(act);
      }
    }
  }

  void play(const Act& act) {
    const Point first = _line.at(act.number(0));
    if (act.name == "start") {
      _film.add({{"picture", "assets.types.numberLines.GreenPoint"}}, first);
    } else if (act.name == "press") {
      _film.press(first);
      _film.add({{"picture", "assets.types.numberLines.OrangePoint"}}, first);
    } else if (act.name == "jump") {
      _film.wait(0.3);
      _film.count();
      jump(act);
    } else if (act.name == "draw") {
      const Point end = _line.at(act.number(1));
      _film.point(end);
      _film.count();
      _film.press(end);
      _line.jump(act.number(0), act.number(1), act.text(2));
    } else if (act.name == "take" && _tray) {
      // Without a tray a "take" does nothing. One "take" more than there are blanks throws, and
      // then no film is made.
      _blanks.at(_filled++).fill(*_tray);
    }
  }

  FilmMaker& _film;
  FilmLine _line;
  std::vector<std::vector<Act>> _steps;
  std::vector<FilmBlank> _blanks;
  std::size_t _filled = 0;
  std::optional<FilmTray> _tray;
};

}  // namespace

void useLine(FilmMaker& film, const Json& entry) {
  LineTask task(film, entry);
  sayLine(film, entry, 0);
  film.listen();
  for (std::size_t step = 0; step < task.steps(); ++step) {
    sayLine(film, entry, step + 1);
    task.play(step);
    film.listen();
  }
  task.lowerTray();
  checkAnswer(film, entry, task.steps() + 1);
}

}  // namespace om
