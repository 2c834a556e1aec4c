#include <algorithm>
#include <random>

#include "assessment/Area.hpp"
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

// Questions with texts and pictures of all sizes: whatever the pupil reads or
// presses stays in the area, apart from the others and from Next.
class QuestionLayoutTest : public QuestionTest {
 protected:
  std::mt19937 random{20};  // NOLINT: always the same

  int below(int limit) { return std::uniform_int_distribution<int>(0, limit - 1)(random); }

  std::string words(int letters) {
    std::string text;
    while (static_cast<int>(text.size()) < letters)
      text += std::string(static_cast<std::size_t>(1 + below(9)), 'm') + " ";
    text.pop_back();
    return text;
  }
  std::string pictureFile() { return std::to_string(20 + below(900)) + "x" + std::to_string(20 + below(600)) + ".png"; }

  void check(const std::vector<std::string>& names, const std::string& about) {
    std::vector<std::pair<std::string, Rect>> places = {{"Next", area::NEXT}};
    for (const auto& name : names) {
      const auto object = question->find(name);
      if (object && object->width() > 0)
        places.push_back({name, {object->x(), object->y(), object->width(), object->height()}});
    }
    constexpr Rect AREA{0, 0, area::WIDTH, area::HEIGHT};
    for (std::size_t i = 0; i < places.size(); ++i) {
      const Rect& one = places[i].second;
      const Rect inside = one.common(AREA);
      EXPECT_LE(std::max(one.width - inside.width, one.height - inside.height), 1)
          << places[i].first << " leaves the area: " << about;
      for (std::size_t j = 0; j < i; ++j) {
        const Rect common = one.common(places[j].second);
        EXPECT_LE(std::min(common.width, common.height), 1)
            << places[i].first << " lies on " << places[j].first << ": " << about;
      }
    }
  }
};

TEST_F(QuestionLayoutTest, NothingOverlapsOrIsCutOff) {
  for (int round = 0; round < 300; ++round) {
    const std::string kind(1, "1238"[below(4)]);
    std::map<std::string, std::string> fields = {{"qType", kind},
                                                 {"qTxt", words(1 + below(round % 2 == 0 ? 60 : 400))}};
    if (below(2) == 0) fields["preAud"] = "intro.mp3";
    if (below(2) == 0) fields["qImg"] = below(3) == 0 ? words(1 + below(30)) : pictureFile();
    const bool drawn = below(3) == 0;
    const int letters = below(2) == 0 ? 5 : 120;
    for (const char letter : kind == "8" ? std::string("abcdef") : std::string("abcd")) {
      if (below(5) == 0) continue;
      fields[std::string(1, letter) + "Content"] = drawn ? pictureFile() : words(1 + below(letters));
      if (below(3) == 0) fields[std::string(1, letter) + "AudioFile"] = "a.mp3";
    }
    if (kind == "3") {
      for (const auto* const number : {"1", "2", "3", "4"}) {
        if (below(4) > 0) fields[std::string("qImg") + number] = drawn ? pictureFile() : words(1 + below(letters));
      }
    }
    std::string about;
    for (const auto& [name, value] : fields) about += name + "=" + value + " ";
    show(fields);
    check({"question", "qimg_mc", "a", "b", "c", "d", "e", "f", "qImg1", "qImg2", "qImg3", "qImg4"}, about);
    if (HasFailure()) return;
  }
}

}  // namespace om::assessment
