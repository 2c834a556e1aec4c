/*
 * Declares the names under which server requests and their replies travel on the bus, with the
 * structs that some requests carry. Other replies and requests pair up by name: mostly the reply
 * repeats the request's name with ON_ in front. The bus hands a hearer a reference to the raiser's
 * data, so whoever needs it after the dispatch has to copy it. Json is merely declared here; a
 * hearer that reads a reply must include its full definition.
 */
#pragma once

#include <string>
#include <vector>

#include "event/EventName.hpp"
#include "model/MasteryAnswer.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

// Travels with GET_STUDENT_SIGN_IN. The members default to empty texts, so a raiser can name just
// those it has.
struct SignIn {
  std::string accountID = {};
  std::string username = {};
  std::string password = {};
  std::string ver = {};
};

// The counterpart of SignIn for GET_STUDENT_SIGN_IN_SSO: a service and a code take the place of
// account, name and password.
struct SingleSignOn {
  std::string service = {};
  std::string code = {};
  std::string ver = {};
};

// Picks the block for GET_DEMO_TASK_BLOCK. The members start at 1, so a DemoBlock left as it is
// asks for 1 in all of them and not for 0.
struct DemoBlock {
  int taskBlockType = 1;
  int level = 1;
  int subLevel = 1;
  int diffRating = 1;
};

struct MasteryResults {
  std::string masteryRoundBlockID = {};
  // Starts as not passed, so a raiser has to set 1 explicitly for a round that was passed.
  int masteryRoundStatus = 2;  // 1: passed, 2: not passed
  std::vector<MasteryAnswer> masteryRoundData = {};
};

// Requests to the server and its replies. A request without data is filled in from the models. A reply carries what the
// server sent, whole or the one member that is named.
struct DataEvent {
  static constexpr EventName<SignIn> GET_STUDENT_SIGN_IN{"DataEvent.GET_STUDENT_SIGN_IN"};
  // Has no reply name of its own here, unlike the plain sign-in.
  static constexpr EventName<SingleSignOn> GET_STUDENT_SIGN_IN_SSO{"DataEvent.GET_STUDENT_SIGN_IN_SSO"};
  static constexpr EventName<Json> ON_GET_STUDENT_SIGN_IN{"DataEvent.ON_GET_STUDENT_SIGN_IN"};
  static constexpr EventName<> GET_STUDENT_PREFS{"DataEvent.GET_STUDENT_PREFS"};
  static constexpr EventName<Json> ON_GET_STUDENT_PREFS{"DataEvent.ON_GET_STUDENT_PREFS"};
  // The one ON_ name here without data: a hearer learns that the language was set, but has to look
  // up which it is.
  static constexpr EventName<> ON_LANG_CHANGES{"DataEvent.ON_LANG_CHANGES"};  // the narration language was set
  static constexpr EventName<> GET_STUDENT_MDA{"DataEvent.GET_STUDENT_MDA"};
  static constexpr EventName<Json> ON_GET_STUDENT_MDA{"DataEvent.ON_GET_STUDENT_MDA"};

  static constexpr EventName<> GET_CURRENT_TASK_BLOCK{"DataEvent.GET_CURRENT_TASK_BLOCK"};
  // Unlike GET_CURRENT_TASK_BLOCK it carries its choice along, as the block is picked by the
  // raiser.
  static constexpr EventName<DemoBlock> GET_DEMO_TASK_BLOCK{"DataEvent.GET_DEMO_TASK_BLOCK"};
  static constexpr EventName<Json> ON_GET_CURRENT_TASK_BLOCK{"DataEvent.ON_GET_CURRENT_TASK_BLOCK"};
  static constexpr EventName<> GET_STUDENT_TASK{"DataEvent.GET_STUDENT_TASK"};
  static constexpr EventName<Json> ON_GET_STUDENT_TASK{"DataEvent.ON_GET_STUDENT_TASK"};  // taskDefinition
  static constexpr EventName<> GET_TASK{"DataEvent.GET_TASK"};
  // Same member as in ON_GET_STUDENT_TASK, but another text: a hearer that wants both has to
  // register for both.
  static constexpr EventName<Json> ON_GET_TASK{"DataEvent.ON_GET_TASK"};                  // taskDefinition
  static constexpr EventName<Json> UPDATE_TASK_DETAILS{"DataEvent.UPDATE_TASK_DETAILS"};  // taskDefinition
  static constexpr EventName<> SET_TASK_SCORE{"DataEvent.SET_TASK_SCORE"};
  static constexpr EventName<Json> ON_SET_TASK_SCORE{"DataEvent.ON_SET_TASK_SCORE"};
  static constexpr EventName<> SET_TASK_BLOCK_COMPLETE{"DataEvent.SET_TASK_BLOCK_COMPLETE"};
  static constexpr EventName<Json> ON_SET_TASK_BLOCK_COMPLETE{"DataEvent.ON_SET_TASK_BLOCK_COMPLETE"};

  static constexpr EventName<> GET_TASK_DEF_LEVELS{"DataEvent.GET_TASK_DEF_LEVELS"};
  static constexpr EventName<Json> ON_GET_TASK_DEF_LEVELS{"DataEvent.ON_GET_TASK_DEF_LEVELS"};  // arrLevels
  static constexpr EventName<> GET_TASK_DEF_DIFF_LEVELS{"DataEvent.GET_TASK_DEF_DIFF_LEVELS"};
  static constexpr EventName<Json> ON_GET_TASK_DEF_DIFF_LEVELS{"DataEvent.ON_GET_TASK_DEF_DIFF_LEVELS"};  // diffLevels
  static constexpr EventName<> GET_TASK_ID_LIST{"DataEvent.GET_TASK_ID_LIST"};
  static constexpr EventName<Json> ON_GET_TASK_ID_LIST{"DataEvent.ON_GET_TASK_ID_LIST"};  // taskIds

  static constexpr EventName<> GET_CURRENT_GAME_BOARD{"DataEvent.GET_CURRENT_GAME_BOARD"};
  static constexpr EventName<Json> ON_GET_CURRENT_GAME_BOARD{"DataEvent.ON_GET_CURRENT_GAME_BOARD"};  // gameBoard
  // A separate text, so that asking for the board on behalf of the badges does not run the hearers
  // of GET_CURRENT_GAME_BOARD; the reply is kept apart in the same way.
  static constexpr EventName<> GET_CURRENT_GAME_BOARD_FOR_BADGE_STATUS{
      "DataEvent.GET_CURRENT_GAME_BOARD_FOR_BADGE_STATUS"};
  static constexpr EventName<Json> ON_GET_CURRENT_GAME_BOARD_FOR_BADGE_STATUS{
      "DataEvent.ON_GET_CURRENT_GAME_BOARD_FOR_BADGE_STATUS"};  // gameBoard
  static constexpr EventName<> GET_DEMO_GAME_BOARD{"DataEvent.GET_DEMO_GAME_BOARD"};
  static constexpr EventName<Json> ON_GET_DEMO_GAME_BOARD{"DataEvent.ON_GET_DEMO_GAME_BOARD"};  // gameBoard

  // Mastery rounds. The spelling of two of the texts is what the bus knows.
  static constexpr EventName<> IS_MASTERY_ROUND_AVAILABLE{"DataEvent.IS_MASTERY_ROUND_AVAILABLE"};
  static constexpr EventName<Json> MASTERY_IS_AVAILABLE{"DataEvent.MASTERY_IS_AVAILABLE"};
  // Code that uses the constant never sees the spelling of the text. Changing the text alone would
  // part it from anyone who names it by text.
  static constexpr EventName<> IS_MASTERY_ROUND_AVAILABLE_STAGES_COMPLETE{
      "DataEvent.IS_MASTERY_ROUND_AVAILABLE_STAGES_COMLPLETE"};
  static constexpr EventName<Json> MASTERY_IS_AVAILABLE_STAGES_COMPLETE{
      "DataEvent.MASTERY_IS_AVAILABLE_STAGES_COMLPLETE"};
  static constexpr EventName<> GET_MASTERY_ROUND{"DataEvent.GET_MASTERY_ROUND"};
  // The number travels as text, so the raiser passes "1" and not 1.
  static constexpr EventName<std::string> GET_MASTERY_ROUND_DEF{"DataEvent.GET_MASTERY_ROUND_DEF"};  // its number: "1"
  static constexpr EventName<Json> ON_GET_MASTERY_ROUND{"DataEvent.ON_GET_MASTERY_ROUND"};
  // This text and that of its reply lack the "DataEvent." in front. Since names are matched by
  // text alone, adding it would make another name.
  static constexpr EventName<> GET_CURRENT_MASTERY_ROUND_ID{"GET_CURRENT_MASTERY_ROUND_ID"};
  static constexpr EventName<Json> ON_GET_CURRENT_MASTERY_ROUND_ID{"ON_GET_CURRENT_MASTERY_ROUND_ID"};
  static constexpr EventName<MasteryResults> SET_MASTERY_ROUND_SCORES{"DataEvent.SET_MASTERY_ROUND_SCORES"};

  static constexpr EventName<std::string> LAUNCH_WEB_PAGE{"DataEvent.LAUNCH_WEB_PAGE"};  // its address
};

}  // namespace om
