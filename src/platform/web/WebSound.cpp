/*
 * Passes sounds on to the page's script, as MP3 data or as an address to stream from, and keeps no
 * state of its own. The numbers that play and stream return are what setVolume and stop take.
 */
#include "platform/web/WebSound.hpp"

#include "platform/machine/Host.hpp"

// The functions of Sound.js.
extern "C" {
int soundPlay(const std::uint8_t* mp3, std::size_t size, double volume, int times);
int soundStream(const char* url, double volume, int times);
void soundVolume(int number, double volume);
void soundStop(int number);
}

namespace om {

int WebSound::play(const Ref<Sound>& sound, double volume, int times) {
  return soundPlay(sound->mp3().data(), sound->mp3().size(), volume, times);
}

int WebSound::stream(const std::string& url, double volume, int times) {
  // Anything but a web address gives 0 without the page being asked.
  return isWebAddress(url) ? soundStream(url.c_str(), volume, times) : 0;
}

void WebSound::setVolume(int number, double volume) { soundVolume(number, volume); }

void WebSound::stop(int number) { soundStop(number); }

}  // namespace om
