#pragma once

#include <functional>
#include <memory>

namespace om {

// A function left with somebody who may live longer than its owner; it does nothing once the owner has died or was
// released: {life(), [this] { close(); }}.
template <class... Arguments>
struct OwnedCallback {
  std::weak_ptr<const void> life;
  std::function<void(Arguments...)> run;

  void operator()(Arguments... arguments) const {
    if (run && !life.expired()) run(arguments...);
  }
};

}  // namespace om
