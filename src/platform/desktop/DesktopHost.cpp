/*
 * Answers questions about the machine from the environment, uname and /etc/os-release, passes the
 * display state to and from the window and starts another program to open web pages. The
 * constructor hangs a callback holding `this` on the window, so the host has to stay where it is
 * for as long as the window may call it.
 */
#include "platform/desktop/DesktopHost.hpp"

#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstdlib>
#include <fstream>

#include "platform/desktop/Window.hpp"

namespace om {

namespace {

// Where programs keep what belongs to their user.
std::string dataFolder() {
  const char* const data = std::getenv("XDG_DATA_HOME");
  // A relative path counts as unset. Without HOME, the folder lies below the working directory.
  if (data && *data == '/') return std::string(data) + "/orvanta-math";
  const char* const home = std::getenv("HOME");
  return std::string(home ? home : ".") + "/.local/share/orvanta-math";
}

utsname systemNames() {
  utsname names = {};
  uname(&names);
  return names;
}

}  // namespace

DesktopHost::DesktopHost(Window& window, std::vector<std::string> launchArguments)
    : _window(&window), _launchArguments(std::move(launchArguments)), _store(dataFolder()) {
  _window->onFullScreenLeft = [this] { tellFullScreenLeft(); };
}

std::string DesktopHost::version() const {
  const utsname names = systemNames();
  return std::string(names.sysname) + " " + names.release;
}

std::string DesktopHost::operatingSystem() const {
  static const std::string NAME = "PRETTY_NAME=\"";
  std::ifstream file("/etc/os-release");
  for (std::string line; std::getline(file, line);) {
    // Cuts off the name and both quotes: PRETTY_NAME="Some System 5" gives Some System 5.
    if (line.starts_with(NAME) && line.back() == '"') return line.substr(NAME.size(), line.size() - NAME.size() - 1);
  }
  return systemNames().sysname;
}

std::string DesktopHost::manufacturer() const { return systemNames().sysname; }

DisplayState DesktopHost::displayState() const { return _window->displayState(); }

void DesktopHost::setDisplayState(DisplayState state) { _window->setDisplayState(state); }

bool DesktopHost::openWebPage(const std::string& url) {
  // Waiting for openers that have ended frees their process entries. WNOHANG gives 0 for one still
  // running, which stays for the next call.
  std::erase_if(_openers, [](pid_t opener) { return waitpid(opener, nullptr, WNOHANG) != 0; });
  if (!isWebAddress(url)) return false;
  std::string program = "xdg-open";
  std::string address = url;
  std::array<char*, 3> arguments = {program.data(), address.data(), nullptr};
  pid_t opener = 0;
  // Success means that the program was started, not that a page was shown.
  if (posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments.data(), environ) != 0) return false;
  _openers.push_back(opener);
  return true;
}

}  // namespace om
