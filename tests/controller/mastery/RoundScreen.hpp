/*
 * Gives the round tests a stage, a practice server and a pupil in one fixture. The constructor
 * resets the shared models and listens to the bus, filling asked, judged, sent and ends as the
 * round goes on. A test calls begin() once with data from record(), then answer(), or
 * awaitQuestion() with type(), and reads those lists. Requests are answered in the process by
 * reply(), and time moves only in run(), so a round of minutes needs no real waiting.
 */
#pragma once

#include <string>
#include <vector>

#include "controller/AudioController.hpp"
#include "controller/DataController.hpp"
#include "controller/mastery/MasteryController.hpp"
#include "controller/mastery/ThreeDController.hpp"
#include "event/DataEvent.hpp"
#include "model/AppModel.hpp"
#include "model/MasteryModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/network/Json.hpp"
#include "server/PracticeServer.hpp"
#include "server/SilentMp3.hpp"
#include "tests/support/TestPlatform.hpp"
#include "utils/MathUtil.hpp"
#include "view/mastery/KeypadButtonView.hpp"
#include "view/mastery/KeypadView.hpp"
#include "view/mastery/RoundTimerView.hpp"

namespace om {

// What offers a round, and a pupil who plays it.
class RoundScreen : public PlatformTest, public Owner {
 protected:
  RoundScreen() {
    // The models are static and would carry scores and histories from one test into the next. The
    // fixed seed makes the choice of questions repeatable.
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    MathUtil::seedRandom(5);
    http.answer = [this](const HttpRequest& request) { return reply(request); };
    using M = MasteryEvent;
    _bus.addEventListener(M::NEXT_QUESTION, *this, [this](const NextQuestion& next) { asked.push_back(next); });
    _bus.addEventListener(M::UNLOCK_INPUT, *this, [this] { _open = true; });
    _bus.addEventListener(M::DISPLAY_CORRECT, *this, [this](const bool& correct) {
      _open = false;
      judged.push_back(correct);
    });
    _bus.addEventListener(M::END_ROUND, *this, [this] { ++ends; });
    _bus.addEventListener(DataEvent::SET_MASTERY_ROUND_SCORES, *this,
                          [this](const MasteryResults& results) { sent.push_back(results); });
  }

  // Each level has its questions' statuses: {{0, 0}, {1, 2}}. Question 3 is "3 + 9 = 12".
  static Json record(const std::vector<std::vector<int>>& levels, int seconds = 600) {
    Json rows = Json::array();
    for (std::size_t level = 0; level < levels.size(); ++level) {
      for (const int status : levels[level]) {
        // The id is the number of rows so far, running on across levels, and so equals the box
        // number.
        const int id = static_cast<int>(rows.size());
        const std::string fact = "[[" + std::to_string(id) + R"(,"+",9,"=",)" + std::to_string(id + 9) + "]]";
        // For record({{0}, {2}}) the second row is id 1, way of knowing 1, level "2", the sentence
        // 1 + 9 = 10, a blank at index 4 and status 2. Level, sentence and blanks are text, and
        // the sentence is JSON within it.
        rows.push_back({id, 0, 1, std::to_string(level + 1), fact, "[4]", "[]", status});
      }
    }
    return {{"masteryRoundBlockID", 3},
            {"allMasteryRoundsCompleted", 0},
            {"timeLimitSecs", seconds},
            {"taskTimeLimit", 5},
            {"masteryRoundTasks", rows}};
  }

  // The same with questions that are only heard.
  static Json heard(Json masteryData) {
    // Index 2 is the way of knowing. The data was passed by value, so the caller's record stays as
    // it was.
    for (auto& row : masteryData["masteryRoundTasks"]) row[2] = HEARD;
    return masteryData;
  }

  void begin(const Json& masteryData) {
    _bus.dispatchEvent(MasteryEvent::LOAD_ROUND, {screen, space, timer, masteryData});
    // transitionUp() starts the flight to the grid and returns its seconds, so the round starts
    // once the view has arrived.
    run(space.transitionUp());
    _bus.dispatchEvent(MasteryEvent::START_ROUND);
  }

  // Whether there was another question; the round may end before.
  bool awaitQuestion() {
    // Gives up after 60 seconds, so a round that hangs fails a test instead of blocking it. While
    // an answer is typed but not yet judged, _open is still true and this returns at once.
    for (double waited = 0; !_open && ends == 0 && waited < 60; waited += 0.1) run(0.1);
    return _open && ends == 0;
  }
  void awaitEnd() {
    for (double waited = 0; ends == 0 && waited < 600; waited += 0.5) run(0.5);
  }

  [[nodiscard]] std::string solution() const {
    std::string digits;
    // The digits of all blanks follow each other in the order of displayArray. There must have
    // been a question, since back() needs one.
    for (const int blank : asked.back().displayArray) digits += asked.back().taskArray[static_cast<std::size_t>(blank)];
    return digits;
  }
  [[nodiscard]] std::string mistake() const {
    std::string digits = solution();
    // Changes each digit and keeps their number, so the entry is complete and wrong: "12" becomes
    // "21", and "9" becomes "1".
    for (char& digit : digits) digit = digit == '1' ? '2' : '1';
    return digits;
  }

  void type(const std::string& digits) {
    // The digit keys have the codes of their characters.
    for (const char digit : digits) press(static_cast<Key>(digit));
  }
  void pressOnScreen(const std::string& digits) {
    // The keypad must be on the screen already. Otherwise key() finds nothing and the null
    // reference is used here.
    for (const char digit : digits) click(key(std::string(1, digit))->boundsOnStage().centre());
  }
  [[nodiscard]] Ref<KeypadButtonView> key(const std::string& id) const {
    // Looks in the newest child of the screen, where the keypad is expected.
    for (const auto& child : screen->children().back()->children()) {
      auto found = std::dynamic_pointer_cast<KeypadButtonView>(child);
      if (found && found->id() == id) return found;
    }
    return nullptr;
  }

  // Answers what is asked next; false when the round ended before.
  bool answer(bool correct) {
    if (!awaitQuestion()) return false;
    type(correct ? solution() : mistake());
    // Longer than the two seconds in which a wrong entry can be taken back, so the answer is
    // judged when this returns.
    run(2.1);
    return true;
  }

  static constexpr int HEARD = 4;  // wayOfKnowing

  PracticeServer server{PracticeServer::Folders{}};
  AudioController audio;
  Ref<Sprite> screen = stage.add(make<Sprite>());
  Ref<RoundTimerView> timer = stage.add(make<RoundTimerView>());
  ThreeDController space{true};
  // Declared after the screen, timer and space that it is given, so it is destroyed before them.
  MasteryController round;

  std::vector<NextQuestion> asked;
  std::vector<bool> judged;
  std::vector<MasteryResults> sent;
  int ends = 0;

 private:
  HttpReply reply(const HttpRequest& request) {
    // Any sound is served as silence of half a second, so speaking takes time but needs no sound
    // files.
    if (request.url.find(".mp3") != std::string::npos) return {.status = 200, .body = silentMp3(0.5)};
    auto answer = server.answer(
        {.method = request.method, .path = request.url.substr(request.url.find("/api/")), .body = request.body});
    return {.status = answer.status, .body = std::move(answer.body)};
  }

  GlobalDispatcher& _bus = GlobalDispatcher::getInstance();
  // True from UNLOCK_INPUT until DISPLAY_CORRECT, the time in which a question takes an answer.
  bool _open = false;
};

}  // namespace om
