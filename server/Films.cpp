#include "server/Films.hpp"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "server/Content.hpp"
#include "server/HowToScenes.hpp"
#include "server/Narration.hpp"
#include "server/Speech.hpp"
#include "server/StageScenes.hpp"

namespace om {

namespace {

constexpr double END = 1.2;  // seconds after the last word
const std::string INTROS = "stageintros/";

double secondsOf(const Samples& sound) { return static_cast<double>(sound.values.size()) / sound.rate; }

// A theme fills the picture as it does the screen.
void showBackground(FilmMaker& film, const std::string& theme) {
  constexpr double SCALE = 0.625;
  film.add({{"picture", "background" + theme}, {"by", "origin"}}, {0, 0}, SCALE);
}

bool contains(const Json& list, const std::string& text) {
  const auto texts = asTexts(list);
  return std::find(texts.begin(), texts.end(), text) != texts.end();
}

// Whether a row of the task has these blanks. That with the blank -1 is hidden at first.
bool asksFor(const Json& task, const Json& blanks) {
  const Json& rows = member(task, "displayArray");
  return std::any_of(rows.begin(), rows.end(), [&](const Json& row) {
    return std::any_of(row.begin(), row.end(), [&](const Json& asked) { return asked == blanks; });
  });
}

// A film is for the kinds of tasks that it names, maybe only for those in columns, of one stage or with one kind of
// tray; one in which the pupil draws is only for tasks without a tray, one that asks for a sign for those whose tray
// has signs, one with several blanks for those with the same, and one with numbers alone for those without a picture.
bool shows(const Json& film, const Json& task) {
  if (!contains(member(film, "tasks"), asText(member(task, "representation")))) return false;
  for (const char* const name : {"orient", "levelNum", "sliderType"}) {
    if (film.contains(name) && member(film, name) != member(task, name)) return false;
  }
  const bool draws = asText(member(task, "sliderType")) == "none";
  if (member(film, "draws") == true && !draws) return false;
  if (member(film, "blank").is_array() && !asksFor(task, member(film, "blank"))) return false;
  if (member(film, "alone") == true && (draws || !asksFor(task, Json::array({-1})))) return false;
  if (contains(member(film, "tray"), "=") && !contains(member(task, "sliderContents"), "=")) return false;
  const auto types = asTexts(member(task, "taskType"));
  return !film.contains("types") || (!types.empty() && contains(member(film, "types"), types.front()));
}

}  // namespace

Films::Films(const std::string& folder)
    : _films(readContent(folder + "/films.json")),
      _board(readContent(folder + "/board.json")),
      _voice(Narration(folder).voice("english").value_or("")) {}

std::optional<std::string> Films::film(const std::string& name) const {
  const auto made = make(name);
  if (!made) return std::nullopt;
  Json film = made->film();
  film["sound"] = name.substr(name.rfind('/') + 1) + ".mp3";
  return film.dump();
}

std::optional<std::string> Films::soundtrack(const std::string& name) const {
  const auto made = make(name);
  if (!made) return std::nullopt;
  Samples track;
  for (const auto& [at, words] : made->lines()) {
    const Samples line = speak(words, _voice);
    if (line.values.empty()) continue;
    track.rate = line.rate;
    track.values.resize(std::max(track.values.size(), static_cast<std::size_t>(at * line.rate)));
    track.values.insert(track.values.end(), line.values.begin(), line.values.end());
  }
  return encodeMp3(track);
}

std::optional<FilmMaker> Films::make(const std::string& name) const {
  const bool intro = name.starts_with(INTROS);
  const std::string key = intro ? name.substr(INTROS.size()) : name;
  const Json& entry = member(member(_films, intro ? "stages" : "howTo"), key);
  if (!entry.is_object()) return std::nullopt;
  FilmMaker film([this](const std::string& words) {
    constexpr double LETTER = 0.07;  // where no voice is installed
    const Samples sound = speak(words, _voice);
    return sound.values.empty() ? LETTER * static_cast<double>(words.size()) : secondsOf(sound);
  });
  try {
    if (intro) {
      openStage(film, key);
      playStageScene(film, entry);
    } else {
      showBackground(film, "Ocean");
      playHowTo(film, entry);
    }
  } catch (const std::logic_error&) {
    diagnostic("the film " + name + " can't be made: something in its entry is missing or too large");
    return std::nullopt;
  }
  film.wait(END);
  return film;
}

// A sign with the subject of the stage; its emblem goes there from the middle.
void Films::openStage(FilmMaker& film, const std::string& stage) const {
  constexpr Point SIGN{320, 42};
  const int number = toInt(stage.substr(std::min(stage.find_first_of("0123456789"), stage.size())));
  std::string theme = "Ocean";
  for (const auto& [first, name] : member(_films, "themes").items()) {
    if (toInt(first) <= number) theme = asText(name);
  }
  showBackground(film, theme);
  const std::string beginning = "Stage " + std::to_string(number) + ":";
  for (const auto& label : asTexts(_board)) {
    if (!label.starts_with(beginning)) continue;
    const std::string subject = label.substr(beginning.size());
    film.add({{"panel", "520 60"}, {"colour", "#b48f4c"}}, SIGN + Point{0, 3});
    film.add({{"panel", "514 56"}, {"colour", "#fdf8ec"}}, SIGN);
    film.add({{"text", subject}, {"letters", "26"}}, SIGN + Point{20, 0});
    const auto emblem = film.add({{"picture", "assets.emoji.stage" + std::to_string(number)}}, {SIGN.x, 250}, 3.6);
    film.say("Stage " + std::to_string(number) + ". " + subject + ".");
    film.listen();
    film.move(emblem, SIGN - Point{222, 0});
    film.scale(emblem, 0.9, 0.7);
    film.wait(0.8);
  }
}

Json howToNotice(const Json& films, const Json& task) {
  for (const auto& [name, entry] : member(films, "howTo").items()) {
    if (!shows(entry, task)) continue;
    const auto cut = name.find('_');
    return {{name.substr(0, cut), name.substr(cut + 1)}};
  }
  return Json::object();
}

}  // namespace om
