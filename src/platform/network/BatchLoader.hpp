#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "platform/Owner.hpp"

namespace om {

// Fetches files under names of the caller's: at most two at a time from one host and twelve in all, three tries a file.
class BatchLoader : public Owner {
 public:
  static constexpr int PER_HOST = 2;
  static constexpr int AT_ONCE = 12;
  static constexpr int TRIES = 3;

  // allArrived: nothing is outstanding any more; also after failed files were dropped. Never inside add or start.
  // failed: the loader has given up on a file; it stays listed, and nothing counts as arrived, until it is dropped.
  std::function<void()> allArrived;
  std::function<void(const std::string& id)> failed;
  std::function<void(double fraction)> progress;

  void add(const std::string& id, const std::string& url);  // an id that is listed already changes nothing
  void start();                                             // also while it is working
  void dropFailed();
  // The file, which the loader then forgets; empty when it has not arrived.
  std::vector<std::uint8_t> take(const std::string& id);

  [[nodiscard]] int held() const;     // files listed
  [[nodiscard]] int arrived() const;  // of them
  [[nodiscard]] bool finished() const;

 private:
  enum class State : char { Waiting, Loading, Arrived, Failed };
  struct Item {
    std::string id;
    std::string url;
    State state = State::Waiting;
    int tries = 0;
    std::vector<std::uint8_t> body = {};
  };
  void next();
  void fetch(Item& item);
  void arrive(const std::string& id, const HttpReply& reply);
  void tellArrival();
  std::vector<Item>::iterator find(const std::string& id);

  std::vector<Item> _items;
  bool _arrivalDue = false;
};

}  // namespace om
