#include "server/HttpVisitor.hpp"

#include <algorithm>

namespace om {

HttpVisitor::~HttpVisitor() {
  ::shutdown(_socket, SHUT_RDWR);
  ::close(_socket);
}

ssize_t HttpVisitor::read(char* to, std::size_t size) {
  if (_next == _end) {
    const std::size_t room = std::min(_arrived.size(), _allowed);
    if (room == 0 || !waitFor(POLLIN)) return -1;
    const ssize_t count = ::recv(_socket, _arrived.data(), room, 0);
    if (count <= 0) return count;
    _next = 0;
    _end = static_cast<std::size_t>(count);
    _allowed -= _end;
  }
  const std::size_t count = std::min(size, _end - _next);
  std::copy_n(_arrived.data() + _next, count, to);
  _next += count;
  return static_cast<ssize_t>(count);
}

ssize_t HttpVisitor::write(const char* from, std::size_t size) {
  for (std::size_t sent = 0; sent < size;) {
    if (!waitFor(POLLOUT)) return -1;
    const ssize_t count = ::send(_socket, from + sent, size - sent, MSG_NOSIGNAL | MSG_DONTWAIT);
    if (count < 0) return -1;
    sent += static_cast<std::size_t>(count);
  }
  return static_cast<ssize_t>(size);
}

// False for a visitor that says nothing for some seconds, whose place others want, or does not listen for half a
// minute.
bool HttpVisitor::waitFor(short what) const {
  constexpr int LOOK = 100;  // milliseconds between two looks at whether the server closes
  const int looks = what == POLLIN ? 30 : 300;
  pollfd one{.fd = _socket, .events = what, .revents = 0};
  for (int look = 0; look < looks && !_closing; ++look) {
    if (const int ready = ::poll(&one, 1, LOOK); ready != 0) return ready > 0;
  }
  return false;
}

}  // namespace om
