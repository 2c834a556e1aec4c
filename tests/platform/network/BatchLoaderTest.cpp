/*
 * Checks the loader that fetches files in batches from a simulated network. Files are added by id,
 * start() sets them going, and run() lets time pass so that replies arrive. The callbacks append
 * to the text told, which lets a test compare the exact order of events.
 */
#include "platform/network/BatchLoader.hpp"

#include <cmath>

#include "tests/support/TestPlatform.hpp"

namespace om {

class BatchLoaderTest : public PlatformTest {
 protected:
  BatchLoaderTest() {
    loader->allArrived = [this] { told += "all "; };
    loader->failed = [this](const std::string& id) { told += "failed:" + id + " "; };
    loader->progress = [this](double fraction) { told += std::to_string(std::lround(fraction * 100)) + "% "; };
  }

  void addFile(const std::string& id, const std::string& server = "a.example") {
    const std::string url = "http://" + server + "/" + id;
    // Each file contains its own id, so take() shows which address was used.
    http.files[url] = id;
    loader->add(id, url);
  }
  void addMissing(const std::string& id) { loader->add(id, "http://b.example/" + id); }
  std::string take(const std::string& id) {
    const auto bytes = loader->take(id);
    return {bytes.begin(), bytes.end()};
  }

  // Held by pointer so that a test can destroy it while a file is still coming.
  std::unique_ptr<BatchLoader> loader = std::make_unique<BatchLoader>();
  std::string told;
};

TEST_F(BatchLoaderTest, TellsTheArrivalOfAllAndHandsThemOver) {
  addFile("one");
  addFile("two");
  // An id already added keeps its first address, so "one" arrives with its own content.
  loader->add("one", "http://a.example/other");
  loader->start();
  EXPECT_EQ(told, "");
  EXPECT_EQ(take("one"), "");
  run(0.1);
  EXPECT_EQ(told, "50% 100% all ");
  EXPECT_EQ(take("one"), "one");
  EXPECT_EQ(take("one"), "");
  EXPECT_EQ(loader->held(), 1);

  // Nothing to wait for is told as well, but not inside the call.
  told.clear();
  loader->start();
  EXPECT_EQ(told, "");
  run(0.1);
  EXPECT_EQ(told, "all ");
}

TEST_F(BatchLoaderTest, AsksForTwoAtATimeFromAHostAndTwelveInAll) {
  http.silent = true;
  for (int i = 0; i < 30; ++i) addFile(std::to_string(i), "host" + std::to_string(i / 3) + ".example");
  loader->start();
  loader->start();
  run(0.1);
  // Three files lie on each of ten hosts. Two per host would make 20, but the total stops at 12,
  // and file 2 is passed over for file 3 on the next host.
  ASSERT_EQ(http.sent.size(), 12U);
  EXPECT_EQ(http.sent[1].url, "http://host0.example/1");
  EXPECT_EQ(http.sent[2].url, "http://host1.example/3");
  http.silent = false;
  run(0.5);
  EXPECT_EQ(http.sent.size(), 30U);
  EXPECT_TRUE(loader->finished());
}

TEST_F(BatchLoaderTest, StalledBackgroundFilesLeaveAPlaceFree) {
  loader->cameIn = [this](const std::string& id) { told += id + " "; };
  loader->progress = nullptr;
  for (const std::string id : {"slow", "slower", "story"}) {
    const std::string url = "http://a.example/" + id;
    http.files[url] = id;
    if (id != "story") http.stalled.insert(url);
    loader->add(id, url, true);
  }
  loader->start();
  addFile("asked");
  addFile("story");  // now waited for as well
  loader->start();
  run(0.5);
  EXPECT_EQ(told, "story asked ");
  // Sent are slow, story and asked; slower has to wait, since background files may not take both
  // places of the host.
  EXPECT_EQ(http.sent.size(), 3U);
  http.stalled.clear();
  run(0.5);
  EXPECT_EQ(told, "story asked slow slower all ");
}

TEST_F(BatchLoaderTest, GivesUpAfterThreeTriesAndEndsOnceTheFailedAreDropped) {
  addFile("one");
  addMissing("gone");
  addMissing("lost");
  loader->start();
  run(0.5);
  // One request for the good file and three for each of the two missing ones: 1 + 3 + 3 = 7.
  EXPECT_EQ(http.sent.size(), 7U);
  EXPECT_EQ(told, "33% failed:gone failed:lost ");
  EXPECT_FALSE(loader->finished());
  loader->dropFailed();
  run(0.1);
  EXPECT_EQ(told, "33% failed:gone failed:lost all ");
  EXPECT_EQ(take("one"), "one");

  // As the sound service does it: dropped as soon as they fail; the end is told once.
  told.clear();
  loader->failed = [this](const std::string& /*id*/) { loader->dropFailed(); };
  addMissing("gone");
  addMissing("lost");
  loader->start();
  run(0.5);
  EXPECT_EQ(told, "all ");
  EXPECT_EQ(loader->held(), 0);
}

TEST_F(BatchLoaderTest, ServesWhatIsAddedMeanwhileWithTheSameEnd) {
  addFile("one");
  loader->start();
  http.turn();  // the last file has come, but its end is not yet told
  addFile("two");
  loader->start();
  run(0.5);
  // First 1 of 1, then 2 of 2, and a single end for both starts.
  EXPECT_EQ(told, "100% 100% all ");
  EXPECT_EQ(loader->arrived(), 2);

  addFile("three");
  loader->start();
  loader.reset();  // with a file under way
  run(0.5);
}

}  // namespace om
