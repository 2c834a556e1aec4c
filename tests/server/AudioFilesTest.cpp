/*
 * Follows narration from a file name to the sound. Narration turns a name into words for a
 * language, NumberSpeech turns a number into a list of such names, speak turns words into samples,
 * and AudioFiles gives the finished mp3 and keeps it in a folder. NumberSpeech takes the language
 * from the global AppModel::langDir, so a test has to set that first and put it back afterwards.
 */
#include "server/AudioFiles.hpp"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "controller/NumberSpeech.hpp"
#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/sound/Mp3.hpp"
#include "server/Speech.hpp"

namespace om {
namespace {

TEST(Narration, FindsTheWordsBehindAName) {
  const Narration narration(PRACTICE_CONTENT);
  struct Case {
    std::string language;
    std::string name;
    std::string words;
  };
  // A name with pre_ ends in a comma and one with post_ in a full stop. Two whole numbers joined
  // by an underscore are a fraction, and a made-up name falls apart at its capitals and
  // underscores.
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

// What a pupil hears in a language; the voice reads whole numbers itself.
std::string heard(const std::string& language, const std::vector<std::string>& files) {
  static const Narration narration(PRACTICE_CONTENT);
  std::string all;
  for (const auto& file : files) {
    std::string words = narration.words(language, file);
    if (words.ends_with(',')) words.pop_back();
    all += (all.empty() ? "" : " ") + words;
  }
  return all;
}

TEST(Narration, SpeaksNumbersAsEachLanguageDoes) {
  using enum NumberSpeech::Style;
  struct Case {
    std::string number;
    NumberSpeech::Style style;
    std::string english;
    std::string spanish;
    std::string british;
  };
  const std::string before = AppModel::langDir;
  // British English puts "and" before the tens and ones. Spanish says "ciento" when something
  // follows the hundred, but 100 when nothing does, and 21 in parts is shortened to "veintiún".
  for (const auto& test : std::vector<Case>{
           {"7", Plain, "7", "7", "7"},
           {"100", Plain, "100", "100", "100"},
           {"101", Plain, "100 1", "ciento 1", "100 and 1"},
           {"125", Plain, "100 25", "ciento 25", "100 and 25"},
           {"340", Plain, "300 40", "300 40", "300 and 40"},
           {"1100", Plain, "1000 100", "1000 100", "1000 100"},
           {"2005", Plain, "2000 5", "2000 5", "2000 and 5"},
           {"9199", Plain, "9000 100 99", "9000 ciento 99", "9000 100 and 99"},
           {"110.05", Plain, "100 10 point 0 5", "ciento 10 punto 0 5", "100 and 10 point 0 5"},
           {"0.1", InParts, "1 tenth", "un décimo", "1 tenth"},
           {"0.7", InParts, "7 tenths", "7 décimos", "7 tenths"},
           {"0.21", InParts, "21 hundredths", "veintiún centésimos", "21 hundredths"},
           {"0.11", InParts, "11 hundredths", "11 centésimos", "11 hundredths"},
           {"31/100", Plain, "31 hundredths", "30 y un centésimos", "31 hundredths"},
           {"1/2", Plain, "one half", "un medio", "one half"},
           {"3/4", Plain, "3 fourths", "3 cuartos", "3 quarters"},
           {"5/4", Plain, "5 fourths", "5 cuartos", "5 quarters"},
           {"2 1/4", Plain, "2 and one fourth", "2 y un cuarto", "2 and one quarter"},
       }) {
    for (const auto& [language, words] :
         {std::pair("english", test.english), {"spanish", test.spanish}, {"british", test.british}}) {
      // The call of NumberSpeech::of below names no language, so this has to be set before it.
      AppModel::langDir = std::string("/audio/") + language + "/";
      EXPECT_EQ(heard(language, NumberSpeech::of(test.number, false, test.style)), words) << language;
    }
  }
  AppModel::langDir = "/audio/spanish/";
  for (const auto& [number, thing, words] : std::vector<std::tuple<int, std::string, std::string>>{
           {1, "ten", "una"}, {1, "thousand", "un"}, {21, "parts", "veintiuna"}, {41, "parts", "40 y una"}})
    EXPECT_EQ(heard("spanish", NumberSpeech::counting(number, thing)), words);
  AppModel::langDir = before;
}

// From the last time that the voice closes for a t: "-teen" or "-ty".
double lastSyllable(const Samples& sound) {
  // A step is a hundredth of a second. A rest shorter than a step is not measured, and the sound
  // needs at least one whole step, as the loudest is looked up below.
  const std::size_t step = static_cast<std::size_t>(sound.rate) / 100;
  std::vector<int> peaks;
  for (std::size_t i = 0; i + step <= sound.values.size(); i += step) {
    const auto begin = sound.values.begin() + static_cast<std::ptrdiff_t>(i);
    const auto [low, high] = std::minmax_element(begin, begin + static_cast<std::ptrdiff_t>(step));
    peaks.push_back(*high - *low);
  }
  // Quiet is what stays below a tenth of the loudest step. The silence at the end goes first, or
  // it would be taken for the closing. Then the steps after the last quiet one are counted from
  // the end: 32 of them are 0.32 seconds, and without a quiet step the whole length counts.
  const int quiet = *std::max_element(peaks.begin(), peaks.end()) / 10;
  while (!peaks.empty() && peaks.back() < quiet) peaks.pop_back();
  const auto closed = std::find_if(peaks.rbegin(), peaks.rend(), [&](int peak) { return peak < quiet; });
  return static_cast<double>(closed - peaks.rbegin()) / 100;
}

// "Thirteen" and "thirty" begin alike: a child hears the difference when the end of one is twice as long.
TEST(Speech, TellsTeensFromTens) {
  for (const std::string voice : {"en-us+f5", "en-gb-x-rp+f5"}) {
    for (const std::string teen : {"13", "14", "15", "16", "17", "18", "19", "115", "Thirteen", "nineteen"}) {
      // 15 and 115 are both set against 50. A teen written as a word gives 0 and is set against
      // 30.
      const int number = toInt(teen) % 100;
      const std::string ten = number == 0 ? "30" : std::to_string(10 * (number - 10));
      const double ty = lastSyllable(speak(ten + ".", voice));
      // Without this, a ten measured as 0 would let the next check pass for nearly any teen.
      ASSERT_GT(ty, 0.05);
      EXPECT_GT(lastSyllable(speak(teen + ".", voice)), 2 * ty) << teen << " " << voice;
    }
  }
}

TEST(AudioFiles, SpeaksOnceAndKeepsTheFile) {
  const auto kept = std::filesystem::path(testing::TempDir()) / "kept-narration";
  // A file left by an earlier run could be counted below, or be served in place of a new one.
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
  // An unknown language and a name with a path in it give nothing, while free words are spoken and
  // an effect that doesn't exist still gets an answer.
  EXPECT_FALSE(audio.mp3("french", "plus"));
  EXPECT_FALSE(audio.mp3("english", "../plus"));
  EXPECT_TRUE(audio.mp3("english", "two red cats"));
  EXPECT_TRUE(audio.mp3("sfx", "noSuchEffect"));
  std::filesystem::remove_all(kept);
}

}  // namespace
}  // namespace om
