/*
 * Implements Host for a program that runs in a web page. The player type and the display state are
 * answered right here, while the other answers are fetched from the page at each call.
 */
#pragma once

#include "platform/machine/Host.hpp"

namespace om {

class WebHost : public Host {
 public:
  [[nodiscard]] std::string playerType() const override { return "PlugIn"; }
  [[nodiscard]] std::string version() const override;
  [[nodiscard]] std::string operatingSystem() const override;
  [[nodiscard]] std::string manufacturer() const override;
  [[nodiscard]] std::vector<std::string> launchArguments() const override;  // the page's address
  [[nodiscard]] std::string pageQuery() const override;

  [[nodiscard]] DisplayState displayState() const override { return _state; }
  void setDisplayState(DisplayState state) override;
  // Tells of the change only when the state was not Normal already.
  void leftFullScreen();  // told by the page
  bool openWebPage(const std::string& url) override;

  [[nodiscard]] std::string stored(const std::string& store, const std::string& key) const override;
  bool keep(const std::string& store, const std::string& key, const std::string& value) override;

 private:
  // What was last asked for; setDisplayState does not wait to learn whether the page complied.
  DisplayState _state = DisplayState::Normal;
};

}  // namespace om
