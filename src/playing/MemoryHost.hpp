/*
 * Answers questions about the machine from public fields, which whoever creates the host can set
 * before the program begins and read afterwards. Display state, opened pages and kept texts change
 * nothing outside these fields. time alone depends on the current Platform, which must exist when
 * it is asked.
 */
#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/machine/Host.hpp"

namespace om {

// A machine of which nothing is real: keeps texts in memory and remembers what it was asked for.
class MemoryHost : public Host {
 public:
  std::string type = "Desktop";
  std::string system = "Linux";
  std::string query;
  std::vector<std::string> arguments;
  DisplayState state = DisplayState::Normal;
  double timeHidden = 0;  // seconds
  std::vector<std::string> pagesOpened;
  std::map<std::pair<std::string, std::string>, std::string> texts;  // by store and key

  [[nodiscard]] std::string playerType() const override { return type; }
  [[nodiscard]] std::string version() const override { return "LNX 1,0,0,0"; }
  [[nodiscard]] std::string operatingSystem() const override { return system; }
  [[nodiscard]] std::string manufacturer() const override { return "Orvanta Linux"; }
  [[nodiscard]] std::vector<std::string> launchArguments() const override { return arguments; }
  [[nodiscard]] std::string pageQuery() const override { return query; }
  [[nodiscard]] DisplayState displayState() const override { return state; }
  void setDisplayState(DisplayState to) override { state = to; }
  // As the Escape key does.
  void leaveFullScreen() {
    // Set before telling, so that whoever is told already reads Normal.
    state = DisplayState::Normal;
    tellFullScreenLeft();
  }
  bool openWebPage(const std::string& url) override {
    pagesOpened.push_back(url);
    return true;
  }
  // Raising timeHidden lets this time leap ahead while the clock stays where it is.
  [[nodiscard]] double time() const override { return Platform::current().clock().now() + timeHidden; }
  [[nodiscard]] std::string stored(const std::string& store, const std::string& key) const override {
    const auto found = texts.find({store, key});
    // A text never kept reads the same as one kept empty.
    return found == texts.end() ? "" : found->second;
  }
  bool keep(const std::string& store, const std::string& key, const std::string& value) override {
    texts[{store, key}] = value;
    return true;
  }
};

}  // namespace om
