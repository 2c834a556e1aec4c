/*
 * Checks the Http that answers the program's requests from the practice server, with delays and
 * faults on demand. A request only gets its reply when platform.turn moves the time on, and the
 * fixture collects replies in the order they arrive.
 */
#include "server/ServedHttp.hpp"

#include <gmock/gmock.h>

#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/sound/Mp3.hpp"
#include "playing/MemoryHost.hpp"
#include "playing/SilentSound.hpp"

namespace om {
namespace {

constexpr auto SIGN_IN = "http://127.0.0.1:8080/api/getStudentSignIn";
constexpr auto MIA = R"({"accountID":"100","username":"mia","password":"bricks"})";

class ServedHttpTest : public testing::Test {
 protected:
  // Must stand before platform, whose initializer takes this pointer over in a unique_ptr. The
  // tests keep using it but never delete it.
  ServedHttp* served = new ServedHttp;  // the platform's
  Platform platform{{.host = std::make_unique<MemoryHost>(),
                     .http = std::unique_ptr<Http>(served),
                     .sound = std::make_unique<SilentSound>(),
                     .resources = RESOURCES_FOLDER}};
  Owner owner;
  std::vector<HttpReply> replies;

  Connection ask(const std::string& url) {
    return owner.send({.url = url}, [this](const HttpReply& reply) { replies.push_back(reply); });
  }
  Connection signIn() {
    return owner.send(HttpRequest::post(SIGN_IN, MIA), [this](const HttpReply& reply) { replies.push_back(reply); });
  }
};

TEST_F(ServedHttpTest, AnswersAfterItsDelayAndTellsWhatReachedIt) {
  served->delay = 0.5;
  signIn();
  // Ending the connection drops the reply, so one reply comes for two calls.
  signIn().end();
  platform.turn(0.4);
  EXPECT_TRUE(replies.empty());
  platform.turn(0.2);
  ASSERT_EQ(replies.size(), 1U);
  EXPECT_THAT(replies[0].body, testing::HasSubstr("\"fname\":\"Mia\""));
  ASSERT_EQ(served->calls("getStudentSignIn").size(), 2U);  // an abandoned call has left all the same
  EXPECT_EQ(served->calls()[0].body.dump(), MIA);
}

TEST_F(ServedHttpTest, FailsAsItIsTold) {
  // Faults are used up in the order they were set: sign-ins 1 and 2 are dropped, 3 gets broken
  // JSON, 4 hangs and 5 is answered normally.
  served->fail(ServedHttp::Fault::Drop, 2, "getStudentSignIn");
  served->fail(ServedHttp::Fault::BrokenJson, 1, "getStudentSignIn");
  served->fail(ServedHttp::Fault::Hang, 1, "getStudentSignIn");
  served->fail(ServedHttp::Fault::Missing, ServedHttp::ALWAYS, "/plus.mp3");
  for (int i = 0; i < 5; ++i) signIn();
  ask("http://127.0.0.1:8080/audio/english/plus.mp3?v=1");
  ask("http://127.0.0.1:8080/notices/bars1_1.swf");
  ask("file:///etc/passwd");
  platform.turn(1);
  // Eight requests give seven replies, as the hanging one never answers. So replies[3] belongs to
  // the fifth sign-in.
  ASSERT_EQ(replies.size(), 7U);
  EXPECT_EQ(replies[0].failure, HttpReply::CONNECTION);
  EXPECT_EQ(replies[1].status, 0);
  EXPECT_FALSE(parseJson(replies[2].body));
  EXPECT_TRUE(parseJson(replies[3].body));
  EXPECT_EQ(replies[4].status, 404);
  EXPECT_EQ(replies[5].status, 404);
  EXPECT_EQ(replies[6].failure, HttpReply::SECURITY);
  EXPECT_EQ(served->calls().size(), 2U);
}

TEST_F(ServedHttpTest, GivesSoundsOfAKnownLength) {
  ask("http://127.0.0.1:8080/audio/english/pre_7.mp3?v=7.3.00");
  platform.turn(1);
  ASSERT_EQ(replies.size(), 1U);
  const std::string& mp3 = replies[0].body;
  // The -1 makes a sound whose length can't be read fail the comparison.
  EXPECT_DOUBLE_EQ(mp3Seconds({mp3.begin(), mp3.end()}).value_or(-1), 0.4);
}

}  // namespace
}  // namespace om
