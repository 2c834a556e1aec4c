#pragma once

#include <string>
#include <utility>
#include <vector>

#include "assessment/EngineHost.hpp"
#include "assessment/Item.hpp"

namespace om::assessment {

// One question on the screen. The test fetches its files, has it built, fades it in, and takes the answer when the
// pupil goes on. What it has begun ends with it, as with every Sprite. It fills the area (Area.hpp) from its origin.
class QuestionType : public Sprite {
 public:
  QuestionType(Item item, EngineHost& host) : _item(std::move(item)), _host(host) {}

  // --- In the order in which they are called. ---

  [[nodiscard]] virtual std::vector<std::string> pictures() const { return {}; }  // files that it needs
  [[nodiscard]] virtual std::vector<std::string> sounds() const { return {}; }    // for EngineHost::say
  // Everything is laid out here, and its narrations are added; called before it is on the stage.
  virtual void build() = 0;
  virtual void begin() {}                                 // it shows, and takes the pointer from now on
  virtual void narrated(const std::string& /*label*/) {}  // may come more than once, and unasked
  // A dialog opens, or the item ends: what is carried is put down.
  virtual void interrupt() {}
  // While something is carried, letting it go over Next is no press of Next.
  [[nodiscard]] virtual bool isCarrying() const { return false; }

  // Whether Next may take the answer; if not, refuseNext tells the pupil why.
  [[nodiscard]] virtual bool isComplete() const = 0;
  virtual void refuseNext() { _host.offerSkip(); }
  // As the scoring reads it; also of an incomplete one that was skipped.
  [[nodiscard]] virtual std::string answer() const = 0;

 protected:
  [[nodiscard]] const Item& item() const { return _item; }
  [[nodiscard]] EngineHost& host() const { return _host; }

 private:
  Item _item;
  EngineHost& _host;
};

// By the item's "qType"; nullptr for a kind that there is not.
[[nodiscard]] Ref<QuestionType> makeQuestion(const Item& item, EngineHost& host);

}  // namespace om::assessment
