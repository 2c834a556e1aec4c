#pragma once

#include <atomic>
#include <list>
#include <mutex>
#include <thread>

#include "server/PracticeServer.hpp"

namespace om {

// Puts the practice server on a port of this machine, out of reach for any other.
class HttpServer {
 public:
  explicit HttpServer(PracticeServer& server) : _server(server) {}
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  // Port 0 takes any free one. False when the port is taken.
  bool listen(int port);
  [[nodiscard]] int port() const { return _port; }

 private:
  struct Visitor {
    int socket = -1;
    std::atomic<bool> gone = false;
    std::thread thread;
  };
  void accept();
  void serve(int socket);
  void forget(bool all);

  PracticeServer& _server;
  std::mutex _answering;
  int _socket = -1;
  int _port = 0;
  std::atomic<bool> _closing = false;
  std::list<Visitor> _visitors;
  std::thread _thread;
};

}  // namespace om
