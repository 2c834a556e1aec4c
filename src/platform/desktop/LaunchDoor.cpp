/*
 * Passes the arguments of a second start to the running program through a Unix socket in the
 * user's runtime folder. The new program tries passOn() first; only if nobody answers should it
 * call open(), which takes over the socket's path and starts a thread. That thread collects
 * arguments under the mutex and knocks, and launches() hands them to whoever asks.
 */
#include "platform/desktop/LaunchDoor.hpp"

#include <sys/socket.h>
#include <sys/time.h>
#include <sys/un.h>
#include <unistd.h>

#include <array>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <optional>
#include <utility>

namespace om {

namespace {

constexpr std::size_t MAX_LENGTH = 64 << 10;

// In the folder that only this user can enter. Each program has its own, by whatever link it was started.
std::optional<sockaddr_un> address() {
  const char* const folder = std::getenv("XDG_RUNTIME_DIR");
  if (folder == nullptr || *folder != '/') return std::nullopt;
  std::error_code unknown;
  // The link leads to the program file itself, so two links to one file share a socket.
  const auto program = std::filesystem::read_symlink("/proc/self/exe", unknown).filename();
  const std::string path = std::string(folder) + "/orvanta-math-" + program.string();
  sockaddr_un place{};
  place.sun_family = AF_UNIX;
  // The closing zero must fit too, so a path as long as sun_path is already too long.
  if (path.size() >= sizeof(place.sun_path)) return std::nullopt;
  std::memcpy(place.sun_path, path.c_str(), path.size() + 1);
  return place;
}

int connectTo(const sockaddr_un& place) {
  const int door = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
  if (door >= 0 && connect(door, reinterpret_cast<const sockaddr*>(&place), sizeof(place)) == 0) return door;
  if (door >= 0) close(door);
  return -1;
}

// Each argument ends with a zero byte.
std::vector<std::string> readArguments(int guest) {
  // Guests are served one after another: one that sends nothing for a second is given up, so that
  // the next gets its turn.
  const timeval patience{1, 0};
  setsockopt(guest, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof(patience));
  std::string text;
  std::array<char, 4096> part{};
  for (ssize_t length = 0; text.size() < MAX_LENGTH && (length = read(guest, part.data(), part.size())) > 0;) {
    text.append(part.data(), static_cast<std::size_t>(length));
  }
  std::vector<std::string> arguments;
  // "a\0bc\0" gives "a" and "bc". What follows the last zero byte is dropped, and an argument
  // without letters stays as an empty one.
  for (std::size_t start = 0, end = 0; (end = text.find('\0', start)) != std::string::npos; start = end + 1) {
    arguments.push_back(text.substr(start, end - start));
  }
  return arguments;
}

}  // namespace

bool LaunchDoor::passOn(const std::vector<std::string>& arguments) {
  const auto place = address();
  const int door = place ? connectTo(*place) : -1;
  if (door < 0) return false;
  std::string text;
  for (const auto& argument : arguments) text += argument + '\0';
  // Without MSG_NOSIGNAL, a listener that has gone would end this program with a signal. If not
  // all was sent, the caller hears false and starts as usual.
  const bool sent = send(door, text.data(), text.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(text.size());
  // Closing tells the reader that the text is complete.
  close(door);
  return sent;
}

void LaunchDoor::open(std::function<void()> knocked) {
  const auto place = address();
  if (!place) return;
  // Set before the thread starts, since listen() calls it without a lock.
  _knocked = std::move(knocked);
  _socket = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
  unlink(place->sun_path);  // left by a program that ended suddenly; a living one would have answered
  const bool listening = _socket >= 0 &&
                         bind(_socket, reinterpret_cast<const sockaddr*>(&*place), sizeof(*place)) == 0 &&
                         ::listen(_socket, 4) == 0;
  if (listening) _thread = std::thread([this] { listen(); });
}

void LaunchDoor::listen() {
  for (int guest = 0; (guest = accept(_socket, nullptr, nullptr)) >= 0; close(guest)) {
    auto arguments = readArguments(guest);
    {
      const std::lock_guard lock(_mutex);
      _launches.push_back(std::move(arguments));
    }
    // Called after the arguments are stored and the lock is released, so that whoever is woken
    // finds them and can call launches() at once.
    _knocked();
  }
}

std::vector<std::vector<std::string>> LaunchDoor::launches() {
  const std::lock_guard lock(_mutex);
  return std::exchange(_launches, {});
}

LaunchDoor::~LaunchDoor() {
  if (_socket < 0) return;
  shutdown(_socket, SHUT_RDWR);  // wakes the thread
  // There is a thread only if bind and listen succeeded, so the path is removed only by the
  // program that listens there.
  if (_thread.joinable()) {
    _thread.join();
    unlink(address()->sun_path);
  }
  // Closed last, as the thread uses the socket until it is joined.
  close(_socket);
}

}  // namespace om
