/*
 * Plays written scripts against the whole program, started by beginProgram. Each script is put
 * together from the account step, a sign-in and its own lines. What the player writes to the
 * stream comes back as text, so a test expects the empty text and prints the rest when it fails.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "playing/Player.hpp"
#include "start/BeginProgram.hpp"

namespace om {
namespace {

std::string signIn(const std::string& name, const std::string& password) {
  return "await shown Username\nwait 1\nclick Username\nwait 0.2\ntype " + name + "\nclick Password\nwait 0.2\ntype " +
         password + "\nkey Enter\n";
}

const std::string ACCOUNT = "await shown \"Account #\"\nwait 1\nclick \"Account #\"\nwait 0.2\ntype 100\n";

// The empty text when all went as the script says.
std::string played(const std::string& script) {
  std::ostringstream output;
  Player player(beginProgram, output);
  player.play(Script::read(script));
  return output.str();
}

TEST(RoundTest, GoesFromTheLoginThroughATaskAndBack) {
  // Each drop is ordered before the step that sends the call it hits. A drop of 2 on
  // getStudentSignIn must pass without an ErrorPanel, while 6 on getCurrentTaskBlock must bring
  // one up.
  EXPECT_EQ(played(ACCOUNT + "server drop 2 getStudentSignIn\n" + signIn("leo", "cards") + R"(
      await text "Leo Brook"
      expect no shown ErrorPanel
      wait 3

      # The first try fails for good, the next one works.
      server drop 6 getCurrentTaskBlock
      click goButton
      await shown ErrorPanel
      key Enter
      wait 0.2
      click goButton
      await call getStudentTask
      wait 2
      expect no shown goButton

      key Enter
      click LogoutBtn
      await shown goButton
      wait 2
      click LogoutBtn
      await shown Username
      wait 2
      expect no shown goButton)"),
            "");
}

TEST(RoundTest, LeadsStaffToTheBlocksOfEachStage) {
  EXPECT_EQ(played(ACCOUNT + signIn("teacher", "chalk") + R"(
      await shown ErrorPanel
      key Enter
      await shown "Stage 2"
      wait 2
      click "Stage 2"
      await call getDemoTaskBlock taskBlockType=2 level=2 subLevel=1 diffRating=1
      await call getTask)"),
            "");
}

}  // namespace
}  // namespace om
