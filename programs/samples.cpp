#include "samples/Samples.hpp"

#include <map>
#include <string>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/Program.hpp"
#include "platform/Stage.hpp"

// Shows one of the sample screens: samples login | tray | bars | cube.
int main(int count, char** words) {
  using namespace om;
  static const std::map<std::string, Ref<Sprite> (*)()> SAMPLES = {
      {"login", makeLoginSample}, {"tray", makeTraySample}, {"bars", makeBarsSample}, {"cube", makeCubeSample}};
  const std::vector<std::string> arguments(words + 1, words + count);
  const auto sample = SAMPLES.find(arguments.empty() ? "login" : arguments.front());
  if (sample == SAMPLES.end()) {
    std::string names;
    for (const auto& [name, make] : SAMPLES) names += " " + name;
    diagnostic("the samples are:" + names);
    return 2;
  }
  return runProgram(arguments, [&] { Platform::current().stage().add(sample->second()); });
}
