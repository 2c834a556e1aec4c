/*
 * Makes a picture file of each sample named on the command line. Each gets a platform of its own,
 * with the host in memory and no sound, so nothing passes from one to the next. The first sample
 * that is unknown or can't be saved ends the run with 1.
 */
#include "platform/Platform.hpp"
#include "platform/desktop/CurlHttp.hpp"
#include "platform/display/Stage.hpp"
#include "playing/MemoryHost.hpp"
#include "playing/SavePng.hpp"
#include "playing/ScenePicture.hpp"
#include "playing/SilentSound.hpp"
#include "samples/Samples.hpp"

namespace {

// Time of the program, not of the clock on the wall: the loop below passes it frame by frame
// without waiting.
constexpr double SECONDS = 30;  // until every sample has come to rest

om::Ref<om::Image> pictureOf(const std::string& name) {
  om::Platform platform({.host = std::make_unique<om::MemoryHost>(),
                         .http = std::make_unique<om::CurlHttp>(),
                         .sound = std::make_unique<om::SilentSound>(),
                         .resources = RESOURCES_FOLDER});
  const auto sample = om::makeSample(name);
  if (!sample) return nullptr;
  platform.stage().add(sample);
  for (double time = 0; time < SECONDS; time += om::Clock::FRAME) platform.turn(om::Clock::FRAME);
  auto picture = om::make<om::Image>(static_cast<int>(om::Stage::WIDTH), static_cast<int>(om::Stage::HEIGHT));
  return om::wholePicture(platform.stage(), picture);
}

}  // namespace

// sample-pictures FOLDER SAMPLE...: what the samples look like on the desktop, as PNG files.
int main(int count, char** words) {
  const std::vector<std::string> arguments(words + 1, words + count);
  // Starts at 1 because the first argument is the folder.
  for (std::size_t at = 1; at < arguments.size(); ++at) {
    const auto picture = pictureOf(arguments[at]);
    if (!picture) return 1;
    if (!om::savePng(*picture, arguments.front() + '/' + arguments[at] + ".png")) return 1;
  }
  return 0;
}
