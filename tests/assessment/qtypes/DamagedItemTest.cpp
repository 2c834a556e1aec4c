/*
 * Puts nonsense into one field after the other of a complete item of each kind listed, and checks
 * that the pupil can still get past it. EveryItemCanBePassed builds the damaged item, and
 * tryToGoOn() presses about and then looks for a way on: a complete answer, a go button, an offer
 * to skip or a notice.
 */
#include "tests/assessment/qtypes/QuestionTest.hpp"

namespace om::assessment {

namespace {

using Fields = std::map<std::string, std::string>;

// One of each kind that has all it can have.
const std::vector<Fields> WHOLE = {
    {{"qType", "1"},
     {"qTxt", "Which?"},
     {"qImg", "300x200.png"},
     {"configParams", "200x40.png"},
     {"aContent", "<f>{1}{2}"},
     {"bContent", "60x60.png"},
     {"sCorrect", "a"}},
    {{"qType", "2"},
     {"qTxt", "7 + <emptybox> = 12"},
     {"qImg", "300x200.png"},
     {"targetOffsetX", "10"},
     {"aContent", "5"},
     {"bContent", "6"}},
    {{"qType", "3"},
     {"qTxt", "Match."},
     {"qImg1", "6 + 1"},
     {"qImg2", "90x60.png"},
     {"aContent", "7"},
     {"bContent", "60x60.png"}},
    {{"qType", "4"},
     {"qTxt", "Put 3 into the box."},
     {"qImg1", "200x150.png"},
     {"img1aNum", "1"},
     {"aContent", "40x40.png"},
     {"aNum", "4"},
     {"aVal", "1"},
     {"targetOffsetX", "10"},
     {"targetOffsetY", "90"}},
    {{"qType", "5"}, {"qTxt", "6 x 7"}, {"qImg", "300x200.png"}, {"userentry", "$"}, {"sCorrect", "42"}},
    {{"qType", "6"},
     {"qTxt", "Add."},
     {"qImg", "1 + <emptybox> = 4"},
     {"qImg2", "90x60.png"},
     {"userentry", "2, 3"},
     {"sCorrect", "3"},
     {"timeLimit", "20"}},
    {{"qType", "8"}, {"qTxt", "Which?"}, {"qImg", "300x200.png"}, {"aContent", "1"}, {"bContent", "60x60.png"}},
    {{"qType", "9"},
     {"qTxt", "Mark 2."},
     {"taskOption", "1"},
     {"gridrows", "2"},
     {"gridcols", "6"},
     {"qImg", "360x30.png"},
     {"qImgLoc", "0:1"}}};

// Empty, negative and huge values, pictures that are lost or tiny, mark-up that is cut off or
// holds nothing, bare separators, a first byte of a UTF-8 character without its second, and a very
// long word.
const std::vector<std::string> DAMAGES = {"",        " ",    "-1",         "1000000000000", "lost.png",
                                          "1x1.png", "<f>{", "<emptybox>", "<power>",       "<p></p>",
                                          ",",       ":-:",  "NaN",        "\xC3",          std::string(3000, 'm')};

}  // namespace

class DamagedItemTest : public QuestionTest {
 protected:
  // The pupil presses here and there, then wants to go on.
  void tryToGoOn() {
    for (const Point at : {Point{300, 300}, Point{500, 400}, Point{500, 560}, Point{700, 300}}) pressAt(at);
    // Lets go of whatever the presses have picked up, so that the answer is read with an empty
    // hand.
    question->interrupt();
    const std::string answer = question->answer();
    EXPECT_LT(answer.size(), 100U);
    if (question->isComplete() || host.finished > 0) return;
    // Without a Next button there must be the go button, or the pupil would be stuck.
    if (!host.nextShown) {
      EXPECT_TRUE(question->find("type6gobutton"));
      return;
    }
    question->refuseNext();
    EXPECT_GT(host.skipsOffered + host.notices.size(), 0U);
  }
};

TEST_F(DamagedItemTest, EveryItemCanBePassed) {
  for (const Fields& whole : WHOLE) {
    for (const auto& [field, value] : whole) {
      // Another qType would make it an item of another kind, not a damaged one of this kind.
      if (field == "qType") continue;
      for (const auto& damage : DAMAGES) {
        SCOPED_TRACE("kind " + whole.at("qType") + ", " + field + "=" + damage.substr(0, 20));
        Fields damaged = whole;
        damaged[field] = damage;
        // A skip or notice counted for the item before would otherwise let this one pass.
        host = {};
        show(damaged);
        tryToGoOn();
      }
    }
    SCOPED_TRACE("kind " + whole.at("qType") + " with nothing but its kind");
    host = {};
    show({{"qType", whole.at("qType")}});
    tryToGoOn();
  }
}

}  // namespace om::assessment
