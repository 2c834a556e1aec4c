/*
 * Checks how AssetFiles fetches pictures and sounds through outages, slow lines and absent files.
 * The fixture's server answers by the name in the address: 404 for "missing", a short silent sound
 * for ".mp3", a small picture otherwise. Every fetch that completes adds one to arrivals.
 */
#include "assessment/engine/AssetFiles.hpp"

#include "platform/drawing/Canvas.hpp"
#include "server/SilentMp3.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om::assessment {

class AssetFilesTest : public PlatformTest {
 protected:
  AssetFilesTest() {
    http.answer = [this](const HttpRequest& request) -> HttpReply {
      // Read anew at each request, so a test can end the outage while a fetch is still under way.
      if (isDown) return {.failure = HttpReply::CONNECTION};
      if (request.url.find("missing") != std::string::npos) return {.status = 404, .failure = HttpReply::CONNECTION};
      if (request.url.find(".mp3") != std::string::npos) return {.status = 200, .body = silentMp3(0.2)};
      const auto bytes = Image(8, 8).png();
      return {.status = 200, .body = {bytes.begin(), bytes.end()}};
    };
  }
  void fetch(const std::vector<std::string>& pictures, const std::vector<std::string>& sounds) {
    files.fetch(pictures, sounds, [this] { ++arrivals; });
  }

  AssetFiles files{{"http://a.example/img/", "http://a.example/aud/"}};
  int arrivals = 0;
  bool isDown = false;
};

TEST_F(AssetFilesTest, AShortOutageIsBridged) {
  for (const bool hangs : {false, true}) {
    const std::string name = hangs ? "hanging.png" : "dropped.png";
    (hangs ? http.silent : isDown) = true;
    // Each round has a name of its own, so a picture from the first can't pass for that of the
    // second.
    fetch({name}, {});
    run(8);
    http.silent = isDown = false;
    run(12);
    EXPECT_TRUE(files.picture(name)) << name;
    EXPECT_TRUE(files.missing().empty()) << name;
  }
  EXPECT_EQ(arrivals, 2);
}

TEST_F(AssetFilesTest, ASlowLineIsNotASilentOne) {
  http.slow["http://a.example/img/slow.png?v=1.1.00"] = 20;
  fetch({"slow.png"}, {});
  // The reply takes 20 seconds. One request in all shows that the file was not asked for again
  // meanwhile.
  run(21);
  EXPECT_TRUE(files.picture("slow.png"));
  EXPECT_EQ(http.sent.size(), 1U);
}

TEST_F(AssetFilesTest, NamesMayHaveBlanks) {
  fetch({}, {"two red cats.mp3"});
  run(0.5);
  EXPECT_TRUE(files.sound("two red cats.mp3"));
  // The address has its blanks as %20, while the file is still looked up by its plain name.
  EXPECT_EQ(http.sent.front().url, "http://a.example/aud/two%20red%20cats.mp3?v=1.1.00");
}

TEST_F(AssetFilesTest, WhatIsNotThereIsGivenUpAtOnce) {
  fetch({"there.png", "missing.png"}, {});
  run(0.5);
  // The fetch completes although a file is absent; that file is then listed in missing.
  EXPECT_EQ(arrivals, 1);
  EXPECT_EQ(files.missing(), std::set<std::string>{"missing.png"});
}

TEST_F(AssetFilesTest, AFileThatHangsKeepsNoOtherBack) {
  http.stalled.insert("http://a.example/aud/hanging.mp3?v=1.1.00");
  fetch({}, {"hanging.mp3"});
  run(1);
  fetch({}, {"other.mp3"});
  run(0.5);
  // This one arrival is that of the second fetch, as the first still hangs.
  EXPECT_EQ(arrivals, 1);
  EXPECT_TRUE(files.sound("other.mp3"));
}

}  // namespace om::assessment
