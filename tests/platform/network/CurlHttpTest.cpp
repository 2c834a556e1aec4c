/*
 * Checks the curl client against a small server on this machine that runs in threads of its own.
 * The client moves only when turn() is called, which waitFor does until a condition holds.
 * Requests are tied to the life of an owner, so they can end by a reply, by their connection or
 * with that owner. The server's table of paths supplies good, cut off, redirected and garbled
 * answers, and a path outside it gets silence.
 */
#include "platform/desktop/CurlHttp.hpp"

#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "tests/support/TestPlatform.hpp"

namespace om {

using ::testing::HasSubstr;

namespace {

// Answers each path with the bytes set for it; an unknown one never.
class SmallServer {
 public:
  // The port stays 0 in the address, so the system picks a free one, which getsockname then reads
  // back. The accepting thread starts last, when the socket listens and every member exists.
  explicit SmallServer(std::map<std::string, std::string> answers) : _answers(std::move(answers)) {
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&address), size), 0);
    listen(_socket, 16);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    _accepting = std::thread([this] { accept(); });
  }
  ~SmallServer() {
    // The shutdown wakes the blocked accept, which then fails and ends its loop. That thread must
    // be joined before the talks, because it adds to _talks, and the socket is closed once nobody
    // uses it.
    shutdown(_socket, SHUT_RDWR);
    _accepting.join();
    for (auto& talk : _talks) talk.join();
    close(_socket);
  }
  SmallServer(const SmallServer&) = delete;
  SmallServer& operator=(const SmallServer&) = delete;

  [[nodiscard]] std::string url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port) + path;
  }

  int port = 0;
  std::atomic<int> waiting = 0;  // talks that get no answer
  std::string lastRequest;       // to be read after its reply

 private:
  void accept() {
    for (int talk = ::accept(_socket, nullptr, nullptr); talk >= 0; talk = ::accept(_socket, nullptr, nullptr)) {
      // A thread for each talk, so that one without an answer does not hold up the others.
      _talks.emplace_back([this, talk] { answer(talk); });
    }
  }

  void answer(int talk) {
    std::string request;
    std::array<char, 4096> part = {};
    // Adds what has come to the request; false when the client has closed the connection or
    // reading fails.
    const auto read = [&] {
      const ssize_t size = recv(talk, part.data(), part.size(), 0);
      if (size > 0) request.append(part.data(), static_cast<std::size_t>(size));
      return size > 0;
    };
    while (request.find("\r\n\r\n") == std::string::npos && read()) {
    }
    // The length header is not looked at: a posted body counts as complete when it ends with
    // "end", so a test must send one that does.
    while (request.starts_with("POST") && !request.ends_with("end") && read()) {
    }
    // Takes what stands between the first two spaces: in "GET /file HTTP/1.1" the path starts at 4
    // and is 9 - 4 = 5 long.
    const std::size_t path = request.find(' ') + 1;
    const auto found = _answers.find(request.substr(path, request.find(' ', path) - path));
    if (found == _answers.end()) {
      ++waiting;
      // Reads on until the client hangs up, so waiting falls exactly when a request has been given
      // up.
      while (read()) {
      }
      --waiting;
    } else {
      lastRequest = request;
      // Without MSG_NOSIGNAL a client that has already gone would end the whole test program with
      // SIGPIPE.
      send(talk, found->second.data(), found->second.size(), MSG_NOSIGNAL);
    }
    close(talk);
  }

  // Unchanged after construction, so the talks can look things up without a lock.
  std::map<std::string, std::string> _answers;
  int _socket = socket(AF_INET, SOCK_STREAM, 0);
  std::thread _accepting;
  std::vector<std::thread> _talks;
};

std::string found(const std::string& body) {
  return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}
std::string elsewhere(const std::string& url) {
  return "HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " + url + "\r\n\r\n";
}

}  // namespace

class CurlHttpTest : public PlatformTest {
 protected:
  bool waitFor(const std::function<bool()>& done) {
    // At least five seconds in all, as each of the 5000 rounds sleeps a millisecond.
    for (int i = 0; i < 5000 && !done(); ++i) {
      client.turn();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
  }

  HttpReply ask(HttpRequest request) {
    std::optional<HttpReply> answer;
    client.send(std::move(request), owner->life(), [&](const HttpReply& reply) { answer = reply; });
    // The answer may not come inside send(), only in a later turn.
    EXPECT_FALSE(answer);
    EXPECT_TRUE(waitFor([&] { return answer.has_value(); }));
    return answer.value_or(HttpReply());
  }

  // Declared before the client, so it is destroyed after it. "/cut" promises 100 bytes and sends
  // 3.
  SmallServer server{{{"/file", found("hello")},
                      {"/moved", elsewhere("/file")},
                      {"/away", elsewhere("file:///etc/passwd")},
                      {"/long", found(std::string(5000, 'x'))},
                      {"/cut", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhel"},
                      {"/garbled", "<html>Please sign in to this network.</html>"},
                      {"/movedToGarbled", elsewhere("/garbled")},
                      {"/none", "HTTP/1.1 404 Not Found\r\nContent-Length: 5\r\n\r\nsorry"}}};
  CurlHttp client;
  Ref<Sprite> owner = make<Sprite>();
};

TEST_F(CurlHttpTest, BringsWhatTheServerAnswersOrSaysWhatFailed) {
  struct Case {
    std::string url;
    int status;
    int failure;
    std::string body;
  };
  // The status is that of the last reply understood, so a redirect that leads to garbage or to a
  // file address keeps 302. A 404 and a cut reply count as failures too, but still bring their
  // body.
  for (const auto& [url, status, failure, body] :
       std::vector<Case>{{server.url("/file"), 200, HttpReply::NONE, "hello"},
                         {server.url("/moved"), 200, HttpReply::NONE, "hello"},
                         {server.url("/none"), 404, HttpReply::CONNECTION, "sorry"},
                         {server.url("/cut"), 200, HttpReply::CONNECTION, "hel"},
                         {server.url("/garbled"), 0, HttpReply::CONNECTION, ""},
                         {server.url("/movedToGarbled"), 302, HttpReply::CONNECTION, ""},
                         {server.url("/away"), 302, HttpReply::SECURITY, ""},
                         {"file:///etc/passwd", 0, HttpReply::SECURITY, ""},
                         {"http://127.0.0.1:1/", 0, HttpReply::CONNECTION, ""}}) {
    const HttpReply reply = ask({.url = url});
    EXPECT_EQ(reply.status, status) << url;
    EXPECT_EQ(reply.failure, failure) << url;
    EXPECT_EQ(reply.body, body) << url;
    EXPECT_EQ(reply.ok(), reply.message.empty()) << url;
  }
  // The limit is inclusive: 5000 bytes pass at 5000 and fail at 4999.
  EXPECT_EQ(ask({.url = server.url("/long"), .limit = 4999}).failure, HttpReply::TOO_LONG);
  EXPECT_TRUE(ask({.url = server.url("/long"), .limit = 5000}).ok());
}

TEST_F(CurlHttpTest, PostsItsBodyAsItIs) {
  auto request = HttpRequest::post(server.url("/file"), "{\"a\": \"ä\"} end");
  request.headers["X-Class"] = "2b";
  EXPECT_TRUE(ask(request).ok());
  EXPECT_THAT(server.lastRequest, HasSubstr("Content-Type: application/json\r\n"));
  EXPECT_THAT(server.lastRequest, HasSubstr("X-Class: 2b\r\n"));
  EXPECT_THAT(server.lastRequest, HasSubstr("\r\n\r\n{\"a\": \"ä\"} end"));
}

TEST_F(CurlHttpTest, RunsSeveralAtOnceAndStopsWhatNobodyWantsAnyMore) {
  int answers = 0;
  const auto count = [&] { ++answers; };
  auto connection = client.send({.url = server.url("/hang")}, owner->life(), count);
  // The returned connection is dropped here, and the request still goes on.
  client.send({.url = server.url("/hang")}, owner->life(), count);
  ASSERT_TRUE(waitFor([&] { return server.waiting == 2; }));
  EXPECT_TRUE(ask({.url = server.url("/file")}).ok());
  connection.end();
  EXPECT_TRUE(waitFor([&] { return server.waiting == 1; }));
  // Replacing the sprite ends the life the second request was tied to, and the request with it.
  owner = make<Sprite>();
  EXPECT_TRUE(waitFor([&] { return server.waiting == 0; }));
  EXPECT_FALSE(client.busy());
  EXPECT_EQ(answers, 0);
}

TEST_F(CurlHttpTest, GivesUpASilentServer) {
  EXPECT_EQ(ask({.url = server.url("/hang"), .patience = 1}).failure, HttpReply::CONNECTION);
}

TEST_F(CurlHttpTest, HandsOutAFileWhileItComes) {
  for (const auto& [path, expected] : {std::pair("/long", 5000U), std::pair("/cut", 3U), std::pair("/none", 0U)}) {
    std::string body;
    int ends = 0;
    client.receive(server.url(path), owner->life(), [&, text = &body](std::string_view piece) {
      *text += piece;
      // An empty piece marks the end, whether the file came whole, was cut after 3 bytes or was
      // refused. The text of an error page is not handed out.
      if (piece.empty()) ++ends;
    });
    EXPECT_TRUE(waitFor([&] { return ends == 1; })) << path;
    EXPECT_EQ(body.size(), expected) << path;
    EXPECT_FALSE(client.busy());
  }
}

}  // namespace om
