#include "server/Films.hpp"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "model/AppModel.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/sound/Mp3.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "tests/support/Damage.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/films/Film.hpp"

namespace om {
namespace {

class ServedFilmsTest : public PlatformTest {
 protected:
  // With pictures that all exist and words that don't run into each other; its seconds.
  double checkFilm(const std::string& name) const {
    SCOPED_TRACE(name);
    const auto text = films.film(name);
    const auto film = text ? Film::read(*text) : nullptr;
    if (!film) {
      ADD_FAILURE();
      return 0;
    }
    const Json json = parseJson(*text).value_or(Json());
    for (const auto& part : member(json, "parts")) {
      const std::string picture = asText(member(part, "picture"));
      EXPECT_TRUE(picture.empty() || Picture::exists(picture)) << picture;
    }
    const auto seconds = static_cast<double>(film->frames()) / Film::FRAMES_PER_SECOND;
    const auto mp3 = films.soundtrack(name).value_or("");
    const double spoken = mp3Seconds({mp3.begin(), mp3.end()}).value_or(0);
    EXPECT_GT(spoken, seconds / 2);
    EXPECT_LT(spoken, seconds);  // words that overlap would push the last ones beyond the end
    return seconds;
  }

  Films films{PRACTICE_CONTENT};
};

TEST_F(ServedFilmsTest, EveryStageHasAnIntroduction) {
  checkFilm("stageintros/Intro");
  for (int number = 1; number <= AppModel::stages; ++number) checkFilm("stageintros/Stage" + std::to_string(number));
  for (const char* const name : {"stageintros/Stage27", "stageintros/", "Stage1", "", "../accounts"}) {
    EXPECT_FALSE(films.film(name)) << name;
    EXPECT_FALSE(films.soundtrack(name)) << name;
  }
}

// A teacher's slip: such a film is not there, or looks odd; the server goes on.
TEST_F(ServedFilmsTest, ADamagedFilmIsNoneAndEndsNothing) {
  const std::filesystem::path folder = testing::TempDir() + "damagedFilms" + std::to_string(getpid());
  std::filesystem::create_directory(folder);
  const Json whole = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  const auto write = [&](const Json& content) { std::ofstream(folder / "films.json") << content; };
  Damage damage(3);
  for (int round = 0; round < 40; ++round) {
    Json content = whole;
    for (const char* const kind : {"stages", "howTo"}) {
      for (auto& entry : content[kind]) damage.spoil(entry);
    }
    write(content);
    const Films spoilt(folder);
    for (const auto& [name, entry] : whole["stages"].items()) (void)spoilt.film("stageintros/" + name);
    for (const auto& [name, entry] : whole["howTo"].items()) (void)spoilt.film(name);
  }
  for (const char* const text : {"[]", "7", R"({"stages": 3, "howTo": [1], "themes": "x"})"}) {
    write(Json::parse(text));
    EXPECT_FALSE(Films(folder).film("stageintros/Stage1"));
    EXPECT_TRUE(Course(folder).board().empty());
  }
  std::filesystem::remove_all(folder);
}

TEST_F(ServedFilmsTest, EveryTaskNamesAFilmThatShowsItInHalfAMinute) {
  const Course course(PRACTICE_CONTENT);
  std::set<std::string> named;
  for (int number = 1; number <= AppModel::stages; ++number) {
    for (const int task : course.tasks(number, 0, 0)) {
      const Json notices = parseJson(asText(member(course.definition(task), "notices"))).value_or(Json());
      ASSERT_EQ(notices.size(), 1U) << task;
      named.insert(notices.begin().key() + "_" + asText(notices.begin().value()));
    }
  }
  const Json all = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  EXPECT_EQ(named.size(), member(all, "howTo").size());
  EXPECT_EQ(asText(member(course.definition(51301), "notices")), R"({"bars":"quotients"})");
  for (const auto& name : named) {
    const double seconds = checkFilm(name);
    EXPECT_GE(seconds, 15) << name;
    EXPECT_LE(seconds, 30) << name;
  }
}

}  // namespace
}  // namespace om
