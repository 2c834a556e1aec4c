/*
 * Runs the .play scripts of tests/plays as one test each, and checks that a task can be started
 * from a content folder made by hand. The scripts are listed when the tests are registered; each
 * test then opens its file by name and gives the text to a player of its own.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

#include "playing/AskedProgram.hpp"
#include "playing/Player.hpp"

namespace om {
namespace {

// Each .play file in this folder is a user who goes a way through the whole program.
class PlaysTest : public ::testing::TestWithParam<std::string> {};

std::vector<std::string> plays() {
  std::vector<std::string> names;
  // The path is relative, so the working directory must be the one that holds tests/plays;
  // otherwise the iterator throws.
  for (const auto& entry : std::filesystem::directory_iterator("tests/plays")) {
    if (entry.path().extension() == ".play") names.push_back(entry.path().stem().string());
  }
  // A directory is listed in no fixed order.
  std::sort(names.begin(), names.end());
  return names;
}

TEST_P(PlaysTest, GoesAsWritten) {
  std::ifstream file("tests/plays/" + GetParam() + ".play");
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  std::ostringstream output;
  Player player(beginAskedProgram, output);
  EXPECT_TRUE(player.play(Script::read(text))) << output.str();
}

INSTANTIATE_TEST_SUITE_P(All, PlaysTest, ::testing::ValuesIn(plays()), [](const auto& play) { return play.param; });

TEST(PlayerTest, OffersTheTasksOfAnotherFolder) {
  const std::string folder = testing::TempDir() + "tasksByHand";
  std::filesystem::create_directories(folder + "/tasks");
  // The temporary stream closes the file here, before the player needs it.
  std::ofstream(folder + "/tasks/mine.json")
      << R"({"7": {"representation": "bars", "taskType": "5", "sliderType": "bars", "sliderContents": ["1s"],
                   "taskArray": [["2", "+", "3", "=", "5"]], "displayArray": [{"bars": [4]}]}})";
  std::ostringstream output;
  Player player(beginAskedProgram, output);
  player.contentFolder = folder;
  EXPECT_TRUE(player.play(Script::read("start taskID=7\nawait shown blank 1\nawait shown tray 5"))) << output.str();
}

}  // namespace
}  // namespace om
