#include "samples/Samples.hpp"

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/machine/Program.hpp"

namespace {

// "samples login", or a page with "?sample=login".
std::string wantedSample(const om::Host& host) {
  const std::string query = host.pageQuery();
  if (query.starts_with("sample=")) return query.substr(query.find('=') + 1);
  const auto arguments = host.launchArguments();
  return arguments.empty() ? "login" : arguments.front();
}

}  // namespace

// Shows one of the sample screens: login, tray, task, bars, board, dots, line, fractions, assessment, drawing or
// machine.
int main(int count, char** words) {
  return om::runProgram({words + 1, words + count}, [] {
    auto& platform = om::Platform::current();
    const std::string name = wantedSample(platform.host());
    if (const auto sample = om::makeSample(name)) {
      platform.stage().add(sample);
    } else {
      om::diagnostic("there is no sample " + name);
    }
  });
}
