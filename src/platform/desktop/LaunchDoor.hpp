#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace om {

// Lets the program run once: a further start hands its arguments to the running one and ends.
class LaunchDoor {
 public:
  LaunchDoor() = default;
  ~LaunchDoor();
  LaunchDoor(const LaunchDoor&) = delete;
  LaunchDoor& operator=(const LaunchDoor&) = delete;

  // True when another program runs and has taken the arguments.
  [[nodiscard]] static bool passOn(const std::vector<std::string>& arguments);

  // Listens for further starts; knocked is called on a thread of its own. Without a place for the user's own sockets
  // nothing happens, and each start opens a window.
  void open(std::function<void()> knocked);
  // The arguments of the starts since the last question.
  [[nodiscard]] std::vector<std::vector<std::string>> launches();

 private:
  void listen();

  int _socket = -1;
  std::function<void()> _knocked;
  std::mutex _mutex;
  std::vector<std::vector<std::string>> _launches;
  std::thread _thread;
};

}  // namespace om
