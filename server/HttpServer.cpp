#include "server/HttpServer.hpp"

#include <atomic>
#include <utility>

#include "server/HttpVisitor.hpp"

namespace om {

namespace {

constexpr auto HOST = "127.0.0.1";
constexpr auto ANY_PATH = "/[^[:cntrl:]]*";
constexpr auto UNPACKS = "X-Unpacks";      // noted down on the question
constexpr std::size_t MOST_VISITORS = 32;  // at a time; a browser keeps some waiting in reserve

// With or without a port.
bool isOfThisMachine(const std::string& host) {
  for (const std::string own : {HOST, "localhost"})
    if (host == own || host.starts_with(own + ":")) return true;
  return false;
}

// A page from elsewhere could give this machine a name of its own, and would then pass for one of its pages.
bool isMeant(const httplib::Request& question) {
  return !question.has_header("Host") || isOfThisMachine(question.get_header_value("Host"));
}

// Pages of this machine, on whatever port, may read the answer.
void admitPage(const httplib::Request& question, httplib::Response& answer) {
  const std::string origin = question.get_header_value("Origin");
  const std::string scheme = "http://";
  if (!origin.starts_with(scheme) || !isOfThisMachine(origin.substr(scheme.size()))) return;
  answer.set_header("Access-Control-Allow-Origin", origin);
  answer.set_header("Access-Control-Allow-Headers", "Content-Type");
  answer.set_header("Access-Control-Allow-Methods", "GET, POST");
  answer.set_header("Vary", "Origin");
}

}  // namespace

class HttpServer::Listener : public httplib::Server {
 public:
  std::atomic<bool> closing = false;

  // A screen's sounds are asked for all at once; whom the library leaves no place to wait comes back a second later.
  void makeRoomToWait() { ::listen(svr_sock_, 128); }

 private:
  bool process_and_close_socket(socket_t socket) override {
    HttpVisitor visitor(socket, closing);
    bool closed = false;
    // The library would pack each answer anew, which takes longer than sending it.
    return process_request(visitor, true, closed, [](httplib::Request& question) {
      if (question.get_header_value("Accept-Encoding").find("br") != std::string::npos) {
        question.headers.emplace(UNPACKS, "");
      }
      question.headers.erase("Accept-Encoding");
    });
  }
};

HttpServer::HttpServer(PracticeServer::Folders folders, Log log)
    : _folders(std::move(folders)), _log(std::move(log)), _listener(std::make_unique<Listener>()) {
  const auto serve = [this](const httplib::Request& question, httplib::Response& answer) {
    const std::lock_guard lock(_answering);
    const auto reply = _server->answer({.method = question.method,
                                        .path = question.path,
                                        .body = question.body,
                                        .tag = question.get_header_value("If-None-Match"),
                                        .unpacks = question.has_header(UNPACKS)});
    if (reply.status != 200) answer.status = reply.status;  // else the library's, who may send a part
    if (!reply.tag.empty()) answer.set_header("ETag", reply.tag);
    if (reply.packed) answer.set_header("Content-Encoding", "br");
    answer.set_content(reply.body, reply.type);
  };
  _listener->Get(ANY_PATH, serve);
  _listener->Post(ANY_PATH, serve);
  _listener->Options(ANY_PATH, [](const auto& /*question*/, httplib::Response& answer) { answer.status = 204; });
  _listener->set_pre_routing_handler([](const httplib::Request& question, httplib::Response& answer) {
    if (isMeant(question)) return httplib::Server::HandlerResponse::Unhandled;
    answer.status = 403;
    answer.set_content("Only this machine's own names are answered.", "text/plain");
    return httplib::Server::HandlerResponse::Handled;
  });
  _listener->set_post_routing_handler(admitPage);
  _listener->set_default_headers({{"Cache-Control", "no-cache"}, {"X-Content-Type-Options", "nosniff"}});
  _listener->set_payload_max_length(HttpVisitor::LONGEST_QUESTION);
  _listener->set_tcp_nodelay(true);
  // The library's own options would let two servers share a port.
  _listener->set_socket_options([](socket_t socket) {
    const int yes = 1;
    ::setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  _listener->new_task_queue = [] { return std::make_unique<httplib::ThreadPool>(MOST_VISITORS).release(); };
}

HttpServer::~HttpServer() {
  _listener->closing = true;
  _listener->stop();
  if (_thread.joinable()) _thread.join();
}

bool HttpServer::listen(int port) {
  const bool any = port == 0;
  const int taken = any ? _listener->bind_to_any_port(HOST) : _listener->bind_to_port(HOST, port) ? port : -1;
  if (taken < 0) return false;
  _port = taken;
  _listener->makeRoomToWait();
  _server = std::make_unique<PracticeServer>(_folders);
  _server->log = _log;
  _thread = std::thread([this] { _listener->listen_after_bind(); });
  while (!_listener->is_running()) std::this_thread::yield();  // before that, it could not be stopped
  return true;
}

}  // namespace om
