/*
 * Sends requests through the page's script and polls for the replies, so nothing here waits. send
 * starts an exchange and files it in _exchanges; turn then asks after each one and runs its
 * callback, keeps it for the next turn, or drops it when it is no longer wanted. A refused address
 * takes the same path, so its failure too is told from turn and not from within send.
 */
#include "platform/web/WebHttp.hpp"

#include <optional>

#include "platform/Platform.hpp"
#include "platform/machine/Host.hpp"
#include "platform/web/PageMemory.hpp"

// The functions of Http.js.
extern "C" {
int httpSend(const char* url, const char* method, const char* headers, const char* body, std::size_t bodySize,
             std::size_t limit, double patience);
void httpAbandon(int number);
int httpArrived(int number, int* status, int* tooLong);
char* httpTake(int number, char* body);
}

namespace om {

namespace {

HttpReply failed(int status, HttpReply::Failure failure, std::string message) {
  return {.status = status, .failure = failure, .message = std::move(message)};
}

std::optional<HttpReply> replyTo(int number, std::size_t limit) {
  if (number == 0) return failed(0, HttpReply::SECURITY, "This is no web address.");
  HttpReply reply;
  int tooLong = 0;
  const int size = httpArrived(number, &reply.status, &tooLong);
  // A negative size means that the reply is still under way, and turn will ask again.
  if (size < 0) return std::nullopt;
  // The body needs its full size before httpTake writes into it.
  reply.body.resize(static_cast<std::size_t>(size));
  const std::string message = pageText(httpTake(number, reply.body.data()));
  if (tooLong != 0) {
    return failed(reply.status, HttpReply::TOO_LONG, "The reply is longer than " + std::to_string(limit) + " bytes.");
  }
  if (reply.status == 0) return failed(0, HttpReply::CONNECTION, message);
  // Unlike the failures above, a status such as 404 keeps the body, so the caller can still read
  // what the server sent.
  if (reply.status >= 400) {
    reply.failure = HttpReply::CONNECTION;
    reply.message = "The server answers with status " + std::to_string(reply.status) + ".";
  }
  return reply;
}

}  // namespace

Connection WebHttp::send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) {
  int number = 0;
  if (isWebAddress(request.url)) {
    std::string headers;
    // Headers travel as one text of alternating lines, name then value, each ended by a line
    // break.
    if (!request.contentType.empty()) headers = "Content-Type\n" + request.contentType + '\n';
    for (const auto& [name, value] : request.headers) headers.append(name).append("\n").append(value).append("\n");
    number = httpSend(request.url.c_str(), request.method.c_str(), headers.c_str(), request.body.data(),
                      request.body.size(), request.limit, request.patience);
  }
  // The exchange and the returned Connection share the link, by which turn learns whether the
  // reply is still wanted.
  _exchanges.push_back({number, request.limit, life, std::move(run), std::make_shared<Link>()});
  return Connection(_exchanges.back().link);
}

void WebHttp::turn() {
  // Callbacks may begin and abandon others.
  for (auto& exchange : std::exchange(_exchanges, {})) {
    if (!exchange.wanted()) {
      if (exchange.number != 0) httpAbandon(exchange.number);
    } else if (const auto reply = replyTo(exchange.number, exchange.limit)) {
      Platform::current().guard([&] { exchange.run(*reply); });
    } else {
      _exchanges.push_back(std::move(exchange));
    }
  }
}

}  // namespace om
