/*
 * Checks that a second start of the program passes its arguments to the one already running.
 * Without an open door, before or after, passOn reports false.
 */
#include "platform/desktop/LaunchDoor.hpp"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <future>

#include <unistd.h>

namespace om {

TEST(LaunchDoorTest, AFurtherStartHandsItsArgumentsToTheRunningProgram) {
  using Arguments = std::vector<std::string>;
  const auto folder = std::filesystem::temp_directory_path() / ("launch-door-" + std::to_string(getpid()));
  std::filesystem::create_directory(folder);
  setenv("XDG_RUNTIME_DIR", folder.c_str(), 1);
  EXPECT_FALSE(LaunchDoor::passOn({"nobody is there"}));
  {
    // Declared before the door, so it outlives the callback that uses it.
    std::promise<void> knocked;
    LaunchDoor door;
    door.open([&] { knocked.set_value(); });
    const Arguments arguments = {"orvanta://play?taskID=5", "", "two words"};
    EXPECT_TRUE(LaunchDoor::passOn(arguments));
    ASSERT_EQ(knocked.get_future().wait_for(std::chrono::seconds(10)), std::future_status::ready);
    // Empty arguments and spaces arrive unchanged, and launches() hands each start over once, so
    // the next call finds none.
    EXPECT_EQ(door.launches(), (std::vector<Arguments>{arguments}));
    EXPECT_TRUE(door.launches().empty());
    for (const auto& entry : std::filesystem::directory_iterator(folder))  // other programs have doors of their own
      EXPECT_TRUE(entry.path().filename().string().ends_with("-tests-platform")) << entry.path();
  }
  EXPECT_FALSE(LaunchDoor::passOn({"it has ended"}));
  std::filesystem::remove_all(folder);
}

}  // namespace om
