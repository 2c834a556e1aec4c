/*
 * Gives readContent broken JSON files and checks that it returns null and tells on stderr where to
 * look.
 */
#include "server/Content.hpp"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace om {
namespace {

// Each slip is in the second line, or at its end.
TEST(Content, WhoeverWritesAFileIsToldWhereItIsWrong) {
  const std::string file = testing::TempDir() + "content" + std::to_string(getpid()) + ".json";
  const struct {
    const char* text;
    const char* told;
  } cases[] = {
      {"[{\"a\": 1},\n {\"a\": 2}\n {\"a\": 3}]", "see line 3 and the end of the one before"},  // a comma
      {"[{\"a\": 1},\n {\"a\": \"2},\n {\"a\": 3}]", "see line 3 and the end of the one before"},
      {"[{\"a\": 1},\n {\"a\": 2},\n]", "see line 3 and the end of the one before"},
      {"[{\"a\": 1},\n {\"a\": 2}\n", "see line 3 and the end of the one before"},
      {"[{\"a\": 1},\n {a: 2}]", "see line 2 and"},
      {"[1e999]", "see its numbers"},
      {"", "is missing or empty"},
  };
  for (const auto& [text, told] : cases) {
    std::ofstream(file) << text;
    testing::internal::CaptureStderr();
    EXPECT_EQ(readContent(file), Json()) << text;
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(told)) << text;
  }
  std::filesystem::remove(file);
}

}  // namespace
}  // namespace om
