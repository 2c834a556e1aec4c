/*
 * Puts a start page on the stage and trades it for a test engine and back. The page's two
 * callbacks lead to signIn, which asks the server first, and to preview, which does not; both
 * paths end in makeEngine, which takes the page away and adds the engine. When the engine reports
 * that it has closed, the page is made anew. So _page and _engine take turns, and whatever calls
 * makeEngine needs a page to be there.
 */
#include "assessment/quenta.hpp"

#include <utility>

#include "assessment/Area.hpp"
#include "pictures/Tones.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/machine/Settings.hpp"
#include "platform/network/Json.hpp"

namespace om::assessment {

namespace {

constexpr const char* USUAL_ITEM = "4451";  // of a preview
constexpr const char* NO_ANSWER = "The server does not answer. Please try again.";

}  // namespace

quenta::quenta() {
  const double top = (Stage::HEIGHT - area::HEIGHT) / 2;
  // Drawn from the area's own corner, which lies `top` below the stage's upper edge; hence -top to
  // reach that edge.
  graphics()
      .rect({Stage::WIDE.x, -top, Stage::WIDE.width, Stage::HEIGHT}, fill(tones::PALE))
      .rect({0, 0, area::WIDTH, area::HEIGHT}, fill(0xFFFFFF));
  setPosition((Stage::WIDTH - area::WIDTH) / 2, top);
  showStartPage();
}

void quenta::showStartPage() {
  _page = add(make<StartPage>(!setting("previewCode").empty()));
  _page->begin = [this](const StartPage::Pupil& pupil, bool reading) { signIn(pupil, reading); };
  _page->preview = [this](const std::string& questionID) { preview(questionID); };
}

void quenta::signIn(const StartPage::Pupil& pupil, bool reading) {
  _page->setBusy(true);
  const Json body = {{"accountID", pupil.accountID}, {"username", pupil.username}, {"password", pupil.password}};
  // The callback holds copies of pupil and reading, since the references may be gone when the
  // reply comes.
  send(HttpRequest::post(setting("apiPath") + "/getStudentSignIn", jsonText(body)),
       [this, pupil, reading](const HttpReply& reply) {
         // Must come before onSignIn, which may end in makeEngine and leave _page null.
         _page->setBusy(false);
         // A failed request and a body that is no JSON both become nullopt and so give the same
         // message.
         const auto answer = reply.ok() ? parseJson(reply.body) : std::nullopt;
         if (!answer) return tell(NO_ANSWER);
         onSignIn(*answer, pupil, reading);
       });
}

void quenta::onSignIn(const Json& reply, const StartPage::Pupil& pupil, bool reading) {
  // Only a userID, as number or as string, counts as signed in. Otherwise the server's err_msg is
  // shown, or NO_ANSWER if it sent none, and the password is asked for once the dialog is
  // answered.
  if (!member(reply, "userID").is_number() && !member(reply, "userID").is_string())
    return tell(asText(member(reply, "err_msg"), NO_ANSWER), [this] { _page->askForPassword(); });
  const Json& token = member(reply, "assessmentToken");
  const std::string url = asText(member(token, "url"));
  // A url in the token goes before the setting, and serves for the assets too.
  const std::string server = url.empty() ? setting("assessmentPath") : url;
  makeEngine().assessmentStart({.theURL = server,
                                .theAssetsURL = server,
                                .assessmentType = reading ? "ela" : "math",
                                .testingWindow = asText(member(token, "testingWindow")),
                                .userID = asText(member(reply, "userID")),
                                .fname = asText(member(reply, "fname")),
                                .lname = asText(member(reply, "lname")),
                                .userGrade = asText(member(reply, "grade")),
                                .username = pupil.username,
                                .thepassword = pupil.password,
                                .userLang = asText(member(member(reply, "userPrefs"), "langDirections"), "1")});
}

void quenta::preview(const std::string& questionID) {
  const std::string server = setting("previewPath");
  const std::string author = setting("previewUser");
  makeEngine().getQuestionPreview(
      {.theURL = server, .theAssetsURL = server, .userID = author, .username = author, .thepassword = author},
      questionID.empty() ? USUAL_ITEM : questionID, setting("previewCode"));
}

QuentaEngine& quenta::makeEngine() {
  // _page is null before leave() runs, so nothing that leave() sets off can reach the old page
  // through it.
  std::exchange(_page, nullptr)->leave();
  _engine = add(make<QuentaEngine>(QuentaEngine::Mode::StandAlone));
  _engine->done = [this] { _engine->displayDoneButton(); };
  _engine->closed = [this] {
    _engine = nullptr;
    showStartPage();
  };
  return *_engine;
}

void quenta::tell(const std::string& text, std::function<void()> then) {
  add(make<quentaDialog>(text, quentaDialog::Type::OK, [then = std::move(then)](quentaDialog::Answer) {
    // Without a follow-up `then` is empty, and calling an empty std::function throws.
    if (then) then();
  }));
}

void beginAssessment() {
  auto& platform = Platform::current();
  const auto program = platform.stage().add(make<quenta>());
  if (setting("previewCode").empty()) return;
  auto given = platform.host().launchArguments();
  // Put last, so a questionID among the launch arguments wins over one in the page's query.
  given.push_back(platform.host().pageQuery());
  for (const auto& text : given) {
    const Fields fields = readForm(text);
    // The first text with a questionID ends the search, even if its value is empty; preview then
    // takes USUAL_ITEM.
    if (const auto item = fields.find("questionID"); item != fields.end()) return program->preview(item->second);
  }
}

}  // namespace om::assessment
