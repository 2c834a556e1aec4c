#pragma once

#include <functional>
#include <string>

#include "assessment/listUI/passage.hpp"
#include "platform/display/Sprite.hpp"

namespace om {
class Image;
}

namespace om::assessment {

// A narration that the pupil can start with a speaker button beside an object.
struct Narrated {
  // Before: left of the object's first line. Below: centred under it. OnButton: on its lower edge.
  enum class Place : char { Before, Below, OnButton };

  Ref<Sprite> object;
  std::string file;   // empty: there is none, and nothing is registered
  std::string label;  // "narAud"; the first one of a label can be played by itself
  Place place = Place::Before;
  Point nudge = {};
  bool waits = false;  // hidden until showNarrated
};

// What a question asks of the test that shows it. Tests use one of their own (tests/assessment/FakeHost.hpp).
class EngineHost {
 public:
  virtual ~EngineHost() = default;

  // A file of the item that shows, from QuestionType::pictures. Nothing for one that could not be fetched.
  [[nodiscard]] virtual Ref<Image> picture(const std::string& file) const = 0;
  // Reading items are set in a serif face, and some kinds of questions speak in another order there.
  [[nodiscard]] virtual bool isReading() const = 0;
  // A text to read beside the question. It stays for the items that share it: then the one that is there is returned.
  virtual Ref<passage> createPassage(const std::string& text, const PassageStyle& style) = 0;

  // --- Narration. One at a time: whatever begins ends the one before, silently. ---

  virtual void addNarrated(Narrated narrated) = 0;
  virtual void showNarrated() = 0;   // those that wait
  virtual void placeNarrated() = 0;  // anew, when objects have been carried
  // For the youngest pupils the narration starts by itself.
  [[nodiscard]] virtual bool narratesByItself() const = 0;
  // Plays the first one of this label; at its end, or at once where there is none, comes QuestionType::narrated. A
  // speaker that the pupil presses ends it too.
  virtual void narrate(const std::string& label) = 0;
  // A file from QuestionType::sounds that has no button. `then` also comes, at once, when it can't be played.
  virtual void say(const std::string& file, std::function<void()> then = nullptr) = 0;
  virtual void hush() = 0;

  // --- The pupil's way on. ---

  virtual void allowNext(bool allow) = 0;
  virtual void replaceNext(const Ref<Sprite>& button) = 0;           // the question's own leads on in its place
  virtual void offerSkip() = 0;                                      // "You have not completed this problem."
  virtual void finish() = 0;                                         // by itself, with the answer that it has
  virtual void notice(const std::string& text, double seconds) = 0;  // small, beside Next
  virtual void tell(const std::string& text, std::function<void()> then) = 0;  // a dialog with OK
};

}  // namespace om::assessment
