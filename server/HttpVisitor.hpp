#pragma once

#include <httplib.h>
#include <poll.h>

#include <array>
#include <atomic>
#include <cstddef>
#include <string>

namespace om {

// A connection with one question and its answer. The library itself reads lines and bodies however long they are; here
// they end where no question of the program's would.
class HttpVisitor : public httplib::Stream {
 public:
  static constexpr std::size_t LONGEST_QUESTION = 1U << 20U;

  // Takes over the socket. Nobody is waited for once `closing` is set.
  HttpVisitor(int socket, const std::atomic<bool>& closing) : _socket(socket), _closing(closing) {}
  ~HttpVisitor() override;
  HttpVisitor(const HttpVisitor&) = delete;
  HttpVisitor& operator=(const HttpVisitor&) = delete;

  [[nodiscard]] bool is_readable() const override { return _next < _end || waitFor(POLLIN); }
  [[nodiscard]] bool is_writable() const override { return waitFor(POLLOUT); }
  ssize_t read(char* to, std::size_t size) override;
  ssize_t write(const char* from, std::size_t size) override;
  void get_remote_ip_and_port(std::string& /*ip*/, int& /*port*/) const override {}
  void get_local_ip_and_port(std::string& /*ip*/, int& /*port*/) const override {}
  [[nodiscard]] socket_t socket() const override { return _socket; }

 private:
  [[nodiscard]] bool waitFor(short what) const;

  int _socket;
  const std::atomic<bool>& _closing;
  std::size_t _allowed = LONGEST_QUESTION;
  std::array<char, 16384> _arrived{};
  std::size_t _next = 0;
  std::size_t _end = 0;
};

}  // namespace om
