/*
 * Answers requests by name from a table of functions that the constructor fills. Accounts and
 * their records become pupils in memory, each with a block of tasks to work on. Signing in gives a
 * pupil a token; calls that carry it run on a copy of the pupil, which takes the old one's place
 * only if a record that had to be written was written. Scores fill the block, and a finished block
 * moves the pupil along the board and makes a mastery round due.
 */
#include "server/School.hpp"

#include <algorithm>
#include <cstdio>
#include <random>
#include <utility>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "server/Content.hpp"

namespace om {

namespace {

constexpr int STAGES = 26;
// The most that one task can earn: setScore() clamps to it, and finishBlock() counts from it what
// was lost.
constexpr int TASK_POINTS = 2;
constexpr auto PRACTICE = "";  // in the records: what belongs to no test

Json error(const std::string& message, const std::string& code = "") { return {{"error", code}, {"err_msg", message}}; }

// Four draws of eight hex digits each make 32 characters. The zeros that %08x puts in front keep
// the length the same for small numbers, and the ninth char of each part holds the end mark.
std::string newToken() {
  std::random_device random;
  std::string token;
  for (int i = 0; i < 4; ++i) {
    std::array<char, 9> part{};
    std::snprintf(part.data(), part.size(), "%08x", random());
    token += part.data();
  }
  return token;
}

// ("s", 3) gives "s03" and ("mr", 12) gives "mr12".
std::string preference(const char* kind, int number) {
  return kind + std::string(number < 10 ? "0" : "") + std::to_string(number);
}

// Whatever an account does not say is open to the pupil.
Json preferences(const Pupil& pupil, int rounds) {
  Json all = {{"langDirections", "1"}, {"intervention_availability", "0"}, {"showrank", "0"}, {"timelimit", "45"}};
  for (int i = 1; i <= STAGES; ++i) all[preference("s", i)] = "1";
  for (int i = 1; i <= rounds; ++i) all[preference("mr", i)] = "1";
  const Json& own = member(pupil.account, "userPrefs");
  if (own.is_object()) all.update(own);
  return all;
}

// [[7004, 1], [7005, 2]]
std::vector<std::pair<int, int>> asPairs(const Json& list) {
  std::vector<std::pair<int, int>> pairs;
  for (const auto& entry : list) {
    // An entry that does not come out as exactly two numbers is left out, and the rest still
    // count.
    const auto pair = asInts(entry);
    if (pair.size() == 2) pairs.emplace_back(pair[0], pair[1]);
  }
  return pairs;
}

// Whatever is not an object becomes an empty one, so that members can be set in it later, as
// setRoundScores() does.
Json recordIn(const Json& state, const std::string& name) {
  const Json& record = member(state, name);
  return record.is_object() ? record : Json::object();
}

// Begins as an array, so that a block without tasks gives [] and not null, which enrol() takes to
// mean that no tasks were noted.
Json idsOf(const std::vector<Pupil::Task>& tasks) {
  Json ids = Json::array();
  for (const auto& task : tasks) ids.push_back(task.id);
  return ids;
}

// The program tells pupils apart by a number.
std::vector<std::string> whoCannotPlay(const Json& accounts) {
  std::vector<std::string> names;
  for (const auto& account : accounts) {
    const Json& id = member(account, "userID");
    const bool plays = member(account, "staff") != true && !member(account, "previewCode").is_string();
    // The number must read the same when written back: "007" is named here, because no int is
    // written that way.
    if (plays && (asInt(id) < 1 || std::to_string(asInt(id)) != asText(id)))
      names.push_back(asText(member(account, "username")));
  }
  return names;
}

}  // namespace

School::School(const std::string& folder, const std::string& records)
    : School(folder, records, readContent(folder + "/accounts.json")) {}

// Members are built in the order of their declaration, not of this list: _records has to stay
// declared before _assessments, which is given it, and enrol() needs both _records and _course.
School::School(const std::string& folder, const std::string& records, const Json& accounts)
    : _records(records), _course(folder), _rounds(folder), _assessments(folder, accounts, _records) {
  for (const auto& account : accounts) _pupils.push_back(enrol(account));
  if (const auto names = whoCannotPlay(accounts); !names.empty())
    diagnostic("In accounts.json some have no userID of up to nine digits, and can't play: " + listed(names));
  addSignIn();
  addLists();
  addPupils("getCurrentTaskBlock", &School::currentBlock);
  addPupils("getStudentTask", &School::task);
  addPupils("setTaskScore", &School::setScore);
  addPupils("setTaskBlockComplete", &School::completeBlock);
  addPupils("getCurrentGameBoard", &School::gameBoard);
  addPupils("getMasteryRound", &School::masteryRound);
  addPupils("setMasteryRoundScores", &School::setRoundScores);
}

// As the account says, until a record tells how its pupil went on.
Pupil School::enrol(const Json& account) const {
  Json state = account;
  // Members of the record replace those of the same name in the account, and all others stay as
  // the account has them.
  if (state.is_object()) state.update(_records.read(account, PRACTICE));
  Pupil pupil{.account = account,
              .attendance = {.lastDay = asInt(member(state, "lastDay")),
                             .daysInARow = asInt(member(state, "daysStreak")),
                             .minutes = asInt(member(state, "mins"))},
              .points = asInt(member(state, "totalPoints")),
              .notices = recordIn(state, "notice_history"),
              .lastBlock = asInt(member(state, "lastBlock")),
              .masteredRounds = recordIn(state, "mrLevels"),
              .roundDue = member(state, "masteryRoundDue") == true};
  for (const auto& [question, result] : asPairs(member(state, "answers"))) pupil.answers[question] = result;
  // Looked up by the number of the block, not by its place, so that statuses stay with their
  // blocks when the board is put in another order.
  for (const auto& block : _course.board())
    pupil.statuses.push_back(asInt(member(member(state, "board"), block.number())));
  // The order matters: findPlace() needs the statuses, and beginBlock() looks for the current one
  // that findPlace() may just have set.
  findPlace(pupil);
  beginBlock(pupil);

  auto& tasks = pupil.block.tasks;
  const Json& scored = member(state, "tasks");
  if (!scored.is_null() && scored != idsOf(tasks)) return pupil;  // the block has other tasks since, and begins anew
  const auto scores = asInts(member(state, "scores"));
  // Stops at the shorter list; tasks without a noted score stay as beginBlock() left them.
  for (std::size_t i = 0; i < std::min(scores.size(), tasks.size()); ++i) tasks[i].score = scores[i];
  return pupil;
}

// Under the names that accounts have for it.
Json School::recordOf(const Pupil& pupil) const {
  Json board;
  for (std::size_t i = 0; i < pupil.statuses.size(); ++i) board[_course.board()[i].number()] = pupil.statuses[i];
  Json scores = Json::array();
  for (const auto& task : pupil.block.tasks) scores.push_back(task.score);
  // enrol() reads these names back, so both must change together, and a new name would leave
  // behind what is already stored. Token and usage are not among them: after a restart pupils have
  // to sign in again.
  return {{"lastDay", pupil.attendance.lastDay},
          {"daysStreak", pupil.attendance.daysInARow},
          {"mins", pupil.attendance.minutes},
          {"totalPoints", pupil.points},
          {"notice_history", pupil.notices},
          {"board", board},
          {"tasks", idsOf(pupil.block.tasks)},
          {"scores", scores},
          {"lastBlock", pupil.lastBlock},
          {"mrLevels", pupil.masteredRounds},
          {"answers", pupil.answers},
          {"masteryRoundDue", pupil.roundDue}};
}

// at() throws for an unknown name, so callers ask has() first.
std::optional<Json> School::call(const std::string& function, const Json& body) {
  return _functions.at(function)(body);
}

// The function works on a copy. If the record can't be written, copy and reply are both dropped
// and the pupil is as before, so the same request can come again without counting twice.
std::optional<Json> School::answer(Pupil& pupil, PupilFunction function, const Json& body) {
  Pupil next = pupil;
  // Comes before the function, so that a reply with minutes and days already includes today.
  next.attendance.comeOn(today());
  Json reply = (this->*function)(next, body);
  const Json record = recordOf(next);
  // Places on a board that can't be read, or is empty for a while, would be missing in the record, too.
  const bool isNew = _course.isWhole() && !_course.board().empty() && record != recordOf(pupil);
  if (isNew && !_records.write(pupil.account, PRACTICE, record)) return std::nullopt;
  // Also needed when nothing was written, since a new token is not part of the record.
  pupil = std::move(next);
  return reply;
}

void School::addSignIn() {
  _functions["getStudentSignIn"] = [this](const Json& body) {
    return signIn(find(body, {"accountID", "username", "password"}));
  };
  _functions["getExternalSignIn"] = [this](const Json& body) { return signIn(find(body, {"code"})); };
  // Only reads, so it neither passes through answer() nor gives out a token.
  _functions["getUserPrefsHeadNode"] = [this](const Json& body) {
    const Pupil* const pupil = find(body, {"userID", "accountID", "password"});
    return pupil ? preferences(*pupil, _rounds.count()) : error("That password does not match.");
  };
}

// These answer from the course and the rounds alone: they need no pupil and change none.
void School::addLists() {
  _functions["getTask"] = [this](const Json& body) {
    const Json definition = _course.definition(asInt(member(body, "taskID")));
    return definition.is_null() ? error("Task not found.", "18") : Json{{"taskDefinition", definition}};
  };
  _functions["getDemoTaskBlock"] = [this](const Json& body) {
    const int type = asInt(member(body, "taskBlockType"));
    // A type uses only the numbers that belong to it, and the others become 0. Type 2 with level
    // 4, subLevel 3 and diffRating 5 looks for (4, 3, 0).
    const int skill = type > 1 ? asInt(member(body, "subLevel")) : 0;
    const int focus = type > 2 ? asInt(member(body, "diffRating")) : 0;
    const std::size_t place = _course.find(asInt(member(body, "level")), skill, focus);
    if (place == _course.board().size()) return error("Block not found.", "17");
    Json tasks = Json::array();
    for (const int id : _course.tasks(_course.board()[place])) tasks.push_back({{"taskID", id}, {"taskScore", -1}});
    // Here the ID is the place on the board counted from 1, unlike the running number that
    // beginBlock() gives to a pupil's block.
    return Json{{"taskBlockID", place + 1}, {"taskBlockType", type}, {"tasks", tasks}};
  };
  _functions["getDemoGameBoard"] = [this](const Json&) {
    Json items = Json::array();
    for (const auto& block : _course.board()) items.push_back({{"tbLabel", block.label}, {"tbType", block.type()}});
    return Json{{"gameBoard", items}};
  };
  _functions["getTaskDefLevels"] = [this](const Json&) { return Json{{"arrLevels", _course.levels()}}; };
  _functions["getTaskDefDiffLevels"] = [this](const Json& body) {
    return Json{{"diffLevels", _course.difficulties(asInt(member(body, "level")), asInt(member(body, "sublevel")))}};
  };
  _functions["getTaskIDList"] = [this](const Json& body) {
    return Json{{"taskIds", _course.tasks(asInt(member(body, "level")), asInt(member(body, "sublevel")),
                                          asInt(member(body, "difflevel")))}};
  };
  _functions["getMasteryRoundDef"] = [this](const Json& body) {
    const Json round = _rounds.round(asInt(member(body, "masteryRoundBlockID")));
    return round.is_null() ? error("Round not found.", "19") : round;
  };
  _functions["getStudentMDA"] = [](const Json&) { return Json{{"student_mda", "3"}}; };
}

void School::addPupils(const std::string& name, PupilFunction function) {
  _functions[name] = [this, function](const Json& body) -> std::optional<Json> {
    const auto pupil = std::find_if(_pupils.begin(), _pupils.end(), [&](const Pupil& each) {
      // Who has not signed in has an empty token, which must not match a request that brings none.
      // As welcome() sets a new token each time, an earlier sign-in of the same pupil ends here.
      return !each.token.empty() && each.token == asText(member(body, "user_token")) &&
             asText(member(each.account, "userID")) == asText(member(body, "userID"));
    });
    if (pupil == _pupils.end()) return error("Please sign in again.");
    // Stages whose tasks are missing would count as done. Assessments, for which pupils sign in too, go on.
    if (!_course.isWhole()) return error("The tasks can't be read. Please ask a grown-up.");
    return answer(*pupil, function, body);
  };
}

// The pupil whose account agrees in all of the members, none of them empty. Of "Anna" and "anna" each has an own one.
Pupil* School::find(const Json& body, const std::vector<std::string>& members) {
  // The first round goes through all pupils with the exact name before the second accepts a
  // similar one; in a single round, whoever comes first in the list could be taken for the other.
  for (const bool exactly : {true, false}) {
    for (auto& pupil : _pupils) {
      const bool same = std::all_of(members.begin(), members.end(), [&](const std::string& name) {
        const std::string known = asText(member(pupil.account, name));
        const std::string said = asText(member(body, name));
        // Anything but the username must agree to the letter. A member that the account lacks
        // never matches, so an account without a code is not found by an empty one.
        if (known.empty() || name != "username") return !known.empty() && known == said;
        return exactly ? trimmed(known) == trimmed(said) : sameName(known, said);
      });
      if (same) return &pupil;
    }
  }
  return nullptr;
}

Json School::signIn(Pupil* pupil) {
  if (_pupils.empty()) return error("No pupil is known: accounts.json has none, or can't be read.");
  if (!pupil) return error("That password does not match.");
  // Staff are turned away before answer(), so they get neither a token nor a record.
  if (member(pupil->account, "staff") == true) return error("-999", "1");
  // Told before a task is done in vain.
  return answer(*pupil, &School::welcome, {}).value_or(error("What you do can't be saved now. Please ask a grown-up."));
}

Json School::welcome(Pupil& pupil, const Json& /*body*/) {
  // Has to come first, since the board further down must show the block after the solved one.
  endSolvedBlock(pupil);
  pupil.token = newToken();
  // Counted in the School and not in the copy of the pupil, so a number is used up even when the
  // sign-in can't be saved.
  pupil.usage = ++_usages;
  Json reply;
  for (const char* const name : {"userID", "lname", "fname", "grade"}) reply[name] = member(pupil.account, name);
  reply["user_token"] = pupil.token;
  reply["usageID"] = pupil.usage;
  reply["userPrefs"] = preferences(pupil, _rounds.count());
  reply["mrLevels"] = pupil.masteredRounds;
  reply["daysStreak"] = pupil.attendance.daysInARow;
  reply["mins"] = std::to_string(pupil.attendance.minutes);
  reply["notice_history"] = pupil.notices;
  const Json& assessment = member(pupil.account, "assessmentToken");
  reply["assessmentToken"] = assessment.is_object() && _assessments.isDue(asText(member(pupil.account, "userID")))
                                 ? assessment
                                 : Json{{"aToken", "0"}, {"testingWindow", ""}, {"assessmentType", ""}, {"url", ""}};
  // Whoever has none asks for it, and is told at once what is wrong.
  reply["gameBoard"] = _course.isWhole() ? board(pupil) : Json::array();
  reply["totalPoints"] = pupil.points;
  return reply;
}

// Status i belongs to block i of the board, so the two must keep the same order, and the board may
// not be shorter than the statuses.
Json School::board(const Pupil& pupil) const {
  Json items = Json::array();
  for (std::size_t i = 0; i < pupil.statuses.size(); ++i) {
    const auto& block = _course.board()[i];
    items.push_back({{"tbLabel", block.label}, {"tbType", block.type()}, {"userStatus", pupil.statuses[i]}});
  }
  return items;
}

Json School::gameBoard(Pupil& pupil, const Json& /*body*/) {
  endSolvedBlock(pupil);
  return {{"mins", std::to_string(pupil.attendance.minutes)}, {"gameBoard", board(pupil)}};
}

Json School::currentBlock(Pupil& pupil, const Json& /*body*/) {
  endSolvedBlock(pupil);
  const auto& block = pupil.block;
  // beginBlock() leaves the id at 0 when no block is current; place would mean nothing then.
  if (block.id == 0) return error("You have finished every stage. Well done!");
  Json tasks = Json::array();
  for (const auto& each : block.tasks) tasks.push_back({{"taskID", each.id}, {"taskScore", each.score}});
  return {{"taskBlockID", block.id}, {"taskBlockType", _course.board()[block.place].type()}, {"tasks", tasks}};
}

// Goes through the table to share the lookup with those who are not signed in.
Json School::task(Pupil& /*pupil*/, const Json& body) { return _functions["getTask"](body).value_or(Json()); }

Json School::setScore(Pupil& pupil, const Json& body) {
  auto& tasks = pupil.block.tasks;
  // tbPos counts from 1. A 0 or a negative number wraps round to a huge place, which the check
  // below turns away like one past the end.
  const std::size_t place = static_cast<std::size_t>(asInt(member(body, "tbPos"))) - 1;
  if (asInt(member(body, "taskBlockID")) != pupil.block.id || place >= tasks.size())
    return error("Block not found.", "17");
  const int score = std::clamp(asInt(member(body, "score")), 0, TASK_POINTS);
  auto& task = tasks[place];
  if (task.score < 0) ++pupil.attendance.minutes;  // a task counts as a minute
  // Only the difference to the earlier score counts, and -1, not done yet, counts as 0. A first
  // score of 1 adds 1, a later 2 adds 1 more, the same 2 sent again adds nothing, and a 0 after it
  // takes 2 away.
  pupil.points += score - std::max(task.score, 0);
  task.score = score;
  if (member(body, "notices").is_object()) pupil.notices = member(body, "notices");
  // After the last task the reply is the bare number -1. The block stays open until
  // completeBlock() or endSolvedBlock() closes it, so a score sent again still finds it.
  if (place + 1 == tasks.size()) return -1;
  return {{"nextTaskID", tasks[place + 1].id}};
}

Json School::completeBlock(Pupil& pupil, const Json& body) {
  const int id = asInt(member(body, "taskBlockID"));
  // Said twice when the first answer was lost on its way.
  if (id != pupil.lastBlock) {
    if (pupil.block.id == 0 || id != pupil.block.id) return error("Block not found.", "17");
    finishBlock(pupil);
  }
  return {{"ok", 1}};
}

// Who is new, or whose block the board no longer has, goes on with the first open stage.
void School::findPlace(Pupil& pupil) const {
  auto& statuses = pupil.statuses;
  // A place that the record or the account already names is kept.
  if (std::find(statuses.begin(), statuses.end(), Course::Current) != statuses.end()) return;
  for (std::size_t i = 0; i < statuses.size(); ++i) {
    // Only blocks of type 1 are begun from here. If none is left unvisited, no block becomes
    // current, which the other functions read as all done.
    if (_course.board()[i].type() != 1 || statuses[i] != Course::NotVisited) continue;
    statuses[i] = Course::Current;
    return;
  }
}

void School::beginBlock(Pupil& pupil) const {
  const auto current = std::find(pupil.statuses.begin(), pupil.statuses.end(), Course::Current);
  pupil.block = {};
  if (current == pupil.statuses.end()) return;
  // The id runs on from the last finished block, so it differs even if the same place comes again.
  // As lastBlock is in the record, an open block has the same id after a restart.
  pupil.block = {.id = pupil.lastBlock + 1, .place = static_cast<std::size_t>(current - pupil.statuses.begin())};
  for (const int id : _course.tasks(_course.board()[pupil.block.place])) pupil.block.tasks.push_back({id});
}

// A pupil who left at the last task never said that the block was complete.
void School::endSolvedBlock(Pupil& pupil) {
  // Only the last task decides; earlier ones may be without a score. Functions that show the board
  // or the block call this first, while setScore() does not, so that its block can't change under
  // it.
  if (!pupil.block.tasks.empty() && pupil.block.tasks.back().score >= 0) finishBlock(pupil);
}

void School::finishBlock(Pupil& pupil) {
  // Scores of 2, 1, -1 and 0 lose 0 + 1 + 0 + 2 = 3 points.
  int lost = 0;  // a task that could not be shown costs nothing
  for (const auto& task : pupil.block.tasks) lost += task.score < 0 ? 0 : TASK_POINTS - task.score;
  pupil.statuses = _course.moveOn(pupil.statuses, pupil.block.place, lost);
  // Must be set before beginBlock(), which derives the next id from it.
  pupil.lastBlock = pupil.block.id;
  beginBlock(pupil);
  pupil.roundDue = true;
}

// Due after each block; to who has done them all, always.
Json School::masteryRound(Pupil& pupil, const Json& /*body*/) {
  const bool allDone = std::find(pupil.statuses.begin(), pupil.statuses.end(), Course::Current) == pupil.statuses.end();
  for (int number = 1; number <= _rounds.count(); ++number) {
    // Rounds go in order, and the first one not yet mastered decides: it is either given now or
    // nothing is.
    if (asText(member(pupil.masteredRounds, std::to_string(number))) == "1") continue;
    // A round after stage 3 comes once the current block is of stage 4 or later. allDone is asked
    // first because without a current block there is no valid place to look up.
    const bool isDue =
        allDone || (pupil.roundDue && _rounds.afterStage(number) < _course.board()[pupil.block.place].stage);
    if (!isDue) return {{"masteryRoundBlockID", -1}, {"allMasteryRoundsCompleted", 0}};
    pupil.roundDue = true;  // also after all stages, where no block makes it due: its scores count once
    return _rounds.round(number, pupil.answers);
  }
  return {{"masteryRoundBlockID", -1}, {"allMasteryRoundsCompleted", 1}};
}

Json School::setRoundScores(Pupil& pupil, const Json& body) {
  // Cleared before the scores are read, so a repeated message stores the same answers again but
  // adds no points.
  const bool isNew = std::exchange(pupil.roundDue, false);  // said twice when the first answer was lost on its way
  for (const auto& [question, result] : asPairs(member(body, "masteryRoundData"))) {
    pupil.answers[question] = result;  // a question that was missed comes again: the last answer counts
    if (isNew && result == 1) ++pupil.points;
  }
  // With any other status the round stays open, and masteryRound() offers it again once it is due.
  // The key is the number as text, as masteryRound() looks it up.
  if (asInt(member(body, "masteryRoundStatus")) == 1)
    pupil.masteredRounds[asText(member(body, "masteryRoundBlockID"))] = "1";
  return {{"ok", 1}};
}

}  // namespace om
