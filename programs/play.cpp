#include <fstream>
#include <iostream>
#include <iterator>

#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

// play FILE: does with the program what the script says, without a window.
int main(int count, char** arguments) {
  std::ifstream file(count == 2 ? arguments[1] : "");
  if (!file) {
    std::cerr << "play FILE; what a script can say stands in CONTRIBUTING.md\n";
    return 2;
  }
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  om::Player player(om::beginProgram, std::cout);
  return player.play(om::Script::read(text)) ? 0 : 1;
}
