/*
 * Plays sounds through an output that knows them by number, and keeps a channel for each one.
 * Whether a channel still plays is worked out from the clock and the end time set at its start;
 * the output is never asked. Ended channels leave the list when another begins or the list is
 * requested.
 */
#include "platform/sound/Audio.hpp"

#include <algorithm>
#include <limits>

#include "platform/Owner.hpp"
#include "platform/Platform.hpp"
#include "platform/sound/Mp3.hpp"

namespace om {

namespace {

// Later than any time on the clock, so a stream plays until it is stopped.
constexpr double NEVER = std::numeric_limits<double>::infinity();

double now() { return Platform::current().clock().now(); }

}  // namespace

Ref<Sound> Sound::fromMp3(std::vector<std::uint8_t> bytes) {
  const auto seconds = mp3Seconds(bytes);
  return seconds ? make<Sound>(std::move(bytes), *seconds) : nullptr;
}

Ref<Sound> Sound::from(double seconds) const {
  // Four seconds into a sound of ten leaves six. A negative start gives the whole sound, and one
  // past the end gives length 0.
  return make<Sound>(seconds > 0 ? mp3From(_mp3, seconds) : _mp3, std::max(_seconds - std::max(seconds, 0.0), 0.0));
}

void Channel::setVolume(double volume) {
  _volume = std::clamp(volume, 0.0, 1.0);
  if (playing()) _audio->_output->setVolume(_number, _volume);
}

void Channel::stop() {
  if (playing()) _audio->_output->stop(_number);
  _stopped = true;
  // Stopping early ends the notices that whenEnded() has handed out.
  for (auto& notice : _notices) notice.end();
}

bool Channel::playing() const { return !_stopped && now() < _endsAt; }

Connection Owner::whenEnded(Channel& channel, std::function<void()> run) {
  // A stream has no known end and a stopped channel has none to come, so neither gets a notice.
  if (channel._stopped || channel._endsAt == NEVER) return {};
  Connection notice = after(std::max(channel._endsAt - now(), 0.0), std::move(run));
  channel._notices.push_back(notice);
  return notice;
}

Audio::Audio(std::unique_ptr<SoundOutput> output) : _output(std::move(output)) {}

Ref<Channel> Audio::play(const Ref<Sound>& sound, double volume, int times) {
  times = std::max(times, 1);
  volume = std::clamp(volume, 0.0, 1.0);
  // A sound of 2.5 seconds played 3 times ends 7.5 seconds from now.
  return keep(_output->play(sound, volume, times), volume, now() + sound->seconds() * times);
}

Ref<Channel> Audio::stream(const std::string& url, double volume, int times) {
  volume = std::clamp(volume, 0.0, 1.0);
  return keep(_output->stream(url, volume, std::max(times, 1)), volume, NEVER);
}

Ref<Channel> Audio::keep(int number, double volume, double endsAt) {
  forgetEnded();
  return _channels.emplace_back(make<Channel>(*this, number, volume, endsAt));
}

void Audio::forgetEnded() {
  std::erase_if(_channels, [](const auto& channel) { return !channel->playing(); });
}

std::vector<Ref<Channel>> Audio::playing() {
  forgetEnded();
  return _channels;
}

void Audio::stopAll() {
  // The list is emptied before the first channel is stopped, so the loop runs over its own copy.
  for (const auto& channel : std::exchange(_channels, {})) channel->stop();
}

}  // namespace om
