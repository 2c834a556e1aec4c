#pragma once

#include <memory>
#include <mutex>
#include <thread>

#include "server/PracticeServer.hpp"

namespace om {

// Puts the practice server on a port of this machine, out of reach for any other.
class HttpServer {
 public:
  explicit HttpServer(PracticeServer& server);
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  // Port 0 takes any free one. False when the port is taken.
  bool listen(int port);
  [[nodiscard]] int port() const { return _port; }

 private:
  class Listener;

  std::mutex _answering;
  std::unique_ptr<Listener> _listener;
  int _port = 0;
  std::thread _thread;
};

}  // namespace om
