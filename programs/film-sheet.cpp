// film-sheet FOLDER [NAME...]: draws pictures of a film from its beginning to its end, beside each other, into
// FOLDER/NAME.png, and prints its length. Without names it does so for all films of the practice server.
#include <filesystem>
#include <iostream>
#include <string>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/drawing/Canvas.hpp"
#include "platform/pictures/Picture.hpp"
#include "playing/SavePng.hpp"
#include "server/Content.hpp"
#include "server/Films.hpp"
#include "view/films/Film.hpp"

namespace {

using namespace om;

constexpr int COLUMNS = 3;
constexpr int ROWS = 4;
constexpr double SCALE = 0.7;

// Shows the one film at twelve moments and keeps a copy of each, row by row from the upper left.
Ref<Sprite> makeSheet(Film& film) {
  constexpr int COUNT = COLUMNS * ROWS;
  auto sheet = make<Sprite>();
  for (int i = 0; i < COUNT; ++i) {
    // Frames count from 1. With 241 frames the pictures show frames 21, 41 and so on up to 241:
    // the last is always the end, the first already a twelfth of the way in.
    film.show(1 + (film.frames() - 1) * (i + 1) / COUNT);
    const auto picture = Stage::capture(film, {0, 0, Film::WIDTH, Film::HEIGHT}, SCALE, false);
    const int row = i / COLUMNS;
    constexpr double GAP = 4;
    // Picture 7 goes to column 1 of row 2, both counted from 0.
    sheet->add(make<Bitmap>(picture))
        ->setPosition(i % COLUMNS * (Film::WIDTH * SCALE + GAP), row * (Film::HEIGHT * SCALE + GAP));
  }
  return sheet;
}

// The names must be as Films::film takes them: those under "stages" get their folder in front,
// those under "howTo" stay as they are.
std::vector<std::string> allNames() {
  std::vector<std::string> names;
  const Json films = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  for (const auto& [name, entry] : member(films, "stages").items()) names.push_back("stageintros/" + name);
  for (const auto& [name, entry] : member(films, "howTo").items()) names.push_back(name);
  return names;
}

}  // namespace

int main(int count, char** arguments) {  // NOLINT(bugprone-exception-escape)
  if (count < 2) {
    std::cerr << "film-sheet FOLDER [NAME...]\n";
    return 2;
  }
  const std::string folder = arguments[1];
  std::filesystem::create_directories(folder);
  Platform::Parts parts;
  parts.resources = RESOURCES_FOLDER;
  const Platform platform(std::move(parts));
  const Films films(PRACTICE_CONTENT);
  const auto names = count > 2 ? std::vector<std::string>(arguments + 2, arguments + count) : allNames();
  for (const auto& name : names) {
    const auto text = films.film(name);
    const auto film = text ? Film::read(*text) : nullptr;
    // True both for a name without a text and for a text that gives no film. Either ends the run,
    // and the sheets already written stay.
    if (!film) {
      std::cerr << "no film " << name << '\n';
      return 1;
    }
    const auto sheet = makeSheet(*film);
    // At scale 1, because makeSheet has already made the pictures smaller.
    const auto image = Stage::capture(*sheet, sheet->ownBounds(), 1, false);
    // Only what follows the last slash names the file, so no folder within FOLDER is needed.
    const std::string file = folder + "/" + name.substr(name.rfind('/') + 1) + ".png";
    std::cout << name << ": " << film->frames() / Film::FRAMES_PER_SECOND << " s, " << text->size() << " bytes\n";
    if (!savePng(*image, file)) return 1;
  }
  return 0;
}
