#pragma once

#include <memory>
#include <optional>
#include <sstream>
#include <string>
#include <vector>

#include "controller/task/SliderController.hpp"
#include "controller/task/TaskTypes.hpp"
#include "controller/task/TrayContents.hpp"
#include "tests/controller/task/TaskScreen.hpp"

namespace om {

// All objects of a kind that are shown inside another. inMatches: also those inside one that is of the kind itself.
template <class Kind>
void collect(const Sprite& container, std::vector<Ref<Kind>>& found, bool inMatches = true) {
  for (const auto& child : container.children()) {
    if (!child->visible()) continue;
    const auto match = std::dynamic_pointer_cast<Kind>(child);
    if (match) found.push_back(match);
    if (!match || inMatches) collect(*child, found, inMatches);
  }
}

// A task screen with its tray, on which one task is played without the rest of the program, and a pupil's hands.
template <class Task = AbstractType>
class PlayedTaskTest : public PlatformTest, public TaskMaster {
 public:
  PlayedTaskTest() {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    UserModel::userID = 4711;
    AppModel::sliderItemWidth = 93;
    stage.add(view);
    view->setVisible(true);
    stage.add(drags);
    tray = std::make_unique<SliderController>(view->sliderView());
    bus.dispatchEvent(TaskEvent::SET_DRAG_LAYER, drags);
    bus.addEventListener(TaskEvent::SHOW_CHECK, sounds,
                         [this](const CheckChange& change) { checkOffered = change.show; });
    bus.addEventListener(AppEvent::ENABLE_BUTTONS, sounds, [this](bool enabled) { busy = !enabled; });
    bus.addEventListener(TaskEvent::SHOW_SLIDER, sounds, [this](const SliderChange& change) {
      if (change.updateCheck && task) checkOffered = !change.show && task->allFills();
    });
  }
  ~PlayedTaskTest() override {
    if (task) task->leave();
  }

  void start(Json data, double seconds = 3) {
    if (!representation.empty()) data["representation"] = representation;
    if (task) task->leave();
    done = 0;
    checkOffered = false;
    TaskModel::score = 2;
    TaskModel::sliderType = asText(member(data, "sliderType"));
    if (const auto contents = innerJson(data, "sliderContents")) {
      TaskModel::sliderContents = expandTrayTokens(asTexts(*contents));
    }
    TaskModel::randomSlider = asInt(member(data, "randomSlider"));
    const auto definition = TaskDefinition::read(data);
    ASSERT_TRUE(definition);
    task = makeTask(*definition);
    ASSERT_TRUE(task);
    view->addAt(task, 0);
    bus.dispatchEvent(TaskEvent::UPDATE_SLIDER);
    run(seconds);
  }
  // Else it is refused, and never comes to the screen.
  [[nodiscard]] bool isPlayed(Json data) {
    if (!representation.empty()) data["representation"] = representation;
    TaskModel::sliderType = asText(member(data, "sliderType"));
    const auto definition = TaskDefinition::read(data);
    return definition && makeTask(*definition);
  }
  virtual Ref<Task> makeTask(const TaskDefinition& definition) {
    return std::dynamic_pointer_cast<Task>(makeTaskType(definition, *view, drags, *this).type);
  }

  template <class Kind>
  [[nodiscard]] std::vector<Ref<Kind>> all(bool inMatches = true) const {
    std::vector<Ref<Kind>> found;
    collect(*task, found, inMatches);
    return found;
  }

  // --- What the pupil does. ---

  void clickOn(const Sprite& target) {
    click(target.boundsOnStage().centre());
    run(0.5);  // else the next press would be the second of a double click
  }
  // From where the tray is.
  void drop(const std::string& kind, const std::string& value, Point target) {
    const auto item = drags->add(make<SliderItemController>(value, kind != "numbers", drags, kind));
    item->enable(true, false);
    const Point corner{40, Stage::HEIGHT - 40};
    item->setPosition(corner - item->card()->boundsOnStage().centre());
    drag(corner, target);
    run(0.5);
  }

  struct Step {
    std::string kind;
    std::size_t number = 0;
    std::string value = {};
  };
  // "bars 1 30, bars 2 7, +": a value for a blank, or a press on a button.
  void drop(const std::string& steps) {
    std::istringstream words(steps);
    for (Step step; words >> step.kind;) {
      const bool button = step.kind.front() == '+' || step.kind.front() == '-';
      if (!button) words >> step.number >> step.value;
      std::string& last = button ? step.kind : step.value;
      if (last.ends_with(',')) last.pop_back();
      take(step);
    }
  }
  virtual void take(const Step& /*step*/) {}

  void check(const std::string& steps) {
    drop(steps);
    EXPECT_TRUE(task->allFills()) << steps;
    task->checkButtonAction();
    finish();
  }
  void finish() {
    for (int second = 0; second < longestCheck && done == 0; ++second) run(1);
  }

  // Until the pupil can go on, however long a check or a hint takes.
  void waitUntilFree() {
    constexpr int LONGEST = 200;
    int second = 0;
    for (run(1); done == 0 && busy && second < LONGEST; ++second) run(1);
    EXPECT_LT(second, LONGEST);
  }
  void useHints() {
    constexpr int MOST = 30;
    for (int hint = 0; hint < MOST && done == 0; ++hint) {
      task->hintButtonAction();
      waitUntilFree();
    }
  }

  // At once, after a mistake, and by hints alone.
  void expectToBeSolved(const Json& data, const std::string& wrong, const std::vector<std::string>& answers,
                        std::optional<int> scoreByHints = std::nullopt) {
    start(data);
    for (const auto& answer : answers) check(answer);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);

    start(data);
    check(wrong);
    EXPECT_EQ(done, 0);
    EXPECT_EQ(TaskModel::score, 1);
    for (const auto& answer : answers) check(answer);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 1);

    start(data);
    for (int hint = 0; hint < 12 && done == 0; ++hint) {
      task->hintButtonAction();
      finish();
    }
    EXPECT_EQ(done, 1);
    EXPECT_LT(TaskModel::score, 2);
    EXPECT_EQ(TaskModel::score, scoreByHints.value_or(TaskModel::score));
  }

  [[nodiscard]] bool readyToStartTask() const override { return ready; }
  void resetCompletionFlag() override { ++started; }
  void taskDone() override {
    ++done;
    EXPECT_FALSE(checkOffered) << "after its check, also when hints have solved it";
  }
  void completeTaskIn(double /*seconds*/) override { ++completed; }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController sounds;
  Ref<TaskView> view = make<TaskView>();
  Ref<Sprite> drags = make<Sprite>();
  std::unique_ptr<SliderController> tray;
  Ref<Task> task;
  std::string representation;  // of tasks that name none
  bool ready = true;           // for the task: the one before is over
  int started = 0;
  int done = 0;
  int completed = 0;
  int longestCheck = 25;  // seconds
  bool checkOffered = false;
  bool busy = false;  // the buttons do nothing
};

}  // namespace om
