#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "platform/Owner.hpp"

namespace om {

// Fetches files under names of the caller's: at most two at a time from one host and twelve in all, three tries a file.
// Background files leave one of a host's two places free, so that what somebody waits for never queues behind them.
class BatchLoader : public Owner {
 public:
  static constexpr int PER_HOST = 2;
  static constexpr int AT_ONCE = 12;
  static constexpr int TRIES = 3;

  // For files that somebody can't do without, over a line that may be gone for a while. Seconds, and twice, three times
  // as many for later tries.
  double pause = 0;                          // before a file is asked for again, unless the server has refused it
  double patience = HttpRequest().patience;  // with a server that is silent; no more than that

  // allArrived: nothing is outstanding any more; also after failed files were dropped. Never inside add or start.
  // cameIn: one file has, and can be taken.
  // failed: the loader has given up on a file; it stays listed, and nothing counts as arrived, until it is dropped.
  std::function<void()> allArrived;
  std::function<void(const std::string& id)> cameIn;
  std::function<void(const std::string& id)> failed;
  std::function<void(double fraction)> progress;

  // An id that is listed already is not fetched again; it only leaves the background when it is now waited for.
  void add(const std::string& id, const std::string& url, bool background = false);
  void start();                                       // also while it is working
  void putForward(const std::set<std::string>& ids);  // all others go into the background
  void dropFailed();
  void abandon();  // forgets all files, also those on their way
  // The file, which the loader then forgets; empty when it has not arrived.
  std::vector<std::uint8_t> take(const std::string& id);

  [[nodiscard]] int held() const;     // files listed
  [[nodiscard]] int arrived() const;  // of them
  [[nodiscard]] bool finished() const;

 private:
  enum class State : char { Waiting, Loading, Pausing, Arrived, Failed };
  struct Item {
    std::string id;
    std::string url;
    bool background = false;
    State state = State::Waiting;
    int tries = 0;
    std::vector<std::uint8_t> body = {};
  };
  void next();
  void fetchWaiting(bool background);
  void fetch(Item& item);
  void arrive(const std::string& id, const HttpReply& reply);
  void tryLater(Item& item);
  void tellArrival();
  std::vector<Item>::iterator find(const std::string& id);

  std::vector<Item> _items;
  bool _arrivalDue = false;
};

}  // namespace om
