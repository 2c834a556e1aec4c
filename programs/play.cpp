#include <fstream>
#include <iostream>
#include <iterator>

#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

// play FILE [HANDS]: does with the program what the script says, without a window; writes into the file HANDS where the
// pointer and the keys were used, and when.
int main(int count, char** arguments) {
  std::ifstream file(count == 2 || count == 3 ? arguments[1] : "");
  if (!file) {
    std::cerr << "play FILE [HANDS]; what a script can say stands in CONTRIBUTING.md\n";
    return 2;
  }
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  std::ofstream hands;
  om::Player player(om::beginProgram, std::cout);
  if (count == 3) {
    hands.open(arguments[2]);
    player.hands = [&](const std::string& line) { hands << line << '\n'; };
  }
  return player.play(om::Script::read(text)) ? 0 : 1;
}
