/*
 * Checks how AssessmentServer sends a form, repeats it and gives up. The fixture sets the
 * listeners first and collects what they hear; a test then chooses how the fake http answers, asks
 * once and lets time run. The counts of requests after a given time show the pauses between
 * attempts.
 */
#include "assessment/engine/AssessmentServer.hpp"

#include "tests/support/TestPlatform.hpp"

namespace om::assessment {
namespace {

class AssessmentServerTest : public PlatformTest {
 protected:
  AssessmentServerTest() {
    server.waiting = [this](const std::string& line) { lines.push_back(line); };
    server.trouble = [this](const std::string& text) { troubles.push_back(text); };
    server.failed = [this](const std::string& reason) { failures.push_back(reason); };
  }

  // The callback keeps every reply it is given and returns whether the reply will do. One without
  // a qType, such as "Try later", does not, and the form is sent again.
  void ask(const AssessmentServer::Patience& patience) {
    server.ask({{"sendRequest", "mAny"}}, patience, [this](const Fields& reply) {
      replies.push_back(formText(reply));
      return reply.contains("qType");
    });
  }
  [[nodiscard]] std::size_t sent() const { return http.sent.size(); }

  AssessmentServer server{"http://a.example/"};
  std::vector<std::string> lines;
  std::vector<std::string> troubles;
  std::vector<std::string> failures;
  std::vector<std::string> replies;
};

TEST_F(AssessmentServerTest, SendsAFormAndReadsOne) {
  http.answer = [](const HttpRequest&) { return HttpReply{.status = 200, .body = "qType=1&text=a%20b\r\n"}; };
  ask(AssessmentServer::forStart(false));
  run(0.1);
  EXPECT_EQ(http.sent.front().url, "http://a.example/quenta_cl.php");
  EXPECT_EQ(http.sent.front().body, "sendRequest=mAny");
  // The blank comes back as "+" because formText writes the fields out anew.
  EXPECT_EQ(replies, std::vector<std::string>{"qType=1&text=a+b"});
  run(60);
  EXPECT_EQ(sent(), 1);
}

TEST_F(AssessmentServerTest, GivesUpAfterTheEighthFailure) {
  const auto dropped = [](const HttpRequest&) { return HttpReply{.failure = HttpReply::CONNECTION}; };
  const auto useless = [](const HttpRequest&) { return HttpReply{.status = 200, .body = "Try later"}; };
  for (const auto& answer : std::vector<std::function<HttpReply(const HttpRequest&)>>{dropped, useless}) {
    for (const auto& patience : {AssessmentServer::forStart(false), AssessmentServer::forRecord(false)}) {
      http.sent.clear();
      failures.clear();
      http.answer = answer;
      ask(patience);
      // Seven pauses of 6 seconds lie between eight requests, so the eighth goes out after 42
      // seconds: not yet at 41.5, but by 42.5.
      run(41.5);
      EXPECT_EQ(sent(), 7);
      run(1);
      EXPECT_EQ(sent(), 8);
      EXPECT_EQ(failures, std::vector<std::string>{patience.lineFailed});
      run(60);
      EXPECT_EQ(sent(), 8);
    }
  }
  EXPECT_TRUE(troubles.empty());
}

TEST_F(AssessmentServerTest, AnAnswerIsSentAgainUntilTheServerSpeaks) {
  http.silent = true;
  ask(AssessmentServer::forRecord(false));
  run(60.5);
  // One request at the start and one every 6 seconds up to the sixtieth make eleven. More than
  // eight may go out here, since silence is not counted as a failure when an answer is recorded.
  EXPECT_EQ(sent(), 11);
  EXPECT_TRUE(failures.empty());
  EXPECT_NE(http.sent[0].url, http.sent[1].url);  // nobody on the way may answer from memory
  http.answer = [](const HttpRequest&) { return HttpReply{.status = 200, .body = "qType=1"}; };
  http.silent = false;
  run(60);
  EXPECT_EQ(replies.size(), 1);  // of the last one alone
  EXPECT_EQ(sent(), 11);
}

TEST_F(AssessmentServerTest, ASilentServerCantBeginATest) {
  http.silent = true;
  ask(AssessmentServer::forStart(false));
  // Eight waits of 30 seconds, seven pauses of 6 and one second to spare. At the start each silent
  // request is waited for in full before the next.
  run(8 * 30 + 7 * 6 + 1);
  EXPECT_EQ(sent(), 8);
  EXPECT_EQ(failures.size(), 1);
}

TEST_F(AssessmentServerTest, TellsOfTheWebServersTroubleAndOfWhatMayNotBeAsked) {
  // The reply carries a status as well as a failure, and the status is what trouble reports.
  http.answer = [](const HttpRequest&) { return HttpReply{.status = 503, .failure = HttpReply::CONNECTION}; };
  ask(AssessmentServer::forRecord(false));
  run(1);
  EXPECT_EQ(troubles, std::vector<std::string>{"The server answers with the HTTP status 503."});
  http.answer = [](const HttpRequest&) { return HttpReply{.failure = HttpReply::SECURITY}; };
  // Long enough for the next attempt after 6 seconds. A security failure ends the matter at once,
  // without waiting for the eighth.
  run(6);
  EXPECT_EQ(failures, std::vector<std::string>{"A security error has occurred. The assessment cannot continue."});
}

}  // namespace
}  // namespace om::assessment
