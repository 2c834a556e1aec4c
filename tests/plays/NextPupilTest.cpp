#include <gtest/gtest.h>

#include <sstream>

#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"
#include "playing/AskedProgram.hpp"
#include "playing/Finder.hpp"
#include "playing/Player.hpp"

namespace om {
namespace {

// How somebody came to be no longer there; "relaunched" is a second start of the program while it runs.
struct Way {
  const char* name;
  std::string script;
  bool relaunched = false;
};

std::ostream& operator<<(std::ostream& out, const Way& way) { return out << way.name; }

// Whatever one has done: who comes next at the same machine sees and hears what a fresh program would show.
class NextPupilTest : public ::testing::TestWithParam<Way> {
 protected:
  // What follows at the sign-in, in the demonstration and on the board of a new pupil, moment by moment.
  static std::string whatFollows(const Way& way) {
    static const char* const MOMENTS[] = {
        "wait 1",
        "wait 8",
        "click \"Account #\"\nwait 0.2\ntype kelp\nkey Tab\ntype kelp\nkey Tab\ntype kelp\nkey Enter\nwait 5",
        "click BadgesBtn\nwait 2",
        "click badgeClose\nwait 1\nclick LogoutBtn\nwait 1",
        "signin leo cards\nwait 0.8",
        "wait 6",
    };
    std::ostringstream output;
    Player player(beginAskedProgram, output);
    std::string seen;
    const auto play = [&](const std::string& script) {
      EXPECT_TRUE(player.play(Script::read(script))) << output.str();
    };
    play(way.script);
    if (way.relaunched) {
      player.platform().host().tellLaunch({});
      play("wait 2.1");
    }
    play("await shown assets.ui.login.LoginBtn");
    for (const char* const moment : MOMENTS) {
      play(moment);
      seen += std::string("--- ") + moment + '\n' + shown(player.platform().stage());
    }
    return seen;
  }

  // Names and texts of all that can be seen. The account is remembered.
  static std::string shown(const Stage& stage) {
    std::string lines;
    eachShown(stage, [&](const Ref<Sprite>& object) {
      const auto text = std::dynamic_pointer_cast<Text>(object);
      const std::string what = text ? text->text() : object->name();
      const bool named = !what.starts_with("sprite");  // others are numbered as they are made
      const bool inSight = object->boundsOnStage().overlaps({0, 0, Stage::WIDTH, Stage::HEIGHT});
      if (named && inSight && what != "Account #" && object->name() != "Account #") lines += what + '\n';
      return false;
    });
    return lines;
  }
};

TEST_P(NextPupilTest, FindsNothingOfTheOneBefore) {
  static const std::string FRESH = whatFollows({"Nobody", "start"});
  EXPECT_EQ(whatFollows(GetParam()), FRESH);
}

const std::string LAST_TASK =
    "signin ben stars\nawait shown goButton\nwait 2\nclick goButton\nawait shown tray 7\nwait 1\n"
    "drag tray 7 to blank 1\nawait shown CheckBtn\nclick CheckBtn\nawait call setTaskScore taskID=227\nwait 3\n";
const std::string MISTAKE =
    "signin mia bricks\nawait shown goButton\nwait 2\nclick goButton\nawait shown tray 8\nwait 8\n"
    "drag tray 8 to blank 1\nawait shown CheckBtn\nwait 0.5\nclick CheckBtn\nawait shown taskSmallMsg\nwait 2\n";

INSTANTIATE_TEST_SUITE_P(
    Ways, NextPupilTest,
    ::testing::Values(Way{"WithANewBadge", LAST_TASK + "key Enter\nwait 2\nclick LogoutBtn"},
                      Way{"ToldOfPoints", LAST_TASK, true},
                      Way{"AskedWhetherToLeave", MISTAKE + "click LogoutBtn\nawait text \"charged 2 lifelines\"", true},
                      Way{"InTheFilmOfATask", MISTAKE + "click HowToBtn\nwait 3", true},
                      Way{"InTheFirstFilm", "signin leo cards\nawait shown track\nwait 2", true},
                      Way{"InTheBadgeBook", "signin zoe grids\nwait 3\nclick BadgesBtn\nwait 2", true},
                      Way{"InARound", "signin max finish\nawait text \"Mastery Round\"\nwait 5\nclick goButton\nwait 6",
                          true},
                      Way{"OfferedATest", "signin sam sprint\nawait shown okBtn", true},
                      Way{"InATest", "signin sam sprint\nawait shown okBtn\nclick okBtn\nawait shown goButtonMC", true},
                      Way{"WithoutAnAnswer",
                          "signin mia bricks\nawait shown goButton\nwait 2\nserver hang 1 getCurrentTaskBlock\n"
                          "click goButton\nwait 1",
                          true}),
    [](const auto& way) { return way.param.name; });

}  // namespace
}  // namespace om
