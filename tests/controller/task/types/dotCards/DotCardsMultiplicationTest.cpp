#include <sstream>

#include "controller/task/SliderController.hpp"
#include "controller/task/TrayContents.hpp"
#include "controller/task/types/dotCards/DotCardsMultiplicationController.hpp"
#include "server/Content.hpp"
#include "tests/controller/task/TaskScreen.hpp"
#include "view/task/types/dotCards/DotView.hpp"

namespace om {
namespace {

class DotCardsMultiplicationTest : public PlatformTest, public TaskMaster {
 public:
  DotCardsMultiplicationTest() {
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    UserModel::userID = 4711;
    AppModel::sliderItemWidth = 93;
    stage.add(view);
    stage.add(drags);
    tray = std::make_unique<SliderController>(view->sliderView());
    GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::SET_DRAG_LAYER, drags);
  }
  ~DotCardsMultiplicationTest() override {
    if (task) task->leave();
  }

  void start(const Json& data) {
    if (task) task->leave();
    done = 0;
    TaskModel::score = 2;
    TaskModel::sliderType = asText(member(data, "sliderType"));
    TaskModel::sliderContents = expandTrayTokens(asTexts(member(data, "sliderContents")));
    TaskModel::randomSlider = asInt(member(data, "randomSlider"));
    const auto definition = TaskDefinition::read(data);
    ASSERT_TRUE(definition);
    task = make<DotCardsMultiplicationController>(*definition, *view, drags, *this);
    view->addAt(task, 0);
    GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::UPDATE_SLIDER);
    run(2);
  }
  // "3 x 4 = 12" with the blanks of both rows as JSON.
  void start(int type, const std::string& sentence, const std::string& cards, const std::string& numbers = "") {
    Json tokens = Json::array();
    std::istringstream words(sentence);
    for (std::string word; words >> word;) tokens.push_back(word);
    const std::string rows =
        R"([{"cards":)" + cards + "}" + (numbers.empty() ? "]" : R"(,{"numbers":)" + numbers + "}]");
    const bool both = cards.size() > 2 && numbers.size() > 2 && cards != "[-1]";
    start(Json{{"taskType", std::to_string(type)},
               {"sliderType", both              ? "cardsnumbers"
                              : cards == "[-1]" ? "numbers"
                                                : "cards"},
               {"sliderContents", {"1s", "10s", "100s"}},
               {"taskArray", Json::array({tokens})},
               {"displayArray", Json::parse(rows)}});
  }

  template <class T>
  static void collect(const Sprite& container, std::vector<Ref<T>>& found) {
    for (const auto& child : container.children()) {
      if (const auto item = std::dynamic_pointer_cast<T>(child)) found.push_back(item);
      collect(*child, found);
    }
  }
  [[nodiscard]] std::vector<Ref<TypeItemController>> blanks(const std::string& kind) const {
    std::vector<Ref<TypeItemController>> items;
    collect(*task, items);
    std::erase_if(items, [&](const auto& item) { return !item->isFill() || item->itemType() != kind; });
    return items;
  }
  void drag(const std::string& kind, const std::string& value, Point to) {
    const auto item = drags->add(make<SliderItemController>(value, true, drags, kind));
    item->enable(true, false);
    item->setPosition(40, 600);
    TestPlatform::drag(item->boundsOnStage().centre(), to);
  }
  // "cards 1 20, numbers 2 7": the kind, the blank and the value.
  void drop(const std::string& values) {
    std::istringstream words(values);
    std::string kind;
    std::size_t number = 0;
    std::string value;
    while (words >> kind >> number >> value) {
      if (value.ends_with(',')) value.pop_back();
      drag(kind, value, blanks(kind).at(number - 1)->card()->boundsOnStage().centre());
    }
  }
  void check(const std::string& values) {
    drop(values);
    EXPECT_TRUE(task->allFills()) << values;
    task->checkButtonAction();
    run(25);
  }

  [[nodiscard]] bool readyToStartTask() const override { return true; }
  void resetCompletionFlag() override {}
  void taskDone() override { ++done; }
  void completeTaskIn(double /*seconds*/) override {}

  const Json tasks = readContent(std::string(PRACTICE_CONTENT) + "/tasks/dot-cards.json");
  AudioController sounds;
  Ref<TaskView> view = make<TaskView>();
  Ref<Sprite> drags = make<Sprite>();
  std::unique_ptr<SliderController> tray;
  Ref<DotCardsMultiplicationController> task;
  int done = 0;
};

TEST_F(DotCardsMultiplicationTest, EveryTaskCanBeSolvedAtOnceAfterAMistakeAndByHints) {
  const struct {
    const char* id;
    const char* wrong;
    const char* answer;
    int scoreByHints;
  } cases[] = {
      {"36012", "cards 1 20, cards 1 2", "cards 1 10, cards 1 2", 1},
      {"36112", "cards 2 5", "cards 3 4", 0},
      {"36212", "cards 1 4, cards 1 4, cards 1 4, cards 1 4", "cards 1 4, cards 1 4, cards 1 4", 0},
      {"36013", "cards 1 20, cards 1 2", "cards 1 1, cards 1 20", 1},
      {"36113", "cards 1 10, cards 1 2, numbers 1 10, numbers 1 3", "cards 1 10, cards 1 2, numbers 1 10, numbers 1 2",
       0},
      {"36014", "numbers 1 3, numbers 2 10, numbers 2 3", "numbers 1 3, numbers 2 10, numbers 2 2", 0},
      {"36015", "cards 1 10, cards 1 1", "cards 1 10, cards 1 2", 1},
      {"36115", "cards 1 4, cards 1 4", "cards 1 4, cards 1 4, cards 1 4", 0},
      {"36215", "cards 1 3", "cards 1 4", 0},
      {"36016", "cards 1 4, numbers 1 3", "cards 1 4, numbers 1 4", 0},
      {"36017", "numbers 1 5", "numbers 1 4", 0},
      {"36901", "cards 1 5", "cards 1 6", 1},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.id);
    const Json& data = member(tasks, test.id);
    start(data);
    check(test.answer);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 2);

    start(data);
    check(test.wrong);
    EXPECT_EQ(done, 0);
    EXPECT_EQ(TaskModel::score, 1);
    check(test.answer);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, 1);

    start(data);
    for (int i = 0; i < 6 && done == 0; ++i) {
      task->hintButtonAction();
      run(25);
    }
    EXPECT_EQ(done, 1);
    EXPECT_EQ(TaskModel::score, test.scoreByHints);
  }
}

}  // namespace
}  // namespace om
