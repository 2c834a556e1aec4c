/*
 * Signs pupils in through a LoginController and its LoginView, from typed texts or from the page's
 * query, and checks the events raised and the pupil put into UserModel. Events meant for others
 * are collected as words in one string, so a single comparison covers both what was asked and in
 * which order. A test prepares the host and AppModel first, then calls open(), which makes the
 * controller, shows the form and empties that string.
 */
#include "controller/LoginController.hpp"

#include "controller/AudioController.hpp"
#include "event/DataEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/UserModel.hpp"
#include "tests/support/TestPlatform.hpp"
#include "utils/TextField.hpp"

namespace om {
namespace {

// The form on an empty stage. What the controller asks of others is noted in `log`.
class LoginControllerTest : public PlatformTest, public Owner {
 public:
  LoginControllerTest() {
    AppModel::reset();
    UserModel::reset();
    AppModel::apiPath = "http://server/api";
    AppModel::developerCode = "abc";
    bus.addEventListener(DataEvent::GET_STUDENT_SIGN_IN, *this, [this](const SignIn& asked) {
      log += "sign-in " + asked.accountID + "/" + asked.username + "/" + asked.password + " ";
    });
    bus.addEventListener(DataEvent::GET_STUDENT_SIGN_IN_SSO, *this,
                         [this](const SingleSignOn& asked) { log += "sso [" + asked.code + "] "; });
    bus.addEventListener(DataEvent::ON_LANG_CHANGES, *this, [this] { log += "language "; });
    bus.addEventListener(AppEvent::SHOW_ERROR, *this, [this](const ErrorMessage& error) { log += error.text + " "; });
  }
  ~LoginControllerTest() override {
    AppModel::reset();
    UserModel::reset();
  }

 protected:
  using Texts = std::array<std::string, 3>;

  // The program's own order: whoever else hears of a view comes after the login.
  void open() {
    // Made here and not with the fixture, so that a test can first set the query or the stored
    // account number. Another open() replaces the controller.
    login.emplace();
    stage.add(view);
    view->setVisible(true);
    bus.addEventListener(AppEvent::CHANGE_VIEW, *this, [this](const std::string& to) {
      // Plays the board, which reports the limit from within the change of view and before "board"
      // is noted.
      if (to == "board" && UserModel::sessionTimeLimitReached) {
        bus.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_REACHED);
      }
      log += to + " ";
    });
    bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
    bus.dispatchEvent(TaskEvent::SOUNDS_LOAD);
    run(1);
    log.clear();
  }
  void type(const LoginView::Field& field, const std::string& text) {
    click(field.input->boundsOnStage().centre());
    run(0.2);
    // By now the click has selected the old text, so this removes all of it, and typed text
    // replaces it.
    if (text.empty()) press(Key::Backspace);
    stage.textTyped(text);
  }
  void type(const Texts& texts) {
    type(view->accountID(), texts[0]);
    type(view->username(), texts[1]);
    type(view->password(), texts[2]);
  }
  [[nodiscard]] bool ready() const { return view->loginBtn()->takesPointer(); }
  [[nodiscard]] static Json reply(const std::string& preferences) {
    return Json{{"userID", 7}, {"userPrefs", Json::parse(preferences)}};
  }
  void signIn(const std::string& preferences) {
    bus.dispatchEvent(DataEvent::ON_GET_STUDENT_SIGN_IN, reply(preferences));
  }
  std::string taken() { return std::exchange(log, ""); }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  AudioController sounds;
  std::optional<LoginController> login;
  Ref<LoginView> view = make<LoginView>();
  std::string log;
};

TEST_F(LoginControllerTest, TellsItsOwnEntriesFromAccounts) {
  open();
  // A capital letter or a space at the end is enough to make the texts an account's, which the
  // server has to judge.
  const std::pair<Texts, std::string> cases[] = {
      {{"kelp", "kelp", "kelp"}, "demo "},
      {{"Kelp", "kelp", "kelp"}, "sign-in Kelp/kelp/kelp "},
      {{"kelp", "kelp", "kelp "}, "sign-in kelp/kelp/kelp  "},
      {{"100", "kelp", "kelp"}, "sign-in 100/kelp/kelp "},
      {{"a", "b", "c"}, "taskView "},
      {{"a", "b", "C"}, "sign-in a/b/C "},
  };
  for (const auto& [texts, asked] : cases) {
    type(texts);
    press(Key::Enter);
    EXPECT_EQ(taken(), asked);
    EXPECT_EQ(UserModel::isDemoUser, asked == "demo ");
    press(Key::Enter);  // meant for the next screen
    EXPECT_EQ(taken(), "");
  }
  EXPECT_EQ(UserModel::siteID, "a");
  EXPECT_EQ(UserModel::userID, -1);
}

TEST_F(LoginControllerTest, SignsInOnlyWithAllThreeTexts) {
  host.texts[{"orvantamathinfo", "orvantamathacctnum"}] = "100";
  open();
  EXPECT_EQ(view->accountID().input->text(), "100");
  EXPECT_FALSE(view->accountID().label->visible());
  type(view->username(), "mia");
  EXPECT_FALSE(ready());
  press(Key::Enter);
  click(view->loginBtn()->boundsOnStage().centre());
  EXPECT_EQ(taken(), "");

  type(view->password(), "fish");
  EXPECT_TRUE(ready());
  type(view->username(), "");
  EXPECT_FALSE(ready());
  EXPECT_TRUE(view->username().label->visible());
  type(view->username(), "leo");
  // Enter counts only while a field has the focus. The button needs none.
  stage.setFocus(nullptr);
  press(Key::Enter);
  EXPECT_EQ(taken(), "");
  click(view->loginBtn()->boundsOnStage().centre());
  EXPECT_EQ(taken(), "sign-in 100/leo/fish ");
}

TEST_F(LoginControllerTest, TheWholeWhiteBoxTakesThePressOnEveryDevice) {
  for (const auto* const system : {"Linux", "iPhone OS"}) {
    host.system = system;
    view = make<LoginView>();
    open();
    for (const auto& field : {view->accountID(), view->username(), view->password()}) {
      const Rect text = field.input->boundsOnStage();
      // Half the box is 182 by 24, so these points lie 4 inside two opposite corners.
      constexpr Point TO_CORNER{178, 20};  // of a box 364 wide and 48 high
      for (const double side : {-1, 1}) {
        // Takes the focus away first, or a click that missed could pass thanks to the one before.
        stage.setFocus(nullptr);
        click(text.centre() + TO_CORNER * side);
        EXPECT_TRUE(field.input->focused()) << system;
      }
    }
    view->leave();
  }
}

TEST_F(LoginControllerTest, AfterARefusalThePasswordIsTypedAnew) {
  open();
  type({"100", "mia", "fish"});
  // No sign-in is waiting for an answer, so this error must leave the typed password as it is.
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "Not about the sign-in."});
  EXPECT_FALSE(std::exchange(log, "").empty());
  press(Key::Enter);
  EXPECT_EQ(taken(), "sign-in 100/mia/fish ");
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "No."});
  taken();
  // Typed without a click: the refusal has put the focus in the password field and "fish" out of
  // the way, else "fishshell" would be sent.
  stage.textTyped("shell");
  press(Key::Enter);
  EXPECT_EQ(taken(), "sign-in 100/mia/shell ");
}

TEST_F(LoginControllerTest, ReplacesTheTextOfAFieldThatTabEnters) {
  open();
  type({"100", "leo", "fish"});
  type(view->accountID(), "200");
  press(Key::Tab);
  stage.textTyped("m");  // at once
  // Time enough for a late selection of the field. If one came, "ia" would replace the "m" instead
  // of following it.
  run(0.2);
  stage.textTyped("ia");
  press(Key::Enter);
  EXPECT_EQ(taken(), "sign-in 200/mia/fish ");
}

TEST_F(LoginControllerTest, ReadsThePagesQuery) {
  host.type = "PlugIn";
  // The %20 is passed on as it stands and not turned into a space.
  host.query = "acct=100&uname=mia&pword=fi%20sh";
  open();
  EXPECT_TRUE(ready());
  click(view->loginBtn()->boundsOnStage().centre());
  EXPECT_EQ(taken(), "sign-in 100/mia/fi%20sh ");

  // A code goes before a response_token, even an empty code, which then asks with nothing.
  const std::pair<std::string, std::string> cases[] = {
      {"response_token=r&code=c", "sso [c] "}, {"response_token=r", "sso [r] "}, {"code=&response_token=r", "sso [] "}};
  for (const auto& [query, asked] : cases) {
    // The sign-in before has set this. Left alone it would stop the next one, as the end of this
    // test shows.
    UserModel::SSOsignin = false;
    host.query = query + "&uname=mia";
    bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
    EXPECT_EQ(taken(), asked + "login ");
    bus.dispatchEvent(TaskEvent::SOUNDS_LOAD);
    EXPECT_FALSE(view->holder()->visible());
    EXPECT_EQ(view->username().input->text(), "");
  }
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");  // signed out: not once more
  EXPECT_EQ(taken(), "login ");
  EXPECT_EQ(view->username().input->text(), "mia");
}

TEST_F(LoginControllerTest, FillsInThePupil) {
  open();
  type({"100", "mia", "fish"});
  // Values come as text or as numbers, are cut to whole ones and lowered by one: "3" gives 2 and
  // 2.9 gives 1. For stages the result does not go below -1, so "-5" and the missing s05 both give
  // -1. A mastery round has no such floor, so "-5" gives -6, and "x" counts as 0 and gives -1.
  signIn(R"({"s01": "3", "s02": "0", "s03": "-5", "s04": 2.9, "mr01": "-5", "mr02": "x", "showrank": 1})");
  EXPECT_EQ(UserModel::userID, 7);
  EXPECT_EQ(UserModel::username, "mia");
  EXPECT_EQ(UserModel::pword, "fish");
  EXPECT_EQ(UserModel::showRank, "1");
  ASSERT_EQ(UserModel::stagesAvailability.size(), 26U);
  EXPECT_EQ(std::vector<int>(UserModel::stagesAvailability.begin(), UserModel::stagesAvailability.begin() + 5),
            (std::vector<int>{2, -1, -1, 1, -1}));
  ASSERT_EQ(UserModel::masteryRoundAvailability.size(), 11U);
  EXPECT_EQ(UserModel::masteryRoundAvailability[0], -6);
  EXPECT_EQ(UserModel::masteryRoundAvailability[1], -1);
  EXPECT_EQ((host.texts[{"orvantamathinfo", "orvantamathacctnum"}]), "100");

  // Without anything that could be left out, and with a name of its own.
  bus.dispatchEvent(DataEvent::ON_GET_STUDENT_SIGN_IN, Json::parse(R"({"username": "mia.b", "password": "x"})"));
  EXPECT_EQ(UserModel::username, "mia.b");
  EXPECT_EQ(UserModel::pword, "x");
  EXPECT_TRUE(UserModel::masteryRoundsHistory.empty());

  // Going back to the login forgets the pupil and the password but keeps the account number for
  // the next one.
  UserModel::earlyExitFromTaskBlock = true;
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  EXPECT_EQ(UserModel::userID, 0);
  EXPECT_FALSE(UserModel::earlyExitFromTaskBlock);
  EXPECT_EQ(view->accountID().input->text(), "100");
  EXPECT_EQ(view->password().input->text(), "");
  EXPECT_FALSE(ready());
}

TEST_F(LoginControllerTest, SpeaksThePupilsLanguageAndThenEnglish) {
  open();
  // The last column is what gets raised when the language changes: 1 and 4 stay with English and
  // raise nothing. On the way back to the login the change to English is raised likewise, before
  // the view is noted.
  const std::tuple<std::string, std::string, std::string> cases[] = {{"1", "/audio/english/", ""},
                                                                     {"4", "/audio/english/", ""},
                                                                     {"2", "/audio/spanish/", "language "},
                                                                     {"3", "/audio/british/", "language "}};
  for (const auto& [code, directory, raised] : cases) {
    signIn(R"({"langDirections": ")" + code + R"("})");
    EXPECT_EQ(AppModel::langDir, directory);
    EXPECT_EQ(taken(), raised);
    bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
    EXPECT_EQ(AppModel::langDir, "/audio/english/");
    EXPECT_EQ(taken(), raised + "login ");
  }
}

TEST_F(LoginControllerTest, LimitsTheSession) {
  open();
  // No limit, an empty one and one under a minute all end up as 1000 minutes.
  for (const std::string limit : {"{}", R"({"timelimit": ""})", R"({"timelimit": "0.5"})"}) {
    signIn(limit);
    EXPECT_EQ(UserModel::timeLimitMins, 1000) << limit;
  }
  signIn(R"({"timelimit": "45"})");
  // 59 seconds of running time and 44 minutes hidden make 44:59, one second short of the limit.
  // Two seconds more make 45:01, and the check finds it reached.
  platform.turn(60 - 1);
  host.timeHidden = 44 * 60;
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
  EXPECT_FALSE(UserModel::sessionTimeLimitReached);
  platform.turn(2);
  bus.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_CHECK);
  EXPECT_TRUE(UserModel::sessionTimeLimitReached);
  taken();

  // The board finds it out while others are still to hear of the board.
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "board");
  // The limit was reported before "board" was noted, yet "login" follows it: the controller waits
  // until the change to the board is over before it changes the view itself.
  EXPECT_EQ(taken(), "board login Great Job! Your session has ended for today. ");
  EXPECT_FALSE(UserModel::sessionTimeLimitReached);
  EXPECT_EQ(UserModel::userID, 0);

  // It was that pupil's limit.
  platform.turn(45 * 60 + 1);
  type({"kelp", "kelp", "kelp"});
  press(Key::Enter);
  bus.dispatchEvent(AppEvent::SESSION_TIME_LIMIT_CHECK);
  EXPECT_FALSE(UserModel::sessionTimeLimitReached);
}

TEST_F(LoginControllerTest, SaysThatTheServerIsForDevelopment) {
  AppModel::devAPIPath = "http://server/";
  open();
  // What open() raised is gone from the log, so this shows that the notice comes again on a return
  // to the login, ahead of the view. Here apiPath begins with devAPIPath.
  bus.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
  EXPECT_EQ(taken(), "This is the development version of Orvanta Math. login ");
}

}  // namespace
}  // namespace om
