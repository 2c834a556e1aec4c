#pragma once

#include <deque>
#include <vector>

#include "model/SoundCue.hpp"
#include "platform/OwnedCallback.hpp"
#include "platform/Owner.hpp"
#include "platform/sound/Audio.hpp"

namespace om {

// What is spoken, one sound after the other. The lengths of the sounds move it on, not their ends on the sound card.
class NarrationQueue : public Owner {
 public:
  struct Element {
    SoundCue cue = {};
    Ref<Sound> sound = nullptr;  // nothing: a gap
    double seconds = 0;
  };

  // Puts the elements behind those that wait, and starts with them when nothing waits: an element under way is then cut
  // short, though its sound plays on. The answer is the time until the queue ends, or more when others wait; see
  // _total.
  double add(std::vector<Element> elements, double startFrom);
  // To be called when the queue has come to its end. What cuts a queue short does not call it: it waits for the next
  // end.
  void whenDone(OwnedCallback<> run) { _callbacks.push_back(std::move(run)); }

  void stop();                   // now and silently
  void silence();                // now, but the end comes when the element under way would have ended
  void fadeOut(double seconds);  // stops too, but the sound under way grows silent and is left to others to end
  [[nodiscard]] bool everPlayed() const { return _everPlayed; }

 private:
  void advance();
  void begin(const Element& element);
  void complete();

  std::deque<std::shared_ptr<Element>> _waiting;
  std::deque<OwnedCallback<>> _callbacks;
  // The sum of the queued lengths. Adding while others wait makes _element 0, so what is under way then stays in the
  // sum. The animations of the tasks are paced by these figures.
  double _total = 0;
  double _element = 0;
  Connection _soundEnd;
  Connection _gapEnd;
  Ref<Channel> _channel;
  std::vector<Ref<Channel>> _beneath;  // cut short, but not yet at their ends
  bool _everPlayed = false;
};

}  // namespace om
