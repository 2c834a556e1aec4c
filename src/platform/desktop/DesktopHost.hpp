/*
 * Host for a desktop system: what the player keeps goes through a LocalStore, and what concerns
 * the display goes through a Window that belongs to someone else.
 */
#pragma once

#include <sys/types.h>

#include "platform/desktop/LocalStore.hpp"
#include "platform/machine/Host.hpp"

namespace om {

class Window;

class DesktopHost : public Host {
 public:
  // The window is kept by address and has to outlive the host.
  DesktopHost(Window& window, std::vector<std::string> launchArguments);

  [[nodiscard]] std::string playerType() const override { return "Desktop"; }
  [[nodiscard]] std::string version() const override;
  [[nodiscard]] std::string operatingSystem() const override;
  [[nodiscard]] std::string manufacturer() const override;
  [[nodiscard]] std::vector<std::string> launchArguments() const override { return _launchArguments; }
  // There is no surrounding web page, so its query is empty.
  [[nodiscard]] std::string pageQuery() const override { return ""; }

  [[nodiscard]] DisplayState displayState() const override;
  void setDisplayState(DisplayState state) override;
  bool openWebPage(const std::string& url) override;

  [[nodiscard]] std::string stored(const std::string& store, const std::string& key) const override {
    return _store.text(store, key);
  }
  bool keep(const std::string& store, const std::string& key, const std::string& value) override {
    return _store.keep(store, key, value);
  }

 private:
  Window* _window;
  std::vector<std::string> _launchArguments;
  LocalStore _store;
  // Each stays here until a later openWebPage finds that it has ended.
  std::vector<pid_t> _openers;  // programs that open web pages, perhaps still at it
};

}  // namespace om
