/*
 * Checks which sound files a text of digits, signs or fractions is turned into, in the styles
 * Plain and InParts. One table holds the expected files for both styles, joined into a string so
 * that their order counts too. The same rows then check that toLoad names beforehand whatever of
 * may play.
 */
#include "controller/NumberSpeech.hpp"

#include <gtest/gtest.h>

#include <set>

namespace om {
namespace {

using enum NumberSpeech::Style;

std::string spoken(const std::string& text, bool closing, NumberSpeech::Style style) {
  std::string files;
  for (const auto& file : NumberSpeech::of(text, closing, style)) files += (files.empty() ? "" : " ") + file;
  return files;
}

// With closing true a whole number at the end takes its post_ form, so 345 ends in post_45; the
// last check passes false and gets pre_45.
TEST(NumberSpeechTest, NamesTheSoundsOfNumbersAndSigns) {
  const struct {
    const char* text;
    const char* plain;
    const char* inParts;
  } cases[] = {{"345", "pre_300 post_45", "pre_300 post_45"},
               {"0", "post_0", "post_0"},
               {"12.05", "pre_12 point pre_0 post_5", "pre_12 and pre_5 hundredths"},
               {"0.1", "pre_0 point post_1", "pre_1 tenth"},
               {"0.25", "pre_0 point pre_2 post_5", "pre_25 hundredths"},
               {"3.0", "pre_3 point post_0", "post_3"},
               {"3/4", "3_4", "3_4"},
               {"3/10", "3_10", "pre_3 tenths"},
               {"7/4", "pre_7 fourths", "pre_7 fourths"},
               {"13/12", "13_12", "13_12"},
               {"2 1/4", "pre_2 and 1_4", "pre_2 and 1_4"},
               {"x", "times", "times"},
               {"÷", "dividedBy", "dividedBy"},
               {"groupsOf", "groupsOf", "groupsOf"}};
  for (const auto& test : cases) {
    EXPECT_EQ(spoken(test.text, true, Plain), test.plain);
    EXPECT_EQ(spoken(test.text, true, InParts), test.inParts);
    // toLoad is not told about closing, so its files must cover both endings.
    for (const auto style : {Plain, InParts}) {
      std::set<std::string> loaded;
      for (const auto& cue : NumberSpeech::toLoad(test.text, style)) loaded.insert(cue.file);
      for (const bool closing : {false, true}) {
        for (const auto& file : NumberSpeech::of(test.text, closing, style)) EXPECT_TRUE(loaded.contains(file)) << file;
      }
    }
  }
  EXPECT_EQ(spoken("345", false, Plain), "pre_300 pre_45");
}

}  // namespace
}  // namespace om
