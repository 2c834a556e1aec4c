/*
 * Checks the practice films against the tasks that name them. Films gives a film and its
 * soundtrack by name, and checkFilm reads both back; other tests compare the raw entries of
 * films.json with task definitions, which allTasks gathers by way of Course. For that, helpers
 * bring both sides to one form: numbersSeenIn and keyOf to whole hundredths, placesOf and
 * placesFilledBy to counts of cards and numbers. A new scene or field in films.json has to be made
 * known to these helpers, or its numbers and blanks may go uncounted.
 */
#include "server/Films.hpp"

#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "controller/task/TaskDefinition.hpp"
#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/sound/Mp3.hpp"
#include "server/Content.hpp"
#include "server/Course.hpp"
#include "server/HowToScenes.hpp"
#include "tests/support/Damage.hpp"
#include "tests/support/TestPlatform.hpp"
#include "utils/Amount.hpp"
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
    // A name without a film and a text that Film can't read both fail here. The 0 seconds also
    // fall below the least length that the half-minute test asks for.
    if (!film) {
      ADD_FAILURE();
      return 0;
    }
    const Json json = parseJson(*text).value_or(Json());
    for (const auto& part : member(json, "parts")) {
      // A part need not have a picture; its name is then empty and is let through.
      const std::string picture = asText(member(part, "picture"));
      EXPECT_TRUE(picture.empty() || Picture::exists(picture)) << picture;
    }
    const auto seconds = static_cast<double>(film->frames()) / Film::FRAMES_PER_SECOND;
    const auto mp3 = films.soundtrack(name).value_or("");
    // A length that can't be read counts as 0 seconds and so fails the next check, instead of
    // ending the test with an exception.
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
  // None of these is a film: a stage without an entry, a folder without a name, a stage without
  // its folder, nothing, and a path that leads out of the folder.
  for (const char* const name : {"stageintros/Stage27", "stageintros/", "Stage1", "", "../accounts"}) {
    EXPECT_FALSE(films.film(name)) << name;
    EXPECT_FALSE(films.soundtrack(name)) << name;
  }
}

// A teacher's slip: such a film is not there, or looks odd; the server goes on.
TEST_F(ServedFilmsTest, ADamagedFilmIsNoneAndEndsNothing) {
  // The process number keeps two runs at the same time out of each other's folder.
  const std::filesystem::path folder = testing::TempDir() + "damagedFilms" + std::to_string(getpid());
  std::filesystem::create_directory(folder);
  const Json whole = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  const auto write = [&](const Json& content) { std::ofstream(folder / "films.json") << content; };
  Damage damage(3);
  for (int round = 0; round < 40; ++round) {
    // Each round begins with the whole content again, so that damage doesn't pile up until nothing
    // is left to read.
    Json content = whole;
    for (const char* const kind : {"stages", "howTo"}) {
      for (auto& entry : content[kind]) damage.spoil(entry);
    }
    write(content);
    const Films spoilt(folder);
    // The names come from the whole content, as the spoilt one may have lost some. What film gives
    // is ignored: any result will do, as long as the call returns.
    for (const auto& [name, entry] : whole["stages"].items()) (void)spoilt.film("stageintros/" + name);
    for (const auto& [name, entry] : whole["howTo"].items()) (void)spoilt.film(name);
  }
  // Valid JSON, but of another shape than expected: a list, a number, and sections of the wrong
  // kind. Course gets the same folder, where there is only films.json, and is to have an empty
  // board.
  for (const char* const text : {"[]", "7", R"({"stages": 3, "howTo": [1], "themes": "x"})"}) {
    write(Json::parse(text));
    EXPECT_FALSE(Films(folder).film("stageintros/Stage1"));
    EXPECT_TRUE(Course(folder).board().empty());
  }
  std::filesystem::remove_all(folder);
}

// A task with the name of its How To film, which is a key in the section "howTo" of films.json.
struct ServedTask {
  int id;
  Json definition;
  std::string film;
};

std::vector<ServedTask> allTasks() {
  const Course course(PRACTICE_CONTENT);
  std::vector<ServedTask> tasks;
  for (int stage = 0; stage <= AppModel::stages; ++stage) {
    for (const int id : course.tasks(stage, 0, 0)) {
      const Json definition = course.definition(id);
      // The notices are a string that itself holds JSON, so they are parsed a second time.
      // {"bars":"quotients"} gives the film bars_quotients.
      const Json notices = parseJson(asText(member(definition, "notices"))).value_or(Json());
      EXPECT_EQ(notices.size(), 1U) << id;
      // More than one notice fails the check above, but the first still gives a film. A task
      // without any is left out, as begin() of an empty object must not be read.
      if (!notices.empty())
        tasks.push_back({id, definition, notices.begin().key() + "_" + asText(notices.begin().value())});
    }
  }
  return tasks;
}

// By which numbers are compared: 2/4 is 0.5.
std::optional<int> keyOf(const std::string& text) {
  // Whole hundredths can be kept in a set and compared exactly, which fractions as doubles can't.
  // 2/4 and 0.5 both become 50, and 1/3 and 0.33 both 33. A text that is no amount has no key.
  const auto amount = Amount::read(text);
  return amount ? std::optional(static_cast<int>(std::lround(100 * amount->value()))) : std::nullopt;
}

// The numbers that a pupil sees in a film, but for its tray. What comes three times counts as a 3, too: 4 4 4 is 3 x 4.
std::set<int> numbersSeenIn(const Json& film) {
  std::vector<std::string> texts;
  // "steps" has to stay the last name here, since the next line takes the last text for it.
  for (const char* const name : {"values", "stops", "sentence", "question", "numbers", "say", "steps"})
    texts.push_back(member(film, name).dump());
  // This refers into the vector, so it must not be used after the next push_back, which may move
  // the strings.
  const std::string& steps = texts.back();
  if (steps.find("jump") == std::string::npos && steps.find("take") != std::string::npos)
    texts.push_back(member(film, "line").dump());  // its labels are what is asked for
  // The product is seen as well, though no field holds it: 3 rows of 4 columns add the text "3 4
  // 12".
  for (const auto& [first, second] : {std::pair("rows", "columns"), std::pair("times", "each")}) {
    const int one = asInt(member(film, first));
    const int other = asInt(member(film, second));
    if (one > 0) texts.push_back(std::to_string(one) + ' ' + std::to_string(other) + ' ' + std::to_string(one * other));
  }
  std::set<int> numbers;
  for (std::string& text : texts) {
    // Only digits, points and strokes stay, so that quotes, brackets, signs and words all separate
    // numbers: "3 x 4" leaves 3 and 4, while 3/4 remains one word.
    std::replace_if(
        text.begin(), text.end(), [](char letter) { return !std::strchr("0123456789./", letter); }, ' ');
    std::istringstream words(text);
    // Counted for each text by itself, so that a number in two different fields doesn't count as
    // repeated.
    std::multiset<int> seen;
    for (std::string word; words >> word;) {
      if (const auto key = keyOf(word)) seen.insert(*key);
    }
    for (const int key : seen) {
      numbers.insert(key);
      // Three times 400 adds 200 and 300, the keys of 2 and 3; a number that comes once adds
      // nothing more.
      for (std::size_t times = 2; times <= seen.count(key); ++times) numbers.insert(static_cast<int>(100 * times));
    }
  }
  return numbers;
}

// A film solves a task if for at least one of its sentences each token has a value that the film
// shows. Where a token allows several values, one of them is enough.
bool solves(const Json& film, const TaskDefinition& task) {
  if (member(film, "scene") == "row") return false;  // it shows all numbers, but calculates with none
  const auto seen = numbersSeenIn(film);
  const auto isSeen = [&](const std::string& value) {
    const auto key = keyOf(value);
    // What is no number, such as a sign, counts as seen: a pupil who has all the numbers is not
    // kept from the answer by it.
    return !key || seen.contains(*key);
  };
  // Joined, because the film's 3/4 has the one key 75, while the task may ask for 3 and 4 apart.
  const auto sentences = withJoinedAmounts(task).subtasks;
  return std::any_of(sentences.begin(), sentences.end(), [&](const Sentence& sentence) {
    return std::all_of(sentence.begin(), sentence.end(), [&](const Token& token) {
      return std::any_of(token.values().begin(), token.values().end(), isSeen);
    });
  });
}

// Else the How To button, which costs nothing, would give the answer away, or the film before the stage.
TEST_F(ServedFilmsTest, NoFilmSolvesATaskThatNamesItOrFollowsIt) {
  const Json all = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  for (const auto& [id, definition, film] : allTasks()) {
    const auto task = TaskDefinition::read(definition);
    // Ends the test here, as the lines below need a task to look into.
    ASSERT_TRUE(task) << id;
    EXPECT_FALSE(solves(member(member(all, "howTo"), film), *task)) << film << " solves " << id;
    // The film that opens the task's own stage: levelNum 3 gives Stage3.
    const std::string opening = "Stage" + std::to_string(asInt(member(definition, "levelNum")));
    EXPECT_FALSE(solves(member(member(all, "stages"), opening), *task)) << opening << " solves " << id;
  }
}

// In its tray.
bool hasSigns(const Json& definition) {
  // An equals sign among the contents is what tells a tray of signs from others.
  return asText(member(definition, "sliderContents")).find('=') != std::string::npos;
}

// Whoever is to answer with numbers would not find the cards of the film.
TEST_F(ServedFilmsTest, AFilmHasTheTrayOfItsTasks) {
  const std::map<std::string, std::string> kinds = {{"none", ""}, {"n", "number"}, {"b", "bars"}, {"c", "card"}};
  const Json all = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  for (const auto& [id, definition, film] : allTasks()) {
    const std::string tray = asText(member(definition, "sliderType"));
    // Signs go before the type of the tray. Otherwise its first letter decides, except that "none"
    // is looked up whole, since its letter would make it a tray of numbers. A type with an unknown
    // letter makes at() throw, which fails the test.
    const std::string kind = hasSigns(definition) ? "number" : kinds.at(tray == "none" ? tray : tray.substr(0, 1));
    EXPECT_EQ(asText(member(member(member(all, "howTo"), film), "trayKind")), kind) << film << " is shown for " << id;
  }
}

struct Places {
  int cards = 0;  // and bars
  int numbers = 0;
  bool operator==(const Places&) const = default;
};

// Counts the blanks that a pupil has to fill, by kind of row. It needs at least one sentence in
// the task if the representation ends with "Bars".
Places placesOf(const TaskDefinition& task) {
  const bool hasParts = asText(member(task.data, "representation")).ends_with("Bars");  // 3/4 is asked for as 3 and 4
  std::map<std::string, std::size_t> asked;  // two rows of numbers are two sentences, one after the other
  for (const DisplayRow& row : task.rows) {
    if (row.isHelp()) continue;
    // emplace keeps the first row of each kind and ignores later ones: two rows with three blanks
    // each count as 3, not 6. With parts, the blanks are counted after joining, so that the 3 and
    // 4 of 3/4 are one place.
    asked.emplace(row.kind, (hasParts ? joinAmounts(task.subtasks.front()).placesOf(row.fills) : row.fills).size());
  }
  Places places;
  for (const auto& [kind, count] : asked) {
    const bool isCard = (kind == "cards" || kind == "bars") && !hasSigns(task.data);
    (isCard ? places.cards : places.numbers) += static_cast<int>(count);
  }
  return places;
}

// The counterpart of placesOf for a film. Some scenes have their own way of counting; all others
// come to the rule at the end, about blanks and numbers.
Places placesFilledBy(const Json& film) {
  const std::string scene = asText(member(film, "scene"));
  if (scene == "areas") return {.numbers = member(film, "onlySum") == true ? 1 : 5};
  const auto question = asTexts(member(film, "question"));
  const auto asked = static_cast<int>(
      std::count_if(question.begin(), question.end(), [](const std::string& text) { return text.starts_with('?'); }));
  if (scene == "fillNumbers") return {.numbers = asked + (film.contains("grids") ? 1 : 0)};
  if (scene == "parts") return {.numbers = 1 + asked};
  if (scene == "line") {
    const std::string steps = member(film, "steps").dump();
    int taken = 0;
    // Each "take" in the steps is one number that is laid: three of them make 3.
    for (auto at = steps.find("take"); at != std::string::npos; at = steps.find("take", at + 1)) ++taken;
    return {.numbers = taken};
  }
  // A film without a list of blanks still fills one. With "numbers" each blank is filled a second
  // time, by a number: two blanks then make 2 cards and 2 numbers, or 4 numbers if the tray has no
  // cards.
  const int blanks = std::max(1, static_cast<int>(asInts(member(film, "blank")).size()));
  const int twice = film.contains("numbers") ? blanks : 0;
  const bool hasCards = asText(member(film, "trayKind")) != "number";
  return hasCards ? Places{.cards = blanks, .numbers = twice} : Places{.numbers = blanks + twice};
}

// Else its hand would press a check button that is not there yet.
TEST_F(ServedFilmsTest, AFilmFillsAllThatItsTasksAskFor) {
  const Json all = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  for (const auto& [id, definition, film] : allTasks()) {
    if (asText(member(definition, "sliderType")) == "none") continue;  // pupils draw
    const Places wanted = placesOf(*TaskDefinition::read(definition));
    const Places filled = placesFilledBy(member(member(all, "howTo"), film));
    EXPECT_EQ(filled, wanted) << film << " fills " << filled.cards << " and " << filled.numbers << ", " << id
                              << " asks for " << wanted.cards << " and " << wanted.numbers;
  }
}

TEST_F(ServedFilmsTest, EachNumberIsSaidWithItsPart) {
  struct Case {
    std::string film;
    std::string counted;  // that comes with each number
  };
  const Json all = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  const std::vector<std::string> numbers = {"One.", "Two.", "Three.", "Four.", "Five."};
  for (const auto& [name, counted] : std::vector<Case>{{"fractionBars_parts", "parts"},
                                                       {"fractionBars_manyParts", "parts"},
                                                       {"decimalBars_parts", "parts"},
                                                       {"fractionLines_howMany", "jump"}}) {
    // Instead of real speech each letter lasts 0.07 seconds, so "Three." takes 0.42. The film is
    // then made without any recording.
    FilmMaker film([](const std::string& words) { return 0.07 * static_cast<double>(words.size()); });
    playHowTo(film, member(member(all, "howTo"), name));
    std::vector<double> said;
    for (const auto& [at, words] : film.lines())
      if (std::find(numbers.begin(), numbers.end(), words) != numbers.end()) said.push_back(at);
    std::vector<double> shown;
    // A part appears at the first frame of its "alpha", the number before the colon; at 30 frames
    // a second, 45 is 1.5 seconds. Parts that begin with "0/" are passed over, because zero is not
    // among the words counted. Pointwise below also asks for as many words as parts, in the same
    // order.
    const Json made = film.film();
    for (const auto& part : member(made, "parts"))
      if (part.contains(counted) && !asText(part[counted]).starts_with("0/"))
        shown.push_back(toNumber(asText(part["alpha"]).substr(0, asText(part["alpha"]).find(':'))) / 30);
    EXPECT_FALSE(said.empty()) << name;
    EXPECT_THAT(said, testing::Pointwise(testing::DoubleNear(0.3), shown)) << name;
  }
}

TEST_F(ServedFilmsTest, EveryTaskNamesAFilmThatShowsItInHalfAMinute) {
  std::set<std::string> named;
  for (const auto& task : allTasks()) named.insert(task.film);
  const Course course(PRACTICE_CONTENT);
  const Json all = readContent(std::string(PRACTICE_CONTENT) + "/films.json");
  // As many names as films, and checkFilm finds each name below: so there is no film that no task
  // asks for.
  EXPECT_EQ(named.size(), member(all, "howTo").size());
  EXPECT_EQ(asText(member(course.definition(51302), "notices")), R"({"bars":"quotients"})");
  for (const auto& name : named) {
    const double seconds = checkFilm(name);
    EXPECT_GE(seconds, 15) << name;
    EXPECT_LE(seconds, 30) << name;
  }
}

}  // namespace
}  // namespace om
