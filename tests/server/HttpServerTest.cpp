#include "server/HttpServer.hpp"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>

#include "server/HttpExchange.hpp"

namespace om {
namespace {

using testing::HasSubstr;
using State = HttpQuestion::State;

TEST(HttpQuestion, TakesWhatIsWholeAndRefusesWhatBreaksTheLimits) {
  const std::string post = "POST /api/getTask HTTP/1.1\r\n";
  struct Case {
    std::string arrived;
    State state;
  };
  for (const auto& [arrived, state] : std::vector<Case>{
           {"GET / HTTP/1.1\r\nHost: x\r\n", State::Incomplete},
           {"GET / HTTP/1.1\r\nHost: x\r\n\r\n", State::Complete},
           {post + "content-length: 2\r\n\r\n{", State::Incomplete},
           {post + "content-length: 2\r\n\r\n{}GET", State::Complete},
           {post + "Content-Length: 2000000\r\n\r\n", State::TooLong},
           {post + "Content-Length: 99999999999999999999999\r\n\r\n", State::TooLong},
           {post + "Content-Length: -1\r\n\r\n", State::Bad},
           {post + "Content-Length: 2x\r\n\r\n{}", State::Bad},
           {post + "Transfer-Encoding: chunked\r\n\r\n0\r\n\r\n", State::Bad},
           {std::string(20000, 'A'), State::TooLong},
           {"\r\n\r\n", State::Bad},
           {"GET /a%2 HTTP/1.1\r\n\r\n", State::Bad},
           {"GET /a%00b HTTP/1.1\r\n\r\n", State::Bad},
       })
    EXPECT_EQ(HttpQuestion::read(arrived).state, state) << arrived.substr(0, 80);

  const auto question = HttpQuestion::read("GET /a%20b.mp3?v=7 HTTP/1.1\r\nConnection: close\r\n\r\n");
  EXPECT_EQ(question.request.path, "/a b.mp3");
  EXPECT_TRUE(question.closes);
}

TEST(HttpQuestion, LetsOnlyPagesOfThisMachineReadTheAnswer) {
  const auto allows = [](const std::string& origin) {
    return httpAnswer({.origin = origin}, {}).find("Access-Control-Allow-Origin") != std::string::npos;
  };
  EXPECT_TRUE(allows("http://localhost:8000"));
  EXPECT_TRUE(allows("http://127.0.0.1:8737"));
  EXPECT_FALSE(allows("http://localhost.example.com"));
  EXPECT_FALSE(allows("https://example.com"));
  EXPECT_FALSE(allows(""));
}

TEST(HttpServer, AnswersSeveralQuestionsOnOneConnection) {
  PracticeServer practice{PracticeServer::Folders{}};
  HttpServer http(practice);
  ASSERT_TRUE(http.listen(0));
  EXPECT_FALSE(HttpServer(practice).listen(http.port()));

  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(static_cast<std::uint16_t>(http.port()));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  ASSERT_EQ(::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  const auto say = [&](const std::string& text) { ::send(socket, text.data(), text.size(), 0); };
  say("POST /api/getStudentMDA HTTP/1.1\r\nContent-Length: 2\r\n\r\n{");
  say("}GET /nothing HTTP/1.1\r\nConnection: close\r\n\r\n");

  std::string answers;
  std::array<char, 4096> part{};
  for (ssize_t count = 0; (count = ::recv(socket, part.data(), part.size(), 0)) > 0;)
    answers.append(part.data(), static_cast<std::size_t>(count));
  ::close(socket);
  EXPECT_THAT(answers, HasSubstr("HTTP/1.1 200 OK"));
  EXPECT_THAT(answers, HasSubstr(R"({"student_mda":"3"}HTTP/1.1 404 Not Found)"));
}

}  // namespace
}  // namespace om
