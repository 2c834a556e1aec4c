#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/OwnedCallback.hpp"

namespace om {

class Owner;

enum class DisplayState : char { Normal, FullScreen, FullScreenInteractive };

// What the program runs in: a desktop, a web page, or a script that plays it.
class Host {
 public:
  virtual ~Host() = default;

  [[nodiscard]] virtual std::string playerType() const = 0;  // "Desktop", or "PlugIn" in a web page
  [[nodiscard]] virtual std::string version() const = 0;     // system family and version numbers
  [[nodiscard]] virtual std::string operatingSystem() const = 0;
  [[nodiscard]] virtual std::string manufacturer() const = 0;
  [[nodiscard]] virtual std::vector<std::string> launchArguments() const = 0;
  // The program runs, and the user has started it once more.
  void whenLaunched(const Owner& owner, std::function<void(const std::vector<std::string>&)> run);
  void tellLaunch(const std::vector<std::string>& arguments);
  // The user closes the program. What is sent now still has a moment to arrive.
  void whenClosing(const Owner& owner, std::function<void()> run);
  void tellClosing();
  [[nodiscard]] virtual std::string pageQuery() const = 0;  // without its "?"; empty where there is no page

  [[nodiscard]] virtual DisplayState displayState() const = 0;
  virtual void setDisplayState(DisplayState state) = 0;
  // The window has left full screen by itself: the Escape key or any other cause but setDisplayState.
  void whenFullScreenLeft(const Owner& owner, std::function<void()> run);
  // http and https only; false when the address is anything else or could not be opened.
  virtual bool openWebPage(const std::string& url) = 0;

  // Seconds since some moment. Goes on while the program is hidden, when the Clock may rest.
  [[nodiscard]] virtual double time() const;

  // Texts that outlive the program, by store and key; written at once. An unknown key is the empty text.
  [[nodiscard]] virtual std::string stored(const std::string& store, const std::string& key) const = 0;
  virtual bool keep(const std::string& store, const std::string& key, const std::string& value) = 0;

 protected:
  void tellFullScreenLeft();

 private:
  std::vector<OwnedCallback<>> _fullScreenHearers;
  std::vector<OwnedCallback<>> _closingHearers;
  std::vector<OwnedCallback<const std::vector<std::string>&>> _launchHearers;
};

[[nodiscard]] bool isWebAddress(
    const std::string& url);  // an absolute http or https address without control characters

}  // namespace om
