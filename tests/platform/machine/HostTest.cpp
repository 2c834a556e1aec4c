/*
 * Checks the services a program gets from its machine: the test for web addresses, the writing of
 * form requests, the store for texts that outlive the program, and the bundled resources. Refused
 * or broken input gives false or an empty text here.
 */
#include "platform/machine/Host.hpp"

#include <filesystem>
#include <fstream>

#include "platform/desktop/LocalStore.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {

TEST(WebAddress, IsHttpOrHttpsWithAHostAndNothingHidden) {
  for (const char* const good :
       {"http://school.example", "HTTPS://school.example/a?b=c&d=$(e)#f", "http://[::1]:8080/"}) {
    EXPECT_TRUE(isWebAddress(good)) << good;
  }
  for (const std::string& bad :
       {std::string(), std::string("http://"), std::string("http:///etc"), std::string("school.example"),
        std::string("file:///etc/passwd"), std::string("javascript:alert(1)"), std::string("-http://a"),
        std::string("http://a b"), std::string("http://a\n"), std::string("http://a\0b", 10),
        "http://a/" + std::string(10000, 'a')}) {
    EXPECT_FALSE(isWebAddress(bad)) << bad.substr(0, 40);
  }
}

TEST(HttpRequest, WritesFormsAsBrowsersDo) {
  const auto request = HttpRequest::form("http://a.example", {{"name", "Zoë & Co."}, {"sum", "1+1=2*1"}, {"a", ""}});
  // Fields come sorted by name, a space becomes + and a real + becomes %2B, while * stays.
  EXPECT_EQ(request.body, "a=&name=Zo%C3%AB+%26+Co.&sum=1%2B1%3D2*1");
}

class LocalStoreTest : public ::testing::Test {
 protected:
  void TearDown() override { std::filesystem::remove_all(folder); }
  // The process id keeps test runs at the same time apart.
  std::string folder = ::testing::TempDir() + "orvanta-store-" + std::to_string(getpid());
};

TEST_F(LocalStoreTest, KeepsTextsBeyondTheProgramAndSurvivesABrokenFile) {
  {
    LocalStore store(folder + "/deep");
    EXPECT_EQ(store.text("info", "account"), "");
    EXPECT_TRUE(store.keep("info", "account", "100 \"ä\" \xFF"));
    EXPECT_TRUE(store.keep("other", "account", "7"));
  }
  LocalStore store(folder + "/deep");
  // Read back from disk by a second store; the byte FF is not valid UTF-8 and returns as the
  // replacement character.
  EXPECT_EQ(store.text("info", "account"), "100 \"ä\" \xEF\xBF\xBD");
  EXPECT_EQ(store.text("other", "account"), "7");

  // A file cut off in mid-object counts as empty and can be written anew.
  std::ofstream(folder + "/deep/store.json") << "{\"info\": ";
  LocalStore broken(folder + "/deep");
  EXPECT_EQ(broken.text("info", "account"), "");
  EXPECT_TRUE(broken.keep("info", "account", "8"));
  EXPECT_EQ(LocalStore(folder + "/deep").text("info", "account"), "8");

  EXPECT_FALSE(LocalStore("/proc/no-such-folder").keep("info", "account", "8"));
}

TEST(Resources, LieInTheirFolderOnly) {
  const Resources resources(RESOURCES_FOLDER);
  EXPECT_TRUE(resources.has("fonts/OpenSans-Bold.ttf"));
  EXPECT_GT(resources.bytes("fonts/OpenSans-Bold.ttf").size(), 10000U);
  // Folders, absolute paths and paths with .. count as absent.
  for (const char* const name :
       {"", "fonts", "none", "../CMakeCache.txt", "fonts/../../CMakeCache.txt", "/etc/passwd"}) {
    EXPECT_FALSE(resources.has(name)) << name;
    EXPECT_EQ(resources.text(name), "");
  }
}

}  // namespace om
