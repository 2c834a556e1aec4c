#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "platform/network/Http.hpp"
#include "playing/SilentSound.hpp"
#include "server/SilentMp3.hpp"

namespace om {

inline constexpr std::string_view CLOSING_TAG = "TAG";

// A narration file that carries its own name, so that a test can tell what is said.
inline HttpReply narration(const HttpRequest& request, double seconds = 0.6) {
  const std::size_t name = request.url.rfind('/') + 1;
  const std::string file = request.url.substr(name, request.url.find(".mp3", name) - name);
  return {.status = 200, .body = silentMp3(seconds).append(CLOSING_TAG).append(file)};
}

// All that has been said, "pre_3 groupsOf 3_8"; effects have no names.
inline std::string said(const SilentSound& sound) {
  std::string words;
  for (const auto& each : sound.played) {
    if (!each.sound) continue;
    const std::string bytes(each.sound->mp3().begin(), each.sound->mp3().end());
    const std::size_t tag = bytes.rfind(CLOSING_TAG);
    if (tag != std::string::npos) words += (words.empty() ? "" : " ") + bytes.substr(tag + CLOSING_TAG.size());
  }
  return words;
}

// Fails the test when something was to be said that had not been loaded.
class EverythingIsSaid {
 public:
  EverythingIsSaid() { testing::internal::CaptureStderr(); }
  ~EverythingIsSaid() {
    const std::string lines = testing::internal::GetCapturedStderr();
    EXPECT_EQ(lines.find("No sound for"), std::string::npos) << lines;
  }
  EverythingIsSaid(const EverythingIsSaid&) = delete;
  EverythingIsSaid& operator=(const EverythingIsSaid&) = delete;
};

}  // namespace om
