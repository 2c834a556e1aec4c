/*
 * Carries out HTTP exchanges on one curl multi handle, without threads: the network moves and
 * callbacks run inside turn(), which must be called again and again. Sending or receiving wraps
 * the request in an Exchange, which stays in the list until it is over or abandoned. Curl keeps
 * bare pointers into an Exchange, so it lives on the heap at a fixed address, and its handle is
 * detached from the multi handle before it is destroyed.
 */
#include "platform/desktop/CurlHttp.hpp"

#include <curl/curl.h>

#include <algorithm>
#include <cmath>

#include "platform/Platform.hpp"
#include "platform/machine/Host.hpp"

namespace om {

namespace {

constexpr long CONNECT_SECONDS = 15;
constexpr long MAX_SECONDS = 600;
constexpr long MAX_REDIRECTS = 8;
// 67108864 bytes, counted over the whole life of a stream and not per piece.
constexpr std::size_t MAX_STREAM = 64U << 20U;
constexpr const char* PROTOCOLS = "http,https";

// A proxy has no way back to this machine.
bool isLocal(const std::string& url) {
  return url.starts_with("http://127.0.0.1") || url.starts_with("http://localhost");
}

}  // namespace

struct CurlHttp::Exchange {
  HttpRequest request;
  std::weak_ptr<const void> life;
  // Either this or piece is set: run gets the complete reply once, piece gets the body bit by bit.
  Callback<HttpReply> run = {};
  Callback<std::string_view> piece = {};
  std::shared_ptr<Link> link = std::make_shared<Link>();
  CURL* easy = nullptr;
  curl_slist* headers = nullptr;
  HttpReply reply = {};
  // Counts all bytes received; the body cannot tell, since a stream empties it whenever a piece is
  // handed out.
  std::size_t length = 0;
  bool over = false;

  Exchange(HttpRequest toSend, std::weak_ptr<const void> asker) : request(std::move(toSend)), life(std::move(asker)) {}
  ~Exchange() {
    // The handle goes before the header list it refers to. For a refused address both are still
    // null, which curl accepts.
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
  }
  Exchange(const Exchange&) = delete;
  Exchange& operator=(const Exchange&) = delete;

  [[nodiscard]] bool wanted() const { return link->wanted && !life.expired(); }

  void fail(HttpReply::Failure failure, std::string message) {
    reply.failure = failure;
    reply.message = std::move(message);
  }

  void header(const std::string& name, const std::string& value) {
    headers = curl_slist_append(headers, (name + ": " + value).c_str());
  }

  static std::size_t receive(const char* bytes, std::size_t size, std::size_t count, void* exchange) {
    auto& self = *static_cast<Exchange*>(exchange);
    self.length += size * count;
    // Taking fewer bytes than offered makes curl break off the transfer. The length is raised
    // beforehand, so conclude() can see that the limit was the reason.
    if (self.length > self.request.limit) return 0;
    self.reply.body.append(bytes, size * count);
    return size * count;
  }

  void prepare() {
    easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, PROTOCOLS);
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, PROTOCOLS);
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, MAX_REDIRECTS);
    // At least one second, because 0 would switch curl's limits off or back to their defaults: 0.2
    // rounds to 0 and becomes 1.
    const long patience = std::max(1L, std::lround(request.patience));
    // A patience of 30 still allows 15 seconds for connecting; a patience of 5 allows 5.
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, std::min(CONNECT_SECONDS, patience));
    // Together with the next line: gives up when less than one byte per second arrives for that
    // long, so a slow but steady reply may take longer than the patience.
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, patience);
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(easy, CURLOPT_TIMEOUT, MAX_SECONDS);
    // Keeps curl from using signals for its timeouts, which would reach the whole process.
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
    if (isLocal(request.url)) curl_easy_setopt(easy, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Exchange::receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    if (request.method == "POST") {
      curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      // Curl does not copy the body, so request.body must stay unchanged until the exchange is
      // over. The size set above lets it contain zero bytes.
      curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.c_str());
      header("Content-Type", request.contentType);
      header("Expect", "");
    } else if (request.method != "GET") {
      curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    for (const auto& [name, value] : request.headers) header(name, value);
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
  }

  [[nodiscard]] bool leadsElsewhere() const {
    const char* last = nullptr;
    curl_easy_getinfo(easy, CURLINFO_EFFECTIVE_URL, &last);
    return last != nullptr && !isWebAddress(last);
  }

  void conclude(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    reply.status = static_cast<int>(status);
    // Asked first, since breaking off at the limit also yields an error result and would otherwise
    // be reported as a connection failure.
    if (length > request.limit) {
      fail(HttpReply::TOO_LONG, "The reply is longer than " + std::to_string(request.limit) + " bytes.");
    } else if (result == CURLE_UNSUPPORTED_PROTOCOL && leadsElsewhere()) {  // else what came was no HTTP
      fail(HttpReply::SECURITY, "The server leads to an address that is no web address.");
    } else if (result != CURLE_OK) {
      fail(HttpReply::CONNECTION, curl_easy_strerror(result));
    } else if (status >= 400) {
      fail(HttpReply::CONNECTION, "The server answers with status " + std::to_string(status) + ".");
    }
    over = true;
  }

  // What has come since the last time; of an error page nothing.
  void handOutPiece() {
    long status = 0;
    if (easy) curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    // Taken out before the callback runs, so the same bytes are not handed out twice.
    const std::string body = std::exchange(reply.body, {});
    if (status < 400 && !body.empty()) Platform::current().guard([&] { piece(body); });
    // An empty piece marks the end, after success and failure alike. The callback above may have
    // ended the connection, so wanted() is asked again.
    if (over && wanted()) Platform::current().guard([&] { piece(std::string_view()); });
  }
};

CurlHttp::CurlHttp() : _multi(curl_multi_init()) {}

CurlHttp::~CurlHttp() {
  // Handles leave the multi handle first, then they are cleaned up with their exchanges, and the
  // multi handle goes last.
  for (const auto& exchange : _exchanges) curl_multi_remove_handle(_multi, exchange->easy);
  _exchanges.clear();
  curl_multi_cleanup(_multi);
}

Connection CurlHttp::send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) {
  auto exchange = std::make_unique<Exchange>(std::move(request), life);
  exchange->run = std::move(run);
  return begin(std::move(exchange));
}

Connection CurlHttp::receive(const std::string& url, const std::weak_ptr<const void>& life,
                             Callback<std::string_view> piece) {
  auto exchange = std::make_unique<Exchange>(HttpRequest{.url = url, .limit = MAX_STREAM}, life);
  exchange->piece = std::move(piece);
  return begin(std::move(exchange));
}

Connection CurlHttp::begin(std::unique_ptr<Exchange> exchange) {
  if (isWebAddress(exchange->request.url)) {
    exchange->prepare();
    curl_multi_add_handle(_multi, exchange->easy);
  } else {
    // A refused address still joins the list, already over, so the asker hears of it in a turn and
    // not from within its own call.
    exchange->fail(HttpReply::SECURITY, "This is no web address.");
    exchange->over = true;
  }
  return Connection(_exchanges.emplace_back(std::move(exchange))->link);
}

void CurlHttp::turn() {
  // Comes first, so that no more data is fetched for askers who have gone.
  stopAbandoned();
  int running = 0;
  curl_multi_perform(_multi, &running);
  int left = 0;
  while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
    // NOLINTNEXTLINE(cppcoreguidelines-pro-type-union-access)
    if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
  }

  // Callbacks may begin and abandon others.
  std::vector<std::unique_ptr<Exchange>> over;
  // Stable, so that both the remaining and the finished exchanges keep the order in which they
  // were begun.
  const auto firstOver =
      std::stable_partition(_exchanges.begin(), _exchanges.end(), [](const auto& exchange) { return !exchange->over; });
  std::move(firstOver, _exchanges.end(), std::back_inserter(over));
  _exchanges.erase(firstOver, _exchanges.end());
  // Callbacks may add to _exchanges and so move its elements; the pointers collected here stay
  // valid, because abandoning just sets a flag and the erasing waits for the next turn.
  std::vector<Exchange*> coming;
  for (const auto& exchange : _exchanges) {
    if (exchange->piece) coming.push_back(exchange.get());
  }
  for (Exchange* const exchange : coming) {
    if (exchange->wanted()) exchange->handOutPiece();
  }
  for (const auto& exchange : over) {
    // Asked right before the call, as an earlier callback in this turn may have ended this
    // exchange.
    if (!exchange->wanted()) continue;
    if (exchange->piece) {
      // Hands out the bytes that came last and then the empty piece.
      exchange->handOutPiece();
    } else {
      Platform::current().guard([&] { exchange->run(exchange->reply); });
    }
  }
}

void CurlHttp::finish(void* handle, int result) {
  // Handles in the multi handle belong to exchanges in this list, so the search succeeds.
  const auto found = std::find_if(_exchanges.begin(), _exchanges.end(),
                                  [&](const auto& exchange) { return exchange->easy == handle; });
  (*found)->conclude(static_cast<CURLcode>(result));
  curl_multi_remove_handle(_multi, handle);
}

void CurlHttp::stopAbandoned() {
  std::erase_if(_exchanges, [this](const auto& exchange) {
    const bool abandoned = !exchange->wanted();
    // Must happen before the erasure destroys the exchange, whose destructor cleans up the handle.
    if (abandoned && exchange->easy) curl_multi_remove_handle(_multi, exchange->easy);
    return abandoned;
  });
}

}  // namespace om
