/*
 * Talks to a running HttpServer through bare sockets, so that questions can be broken, endless,
 * slow or silent. The fixture starts a server for each test, and ask opens a connection, sends one
 * text and reads until the server hangs up. An answer that ask returns therefore also shows that
 * the connection was ended. Tests that need files or a second server start their own, and some
 * measure time, since a server that waits too long is a failure as well.
 */
#include "server/HttpServer.hpp"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <deque>
#include <filesystem>
#include <fstream>

namespace om {
namespace {

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// Says to the server what no client of good manners would.
class HttpServerTest : public testing::Test {
 protected:
  // Owns one socket and closes it at the end; a copy would close the same number twice, so there
  // is none. Sending uses MSG_NOSIGNAL, because a server that has hung up would otherwise end the
  // test program with SIGPIPE.
  class Connection {
   public:
    explicit Connection(int port) : _socket(::socket(AF_INET, SOCK_STREAM, 0)) {
      sockaddr_in address{};
      address.sin_family = AF_INET;
      address.sin_port = htons(static_cast<std::uint16_t>(port));
      address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
      EXPECT_EQ(::connect(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    }
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;
    ~Connection() { ::close(_socket); }

    // False once the server has hung up.
    bool say(const std::string& text) const { return ::send(_socket, text.data(), text.size(), MSG_NOSIGNAL) > 0; }
    // Blocks until the server closes the connection or receiving fails, and gives what has come
    // until then. It doesn't end while a server keeps the connection open and silent.
    [[nodiscard]] std::string hear() const {
      std::string answer;
      std::array<char, 4096> part{};
      for (ssize_t count = 0; (count = ::recv(_socket, part.data(), part.size(), 0)) > 0;)
        answer.append(part.data(), static_cast<std::size_t>(count));
      return answer;
    }

   private:
    int _socket;
  };

  // Port 0 lets the system choose a free one, which port() tells afterwards.
  void SetUp() override { ASSERT_TRUE(http.listen(0)); }
  std::string ask(const std::string& question) {
    const Connection connection(http.port());
    connection.say(question);
    return connection.hear();
  }

  HttpServer http{PracticeServer::Folders{}};
};

TEST_F(HttpServerTest, AnswersWhatItUnderstands) {
  const std::string post = "POST /api/getStudentMDA HTTP/1.1\r\n";
  EXPECT_THAT(ask(post + "Content-Length: 2\r\n\r\n{}"),
              testing::AllOf(StartsWith("HTTP/1.1 200 OK"), testing::EndsWith(R"({"student_mda":"3"})")));
  EXPECT_THAT(ask("GET /nothing HTTP/1.1\r\n\r\n"), StartsWith("HTTP/1.1 404"));
  // %0A is a line break within the path; it must not get beyond an ordinary 404.
  EXPECT_THAT(ask("GET /a%0Ab HTTP/1.1\r\n\r\n"), StartsWith("HTTP/1.1 404"));
  EXPECT_THAT(ask("OPTIONS /api/getTask HTTP/1.1\r\n\r\n"), StartsWith("HTTP/1.1 204"));
  // How a body of 1.1 million bytes is refused is left open; it only must not be answered with
  // 200.
  EXPECT_THAT(ask(post + "Content-Length: 1100000\r\n\r\n" + std::string(1'100'000, ' ')), Not(HasSubstr(" 200 ")));
  EXPECT_THAT(ask("\r\n\r\n"), Not(HasSubstr(" 200 ")));
}

TEST_F(HttpServerTest, HangsUpOnAQuestionWithoutEnd) {
  const std::string much(1U << 16U, 'a');
  // Each beginning leaves another part without end: the path, a header, a body of no stated
  // length, and a chunk that announces 268,435,455 bytes.
  for (const std::string begin : {"GET /", "GET / HTTP/1.1\r\nX: ", "POST /api/getTask HTTP/1.1\r\n\r\n",
                                  "POST /api/getTask HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\nFFFFFFF\r\n"}) {
    const Connection connection(http.port());
    connection.say(begin);
    // Some sends still succeed after the server has hung up, as the system buffers them. So the
    // limit is wide: 1000 times 64 KiB, some 65 MB, must not all be taken.
    int said = 0;
    while (said < 1000 && connection.say(much)) ++said;
    EXPECT_LT(said, 1000) << begin;
  }
}

TEST_F(HttpServerTest, LetsOnlyPagesOfThisMachineReadTheAnswer) {
  const auto allows = [&](const std::string& origin) {
    return ask("GET / HTTP/1.1\r\nOrigin: " + origin + "\r\n\r\n").find("Access-Control-Allow-Origin") !=
           std::string::npos;
  };
  EXPECT_TRUE(allows("http://localhost:8000"));
  EXPECT_TRUE(allows("http://127.0.0.1:8737"));
  // It begins like an allowed origin, so comparing only the beginning would let it in.
  EXPECT_FALSE(allows("http://localhost.example.com"));
  EXPECT_FALSE(allows("https://example.com"));
  EXPECT_FALSE(allows(""));
}

// The browser version is some megabytes, and mostly the same as the last time.
TEST_F(HttpServerTest, SendsFilesPackedAndOnlyOnce) {
  const std::string folder = testing::TempDir() + "site" + std::to_string(getpid());
  std::filesystem::create_directory(folder);
  const std::string text(50'000, 'x');
  std::ofstream(folder + "/program.js") << text;
  // This is not really packed; the word only shows which of the two files was sent.
  std::ofstream(folder + "/program.js.br") << "packed";
  HttpServer open({.web = folder});
  ASSERT_TRUE(open.listen(0));
  const auto get = [&](const std::string& header) {
    const Connection connection(open.port());
    connection.say("GET /program.js HTTP/1.1\r\n" + header + "\r\n");
    return connection.hear();
  };
  const std::string plain = get("");
  EXPECT_THAT(plain, HasSubstr(text));
  // A browser that knows only gzip gets the plain file, as there is just a .br beside it.
  EXPECT_THAT(get("Accept-Encoding: gzip\r\n"), HasSubstr(text));
  const std::string packing = "Accept-Encoding: gzip, br\r\n";
  EXPECT_THAT(get(packing), testing::AllOf(HasSubstr("Content-Encoding: br"), testing::EndsWith("packed")));
  // The tag begins after the 6 characters of "ETag: " and ends before the line break. It goes back
  // unchanged, with its quotes if it has any.
  const std::size_t tag = plain.find("ETag: ") + 6;
  const std::string known = "If-None-Match: " + plain.substr(tag, plain.find('\r', tag) - tag) + "\r\n";
  EXPECT_THAT(get(known), StartsWith("HTTP/1.1 304"));
  // Now the packed copy is older than the program. The known tag must no longer fit, and the new
  // text must come plain although the browser would take br.
  std::ofstream(folder + "/program.js") << "new";
  EXPECT_THAT(get(known + packing), testing::AllOf(StartsWith("HTTP/1.1 200"), testing::EndsWith("new")));
  std::filesystem::remove_all(folder);
}

TEST_F(HttpServerTest, AnswersOnlyToNamesOfThisMachine) {
  for (const std::string name : {"127.0.0.1", "localhost:8737", "school.example", "127.0.0.1.example:80", "::1"}) {
    // With an own name the question gets as far as the missing page, 404; with any other it is
    // refused before, 403. "127.0.0.1.example" only begins like an own name.
    const bool own = name == "127.0.0.1" || name == "localhost:8737";
    EXPECT_THAT(ask("GET /nothing HTTP/1.1\r\nHost: " + name + "\r\n\r\n"),
                StartsWith(own ? "HTTP/1.1 404" : "HTTP/1.1 403"))
        << name;
  }
}

TEST_F(HttpServerTest, SilentVisitorsMakeRoomForOthersAfterSomeSeconds) {
  // A deque builds its elements in place and never moves them; a vector would need connections
  // that can be moved. All 40 stay open until the test ends.
  std::deque<Connection> silent;
  for (int i = 0; i < 40; ++i) silent.emplace_back(http.port());
  const auto start = std::chrono::steady_clock::now();
  EXPECT_THAT(ask("GET /nothing HTTP/1.1\r\n\r\n"), StartsWith("HTTP/1.1 404"));
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(15));
}

TEST_F(HttpServerTest, SlowVisitorsMayFinish) {
  const Connection slow(http.port());
  // Five pauses of 0.9 seconds make 4.5 in all, but none is as long as a second. The headers end
  // only with the empty line after the loop.
  for (const std::string part : {"GET /no", "thing HTTP/1.1\r\n", "Host: ", "localhost", "\r\n"}) {
    slow.say(part);
    std::this_thread::sleep_for(std::chrono::milliseconds(900));
  }
  slow.say("\r\n");
  EXPECT_THAT(slow.hear(), StartsWith("HTTP/1.1 404"));
}

TEST_F(HttpServerTest, HasAPortOfItsOwnAndWaitsForNobodyWhenItCloses) {
  const auto start = std::chrono::steady_clock::now();
  // The port is taken by the server of the fixture, so listening has to fail instead of sharing
  // it.
  EXPECT_FALSE(HttpServer(PracticeServer::Folders{}).listen(http.port()));
  {
    HttpServer other(PracticeServer::Folders{});
    ASSERT_TRUE(other.listen(0));
    const Connection silent(other.port());
    EXPECT_TRUE(silent.say("GET /"));
    // Time for the server to take up the half question before the block ends.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(3));
}

}  // namespace
}  // namespace om
