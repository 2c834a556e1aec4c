/*
 * Signs a pupil in and keeps the rules of the session, driven by events on the bus. The view has
 * to come first: onViewReady stores it and wires the form, and later handlers use _view, mainly
 * without checking it. A change to the login view clears the last pupil out of UserModel, submit
 * sends what was typed, and onSignIn fills UserModel from the reply and starts the clock. A change
 * to another view compares that clock with the limit. A userID below 1 stands for no pupil, so no
 * limit applies.
 */
#include "controller/LoginController.hpp"

#include <algorithm>
#include <cmath>

#include "controller/AudioController.hpp"
#include "event/DataEvent.hpp"
#include "event/TaskEvent.hpp"
#include "model/AppModel.hpp"
#include "model/UserModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/OwnedCallback.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "utils/DebugLine.hpp"
#include "utils/MathUtil.hpp"
#include "utils/TextField.hpp"
#include "utils/UrlUtil.hpp"

namespace om {

namespace {

constexpr const char* ACCOUNT_KEY = "orvantamathacctnum";
constexpr double NO_LIMIT = 1000;  // minutes
constexpr double BAR_TRAVEL = 368;

double now() { return Platform::current().host().time(); }

// Codes other than 2 and 3 mean English, the empty one included, so a reply without a language
// still gets a directory that exists in this list.
std::string languageDirectory(const std::string& code) {
  if (code == "2") return "/audio/spanish/";
  if (code == "3") return "/audio/british/";
  return "/audio/english/";
}

// The preferences s01, s02, ... or mr01, mr02, ..., each one less.
std::vector<int> availability(const Json& preferences, const std::string& prefix, int count) {
  std::vector<int> levels;
  for (int i = 1; i <= count; ++i) {
    // The number always has two digits at least: 9 gives s09 and 10 gives s10. A value of 3 under
    // s01 lands as 2 at index 0.
    const std::string key = prefix + (i < 10 ? "0" : "") + std::to_string(i);
    levels.push_back(asInt(member(preferences, key)) - 1);
  }
  return levels;
}

// Anything but an object gives an empty history, so what the last pupil had mastered does not stay
// behind when the reply has no levels.
std::map<std::string, std::string> readHistory(const Json& levels) {
  std::map<std::string, std::string> history;
  if (!levels.is_object()) return history;
  for (const auto& [level, mastered] : levels.items()) history[level] = asText(mastered);
  return history;
}

}  // namespace

LoginController::LoginController() {
  using Self = LoginController;
  _dispatcher.addEventListener(AppEvent::LOGIN_VIEW_READY, *this, &Self::onViewReady);
  _dispatcher.addEventListener(AppEvent::CHANGE_VIEW, *this, &Self::onChangeView);
  _dispatcher.addEventListener(AppEvent::SHOW_PRELOADER, *this, &Self::onPreloader);
  _dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_SIGN_IN, *this, &Self::onSignIn);
  _dispatcher.addEventListener(DataEvent::ON_GET_STUDENT_PREFS, *this, &Self::onPreferences);
  _dispatcher.addEventListener(AppEvent::SHOW_ERROR, *this, &Self::onError);
  _dispatcher.addEventListener(AppEvent::BOARD_PROGRESS, *this, &Self::onBoardProgress);
  _dispatcher.addEventListener(AppEvent::START_TASK_PREVIEW, *this, &Self::onTaskPreview);
  _dispatcher.addEventListener(AppEvent::SESSION_TIME_LIMIT_CHECK, *this, &Self::checkTimeLimit);
  _dispatcher.addEventListener(AppEvent::SESSION_TIME_LIMIT_REACHED, *this, &Self::onTimeLimitReached);
  _dispatcher.addEventListener(AppEvent::FORCE_LANG_CHANGE, *this, &Self::setLanguage);
}

void LoginController::onViewReady(const Ref<LoginView>& view) {
  _view = view;
  // Listened for only from here on, because onSoundsLoad uses the view without a check.
  _dispatcher.addEventListener(TaskEvent::SOUNDS_LOAD, *this, &LoginController::onSoundsLoad);
  Sprite* const button = view->loginBtn().get();
  on(*button, Pointer::Over, [button] { button->setAlpha(0.8); });
  // Goes through updateButton and not back to a fixed alpha, since the right value depends on the
  // fields: 1 when all are filled, otherwise 0.6.
  on(*button, Pointer::Out, [this] { updateButton(); });
  on(*button, Pointer::Click, [this] { submit(); });
  for (const auto& field : fields()) wireField(field);
  onKey([this](const KeyEvent& key) { onKeyPress(key); });
  fillIn(view->accountID(), UrlUtil::getAppInfo(ACCOUNT_KEY));
}

// The order is a rule: typed() repeats it, and submit and onSignIn unpack the texts by position as
// account, username and password.
std::array<LoginView::Field, 3> LoginController::fields() const {
  return {_view->accountID(), _view->username(), _view->password()};
}

std::array<std::string, 3> LoginController::typed() const {
  return {_view->accountID().input->text(), _view->username().input->text(), _view->password().input->text()};
}

void LoginController::wireField(const LoginView::Field& field) {
  TextField* const input = field.input.get();  // which keeps both listeners
  on(*input, TextNotice::Changed, [this, input, label = field.label] {
    label->setVisible(input->text().empty());
    updateButton();
  });
  // What is typed replaces the text. A click then places the cursor, so all is selected once more, unless somebody has
  // begun to type by then.
  on(*input, TextNotice::FocusIn, [this, input] {
    input->selectAll();
    after(0.1, [input, before = input->text()] {
      if (input->text() == before) input->selectAll();
    });
  });
}

// Sets the label and the button itself, so both are right whether or not setText raises a Changed
// notice.
void LoginController::fillIn(const LoginView::Field& field, const std::string& text) {
  field.input->setText(text);
  field.label->setVisible(text.empty());
  updateButton();
}

void LoginController::updateButton() {
  const auto texts = typed();
  const bool ready = std::none_of(texts.begin(), texts.end(), [](const auto& text) { return text.empty(); });
  _view->loginBtn()->setAlpha(ready ? 1 : 0.6);
  _view->loginBtn()->setButton(ready);
}

// Enter does what a click would do, under the same condition: the button must be taking the
// pointer, which updateButton allows only with all three fields filled. A held key counts once,
// and one of the fields must have the focus.
void LoginController::onKeyPress(const KeyEvent& key) {
  if (!key.down || key.repeat || !key.is(Key::Enter) || !_view->loginBtn()->takesPointer()) return;
  const auto all = fields();
  if (std::any_of(all.begin(), all.end(), [](const auto& field) { return field.input->focused(); })) submit();
}

void LoginController::submit() {
  Platform::current().stage().setFocus(nullptr);  // else Enter would submit again from the next screen
  const auto texts = typed();
  const auto& [account, username, password] = texts;
  const std::string& code = AppModel::developerCode;
  const std::string& word = AppModel::demoAccessWord;
  const auto is = [&](const std::string& a, const std::string& b, const std::string& c) {
    return texts == std::array{a, b, c};
  };
  // The code is spread over the fields, one character in each: abc matches a, b and c in that
  // order. Both this entry and the next return before a sign-in request is raised.
  if (code.size() == 3 && is(code.substr(0, 1), code.substr(1, 1), code.substr(2, 1))) return enterAsDeveloper();
  if (is(word, word, word)) return enterDemonstration();

  // Taken from the form here because onSignIn does not set it from the reply.
  UserModel::siteID = account;
  UserModel::isDemoUser = false;
  // Must be set before the request goes out, so that an error raised while it is being dispatched
  // already finds it.
  _signingIn = true;
  _dispatcher.dispatchEvent(DataEvent::GET_STUDENT_SIGN_IN,
                            {account, username, password, std::string(AppModel::programVersion)});
}

// Most often the password was wrong: it can be typed anew at once.
void LoginController::onError() {
  // The flag is cleared as it is read, so a later error that has nothing to do with signing in
  // leaves the focus where it is.
  if (std::exchange(_signingIn, false)) Platform::current().stage().setFocus(_view->password().input);
}

void LoginController::enterAsDeveloper() {
  // Negative, and so neither a pupil nor the 0 of nobody: checkTimeLimit passes it over and
  // ErrorReports sends nothing for it.
  UserModel::userID = -1;
  UserModel::isDemoUser = false;
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "taskView");
}

void LoginController::enterDemonstration() {
  UserModel::becomeDemoUser(AppModel::demoAccessWord);
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "demo");
}

void LoginController::onChangeView(const std::string& view) {
  debugLine("the view changes to " + view);
  if (view == "login") {
    resetLogin();
  } else {
    checkTimeLimit();
  }
}

// Brings form and UserModel back to the state before a sign-in. The view must be there already.
// The account stays in its field, while username and password are emptied.
void LoginController::resetLogin() {
  _sessionStart = now();
  _view->boardLoader()->setVisible(false);
  fillIn(_view->username(), "");
  fillIn(_view->password(), "");

  UserModel::userID = 0;
  UserModel::lname = UserModel::fname = UserModel::userToken = "";
  UserModel::usageID = UserModel::currTask = UserModel::hintEncouragementToday = 0;
  UserModel::sessionTimeLimitReached = UserModel::earlyExitFromTaskBlock = false;
  UserModel::masteryRoundsStatus = nullptr;
  UserModel::stagesStatus.clear();
  UserModel::minsThisWeek = "--";
  // Gives 0, 1 or 2 for a random number from 0 to 1: 0.2 is doubled to 0.4 and becomes 0, 0.3
  // becomes 1, and 0.8 becomes 2.
  UserModel::hintRandomStartIdx = toInt(roundHalfUp(MathUtil::random() * 2));
  setLanguage("1");
  // Has to follow the emptying of the fields above, which would otherwise wipe out a username or
  // password given in the query.
  readQuery();
  // The test for an empty path is needed, as find reports an empty string as present in every path
  // and the message would then show each time.
  if (!AppModel::devAPIPath.empty() && AppModel::apiPath.find(AppModel::devAPIPath) != std::string::npos) {
    _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR, {"", "This is the development version of Orvanta Math."});
  }
}

// Either starts a single sign-on or fills the form from the query. The code is looked for first
// and response_token only when there is none. SSOsignin lets this happen once: when the login view
// comes back with the same query, the old code is not sent again and the plain keys are read.
void LoginController::readQuery() {
  const auto query = UrlUtil::readQueryString();
  auto code = query.find("code");
  if (code == query.end()) code = query.find("response_token");
  if (!UserModel::SSOsignin && code != query.end()) {
    debugLine("single sign-on with " + AppModel::SSOservice);
    _dispatcher.dispatchEvent(AppEvent::DELAY_NETCOMM);
    _view->holder()->setAlpha(0);
    _view->holder()->setVisible(false);
    _dispatcher.dispatchEvent(DataEvent::GET_STUDENT_SIGN_IN_SSO,
                              {AppModel::SSOservice, code->second, std::string(AppModel::programVersion)});
    UserModel::SSOsignin = true;
    return;
  }
  const std::pair<const char*, LoginView::Field> keys[] = {
      {"acct", _view->accountID()}, {"uname", _view->username()}, {"pword", _view->password()}};
  for (const auto& [key, field] : keys) {
    // A key that is absent leaves its field alone, so the account filled in by onViewReady
    // survives.
    if (const auto found = query.find(key); found != query.end()) fillIn(field, found->second);
  }
}

void LoginController::onSignIn(const Json& reply) {
  _signingIn = false;
  const auto [account, username, password] = typed();
  // After a single sign-on the form holds no username or password to rely on, so those in the
  // reply win. When the reply names nobody, the typed ones are used.
  const bool named = !member(reply, "username").is_null();
  UserModel::username = named ? asText(member(reply, "username")) : username;
  UserModel::pword = named ? asText(member(reply, "password")) : password;
  UserModel::userID = asInt(member(reply, "userID"));
  UserModel::lname = asText(member(reply, "lname"));
  UserModel::fname = asText(member(reply, "fname"));
  UserModel::grade = asText(member(reply, "grade"));

  const Json& preferences = member(reply, "userPrefs");
  setLanguage(asText(member(preferences, "langDirections")));
  UserModel::interventionActive = asText(member(preferences, "intervention_availability"));
  UserModel::showRank = asText(member(preferences, "showrank"));
  UserModel::timeLimitMins = asNumber(member(preferences, "timelimit"));
  // Reads timeLimitMins, so it must come after the line that sets it.
  startSession();

  UserModel::userToken = asText(member(reply, "user_token"));
  UserModel::usageID = asInt(member(reply, "usageID"));
  // The same key that onViewReady reads to fill in the account the next time.
  UrlUtil::saveAppInfo(ACCOUNT_KEY, account);
  onPreferences(preferences);
  UserModel::masteryRoundsHistory = readHistory(member(reply, "mrLevels"));
  UserModel::minsThisWeek = asText(member(reply, "mins"));
  UserModel::daysStreak = asInt(member(reply, "daysStreak"));
  UserModel::hintEncouragementToday = 0;
}

void LoginController::onPreferences(const Json& preferences) {
  UserModel::stagesAvailability = availability(preferences, "s", AppModel::stages);
  // Nothing goes below -1: a preference of 0 becomes -1 by the subtraction, and -4 is raised to
  // it. The mastery rounds below are not bounded in this way.
  for (int& stage : UserModel::stagesAvailability) stage = std::max(stage, -1);
  UserModel::masteryRoundAvailability = availability(preferences, "mr", AppModel::masteryLevels);
}

void LoginController::onTaskPreview() {
  UserModel::userID = -1;
  _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "taskView");
}

// Sounds are kept by their names alone, so another language empties the store.
void LoginController::setLanguage(const std::string& code) {
  UserModel::langDirections = code;
  // The new directory is in place before the event goes out, so listeners that read langDir find
  // the new language.
  const std::string before = std::exchange(AppModel::langDir, languageDirectory(code));
  debugLine("narration from " + AppModel::langDir);
  // Directories are compared, not codes: going from 1 to an unknown code stays in English and
  // keeps the loaded sounds.
  if (before == AppModel::langDir) return;
  AudioController::clearAudCache();
  _dispatcher.dispatchEvent(DataEvent::ON_LANG_CHANGES);
}

void LoginController::startSession() {
  const double given = UserModel::timeLimitMins;
  // NaN needs its own test because NaN < 1 is false. A limit of 0 or one that is no number becomes
  // 1000 minutes, while 1 is kept.
  if (std::isnan(given) || given < 1) UserModel::timeLimitMins = NO_LIMIT;
  debugLine("session limit: given " + numberText(given) + ", used " + numberText(UserModel::timeLimitMins));
  UserModel::sessionTimeLimitReached = false;
  _sessionStart = now();
}

void LoginController::checkTimeLimit() {
  // Only pupils have a limit, and the last one's still stands here.
  if (_sessionStart < 0 || UserModel::userID < 1 || UserModel::timeLimitMins < 1) return;
  const double minutes = (now() - _sessionStart) / 60;
  debugLine("session minutes: " + numberText(minutes));
  // The clock counts seconds, hence the division above. Exactly the limit is still allowed: with
  // 30 minutes, 1800 seconds pass and 1830, or 30.5 minutes, do not. Only the flag is set here;
  // the way back to the login view is onTimeLimitReached.
  if (minutes <= UserModel::timeLimitMins) return;
  debugLine("student time limit reached.");
  UserModel::sessionTimeLimitReached = true;
}

// The limit may be found while another change of view is on its way round; this one must be the last.
void LoginController::onTimeLimitReached() {
  _dispatcher.afterDispatch(OwnedCallback<>{
      life(), [this] {
        _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "login");
        _dispatcher.dispatchEvent(AppEvent::SHOW_ERROR, {"", "Great Job! Your session has ended for today.", true});
      }});
}

void LoginController::onPreloader(const Preloader& preloader) {
  // The preloader is listened for from construction on, so its event can come before there is a
  // view.
  if (!_view) return;
  if (const auto circle = _view->spinner()->find("circle")) tween(*circle, 0.1).alpha(preloader.show ? 1 : 0);
}

// Both parts move around the middle of their travel: 0 puts them at -184, 0.5 at 0 and 1 at 184.
void LoginController::onBoardProgress(double fraction) {
  for (const auto* const part : {"bar", "logo"}) {
    if (const auto found = _view->boardLoader()->find(part)) found->setX(BAR_TRAVEL * (fraction - 0.5));
  }
}

void LoginController::onSoundsLoad() {
  // readQuery has hidden the form for a single sign-on, and fading it in would undo that.
  if (UserModel::SSOsignin) return;
  _view->holder()->setVisible(true);
  _view->holder()->setAlpha(0);
  tween(*_view->holder(), 0.5).alpha(1);
}

}  // namespace om
