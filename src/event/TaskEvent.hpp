#pragma once

#include <optional>
#include <string>
#include <vector>

#include "event/EventName.hpp"
#include "platform/display/Ref.hpp"

namespace om {

class OrangePointController;
class SliderItemController;
class Sprite;
class TypeItemController;
struct SoundCue;

// Something was dropped, or the pupil changed a bar.
struct HitTest {
  Ref<Sprite> item = nullptr;  // what was dropped: a SliderItemController, a BarController, a GridItemController
  std::optional<int> fillPos = std::nullopt;  // of the bar
  std::optional<int> numerator = std::nullopt;
  std::optional<int> denominator = std::nullopt;
};

struct SliderChange {
  bool show = true;
  bool updateCheck = false;
};

struct CheckChange {
  bool show = true;
  bool updateSlider = false;
};

// A value is being picked up out of its slot; it is still in there.
struct RemovedValue {
  Ref<TypeItemController> fill = nullptr;
  Ref<SliderItemController> sliderItem = nullptr;
};

struct ExchangeToggle {
  std::string id = {};     // the toggle's name
  std::string value = {};  // its place value: "10"
  bool show = true;
};

// What happens on the task screen.
struct TaskEvent {
  // Some batch of sounds has ended; it does not say which.
  static constexpr EventName<> SOUNDS_LOAD{"TaskEvent.SOUNDS_LOAD"};

  // The course of a block.
  static constexpr EventName<> NEXT_TASK{"TaskEvent.NEXT_TASK"};
  static constexpr EventName<> END_TASK_BLOCK{"AppEvent.END_TASK_BLOCK"};
  static constexpr EventName<> END_TASK_AUDIO_COMPLETE{"END_TASK_AUDIO_COMPLETE"};
  static constexpr EventName<> CLEAN_UP{"CLEAN_UP"};
  static constexpr EventName<bool> POINTS_DIALOGUE_CLOSED{"POINTS_DIALOGUE_CLOSED"};  // the block was complete

  // Narration.
  static constexpr EventName<SoundCue> HIGHLIGHT_ITEM{"TaskEvent.HIGHLIGHT_ITEM"};
  static constexpr EventName<> RESET_HIGHLIGHT_CALLBACK{"RESET_HIGHLIGHT_CALLBACK"};
  static constexpr EventName<> NARRATION_DONE{"TaskEvent.NARRATION_DONE"};

  // Dragged values.
  static constexpr EventName<HitTest> HIT_TEST{"TaskEvent.HIT_TEST"};
  static constexpr EventName<RemovedValue> DRAG_REMOVED{"TaskEvent.DRAG_REMOVED"};
  static constexpr EventName<Ref<Sprite>> SET_DRAG_LAYER{"SET_DRAG_LAYER"};
  static constexpr EventName<> CLEAR_DRAG_LAYER{"TaskEvent.CLEAR_DRAG_LAYER"};
  static constexpr EventName<Ref<OrangePointController>> ORANGE_POINT_DOWN{"TaskEvent.ORANGE_POINT_DOWN"};
  static constexpr EventName<Ref<OrangePointController>> ORANGE_POINT_UP{"TaskEvent.ORANGE_POINT_UP"};

  // The tray.
  static constexpr EventName<> UPDATE_SLIDER{"TaskEvent.ADD_TO_SLIDER"};
  static constexpr EventName<SliderChange> SHOW_SLIDER{"TaskEvent.SHOW_SLIDER"};
  static constexpr EventName<bool> ACTIVE_SLIDER{"TaskEvent.ACTIVE_SLIDER"};
  static constexpr EventName<> INACTIVE_SLIDER{"TaskEvent.INACTIVE_SLIDER"};
  static constexpr EventName<> UNSHUFFLE_SLIDER{"TaskEvent.UNSHUFFLE_SLIDER"};
  static constexpr EventName<std::vector<std::string>> DEACTIVATE_SLIDER_ITEMS{
      "TaskEvent.DEACTIVATE_SLIDER_ITEMS"};  // all but these values
  static constexpr EventName<> ACTIVATE_SLIDER_ITEMS{"ACTIVATE_SLIDER_ITEMS"};
  static constexpr EventName<std::vector<std::string>> RESET_SLIDER_CONTENTS{"RESET_SLIDER_CONTENTS"};  // tray tokens
  static constexpr EventName<std::string> SLIDER_PLUS_MINUS_CLICKED{"SLIDER_PLUS_MINUS_CLICKED"};       // "+" or "-"
  static constexpr EventName<double> TAB_SLIDER{"TAB_SLIDER"};                                          // the new x
  static constexpr EventName<double> SET_TAB_SLIDER{"SET_TAB_SLIDER"};                                  // the present x

  // Checking and hints.
  static constexpr EventName<CheckChange> SHOW_CHECK{"TaskEvent.SHOW_CHECK"};
  static constexpr EventName<double> MOVE_CHECK_BUTTON_DOWN{"MOVE_CHECK_BUTTON_DOWN"};  // by so much
  static constexpr EventName<> CHECKING_SEQUENCE_COMPLETE{"TaskEvent.CHECKING_SEQUENCE_COMPLETE"};
  static constexpr EventName<> CHECKING_ANIMATION_COMPLETE{"TaskEvent.CHECKING_ANIMATION_COMPLETE"};
  static constexpr EventName<> SET_HINT_BUTTON_STATE{"SET_HINT_BUTTON_STATE"};
  static constexpr EventName<ExchangeToggle> EXCHANGE_TOGGLE_CLICKED{"EXCHANGE_TOGGLE_CLICKED"};

  // The top bar.
  static constexpr EventName<> INIT_SCORE{"TaskEvent.INIT_SCORE"};
  static constexpr EventName<> SET_SCORE{"TaskEvent.SET_SCORE"};
  static constexpr EventName<> UPDATE_SCORE{"TaskEvent.UPDATE_SCORE"};
  static constexpr EventName<> UPDATE_SCORE_MASTERY{"TaskEvent.UPDATE_SCORE_MASTERY"};
  static constexpr EventName<> UPDATE_SCORE_BADGES{"TaskEvent.UPDATE_SCORE_BADGES"};
  static constexpr EventName<> ADD_PRESERVER{"ADD_PRESERVER"};
  static constexpr EventName<> INIT_TOP_BAR_HINTS{"INIT_TOP_BAR_HINTS"};
  static constexpr EventName<std::string> SHOW_TASK_MESSAGE{"SHOW_TASK_MESSAGE"};  // one of the strategySuggestions
  static constexpr EventName<> HIDE_TASK_MESSAGE{"HIDE_TASK_MESSAGE"};
};

}  // namespace om
