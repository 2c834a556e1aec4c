/*
 * Drives a BadgesController and its BadgesView by events on the shared dispatcher and by clicks
 * and keys on a test stage, then checks which parts show, how opaque they are and how many sounds
 * were played. The pupil comes from the static UserModel and TaskModel, which the fixture fills
 * before the first event and resets at the end. The book and the announcement of a new badge share
 * one view, so the last test checks that the end of one leaves the other alone.
 */
#include "controller/BadgesController.hpp"

#include "controller/AudioController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/MasteryEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/BadgesView.hpp"

namespace om {
namespace {

// A pupil with 120 points and two stages done, on the board.
class BadgesControllerTest : public PlatformTest {
 public:
  // The models are filled before the two events at the end, as those carry no pupil of their own.
  // Of the stages marked 1, 1, 3, 0 the first two count as earned and the third does not.
  BadgesControllerTest() {
    UserModel::fname = "Mia";
    UserModel::lname = "Stone";
    UserModel::stagesStatus = {1, 1, 3, 0};
    UserModel::masteryRoundAvailability = std::vector<int>(11, 0);
    UserModel::masteryRoundsHistory = {{"1", "1"}};
    TaskModel::totalScore = 1200;
    stage.add(view);
    bus.dispatchEvent(AppEvent::INIT_BADGES_STATUS);
    bus.dispatchEvent(DataEvent::ON_GET_CURRENT_MASTERY_ROUND_ID, Json());
  }
  ~BadgesControllerTest() override {
    UserModel::reset();
    TaskModel::reset();
  }

 protected:
  // The same event opens and closes, so a test has to know the book's state before it calls this.
  void toggle() { bus.dispatchEvent(AppEvent::OPEN_BADGES); }
  void open() {
    toggle();
    run(1.5);
  }
  [[nodiscard]] bool bookSeen() const {
    return view->visible() && view->holder()->alpha() == 1 && view->background()->alpha() == 1;
  }
  // A part that is not on the sheet counts as unseen too, just like one that is there but faded.
  [[nodiscard]] bool seen(const std::string& part) const {
    const auto found = view->holder()->find(part);
    return found && found->alpha() == 1;
  }
  // Nothing of the layer lies between the pupil and the screen there.
  [[nodiscard]] bool takesClickAt(Point at) {
    // The sprite goes in at the very bottom and fills the stage, so a click reaches it unless
    // something above takes it. The click has its usual effect on the view as well.
    const auto below = stage.addAt(make<Sprite>(), 0);
    below->graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0));
    bool reached = false;
    Owner hearer;
    hearer.on(*below, Pointer::Click, [&] { reached = true; });
    click(at);
    below->leave();
    return !reached;
  }
  std::size_t soundsSince(std::size_t before) const { return sound.played.size() - before; }

  static constexpr Point BUTTON{800, 12};  // in the top bar, where the closed book lies

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController audio;
  BadgesController controller;
  Ref<BadgesView> view = make<BadgesView>();
};

TEST_F(BadgesControllerTest, TheBookShowsWhatIsEarned) {
  open();
  ASSERT_TRUE(bookSeen());
  EXPECT_EQ(view->find<Text>("StudentName")->text(), "Mia Stone");
  EXPECT_EQ(view->find<Text>("StudentPoints")->text(), "1200");
  for (const auto* const part : {"Points50", "Points1000", "Stage1", "emoji2", "MR1"}) EXPECT_TRUE(seen(part)) << part;
  for (const auto* const part : {"Points2000", "Stage3", "emoji3", "MR2"}) EXPECT_FALSE(seen(part)) << part;
}

TEST_F(BadgesControllerTest, ASinglePointIsNamedSo) {
  for (const auto& [points, unit] : {std::pair(0, "points"), std::pair(1, "point"), std::pair(2, "points")}) {
    TaskModel::totalScore = points;
    open();
    EXPECT_EQ(view->find<Text>("unit")->text(), unit) << points;
    // Closes the book again, or the next open() would close it instead.
    toggle();
    run(1.5);
  }
}

TEST_F(BadgesControllerTest, EverySheetHasItsStagesAndLevels) {
  struct Sheet {
    int firstStage, lastStage, firstLevel, lastLevel;
  };
  constexpr std::array<Sheet, 6> SHEETS = {
      {{1, 4, 1, 4}, {5, 8, 3, 6}, {9, 12, 5, 8}, {13, 16, 7, 10}, {17, 22, 7, 11}, {23, 26, 7, 11}}};
  for (int i = 0; i < 6; ++i) {
    view->setGoalSheet(i, {});
    // Checks absence along with presence: on the second sheet levels 3 to 6 must be found, and 1,
    // 2 and 7 to 11 must not.
    const auto expect = [&](const std::string& part, int first, int last, int all) {
      for (int n = 1; n <= all; ++n) {
        EXPECT_EQ(view->find(part + std::to_string(n)) != nullptr, n >= first && n <= last) << i << part << n;
      }
    };
    const Sheet& sheet = SHEETS.at(i);
    expect("Stage", sheet.firstStage, sheet.lastStage, 26);
    expect("emoji", sheet.firstStage, sheet.lastStage, 26);
    expect("MR", sheet.firstLevel, sheet.lastLevel, 11);
  }
}

TEST_F(BadgesControllerTest, PagesByClickAndKeyAndStopsAtTheEnds) {
  open();
  const auto next = view->nextButton()->boundsOnStage().centre();
  const auto previous = view->prevButton()->boundsOnStage().centre();
  auto before = sound.played.size();
  click(previous);
  EXPECT_EQ(soundsSince(before), 0);
  EXPECT_LT(view->prevButton()->alpha(), 1);

  click(next);
  click(next);
  EXPECT_TRUE(view->find("Stage9"));
  EXPECT_EQ(soundsSince(before), 2);
  press(Key::Left);
  EXPECT_TRUE(view->find("Stage5"));
  // From the second sheet four steps lead exactly to the sixth and last.
  for (int i = 0; i < 4; ++i) press(Key::Right);
  EXPECT_TRUE(view->find("Stage26"));
  run(0.3);
  EXPECT_LT(view->nextButton()->alpha(), 1);
  EXPECT_EQ(view->prevButton()->alpha(), 1);
  before = sound.played.size();
  click(next);
  EXPECT_EQ(soundsSince(before), 0);

  // Leaving for the sign-in closes the book and drops the pupil's badges, but the book still opens
  // at the sixth sheet afterwards.
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  run(1.1);
  press(Key::Left);  // of no concern to a closed book
  open();
  EXPECT_TRUE(view->find("Stage26"));
  click(previous);
  click(previous);
  click(previous);
  click(previous);
  click(previous);
  EXPECT_FALSE(seen("Stage1"));  // it was another pupil's
}

TEST_F(BadgesControllerTest, ClosesInEveryWay) {
  const std::vector<std::function<void()>> ways = {
      [this] { toggle(); },
      [this] { click(view->closeButton()->boundsOnStage().centre()); },
      [this] {
        click({20, 700});
      },  // beside it
      [this] { bus.dispatchEvent(AppEvent::CHANGE_VIEW, "task"); },
      [this] { bus.dispatchEvent(MasteryEvent::START_ROUND); },
  };
  for (const auto& close : ways) {
    open();
    ASSERT_TRUE(bookSeen());
    EXPECT_TRUE(takesClickAt({512, 400}));
    EXPECT_TRUE(bookSeen());  // a click on a sheet closes nothing
    close();
    run(1.1);
    EXPECT_FALSE(view->visible());
  }
  toggle();
  run(0.5);
  toggle();
  run(0.5);
  toggle();  // turns back
  run(1.5);
  EXPECT_TRUE(bookSeen());
}

TEST_F(BadgesControllerTest, AnnouncesANewBadgeForFiveSeconds) {
  // The announcement is the view's last child and is looked up afresh at each use.
  const auto popUp = [this] { return view->children().back(); };
  const auto shown = [&] { return view->visible() && popUp()->alpha() == 1 && popUp()->y() > 0; };
  bus.dispatchEvent(AppEvent::SET_BADGES_STAGE_COMPLETE, 3);
  run(4.5);
  EXPECT_TRUE(shown());
  EXPECT_TRUE(popUp()->find("assets.ui.badges.add"));
  EXPECT_FALSE(takesClickAt(BUTTON));

  // The next one has its whole time.
  bus.dispatchEvent(AppEvent::SET_BADGES_MASTERY_COMPLETE, "8");
  // Nine seconds after the first announcement, past the end of its five. If its end still counted,
  // it would have hidden the second one by now.
  run(4.5);
  EXPECT_TRUE(shown());
  EXPECT_TRUE(popUp()->find("assets.ui.badges.mr3"));
  run(2);
  EXPECT_FALSE(shown());
  toggle();
  run(5);
  EXPECT_TRUE(bookSeen());  // the announcement's end does not close the book
  toggle();
  run(1.1);
  EXPECT_FALSE(view->visible());

  TaskModel::totalScore = 2000;
  toggle();
  // The book is still closing when the score event arrives. That event carries no number, so the
  // 2000 must be in the model by then.
  run(0.9);
  toggle();
  bus.dispatchEvent(TaskEvent::UPDATE_SCORE_BADGES);
  run(1.5);  // nor does the book's end take a new badge away
  EXPECT_TRUE(shown());
  run(9);
  EXPECT_FALSE(view->visible());
}

}  // namespace
}  // namespace om
