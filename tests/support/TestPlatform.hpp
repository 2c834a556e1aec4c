#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "playing/MemoryHost.hpp"
#include "playing/SilentSound.hpp"

namespace om {

using TestHost = MemoryHost;
using TestSound = SilentSound;

// Answers with the next turn: from `files` by address, else by `answer`, else with a 404. While `silent`, nothing comes
// back until it is unset; from an address that is `stalled` neither. What is `slow` takes so many seconds to arrive.
class TestHttp : public Http {
 public:
  std::map<std::string, std::string> files;
  std::function<HttpReply(const HttpRequest&)> answer;
  std::vector<HttpRequest> sent;
  bool silent = false;
  std::set<std::string> stalled;
  std::map<std::string, double> slow;

  Connection send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) override {
    sent.push_back(request);
    const auto link = std::make_shared<Link>();
    _open.push_back({std::move(request), life, link, std::move(run), Platform::current().clock().now()});
    return Connection(link);
  }

  void turn() override {
    for (const auto& exchange : std::exchange(_open, {})) {
      if (!exchange.link->wanted || exchange.life.expired()) continue;
      const auto& [url, patience] = std::tie(exchange.request.url, exchange.request.patience);
      const double waited = Platform::current().clock().now() - exchange.since;
      const bool hangs = silent || stalled.contains(url);
      const auto length = slow.find(url);
      if (hangs ? waited <= patience : length != slow.end() && waited < length->second) {
        _open.push_back(exchange);
        continue;
      }
      const HttpReply reply = hangs ? HttpReply{.failure = HttpReply::CONNECTION} : replyTo(exchange.request);
      Platform::current().guard([&] { exchange.run(reply); });
    }
  }

 private:
  struct Exchange {
    HttpRequest request;
    std::weak_ptr<const void> life;
    std::shared_ptr<Link> link;
    Callback<HttpReply> run;
    double since;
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
