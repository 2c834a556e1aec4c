#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/Stage.hpp"

namespace om {

// Keeps texts in memory and remembers what it was asked for.
class TestHost : public Host {
 public:
  std::string type = "Desktop";
  std::string system = "Linux";
  std::string query;
  std::vector<std::string> arguments;
  DisplayState state = DisplayState::Normal;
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
  bool openWebPage(const std::string& url) override {
    pagesOpened.push_back(url);
    return true;
  }
  [[nodiscard]] std::string stored(const std::string& store, const std::string& key) const override {
    const auto found = texts.find({store, key});
    return found == texts.end() ? "" : found->second;
  }
  bool keep(const std::string& store, const std::string& key, const std::string& value) override {
    texts[{store, key}] = value;
    return true;
  }
};

// Plays nothing, but remembers what is being played.
class TestSound : public SoundOutput {
 public:
  struct Played {
    Ref<Sound> sound;  // of a stream none
    std::string url;
    double volume;
    int times;
    bool stopped = false;
  };
  std::vector<Played> played;  // its place here is its number

  int play(const Ref<Sound>& sound, double volume, int times) override { return begin({sound, "", volume, times}); }
  int stream(const std::string& url, double volume, int times) override { return begin({nullptr, url, volume, times}); }
  void setVolume(int number, double volume) override { played.at(static_cast<std::size_t>(number)).volume = volume; }
  void stop(int number) override { played.at(static_cast<std::size_t>(number)).stopped = true; }

 private:
  int begin(Played sound) {
    played.push_back(std::move(sound));
    return static_cast<int>(played.size()) - 1;
  }
};

// Answers with the next turn: from `files` by address, else by `answer`, else with a 404. While `silent`, nothing comes
// back until it is unset.
class TestHttp : public Http {
 public:
  std::map<std::string, std::string> files;
  std::function<HttpReply(const HttpRequest&)> answer;
  std::vector<HttpRequest> sent;
  bool silent = false;

  Connection send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) override {
    sent.push_back(request);
    const auto link = std::make_shared<Link>();
    _open.push_back({std::move(request), life, link, std::move(run)});
    return Connection(link);
  }

  void turn() override {
    if (silent) return;
    for (const auto& exchange : std::exchange(_open, {})) {
      if (!exchange.link->wanted || exchange.life.expired()) continue;
      const HttpReply reply = replyTo(exchange.request);
      Platform::current().guard([&] { exchange.run(reply); });
    }
  }

 private:
  struct Exchange {
    HttpRequest request;
    std::weak_ptr<const void> life;
    std::shared_ptr<Link> link;
    Callback<HttpReply> run;
  };

  [[nodiscard]] HttpReply replyTo(const HttpRequest& request) const {
    if (const auto file = files.find(request.url); file != files.end()) return {.status = 200, .body = file->second};
    if (answer) return answer(request);
    return {.status = 404, .failure = HttpReply::CONNECTION, .message = "not found: " + request.url};
  }

  std::vector<Exchange> _open;
};

// A platform without window, sound or network, on stepped time. An uncaught error in a callback fails the test.
class TestPlatform {
 public:
  TestPlatform() {
    platform.onUncaught = [](const UncaughtError& error) { ADD_FAILURE() << error.type << ": " << error.message; };
  }

  // Frame by frame, as the program runs.
  void run(double seconds) {
    for (double left = seconds; left > 1e-9; left -= Clock::FRAME) platform.turn(std::min(left, Clock::FRAME));
  }

  void click(Point at) {
    stage.pointerMoved(at);
    stage.pointerPressed(at);
    stage.pointerReleased(at);
  }
  void drag(Point from, Point to) {
    stage.pointerMoved(from);
    stage.pointerPressed(from);
    stage.pointerMoved(to);
    stage.pointerReleased(to);
  }
  void press(Key key, bool shift = false) {
    stage.keyChanged({.down = true, .code = static_cast<int>(key), .shift = shift});
    stage.keyChanged({.down = false, .code = static_cast<int>(key), .shift = shift});
  }

 private:
  // The platform takes them over; the references below stay good.
  std::unique_ptr<TestHost> _host = std::make_unique<TestHost>();
  std::unique_ptr<TestHttp> _http = std::make_unique<TestHttp>();
  std::unique_ptr<TestSound> _sound = std::make_unique<TestSound>();

 public:
  TestHost& host = *_host;
  TestHttp& http = *_http;
  TestSound& sound = *_sound;
  Platform platform{{std::move(_host), std::move(_http), std::move(_sound), RESOURCES_FOLDER}};
  Stage& stage = platform.stage();
};

// For tests that need no more: class NoticeTest : public PlatformTest {};
class PlatformTest : public ::testing::Test, public TestPlatform {};

}  // namespace om
