#include "server/AudioFiles.hpp"

#include <gtest/gtest.h>

#include <filesystem>

#include "platform/sound/Mp3.hpp"

namespace om {
namespace {

TEST(Narration, FindsTheWordsBehindAName) {
  const Narration narration(PRACTICE_CONTENT);
  struct Case {
    std::string language;
    std::string name;
    std::string words;
  };
  for (const auto& [language, name, words] : std::vector<Case>{
           {"english", "pre_300", "300,"},
           {"english", "post_45", "45."},
           {"english", "post_whatNumber", "what number."},
           {"british", "dividedBy", "divided by"},
           {"spanish", "dividedBy", "entre"},
           {"english", "3_4", "3 fourths"},
           {"spanish", "1_4", "un cuarto"},
           {"british", "3_4", "3 quarters"},
           {"british", "3_5", "3 fifths"},
           {"english", "3_17", "3 over 17"},
           {"english", "pre_0.3", "0.3,"},
           {"english", "somethingNew_01", "something new 01"},
       })
    EXPECT_EQ(narration.words(language, name), words);
  EXPECT_FALSE(narration.voice("french"));
}

TEST(AudioFiles, SpeaksOnceAndKeepsTheFile) {
  const auto kept = std::filesystem::path(testing::TempDir()) / "kept-narration";
  std::filesystem::remove_all(kept);
  const AudioFiles audio({.content = PRACTICE_CONTENT, .kept = kept, .effects = ""});
  for (const std::string language : {"english", "british", "spanish"}) {
    const std::string mp3 = audio.mp3(language, "plus").value_or("");
    const double seconds = mp3Seconds({mp3.begin(), mp3.end()}).value_or(0);
    EXPECT_GT(seconds, 0.2) << language;
    EXPECT_LT(seconds, 1.5) << language;
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(kept / language), {}), 1);
    EXPECT_EQ(audio.mp3(language, "plus"), mp3);
  }
  EXPECT_FALSE(audio.mp3("french", "plus"));
  EXPECT_FALSE(audio.mp3("english", "../plus"));
  EXPECT_TRUE(audio.mp3("sfx", "noSuchEffect"));
  std::filesystem::remove_all(kept);
}

}  // namespace
}  // namespace om
