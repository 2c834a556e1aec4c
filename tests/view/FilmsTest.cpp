/*
 * Plays short films in the two panels that show them, from the event that asks for one to the
 * event that lets the program go on, and then checks the dialog at the end of a block. The fixture
 * gives the films and their sounds to the test server, and its listeners write the program's
 * answers into one log, which the tests read and empty with taken(). Loading, playing and waiting
 * go on while run() lets time pass, so the lengths of those runs are part of what is tested.
 */
#include "controller/AudioController.hpp"
#include "controller/TGNoticeController.hpp"
#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/sound/Mp3.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/TestPlatform.hpp"
#include "tests/support/Tone.hpp"
#include "view/EndTGPointsView.hpp"
#include "view/NoticeView.hpp"
#include "view/TGNoticeView.hpp"

namespace om {
namespace {

// Ten seconds in which a box goes from left to right.
const std::string FILM = R"({"frames": 300, "sound": "tone.mp3", "parts": [
  {"panel": "10 10", "by": "origin", "move": "1:0,50 300:299,50", "frame": "1-200"}]})";

// 40000 samples at 8000 a second are five seconds, half the length of the film, so the second half
// of the film has no sound.
std::string tone() {
  const auto mp3 = Tone{.rate = 8000, .samples = 40000}.mp3();
  return {mp3.begin(), mp3.end()};
}

// Both film panels as the program has them, with a server that has one film for a stage and one for a task.
class FilmsTest : public PlatformTest, public Owner {
 protected:
  FilmsTest() {
    // The models are shared by all tests. They are reset first because address() reads
    // AppModel::assetsPath, which must have its final value before the files are listed under it.
    AppModel::reset();
    UserModel::reset();
    TaskModel::reset();
    for (const char* const file : {"stageintros/Stage5.film", "bars_sums.film"}) http.files[address(file)] = FILM;
    for (const char* const file : {"stageintros/tone.mp3", "tone.mp3"}) http.files[address(file)] = tone();
    stage.add(intro);
    stage.add(howTo);
    bus.addEventListener(AppEvent::END_TG_NOTICE, *this, [this] { log += "end "; });
    bus.addEventListener(AppEvent::END_INTRO_TG_NOTICE, *this, [this] { log += "endIntro "; });
    bus.addEventListener(AppEvent::ENABLE_BUTTONS, *this, [this](bool on) { log += on ? "on " : "off "; });
  }

  static std::string address(const std::string& file) { return AppModel::assetsPath + "/notices/" + file; }
  // Reading empties the log, so each check sees only what was told since the one before.
  std::string taken() { return std::exchange(log, ""); }
  void clickTrack(const Sprite& panel, double fraction) {
    const Rect track = panel.find("track")->boundsOnStage();
    click({track.x + track.width * fraction, track.centre().y});
  }
  void clickOn(const Sprite& panel, const char* button) { click(panel.find(button)->boundsOnStage().centre()); }
  // Counts what was sent, answered or not, so a film that is asked for again while it is still on
  // its way would show as 2.
  [[nodiscard]] std::size_t requestsFor(const std::string& file) const {
    return static_cast<std::size_t>(std::count_if(http.sent.begin(), http.sent.end(),
                                                  [&](const auto& request) { return request.url == address(file); }));
  }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController sounds;
  TGNoticeController rules;
  Ref<Sprite> intro = make<TGNoticeView>();
  Ref<Sprite> howTo = make<NoticeView>();
  // Holds "end" and "endIntro" for a notice that is over, and "on" and "off" for the buttons of
  // the task, in the order in which they were told.
  std::string log;
};

TEST_F(FilmsTest, AFilmMovesIsSeenAndHeardFromAnyPlaceAndStopsAtItsEnd) {
  const auto film = stage.add(Film::read(FILM));
  const auto box = film->children().front();
  film->setSound(Sound::fromMp3(Tone{.rate = 8000, .samples = 40000}.mp3()));
  EXPECT_EQ(film->frames(), 300);
  film->play(0);
  run(2);
  // 300 frames in ten seconds are 30 a second. Frames count from 1, so two seconds lead to 1 + 60
  // = 61.
  EXPECT_EQ(film->frame(), 61);
  EXPECT_GT(box->x(), 20);
  EXPECT_NEAR(sound.played.back().sound->seconds(), 5, 0.1);
  film->play(91);  // after 3 s
  EXPECT_TRUE(sound.played.front().stopped);
  // Starting elsewhere stops the old sound and plays a new one that holds only the rest: frame 91
  // lies 3 seconds in, and 5 - 3 leaves 2.
  EXPECT_NEAR(mp3Seconds(sound.played.back().sound->mp3()).value_or(0), 2, 0.2);
  // Five seconds from frame 91 lead to frame 241, past 200, the last frame in which the box is
  // seen.
  run(5);
  EXPECT_FALSE(box->visible());
  // This would lead far beyond the end, but the film stays on its last frame.
  run(5);
  EXPECT_EQ(film->frame(), 300);
  // No film comes from an empty text, a list, a film without frames or with far too many, or a
  // text that breaks off.
  for (const char* const text :
       {"", "[]", R"({"frames": 0, "parts": []})", R"({"frames": 9e9, "parts": []})", "{\"fr"}) {
    EXPECT_EQ(Film::read(text), nullptr) << text;
  }
  // A part that makes no sense does not spoil the film around it.
  EXPECT_NE(
      Film::read(R"({"frames": 5, "parts": [{"unknown": 1}, {"picture": "none"}, {"parts": "x"}, {"grid": ""}]})"),
      nullptr);
}

TEST_F(FilmsTest, AStageIsIntroducedOnceAndItsFilmCanBeClosedWhenMostHasBeenSeen) {
  // The last stage seen comes as a text, "3", and has to be read as a number. Stage 5 is above it,
  // so its film is due.
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_SIGN_IN, Json{{"notice_history", {{"general", "3"}, {"other", 7}}}});
  TaskModel::levelNum = 5;
  bus.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
  EXPECT_TRUE(intro->visible());
  run(0.2);
  clickOn(*intro, "okBtn");
  // With the 0.2 seconds before, at most 7.4 of the ten have been played, and three quarters would
  // be 7.5.
  run(7.2);
  clickOn(*intro, "playBtn");  // stands still just before three quarters
  // The film is paused, so this time must not count as seen, and the next click on okBtn still
  // does nothing.
  run(5);
  clickOn(*intro, "okBtn");
  EXPECT_EQ(taken(), "");
  clickTrack(*intro, 0.5);
  // A jump beyond three quarters is enough to let the panel close.
  clickTrack(*intro, 0.8);
  run(0.1);
  clickOn(*intro, "okBtn");
  EXPECT_EQ(taken(), "end ");
  EXPECT_FALSE(intro->visible());
  // The stage is now stored as a number, and the entry for other notices is kept.
  EXPECT_EQ(UserModel::noticeHistory.dump(), R"({"general":5,"other":7})");
  bus.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
  // Stage 5 has been seen, so the answer comes at once, without a run() in which to load anything.
  EXPECT_EQ(taken(), "end ");
  EXPECT_FALSE(intro->visible());
}

TEST_F(FilmsTest, AFilmThatIsMissingOrBrokenOrNotUnderstoodHoldsNobodyUp) {
  http.files[address("stageintros/Stage7.film")] = "no film";
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_SIGN_IN, Json{{"notice_history", Json::array()}});  // nothing seen yet
  // Stage 6 has no film on the server and that of stage 7 cannot be read. Both are passed over and
  // still count as seen, or the pupil would be held up again at the next check.
  for (const int level : {6, 7}) {
    TaskModel::levelNum = level;
    bus.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
    run(0.5);
    EXPECT_EQ(taken(), "end ");
    EXPECT_EQ(asInt(member(UserModel::noticeHistory, "general")), level);
  }
  bus.dispatchEvent(AppEvent::INTRO_TG_NOTICE);
  run(0.5);
  EXPECT_EQ(taken(), "endIntro ");
  AppModel::langDir = "/audio/spanish/";
  bus.dispatchEvent(AppEvent::INTRO_TG_NOTICE);
  // With the Spanish sounds the answer comes within the dispatch itself, before a film could be
  // asked for and fail.
  EXPECT_EQ(taken(), "endIntro ");
  EXPECT_FALSE(intro->visible());
}

TEST_F(FilmsTest, NobodyWaitsLongerThanHalfAMinuteForAFilm) {
  TaskModel::levelNum = 5;
  http.stalled = {address("stageintros/Stage5.film")};
  bus.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
  // The wait ends between 29 and 31 seconds after the event, so both sides of the limit are
  // checked.
  run(29);
  EXPECT_EQ(taken(), "");
  run(2);
  EXPECT_EQ(taken(), "end ");

  http.stalled = {address("stageintros/tone.mp3")};  // then it is silent
  // An empty history makes stage 5 due once more. This time the film itself arrives and only its
  // sound hangs, so it has to be shown and not given up.
  UserModel::noticeHistory = Json::object();
  bus.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
  run(31);
  EXPECT_TRUE(intro->find("playBtn")->parent()->visible());
  EXPECT_EQ(taken(), "");
}

TEST_F(FilmsTest, AHowToFilmIsLoadedWhenItIsAskedForAndKeptForItsTask) {
  // The task names an mp4, but what is loaded is the film of the same name, and not before the
  // panel is opened.
  bus.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "bars_sums.mp4");
  run(0.2);
  EXPECT_EQ(requestsFor("bars_sums.film"), 0U);
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  // Later on a click at this place closes the panel. Right after the opening it must not, and so
  // the log below holds a single "off".
  click({20, 400});  // a second time, with a double click on the button
  run(1);
  const auto film = [this] { return howTo->find("playBtn")->parent()->visible(); };
  EXPECT_TRUE(film());
  click({512, 300});  // the film itself
  EXPECT_EQ(taken(), "off ");
  click({20, 400});  // beside the panel
  EXPECT_EQ(taken(), "on ");
  EXPECT_TRUE(sound.played.back().stopped);
  const auto heard = sound.played.size();
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  run(1);
  // Only the first showing starts by itself; after that the film waits for playBtn.
  EXPECT_EQ(sound.played.size(), heard);  // it stands on its first frame
  clickOn(*howTo, "playBtn");
  EXPECT_EQ(sound.played.size(), heard + 1);
  EXPECT_EQ(requestsFor("bars_sums.film"), 1U);
  taken();

  bus.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "none");
  // A new task closes the panel that is still open, and so the buttons come back on.
  EXPECT_EQ(taken(), "on ");
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  run(0.2);
  EXPECT_FALSE(film());
  // Without a film the panel still opens.
  EXPECT_TRUE(howTo->visible());
}

TEST_F(FilmsTest, AFilmThatIsNoLongerWantedIsNeitherShownNorTold) {
  bus.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "bars_sums.mp4");
  http.silent = true;
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  run(0.1);
  // SHOW_NOTICE opens and closes in turn, so the four of them give off, on, off, on and leave the
  // panel closed when the film arrives.
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);  // closed again; the film is still on its way
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  run(0.1);
  EXPECT_EQ(requestsFor("bars_sums.film"), 1U);
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  EXPECT_EQ(taken(), "off on off on ");
  http.silent = false;
  run(1);
  EXPECT_TRUE(sound.played.empty());

  // Of a pupil who has gone.
  TaskModel::levelNum = 5;
  bus.dispatchEvent(AppEvent::CHECK_FOR_TG_NOTICE);
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  // Going to the login view ends the wait at once, and what arrives afterwards opens nothing.
  EXPECT_EQ(taken(), "end ");
  run(1);
  EXPECT_FALSE(intro->visible());

  // Of the task before; and one that fails behind a closed panel.
  http.silent = true;
  bus.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "bars_sums.mp4");
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  // The film of the first task is still on its way here, so its answer arrives when another task
  // has taken its place.
  bus.dispatchEvent(AppEvent::LOAD_TASK_NOTICE, "missing_1.mp4");
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  bus.dispatchEvent(AppEvent::SHOW_NOTICE);
  taken();
  http.silent = false;
  run(1);
  // The buttons came back when the panel was closed, so the late failure must not tell "on" a
  // second time.
  EXPECT_EQ(taken(), "");
  EXPECT_TRUE(sound.played.empty());
}

TEST_F(FilmsTest, ABlocksPointsTellWhetherThePupilMovesOn) {
  const auto dialog = stage.add(make<EndTGPointsView>());
  Owner hearer;
  bus.addEventListener(TaskEvent::POINTS_DIALOGUE_CLOSED, hearer,
                       [this](bool complete) { log += complete ? "complete " : "cut short "; });
  const auto shows = [&](const char* field) { return dialog->find<Text>(field)->text(); };
  // The lifelines used are 16 less the points: 15 points give 1, 13 give 3 and 0 give 16. A third
  // value of 1 allows one lifeline, 2 to 4 allow two. The pupil moves on while no more are used
  // than allowed, except with a 4, where even 16 points are not enough.
  const struct {
    BlockPoints block;
    bool movesOn = false;
    const char* texts = "";
  } cases[] = {{{15, true, 1}, true, "You are on the right track! +15 1 ( 1 allowed )"},
               {{14, true, 1}, false, "Keep at it! +14 2 ( 1 allowed )"},
               {{14, true, 2}, true, "You are working hard! +14 2 ( 2 allowed )"},
               {{13, true, 3}, false, "You can do it! +13 3 ( 2 allowed )"},
               {{16, false, 3}, true, "Your brain is growing! +16 0 ( 2 allowed )"},
               {{16, true, 4}, false, "You haven't gotten it... YET! +16 0 ( 2 allowed )"},
               {{0, true, 2}, false, "Keep at it! 0 16 ( 2 allowed )"}};
  for (const auto& [block, movesOn, texts] : cases) {
    SCOPED_TRACE(texts);
    bus.dispatchEvent(AppEvent::SHOW_END_TG_POINTS_DIALOG, block);
    press(Key::Enter);  // it waits for its words
    EXPECT_EQ(taken(), "");
    run(1);
    EXPECT_TRUE(dialog->visible());
    EXPECT_EQ(dialog->find("tracks")->visible(), movesOn);
    EXPECT_EQ(dialog->find("emoji")->visible(), !movesOn);
    EXPECT_EQ(
        shows("message") + " " + shows("addPoints") + " " + shows("lifelinesUsed") + " " + shows("lifelinesAllowed"),
        texts);
    press(Key::Enter);
    bus.dispatchEvent(AppEvent::HIDE_END_TG_POINTS_DIALOG);
    // Enter and the hiding after it give one answer between them. It tells whether the block was
    // complete, which is not the same as moving on: 14 points with one lifeline allowed are
    // complete and still hold the pupil back.
    EXPECT_EQ(taken(), block.blockComplete ? "complete " : "cut short ");
  }
}

}  // namespace
}  // namespace om
