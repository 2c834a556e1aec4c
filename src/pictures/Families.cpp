/*
 * Lists the pictures that are drawn by code: each entry joins a name, the members and the function
 * that draws one of them. Many of these functions read sizes, colours or numbers out of the
 * member's text, so the spelling here and the reading there must change together. Two longer
 * member lists are counted up by helpers, and the whole table is built once and handed out by
 * reference.
 */
#include "pictures/AssessmentPictures.hpp"
#include "pictures/BadgePictures.hpp"
#include "pictures/BoardPictures.hpp"
#include "pictures/DemoPictures.hpp"
#include "pictures/NumberBars.hpp"
#include "pictures/SceneFaces.hpp"
#include "pictures/Tiles.hpp"
#include "platform/pictures/PictureLibrary.hpp"

namespace om {

namespace {

// 0 to 9, 10 to 90, 100 to 900 and 1000, also as it stands behind another.
std::vector<std::string> barValues() {
  std::vector<std::string> values = {"0"};
  // Ends before 1000, since of the thousands only one is wanted; it is added below.
  for (int place = 1; place < 1000; place *= 10) {
    for (int digit = 1; digit < 10; ++digit) values.push_back(std::to_string(digit * place));
  }
  // The second name is compared as a whole in drawNumberBar, which draws it as a thousand of which
  // little is seen.
  values.insert(values.end(), {"1000", "1000Behind"});
  return values;
}

std::vector<std::string> stageMilestones() {
  std::vector<std::string> members;
  for (int stage = 1; stage <= 26; ++stage) {
    // Gives "1done", "1unvisited", "2done" and so on, 52 names. The number must come first and
    // "done" last, as drawStageMilestone reads them there.
    for (const char* const state : {"done", "unvisited"}) members.push_back(std::to_string(stage) + state);
  }
  return members;
}

}  // namespace

const std::vector<PictureFamily>& pictureFamilies() {
  // Built at the first call and kept until the program ends, so the returned reference stays
  // valid. Number tiles, trays, box faces and menu buttons look their member up with at(), and a
  // new name in one of those rows throws when drawn unless their own table has it too.
  static const std::vector<PictureFamily> families = {
      {"assets.numberbars.v.Bar", barValues(), drawNumberBar},
      {"assets.types.dotCards.numbers.Gbck", {"64", "100", "1000", "MaxDecimal"}, drawNumberTile},
      {"assets.types.fractions.echangeToggleNumber",
       {"d001", "d01", "d1", "1", "9", "10", "90", "100", "900", "1000"},
       drawTradedNumber},
      {"assets.ui.mastery.Key",
       {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "Delete", "Point", "Blank"},
       drawKey},
      {"", {"NumbersSlider", "CardsNumbersSlider", "BarsSlider", "BarsNumbersSlider"}, drawTray},
      {"points", {"50", "100", "500", "1000", "2000"}, drawPointsBadge},
      {"assets.ui.badges.mr", {"1", "2", "3", "4"}, drawMasteryBadge},
      {"scoresheet", {"A", "B", "C", "D", "E", "F"}, drawGoalSheet},
      {"mrTile",
       {"Done1", "Done2", "Done3", "Done4", "Done5", "Done6", "Done7", "Done8", "Done9", "Done10", "Done11", "NotDone"},
       drawLevelFace},
      {"CubeTexture", {"Standard", "Inactive", "Correct", "Incorrect"}, drawBoxFace},
      {"", {"PieceShadow", "BoxShadow"}, drawSoftShadow},
      {"",
       {"visitedStraight", "visitedRightDown", "visitedLeftDown", "visitedRightUp", "visitedLeftUp",
        "unvisitedStraight", "unvisitedRightDown", "unvisitedLeftDown", "unvisitedRightUp", "unvisitedLeftUp",
        "unvisitedStraightUp"},
       drawPathTile},
      {"assets.board.Stage", stageMilestones(), drawStageMilestone},
      {"",
       {"skillUnvisited", "skillCompletedGood", "skillCompletedRepeat", "focusUnvisited", "focusCompletedGood",
        "focusCompletedRepeat"},
       drawMilestone},
      {"DemoMenuButton", {"1", "2", "3", "4", "5", "6"}, drawDemoMenuButton},
      {"",
       {"buttonbck", "buttonbck_extended", "multibuttonbck", "buttonbck_passage", "buttonbck_passageSmall"},
       drawAnswerCard},
      {"", {"fillinbck", "fillinbckwhite", "background", "fluencybck", "dialogscrn", "quenta_progfill"}, drawGround},
      {"", {"numpad_whole"}, drawNumberPad},
      {"particle", {"1", "2", "3", "4", "5", "6"}, drawSpark},
  };
  return families;
}

}  // namespace om
