#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "platform/Callback.hpp"
#include "platform/Connection.hpp"
#include "platform/Platform.hpp"

namespace om {

// Those who want to be told of something, in the order in which they asked. Asking, ending and dying while they are
// being told is safe; who asks then hears the next event.
template <class Event>
class Listeners {
 public:
  Connection add(std::weak_ptr<const void> life, Callback<Event> run) {
    std::erase_if(_all, [](const Listener& listener) { return !listener.active(); });
    const auto link = std::make_shared<Link>();
    _all.push_back({std::move(life), link, std::move(run)});
    return Connection(link);
  }

  void tell(const Event& event) const {
    const auto told = _all;
    for (const Listener& listener : told) {
      if (listener.active()) Platform::current().guard([&] { listener.run(event); });
    }
  }

 private:
  struct Listener {
    std::weak_ptr<const void> life;
    std::shared_ptr<Link> link;
    Callback<Event> run;

    [[nodiscard]] bool active() const { return link->wanted && !life.expired(); }
  };
  std::vector<Listener> _all;
};

}  // namespace om
