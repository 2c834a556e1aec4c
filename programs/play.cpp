#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <vector>

#include "playing/AskedProgram.hpp"
#include "playing/Player.hpp"

// play [--content FOLDER] FILE [HANDS]: does with the program what the script says, without a window. FOLDER takes the
// place of server/content; into the file HANDS it writes where the pointer and the keys were used, and when.
int main(int count, char** arguments) {
  std::vector<std::string> words(arguments + 1, arguments + count);
  om::Player player(om::beginAskedProgram, std::cout);
  if (words.size() > 1 && words.front() == "--content") {
    player.contentFolder = words[1];
    words.erase(words.begin(), words.begin() + 2);
    if (!std::filesystem::is_directory(player.contentFolder + "/tasks")) {
      std::cerr << player.contentFolder << " has no folder tasks\n";
      return 2;
    }
  }
  std::ifstream file(words.size() == 1 || words.size() == 2 ? words.front() : "");
  if (!file) {
    std::cerr << "play [--content FOLDER] FILE [HANDS]; what a script can say stands in CONTRIBUTING.md\n";
    return 2;
  }
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  std::ofstream hands;
  if (words.size() == 2) {
    hands.open(words.back());
    player.hands = [&](const std::string& line) { hands << line << '\n'; };
  }
  return player.play(om::Script::read(text)) ? 0 : 1;
}
