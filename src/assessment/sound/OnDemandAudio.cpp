/*
 * Plays one sound at a time for a question and puts speaker buttons at the objects they read out.
 * A press, autoPlay and say go through begin, which plays a file that is there or fetches it
 * first; play ties the sound's end to end(), which runs the stored follow-up. That follow-up has
 * to be set or cleared before begin, because begin may finish at once.
 */
#include "assessment/sound/OnDemandAudio.hpp"

#include <algorithm>
#include <utility>

#include "assessment/sound/SpeakerButton.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/text/Text.hpp"

namespace om::assessment {

namespace {

const char* art(Narrated::Place place, bool first) {
  if (place == Narrated::Place::OnButton) return "odAudBtn_opaque";
  return first && place == Narrated::Place::Before ? "odAudBtn_first" : "odAudBtn";
}

}  // namespace

void OnDemandAudio::add(Narrated narrated) {
  if (!narrated.file.empty()) _entries.push_back({std::move(narrated), nullptr});
}

void OnDemandAudio::activate() {
  for (std::size_t i = 0; i < _entries.size(); ++i) {
    Entry& entry = _entries[i];
    // Entries that have a button, or whose object has no parent yet, are passed over, so this can
    // be called again later.
    if (entry.button || entry.narrated.object->parent() == nullptr) continue;
    entry.button = make<SpeakerButton>(art(entry.narrated.place, i == 0));
    entry.button->setVisible(!entry.narrated.waits);
    // By index, since a later add may move the entries in memory.
    entry.button->pressed = [this, i] { press(_entries[i]); };
    entry.narrated.object->parent()->add(entry.button);
  }
  updateLocations();
}

void OnDemandAudio::show() {
  for (const auto& entry : _entries) {
    if (entry.button) entry.button->setVisible(true);
  }
}

void OnDemandAudio::updateLocations() {
  for (const auto& entry : _entries) {
    if (entry.button) place(entry);
  }
}

void OnDemandAudio::place(const Entry& entry) {
  const Sprite& object = *entry.narrated.object;
  SpeakerButton& button = *entry.button;
  const Point nudge{cut(entry.narrated.nudge.x), cut(entry.narrated.nudge.y)};
  const double middle = object.x() + (object.width() - button.width()) / 2;
  switch (entry.narrated.place) {
    case Narrated::Place::Before: {
      // Beside the first line: a lower object is centred on the button.
      const double lower = std::min(cut((object.height() - button.height()) / 2), 0.0);
      // Object 20 high, button 40: the button goes up by 10. Object 60 high: 10 is capped to 0 and
      // the tops align.
      button.setPosition(object.x() - button.width() + nudge.x, object.y() + lower + nudge.y);
      break;
    }
    case Narrated::Place::Below:
      button.setPosition(middle + nudge.x, object.y() + object.height() + nudge.y);
      break;
    case Narrated::Place::OnButton:
      button.setPosition(middle, object.y() + object.height() - button.height() / 2);
      break;
  }
  button.toFront();  // what was carried has come to the front as well
}

void OnDemandAudio::autoPlay(const std::string& label) {
  const auto entry = std::find_if(_entries.begin(), _entries.end(),
                                  [&](const Entry& one) { return one.button && one.narrated.label == label; });
  const auto told = [this, label] {
    if (ended) ended(label);
  };
  if (entry == _entries.end()) return told();
  _then = told;
  begin(entry->narrated.file, entry->button);
}

// A question's own narration that this interrupts counts as heard: the answers that waited for it show, and what would
// be read next gives way to this one.
void OnDemandAudio::press(const Entry& entry) {
  if (const auto then = std::exchange(_then, nullptr)) then();
  // The follow-up may have begun something and stored its own; that is dropped uncalled.
  _then = nullptr;
  begin(entry.narrated.file, entry.button);
}

void OnDemandAudio::say(const std::string& file, std::function<void()> then) {
  _then = std::move(then);
  begin(file, nullptr);
}

void OnDemandAudio::begin(const std::string& file, const Ref<SpeakerButton>& button) {
  restoreButton();
  // Cut loose first, or the end of the old sound would be taken for the end of this one.
  _end.end();
  _button = button;
  _awaited.clear();
  if (_files.sound(file)) return play(file);
  // Without a button, a file known to be missing is over at once; a press tries to fetch it again.
  if (!button && _files.missing().contains(file)) return end();
  // What is heard goes on until this one is there.
  _awaited = file;
  if (button) button->setLoading(true);
  // If something else has begun or all was stopped meanwhile, _awaited no longer matches and the
  // late file stays unplayed.
  _files.fetch({}, {file}, [this, file] {
    if (_awaited == file) play(file);
  });
}

void OnDemandAudio::play(const std::string& file) {
  _awaited.clear();
  if (_button) _button->setLoading(false);
  const auto sound = _files.sound(file);
  if (!sound) {
    // Noted before end(), which lets go of the button.
    const bool told = _button != nullptr;
    end();
    if (told && cannotPlay) cannotPlay(file);
    return;
  }
  Audio& audio = Platform::current().audio();
  audio.stopAll();
  if (_button) _button->setPlaying(true);
  _end = whenEnded(*audio.play(sound), [this] { end(); });
}

void OnDemandAudio::end() {
  restoreButton();
  // Taken out before the call, as it may begin the next narration and store a new one.
  const auto then = std::exchange(_then, nullptr);
  if (then) then();
}

void OnDemandAudio::restoreButton() {
  const auto button = std::exchange(_button, nullptr);
  if (!button) return;
  button->setLoading(false);
  button->setPlaying(false);
}

std::function<void()> OnDemandAudio::stop() {
  restoreButton();
  _awaited.clear();
  _end.end();
  Platform::current().audio().stopAll();
  return std::exchange(_then, nullptr);
}

}  // namespace om::assessment
