#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "server/PracticeServer.hpp"

namespace om {

// Puts the practice server on a port of this machine, out of reach for any other.
class HttpServer {
 public:
  using Log = std::function<void(const std::string& line)>;

  explicit HttpServer(PracticeServer::Folders folders, Log log = {});
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  // Port 0 takes any free one. False when the port is taken; then the folders are another server's, and not touched.
  bool listen(int port);
  [[nodiscard]] int port() const { return _port; }

 private:
  class Listener;

  PracticeServer::Folders _folders;
  Log _log;
  std::unique_ptr<PracticeServer> _server;
  std::mutex _answering;
  std::unique_ptr<Listener> _listener;
  int _port = 0;
  std::thread _thread;
};

}  // namespace om
