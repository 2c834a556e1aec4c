/*
 * Draws random items of several kinds from a fixed seed, puts them on the stage and measures
 * whether anything sticks out of the area or covers something else. makeItem() makes up the
 * fields, show() of the base class builds the question, and OnDemandAudio adds speakers for what
 * the question has put into host.narrations. boxes() then turns the stage into a flat list of
 * named rectangles, and check() compares them pair by pair. A Box says by its ground which
 * neighbours it may cover.
 */
#include <algorithm>
#include <random>

#include "assessment/Area.hpp"
#include "assessment/sound/OnDemandAudio.hpp"
#include "assessment/sound/SpeakerButton.hpp"
#include "platform/Numbers.hpp"
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

// Questions with texts and pictures of all sizes: whatever the pupil reads or presses stays in the area, apart from the
// others and from Next.
class QuestionLayoutTest : public QuestionTest, public ::testing::WithParamInterface<char> {
 protected:
  using Fields = std::map<std::string, std::string>;
  struct Box {
    std::string name;
    Rect place;
    std::string ground = {};  // what it may lie on: begins of names
  };

  // Gives 0 to limit - 1, so limit must be at least 1. Each call moves the one generator on: a
  // draw added or taken out in makeItem() changes the items after it.
  int below(int limit) { return std::uniform_int_distribution<int>(0, limit - 1)(_random); }
  bool oneIn(int number) { return below(number) == 0; }

  // Ends up with letters - 1 to letters + 8 characters, as the last word may run over: 5 gives 4
  // to 13. At 0 the loop would not run and pop_back() would meet an empty string, hence the 1 +
  // below(...) of the callers.
  std::string words(int letters) {
    std::string text;
    while (static_cast<int>(text.size()) < letters)
      text += std::string(static_cast<std::size_t>(1 + below(9)), 'm') + " ";
    text.pop_back();
    return text;
  }
  std::string pictureFile(int width, int height) {
    return std::to_string(20 + below(width)) + "x" + std::to_string(20 + below(height)) + ".png";
  }

  Fields makeItem(char kind) {
    Fields fields = {{"qType", std::string(1, kind)}, {"qTxt", words(1 + below(oneIn(2) ? 60 : 400))}};
    if (oneIn(2)) fields["preAud"] = "intro.mp3";
    if (oneIn(2)) fields["narAud"] = "text.mp3";
    if (oneIn(2)) fields["image_narrfile"] = "picture.mp3";
    // One draw decides for the whole item whether its contents are pictures or words; with mixed,
    // content() draws anew for each. The contents of kind 4 are pictures throughout.
    const bool drawn = kind == '4' || oneIn(3);
    const bool mixed = kind != '4' && oneIn(4);
    const int letters = oneIn(2) ? 5 : 120;
    const auto content = [&](int width, int height) {
      return (mixed ? oneIn(2) : drawn) ? pictureFile(width, height) : words(1 + below(letters));
    };
    if (kind == '3' || kind == '4') {
      for (const auto* const number : {"1", "2", "3", "4"}) {
        if (oneIn(4)) continue;
        fields[std::string("qImg") + number] = content(900, 600);
        if (oneIn(3)) fields[std::string("narr_targetfile") + number] = "target.mp3";
      }
    } else if (oneIn(2)) {
      fields["qImg"] = oneIn(3) ? words(1 + below(30)) : pictureFile(900, 600);
    }
    if (kind == '2' && oneIn(2)) fields[oneIn(2) ? "qTxt" : "qImg"] += "<emptybox> " + words(1 + below(50));
    for (const char letter : kind == '8' ? std::string("abcdef") : std::string("abcd")) {
      if (oneIn(5)) continue;
      fields[std::string(1, letter) + "Content"] = kind == '4' ? pictureFile(100, 100) : content(900, 600);
      fields[std::string(1, letter) + "Num"] = std::to_string(below(4));
      if (!mixed && oneIn(3)) fields[std::string(1, letter) + "AudioFile"] = "a.mp3";
    }
    fields["sCorrect"] = std::string(static_cast<std::size_t>(1 + below(7)), '5');
    if (kind == '5') fields["userentry"] = oneIn(2) ? "$" : words(1 + below(12));
    if (kind == '6' && oneIn(2)) {
      fields["userentry"] = "10";
      for (int i = 1 + below(20); i > 0; --i) fields["userentry"] += ", " + std::to_string(10 + i);
    }
    fields["taskOption"] = std::to_string(below(3));
    fields["gridrows"] = std::to_string(1 + below(20));
    fields["gridcols"] = std::to_string(1 + below(30));
    // The picture gets 60 units for each column, so 7 columns need "420x30.png". This has to come
    // after gridcols is drawn.
    if (kind == '9' && fields.contains("qImg")) {
      fields["qImg"] = std::to_string(60 * toInt(fields["gridcols"])) + "x30.png";
    }
    return fields;
  }

  [[nodiscard]] std::vector<Box> boxes() const {
    const auto placeOf = [](const Sprite& object) {
      return Rect{object.x(), object.y(), object.width(), object.height()};
    };
    std::vector<Box> all = {{"Next", area::NEXT}};
    if (host.reading) all.push_back({"story", placeOf(*host.pane)});
    for (const auto& child : question->children()) {
      if (child->visible() && isNamed(child->name()) && child->width() > 0)
        all.push_back({child->name(), placeOf(*child)});
    }
    // The speakers are matched to host.narrations by order alone: the nth button among the
    // children belongs to the nth narration. at() throws when there are more buttons than
    // narrations.
    std::size_t speaker = 0;
    for (const auto& child : question->children()) {
      if (!std::dynamic_pointer_cast<SpeakerButton>(child)) continue;
      const Narrated& narrated = host.narrations.at(speaker++);
      const Sprite& ground = *narrated.object;
      const bool onButton = narrated.place == Narrated::Place::OnButton;
      const bool inFrame = narrated.label == "target";
      all.push_back({"speaker of " + narrated.label, placeOf(*child),
                     onButton  ? ground.name()
                     : inFrame ? "qImg"
                               : ""});
      if (inFrame) all.push_back({"target", placeOf(ground), "qImg"});
      if (!onButton) continue;
      // The text is taken to be the button's last child. Its place is in the button's own units,
      // so a button at 100 with scale 0.5 and a text at 20 puts it at 110.
      const Sprite& text = *ground.children().back();
      // The text has no leave to lie under the speaker: both name the button as their ground, not
      // each other, so check() compares the two.
      all.push_back({"text of " + ground.name(),
                     {ground.x() + text.x() * ground.scaleX(), ground.y() + text.y() * ground.scaleY(),
                      text.width() * ground.scaleX(), text.height() * ground.scaleY()},
                     ground.name()});
    }
    return all;
  }

  static void check(const std::vector<Box>& boxes) {
    constexpr Rect AREA{0, 0, area::WIDTH, area::HEIGHT};
    constexpr double TOUCH = 5;  // the speakers of cards that had to become small
    for (std::size_t i = 0; i < boxes.size(); ++i) {
      const auto& [name, place, ground] = boxes[i];
      const Rect inside = place.common(AREA);
      EXPECT_LE(std::max(place.width - inside.width, place.height - inside.height), 1)
          << name << " leaves the area at " << place.x << "," << place.y << " " << place.width << "x" << place.height;
      for (std::size_t j = 0; j < i; ++j) {
        if (liesOn(boxes[i], boxes[j]) || liesOn(boxes[j], boxes[i])) continue;
        const Rect common = place.common(boxes[j].place);
        // Two boxes may share a strip but not a patch: 40 by 4 passes, 40 by 6 fails.
        EXPECT_LE(std::min(common.width, common.height), TOUCH) << name << " lies on " << boxes[j].name;
      }
    }
  }

 private:
  // An empty ground must be ruled out first, since every name starts with an empty string and the
  // box could then lie anywhere.
  static bool liesOn(const Box& one, const Box& other) {
    return !one.ground.empty() && other.name.starts_with(one.ground);
  }
  // Counters of one kind may overlap: "a1".
  static bool isNamed(const std::string& name) {
    static const std::set<std::string> PARTS = {"question", "qimg_mc", "entry", "numPad", "grid"};
    return PARTS.contains(name) || name.starts_with("qImg") || (name.size() == 1 && name[0] >= 'a' && name[0] <= 'f') ||
           isNumber(name);
  }

  std::mt19937 _random{20};  // NOLINT: always the same
};

TEST_P(QuestionLayoutTest, NothingOverlapsOrIsCutOff) {
  // Some kinds also stand beside a story.
  const bool reads = std::string("1258").find(GetParam()) != std::string::npos;
  // For kinds 1, 2, 5 and 8 the rounds from 150 on have a story beside the question. The first
  // failing round is the last, so the trace shows just one item.
  for (int round = 0; round < (reads ? 300 : 150) && !HasFailure(); ++round) {
    auto fields = makeItem(GetParam());
    host.reading = round >= 150;
    if (host.reading) {
      fields["qImg"] = "<p>Once upon a time</p>";
      fields["qTxt"] = words(1 + below(60));
    }
    std::string about;
    for (const auto& [name, value] : fields) about.append(name).append("=").append(value).append(" ");
    SCOPED_TRACE(about);
    // What the round before left here would shift the pairing in boxes().
    host.narrations.clear();
    show(fields);
    AssetFiles files{{}};
    OnDemandAudio audio(files);
    for (const auto& narrated : host.narrations) audio.add(narrated);
    audio.activate();
    audio.show();
    check(boxes());
  }
}

INSTANTIATE_TEST_SUITE_P(Kinds, QuestionLayoutTest, ::testing::ValuesIn(std::string("12345689")),
                         [](const auto& kind) { return std::string(1, kind.param); });

}  // namespace om::assessment
