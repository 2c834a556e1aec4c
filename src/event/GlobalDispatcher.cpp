/*
 * Keeps the hearers under the text of each event and runs them at once, each inside the platform's
 * guard. _depth counts the dispatches under way, one inside another; what afterDispatch() puts off
 * runs when it is back at 0.
 */
#include "event/GlobalDispatcher.hpp"

#include <algorithm>

#include "platform/Platform.hpp"

namespace om {

GlobalDispatcher& GlobalDispatcher::getInstance() {
  static GlobalDispatcher instance;
  return instance;
}

void GlobalDispatcher::add(std::string_view name, Registration registration) {
  auto& hearers = _hearers[std::string(name)];
  // Goes before the search for duplicates: a new hearer may stand at a dead one's address and
  // would pass for it.
  std::erase_if(hearers, [](const Registration& known) { return known.life.expired(); });
  const auto same = [&](const Registration& known) { return known.identity == registration.identity; };
  if (std::none_of(hearers.begin(), hearers.end(), same)) hearers.push_back(std::move(registration));
}

void GlobalDispatcher::remove(std::string_view name, const Identity& identity) {
  const auto found = _hearers.find(name);
  if (found == _hearers.end()) return;
  std::erase_if(found->second, [&](const Registration& known) { return known.identity == identity; });
}

void GlobalDispatcher::dispatch(std::string_view name, const void* data) {
  const auto found = _hearers.find(name);
  if (found == _hearers.end()) return;
  // A copy, since a handler that registers or removes changes the stored vector during the loop.
  const std::vector<Registration> hearers = found->second;
  ++_depth;
  for (const auto& hearer : hearers) {
    if (hearer.life.expired()) continue;
    Platform::current().guard([&] { hearer.run(data); });
  }
  --_depth;
  while (_depth == 0 && !_after.empty()) {
    // Taken out before it runs: a dispatch inside it empties the same queue and would otherwise
    // run it again.
    const auto run = std::move(_after.front());
    _after.erase(_after.begin());
    Platform::current().guard(run);
  }
}

void GlobalDispatcher::afterDispatch(std::function<void()> run) {
  if (_depth == 0) {
    run();
  } else {
    _after.push_back(std::move(run));
  }
}

}  // namespace om
