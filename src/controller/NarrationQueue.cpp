#include "controller/NarrationQueue.hpp"

#include <utility>

#include "event/AudioEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "platform/Platform.hpp"

namespace om {

double NarrationQueue::add(std::vector<Element> elements, double startFrom) {
  const bool idle = _waiting.empty();
  if (idle) _total = 0;
  _element = 0;
  _total -= startFrom;
  for (auto& element : elements) {
    _total += element.seconds;
    _waiting.push_back(std::make_shared<Element>(std::move(element)));
  }
  if (idle) {
    _gapEnd.end();
    advance();
  }
  return _total;
}

void NarrationQueue::advance() {
  if (_soundEnd.active()) {
    _soundEnd.end();
    _gapEnd.end();
  }
  _total -= _element;
  if (_waiting.empty()) {
    complete();
    return;
  }
  // It counts as waiting until it has begun, for those who are told of it and add more.
  const auto element = _waiting.front();
  begin(*element);
  std::erase(_waiting, element);
}

void NarrationQueue::begin(const Element& element) {
  auto& dispatcher = GlobalDispatcher::getInstance();
  if (!element.sound) {
    _element = element.seconds;
    _gapEnd = after(element.seconds, [this] {
      _gapEnd = {};
      advance();
    });
    return;
  }
  // Told before the end is waited for: a glow of just this length is gone when the next one begins.
  if (element.cue.pos) dispatcher.dispatchEvent(TaskEvent::HIGHLIGHT_ITEM, element.cue);
  Platform::current().guard([&] { element.cue.heard(element.seconds); });
  _element = element.seconds;
  _everPlayed = true;
  std::erase_if(_beneath, [](const auto& channel) { return !channel->playing(); });
  if (_channel && _channel->playing()) _beneath.push_back(_channel);
  _channel = Platform::current().audio().play(element.sound, AppModel::volumeLevel);
  _soundEnd = after(element.seconds, [this] {
    _soundEnd = {};
    advance();
  });
  dispatcher.dispatchEvent(AudioEvent::SOUND_STARTS, element.cue.file);
}

void NarrationQueue::complete() {
  // A callback may queue more, whose own callback then runs in this pass.
  while (!_callbacks.empty()) {
    const auto run = std::move(_callbacks.front());
    _callbacks.pop_front();
    Platform::current().guard([&] { run(); });
  }
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::RESET_HIGHLIGHT_CALLBACK);
}

void NarrationQueue::stop() {
  if (_soundEnd.active()) {
    _soundEnd.end();
    _gapEnd.end();
  }
  silence();
}

void NarrationQueue::silence() {
  _waiting.clear();
  if (_channel) _channel->stop();
  _channel = nullptr;
  for (const auto& channel : std::exchange(_beneath, {})) channel->stop();
}

void NarrationQueue::fadeOut(double seconds) {
  const auto channel = std::exchange(_channel, nullptr);
  stop();
  if (channel) tween(seconds, channel->volume(), 0, [channel](double volume) { channel->setVolume(volume); });
}

}  // namespace om
