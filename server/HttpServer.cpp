#include "server/HttpServer.hpp"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <array>

#include "server/HttpExchange.hpp"

namespace om {

namespace {

constexpr std::size_t MOST_VISITORS = 64;
constexpr int PATIENCE = 30;  // seconds for a visitor that says nothing, or does not listen

bool sendAll(int socket, const std::string& text) {
  for (std::size_t sent = 0; sent < text.size();) {
    const ssize_t part = ::send(socket, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
    if (part <= 0) return false;
    sent += static_cast<std::size_t>(part);
  }
  return true;
}

}  // namespace

HttpServer::~HttpServer() {
  _closing = true;
  if (_socket >= 0) ::shutdown(_socket, SHUT_RDWR);
  if (_thread.joinable()) _thread.join();
  forget(true);
  if (_socket >= 0) ::close(_socket);
}

bool HttpServer::listen(int port) {
  _socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const int yes = 1;
  ::setsockopt(_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<std::uint16_t>(port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* const any = reinterpret_cast<sockaddr*>(&address);
  if (::bind(_socket, any, size) != 0 || ::listen(_socket, 32) != 0 || ::getsockname(_socket, any, &size) != 0)
    return false;
  _port = ntohs(address.sin_port);
  _thread = std::thread([this] { accept(); });
  return true;
}

void HttpServer::accept() {
  while (!_closing) {
    const int socket = ::accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC);
    forget(false);
    if (socket < 0) continue;
    if (_visitors.size() >= MOST_VISITORS) {
      ::close(socket);
      continue;
    }
    auto& visitor = _visitors.emplace_back();
    visitor.socket = socket;
    visitor.thread = std::thread([this, &visitor] {
      serve(visitor.socket);
      visitor.gone = true;
    });
  }
}

void HttpServer::serve(int socket) {
  const timeval patience{.tv_sec = PATIENCE, .tv_usec = 0};
  const int yes = 1;
  ::setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
  ::setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
  ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);

  std::string arrived;
  std::array<char, 16384> part{};
  bool encouraged = false;
  for (bool open = true; open;) {
    const auto question = HttpQuestion::read(arrived);
    if (question.state == HttpQuestion::State::Incomplete) {
      if (question.wantsContinue && !encouraged) encouraged = sendAll(socket, "HTTP/1.1 100 Continue\r\n\r\n");
      const ssize_t count = ::recv(socket, part.data(), part.size(), 0);
      if (count <= 0) break;
      arrived.append(part.data(), static_cast<std::size_t>(count));
      continue;
    }
    PracticeServer::Reply reply{400, "text/plain", "Not understood."};
    if (question.state == HttpQuestion::State::TooLong) reply = {413, "text/plain", "Too long."};
    if (question.state == HttpQuestion::State::Complete) {
      const std::lock_guard lock(_answering);
      reply = question.request.method == "OPTIONS" ? PracticeServer::Reply{.status = 204, .type = ""}
                                                   : _server.answer(question.request);
    }
    open = sendAll(socket, httpAnswer(question, reply)) && !question.closes;
    arrived.erase(0, question.length);
    encouraged = false;
  }
  ::shutdown(socket, SHUT_RDWR);
}

// Those who have gone, or everybody.
void HttpServer::forget(bool all) {
  for (auto visitor = _visitors.begin(); visitor != _visitors.end();) {
    if (!all && !visitor->gone) {
      ++visitor;
      continue;
    }
    ::shutdown(visitor->socket, SHUT_RDWR);
    visitor->thread.join();
    ::close(visitor->socket);
    visitor = _visitors.erase(visitor);
  }
}

}  // namespace om
