#include <emscripten.h>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/machine/Program.hpp"
#include "playing/AskedProgram.hpp"
#include "playing/Finder.hpp"
#include "playing/Script.hpp"

// The programs as in orvanta.js and assessment.js, with an ear for a test that asks what is shown and where.
int main() { return om::runProgram({}, om::beginAskedProgram); }

extern "C" {

// "512 300" for what a script would point at, or nothing: "tray 40", "blank 1".
EMSCRIPTEN_KEEPALIVE const char* watchedPlace(const char* what) {
  static std::string answer;
  const auto script = om::Script::read(what);
  std::size_t at = 0;
  const auto found = om::Finder{om::Platform::current().stage()}.find(script.lines.at(0).words, at);
  answer = found.found ? std::to_string(found.place.x) + " " + std::to_string(found.place.y) : "";
  return answer.c_str();
}

EMSCRIPTEN_KEEPALIVE bool watchedText(const char* text) {
  return om::Finder{om::Platform::current().stage()}.showsText(text);
}
}
