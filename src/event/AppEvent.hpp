#pragma once

#include <optional>
#include <string>

#include "event/EventName.hpp"
#include "platform/display/Ref.hpp"
#include "platform/drawing/Geometry.hpp"

namespace om {

class AssessmentView;
class BadgesView;
class BoardView;
class DemoSecondaryNavView;
class DemoView;
class LoginView;
class NoticeView;
class Sprite;
class TaskView;
class TopBarView;

struct FullScreenState {
  bool full = false;
  double heightAdjust = 0;  // the top bar's height
};

// Somebody waits for something to arrive. Each reason keeps the pointer from the screens until it is told off, unless
// it says that it does not.
struct Preloader {
  bool show = true;
  bool locks = true;
  std::string reason = "request";  // or "sounds"
};

struct ErrorMessage {
  std::string error = {};  // a code; empty for a plain notice
  std::string text = {};
  bool isGood = false;  // news to be glad of
};

struct Question {
  enum class Buttons : char { YesNo, Ok, None };
  std::string text = {};
  Buttons buttons = Buttons::YesNo;
};

struct MasterySubprogress {
  double percent = 0;  // 0 to 1
  std::string round = {};
};

struct BlockPoints {
  int points = 0;
  bool blockComplete = false;
  int blockType = 0;
};

// The controls stand above a picture of the screen that has a hole of this size in its middle; without one the screen
// comes back.
struct AppMask {
  std::optional<Rect> hole = std::nullopt;
  Ref<Sprite> controls = nullptr;
  Ref<Sprite> close = nullptr;
};

// What concerns the whole application: its screens, panels and session.
struct AppEvent {
  // "login", "demo", "demologin", "board", "task", "taskView" or "assess"
  static constexpr EventName<std::string> CHANGE_VIEW{"AppEvent.CHANGE_VIEW"};
  static constexpr EventName<FullScreenState> FULLSCREEN_BTN{"AppEvent.FULLSCREEN_BTN"};

  // A view has been placed on the stage and hands itself to its controller.
  static constexpr EventName<Ref<LoginView>> LOGIN_VIEW_READY{"AppEvent.LOGIN_VIEW_READY"};
  static constexpr EventName<Ref<DemoView>> DEMO_VIEW_READY{"AppEvent.DEMO_VIEW_READY"};
  static constexpr EventName<Ref<DemoSecondaryNavView>> DEMO_NAV_VIEW_READY{"AppEvent.DEMO_NAV_VIEW_READY"};
  static constexpr EventName<Ref<TopBarView>> TOP_BAR_VIEW_READY{"AppEvent.TOP_BAR_VIEW_READY"};
  static constexpr EventName<Ref<BoardView>> BOARD_VIEW_READY{"AppEvent.BOARD_VIEW_READY"};
  static constexpr EventName<Ref<AssessmentView>> ASSESSMENT_VIEW_READY{"AppEvent.ASSESSMENT_VIEW_READY"};
  static constexpr EventName<Ref<TaskView>> TASK_VIEW_READY{"AppEvent.TASK_VIEW_READY"};
  static constexpr EventName<Ref<NoticeView>> NOTICE_VIEW_READY{"AppEvent.NOTICE_VIEW_READY"};
  static constexpr EventName<Ref<BadgesView>> BADGES_VIEW_READY{"AppEvent.BADGES_VIEW_READY"};

  // The session. The check sets UserModel::sessionTimeLimitReached before its dispatch returns.
  static constexpr EventName<> RESET_INACTIVITY_TIMEOUT{"AppEvent.RESET_INACTIVITY_TIMEOUT"};
  static constexpr EventName<> SESSION_TIME_LIMIT_REACHED{"AppEvent.SESSION_TIME_LIMIT_REACHED"};
  static constexpr EventName<> SESSION_TIME_LIMIT_CHECK{"AppEvent.SESSION_TIME_LIMIT_CHECK"};
  static constexpr EventName<std::string> FORCE_LANG_CHANGE{"AppEvent.FORCE_LANG_CHANGE"};  // a language code
  static constexpr EventName<> START_TASK_PREVIEW{"AppEvent.START_TASK_PREVIEW"};

  // Waiting, and whether the screens take the pointer.
  static constexpr EventName<double> BOARD_PROGRESS{"AppEvent.BOARD_PROGRESS"};  // 0 to 1
  static constexpr EventName<> BOARD_DISPLAY_READY{"AppEvent.BOARD_DISPLAY_READY"};
  static constexpr EventName<bool> ENABLE_BUTTONS{"AppEvent.ENABLE_BUTTONS"};
  static constexpr EventName<Preloader> SHOW_PRELOADER{"AppEvent.SHOW_PRELOADER"};
  static constexpr EventName<> DELAY_NETCOMM{"AppEvent.DELAY_NETCOMM"};

  // Panels. A question is answered by a DialogEvent.
  static constexpr EventName<std::string> SHOW_MESSAGE{"AppEvent.SHOW_MESSAGE"};
  static constexpr EventName<std::string> SHOW_SIMPLE_DIALOG{"AppEvent.SHOW_SIMPLE_DIALOG"};
  static constexpr EventName<ErrorMessage> SHOW_ERROR{"AppEvent.SHOW_ERROR"};
  static constexpr EventName<> ERROR_READ{"AppEvent.ERROR_READ"};  // its panel was closed
  static constexpr EventName<Question> SHOW_DIALOG{"AppEvent.SHOW_DIALOG"};
  static constexpr EventName<> HIDE_DIALOG{"AppEvent.HIDE_DIALOG"};
  static constexpr EventName<> SHOW_NOTICE{"AppEvent.SHOW_NOTICE"};
  static constexpr EventName<> SHOW_ASSESSMENT{"AppEvent.SHOW_ASSESSMENT"};
  static constexpr EventName<std::string> GLOBAL_ERROR_ENCOUNTERED{"AppEvent.GLOBAL_ERROR_ENCOUNTERED"};
  static constexpr EventName<AppMask> MASK_APP{"MASK_APP"};

  // Mastery rounds in the top bar.
  static constexpr EventName<bool> SHOW_MASTERY_PROGRESS{"SHOW_MASTERY_PROGRESS"};
  static constexpr EventName<> UPDATE_MASTERY_PROGRESS{"UPDATE_MASTERY_PROGRESS"};
  static constexpr EventName<MasterySubprogress> UPDATE_MASTERY_SUBPROGRESS{"UPDATE_MASTERY_SUBPROGRESS"};

  // Badges.
  static constexpr EventName<int> SET_BADGES_STAGE_COMPLETE{"AppEvent.SET_BADGES_STAGE_COMPLETE"};  // from 1
  static constexpr EventName<std::string> SET_BADGES_MASTERY_COMPLETE{
      "AppEvent.SET_BADGES_MASTERY_COMPLETE"};  // the round's block id
  static constexpr EventName<> OPEN_BADGES{"OPEN_BADGES"};
  static constexpr EventName<> NEW_BADGE_WINDOW_CLOSED{"NEW_BADGE_WINDOW_CLOSED"};
  static constexpr EventName<> CHECK_FOR_NEW_BADGES{"CHECK_FOR_NEW_BADGES"};
  static constexpr EventName<> INIT_BADGES_STATUS{"INIT_BADGES_STATUS"};
  static constexpr EventName<> UPDATE_TINY_BADGE{"UPDATE_TINY_BADGE"};

  // The demonstration mode.
  static constexpr EventName<bool> DEMO_MODE_ACTIVE{"DEMO_MODE_ACTIVE"};
  static constexpr EventName<> SHOW_DEMO_PERFORMANCE{"AppEvent.SHOW_DEMO_PERFORMANCE"};

  // How-to movies of tasks, introductions of stages, and the panel at the end of a block.
  static constexpr EventName<std::string> LOAD_TASK_NOTICE{"LOAD_TASK_NOTICE"};  // the movie's file, or "none"
  static constexpr EventName<bool> ENABLE_HOW_TO_BUTTON{"ENABLE_HOW_TO_BUTTON"};
  static constexpr EventName<> CHECK_FOR_TG_NOTICE{"CHECK_FOR_TG_NOTICE"};
  static constexpr EventName<std::string> LOAD_TG_NOTICE{"LOAD_TG_NOTICE"};  // the movie's path
  static constexpr EventName<> END_TG_NOTICE{"END_TG_NOTICE"};
  static constexpr EventName<> INTRO_TG_NOTICE{"INTRO_TG_NOTICE"};
  static constexpr EventName<> END_INTRO_TG_NOTICE{"END_INTRO_TG_NOTICE"};
  static constexpr EventName<BlockPoints> SHOW_END_TG_POINTS_DIALOG{"SHOW_END_TG_POINTS_DIALOG"};
  static constexpr EventName<> HIDE_END_TG_POINTS_DIALOG{"HIDE_END_TG_POINTS_DIALOG"};
};

}  // namespace om
