/*
 * Declares the names and data by which the parts of a mastery round work together: views announce
 * themselves, the round is loaded and timed, questions are asked and answered, and the grid and
 * board are animated. Names without data are plain signals. Data is handed over by reference while
 * the dispatch runs, so hearers copy what they need later.
 */
#pragma once

#include <string>
#include <vector>

#include "event/EventName.hpp"
#include "platform/display/Ref.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

// Declarations are enough here, as an EventName holds just a text and never an object of its data
// type. Hearers that use a view include its header.
class KeypadView;
class RoundTimerView;
class Sprite;
class ThreeDController;
class ThreeDView;

struct KeyHit {
  std::string id = {};  // the keypad's
  // Since 0 is also the default, a KeyHit without an answer cannot be told from one whose answer
  // is 0.
  int answer = 0;       // -1 deletes
};

struct NextQuestion {
  std::vector<std::string> taskArray = {};
  // Positions and not the answers themselves: whoever reorders or shortens taskArray has to adapt
  // these too.
  std::vector<int> displayArray = {};  // positions of the answers in it
  int boxNum = 0;
  int timeLimit = 0;  // seconds
  int wayOfKnowing = 0;
};

// Shared by DISPLAY_MASTERY and DISPLAY_CHAMPIONPROGRESS, so a change to it reaches the hearers of
// both.
struct BoxRange {
  int startBox = 0;
  int endBox = 0;
  int correctCount = 0;
};

// Two members are references, so it cannot be made without a controller and a reply, nor be
// assigned to. A hearer that copies it copies the references and not what they refer to.
struct RoundToLoad {
  Ref<Sprite> boardView;
  ThreeDController& threeDController;
  Ref<RoundTimerView> roundTimerView;
  const Json& masteryData;  // the server's reply; only there during the dispatch
};

// What the parts of a mastery round tell one another.
struct MasteryEvent {
  // Carries nothing, whereas the three names below hand over the view that is ready.
  static constexpr EventName<> MASTERY_VIEW_READY{"MasteryEvent.MASTERY_VIEW_READY"};
  static constexpr EventName<Ref<ThreeDView>> THREE_D_VIEW_READY{"MasteryEvent.THREE_D_VIEW_READY"};
  static constexpr EventName<Ref<KeypadView>> KEYPAD_VIEW_READY{"MasteryEvent.KEYPAD_VIEW_READY"};
  static constexpr EventName<Ref<RoundTimerView>> TIMER_VIEW_READY{"MasteryEvent.TIMER_VIEW_READY"};

  // The round.
  static constexpr EventName<RoundToLoad> LOAD_ROUND{"MasteryEvent.LOAD_ROUND"};
  static constexpr EventName<> START_ROUND{"MasteryEvent.START_ROUND"};
  static constexpr EventName<> END_ROUND{"MasteryEvent.END_ROUND"};
  static constexpr EventName<> RETURN_FROM_MASTERY{"MasteryEvent.RETURN_FROM_MASTERY"};
  static constexpr EventName<> START_TIMER{"MasteryEvent.START_TIMER"};
  // One name for both directions: true pauses, so a hearer has to read the value and not just take
  // the event as a pause.
  static constexpr EventName<bool> PAUSE_TIMER{"MasteryEvent.PAUSE_TIMER"};  // false goes on
  static constexpr EventName<> ROUND_TIMEOUT{"MasteryEvent.ROUND_TIMEOUT"};

  // A question.
  static constexpr EventName<> GET_NEXT_QUESTION{"MasteryEvent.GET_NEXT_QUESTION"};
  static constexpr EventName<NextQuestion> NEXT_QUESTION{"MasteryEvent.NEXT_QUESTION"};
  static constexpr EventName<> PLAY_QUESTION_AUDIO{"MasteryEvent.PLAY_QUESTION_AUDIO"};
  static constexpr EventName<> QUESTION_AUDIO_DONE{"MasteryEvent.QUESTION_AUDIO_DONE"};
  // The same type as DISPLAY_ANSWER, so the compiler does not notice when the two are mixed up:
  // these are the answers for the slots, those are what was typed.
  static constexpr EventName<std::vector<std::string>> SET_ANSWERS{"MasteryEvent.SET_ANSWERS"};  // one for each slot
  static constexpr EventName<> UNLOCK_INPUT{"MasteryEvent.UNLOCK_INPUT"};
  static constexpr EventName<> KEYPAD_KEYDOWN{"MasteryEvent.KEYPAD_KEYDOWN"};
  static constexpr EventName<KeyHit> KEY_HIT{"MasteryEvent.KEY_HIT"};
  static constexpr EventName<std::vector<std::string>> DISPLAY_ANSWER{"MasteryEvent.DISPLAY_ANSWER"};  // as typed
  static constexpr EventName<bool> DISPLAY_CORRECT{"MasteryEvent.DISPLAY_CORRECT"};
  // Concerns a single question; ROUND_TIMEOUT is the name for the round.
  static constexpr EventName<> QUESTION_TIMED_OUT{"MasteryEvent.QUESTION_TIMED_OUT"};

  // The grid of boxes.
  static constexpr EventName<> INITIAL_CAMERA_MOVE{"MasteryEvent.INITIAL_CAMERA_MOVE"};
  static constexpr EventName<> STOP_TWEENS{"MasteryEvent.STOP_TWEENS"};
  // A text of its own, so hearers of STOP_TWEENS are not told by it.
  static constexpr EventName<> KILL_ALL_TWEENS{"MasteryEvent.KILL_ALL_TWEENS"};
  static constexpr EventName<BoxRange> DISPLAY_MASTERY{"MasteryEvent.DISPLAY_MASTERY"};
  static constexpr EventName<BoxRange> DISPLAY_CHAMPIONPROGRESS{"MasteryEvent.DISPLAY_CHAMPIONPROGRESS"};
  static constexpr EventName<> LOWER_BOXES{"MasteryEvent.LOWER_BOXES"};
  static constexpr EventName<> CELEBRATE{"MasteryEvent.CELEBRATE"};
  static constexpr EventName<> CELEBRATE_PROGRESS{"MasteryEvent.CELEBRATE_PROGRESS"};

  // The board.
  static constexpr EventName<> GAMEPIECE_ANIM_DONE{"MasteryEvent.GAMEPIECE_ANIM_DONE"};
  static constexpr EventName<> DECORATION_ANIM_DONE{"MasteryEvent.DECORATION_ANIM_DONE"};
};

}  // namespace om
