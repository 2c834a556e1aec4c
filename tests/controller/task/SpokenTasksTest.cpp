/*
 * Plays practice tasks to their end by hints alone and checks that each sound file heard on the
 * way has words in the narration table. The suite runs once for each language and goes through
 * levels 1 to 26 of the course. hear() starts a task, uses hints until it is done and returns the
 * names of the files played; hasWords() looks each of them up. One task of each kind is played,
 * unless the environment variable HEARD is set: then all are played and their words printed.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>
#include <sstream>

#include "platform/Numbers.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "server/Narration.hpp"
#include "tests/controller/task/PlayedTaskTest.hpp"
#include "tests/support/Narration.hpp"

namespace om {
namespace {

class SpokenTasksTest : public PlayedTaskTest<>, public testing::WithParamInterface<std::string> {
 public:
  SpokenTasksTest() {
    http.answer = [](const HttpRequest& request) { return narration(request, 0.2); };
    AppModel::langDir = "/audio/" + GetParam() + "/";
  }

  // All that is said from the directions to the last hint.
  std::vector<std::string> hear(Json definition) {
    // The definition is taken by value, so the caller keeps its own spelling.
    if (member(definition, "sliderType") == "cardsNumbers") definition["sliderType"] = "cardsnumbers";
    // The list of played sounds grows from task to task; this mark lets the copy below be cut down
    // to the sounds of this task.
    const auto before = std::ssize(sound.played);
    start(definition, 15);  // until the directions are over
    // The limit of 12 keeps a task that hints can't finish from looping forever; the check on done
    // then reports it.
    for (int hint = 0; hint < 12 && done == 0; ++hint) {
      task->hintButtonAction();
      finish();
    }
    EXPECT_EQ(done, 1);
    SilentSound heard = sound;
    heard.played.erase(heard.played.begin(), heard.played.begin() + before);
    std::istringstream words(said(heard));
    return {std::istream_iterator<std::string>(words), {}};
  }

  // Whatever the table lacks would be read out as its English name.
  [[nodiscard]] bool hasWords(const std::string& file) const {
    // "pre_12" and "post_12" both become "12". A name that begins with a digit needs no entry in
    // the table, so "3_4" passes too.
    const std::string name = file.substr(file.starts_with("pre_") ? 4 : file.starts_with("post_") ? 5 : 0);
    return table.contains(name) || isNumber(name.substr(0, 1));
  }

  const Course course{PRACTICE_CONTENT};
  const Json table = member(readContent(std::string(PRACTICE_CONTENT) + "/narration.json"), "words");
};

TEST_P(SpokenTasksTest, EveryKindOfTaskHasItsWords) {
  // Nothing reads this object, so it works through its lifetime alone and needs a name to last
  // until the end of the test.
  const EverythingIsSaid all;
  const bool prints = std::getenv("HEARD") != nullptr;
  const Narration narration(PRACTICE_CONTENT);
  std::set<std::string> kinds;
  for (int level = 1; level <= 26; ++level) {
    for (const int id : course.tasks(level, 0, 0)) {
      const Json definition = course.definition(id);
      const std::string kind = asText(member(definition, "representation")) + asText(member(definition, "taskType")) +
                               asText(member(definition, "displayArray")) + asText(member(definition, "sliderType"));
      // insert() reports false for a kind that was already played. When printing, the first
      // condition fails and no task is skipped.
      if (!prints && !kinds.insert(kind).second) continue;
      SCOPED_TRACE(id);
      std::string words;
      for (const auto& file : hear(definition)) {
        EXPECT_TRUE(hasWords(file)) << file;
        words += narration.words(GetParam(), file) + " ";
      }
      if (prints) std::printf("stage %d, %d: %s\n", level, id, words.c_str());
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Languages, SpokenTasksTest, testing::Values("english", "spanish", "british"),
                         [](const auto& language) { return language.param; });

}  // namespace
}  // namespace om
