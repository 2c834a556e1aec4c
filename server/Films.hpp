#pragma once

#include <optional>
#include <string>

#include "server/FilmMaker.hpp"

namespace om {

// The films that the program fetches: what each stage is about, and how each kind of task is done. They are made out of
// the few lines that films.json has for each, spoken by the voice that the narration has too.
class Films {
 public:
  explicit Films(const std::string& folder);

  // name: "stageintros/Stage7" or "bars_sums". Nothing when there is no such film.
  [[nodiscard]] std::optional<std::string> film(const std::string& name) const;
  [[nodiscard]] std::optional<std::string> soundtrack(const std::string& name) const;  // mp3

 private:
  [[nodiscard]] std::optional<FilmMaker> make(const std::string& name) const;
  void openStage(FilmMaker& film, const std::string& stage) const;

  Json _films;
  Json _board;
  std::string _voice;
};

// The how-to film of a task, as the task names it: {"bars": "sums"}. Empty when none of films.json fits.
[[nodiscard]] Json howToNotice(const Json& films, const Json& task);

}  // namespace om
