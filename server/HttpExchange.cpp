/*
 * Turns the bytes that have arrived into a question, and a reply back into bytes, without touching
 * a connection itself. HttpQuestion::read starts from the front each time and keeps nothing
 * between calls, so while the state is Incomplete it has to be called again with the old bytes and
 * the new. Once it is Complete, length tells how many bytes the question took. httpAnswer needs
 * the question beside the reply, because method, origin and closes shape what is sent.
 */
#include "server/HttpExchange.hpp"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <sstream>

namespace om {

namespace {

std::string lowerCase(std::string text) {
  // Taken as unsigned char, because tolower is undefined for the negative values a plain char may
  // have.
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return text;
}

// "%20" and the like; nothing when it is written wrongly or hides a control character.
std::optional<std::string> decode(const std::string& path) {
  std::string text;
  for (std::size_t i = 0; i < path.size(); ++i) {
    if (path[i] != '%') {
      text += path[i];
      continue;
    }
    unsigned value = 0;
    const char* const digits = path.data() + i + 1;
    // The length is tested first, so both digits are there before they are read. "%4g" fails
    // because reading stops after one digit.
    if (i + 2 >= path.size() || std::from_chars(digits, digits + 2, value, 16).ptr != digits + 2 || value < 32)
      return std::nullopt;
    // Decoded just once: "%2541" becomes "%41" and not "A".
    text += static_cast<char>(value);
    i += 2;
  }
  return text;
}

std::map<std::string, std::string> readHeaders(std::istream& lines) {
  std::map<std::string, std::string> headers;
  for (std::string line; std::getline(lines, line);) {
    const std::size_t colon = line.find(':');
    if (colon == std::string::npos) continue;
    const std::size_t first = line.find_first_not_of(" \t", colon + 1);
    const std::size_t last = line.find_last_not_of(" \t\r");
    // Leaves out a header without a value: in "X:\r" first lands on the "\r", but last on the
    // colon before it.
    if (first != std::string::npos && first <= last)
      headers[lowerCase(line.substr(0, colon))] = line.substr(first, last - first + 1);
  }
  return headers;
}

bool isOfThisMachine(const std::string& origin) {
  // The origin must end after the host or go on with a colon, so a longer host name that begins
  // with "localhost" does not match, nor does an empty origin.
  for (const std::string host : {"http://127.0.0.1", "http://localhost"})
    if (origin == host || origin.starts_with(host + ":")) return true;
  return false;
}

const char* reason(int status) {
  switch (status) {
    case 200:
      return "OK";
    case 204:
      return "No Content";
    case 404:
      return "Not Found";
    case 413:
      return "Content Too Large";
    // 400 ends up here, as does a status without a case of its own.
    default:
      return "Bad Request";
  }
}

}  // namespace

HttpQuestion HttpQuestion::read(const std::string& arrived) {
  HttpQuestion question;
  const auto fail = [&](State fault) {
    question.state = fault;
    question.closes = true;
    return question;
  };
  const std::size_t end = arrived.find("\r\n\r\n");
  // While the head has no end, the size of all that arrived counts, so it cannot grow without
  // limit. Once it has one, the body behind it is left out of the measure.
  if (std::min(end, arrived.size()) > LONGEST_HEAD) return fail(State::TooLong);
  if (end == std::string::npos) return question;

  std::istringstream lines(arrived.substr(0, end));
  std::string address;
  std::string version;
  lines >> question.request.method >> address >> version;
  // The query is cut off before decoding, so a "%3F" stays part of the path.
  const auto path = decode(address.substr(0, address.find('?')));
  if (!version.starts_with("HTTP/1.") || !path || !path->starts_with('/')) return fail(State::Bad);
  question.request.path = *path;

  auto headers = readHeaders(lines);
  question.origin = headers["origin"];
  question.closes = lowerCase(headers["connection"]) == "close" || version == "HTTP/1.0";
  // The length of a body is taken from Content-Length alone, so a body sent in chunks could not be
  // measured.
  if (headers.contains("transfer-encoding")) return fail(State::Bad);

  std::size_t body = 0;
  if (const auto length = headers.find("content-length"); length != headers.end()) {
    const char* const last = length->second.data() + length->second.size();
    const auto [stop, error] = std::from_chars(length->second.data(), last, body);
    // A number too large for the type leaves body at 0, hence the look at the error. 1048576 still
    // passes, 1048577 does not; "12x" fails in the next test, as reading stops before the x.
    if (error == std::errc::result_out_of_range || body > LONGEST_BODY) return fail(State::TooLong);
    if (error != std::errc() || stop != last) return fail(State::Bad);
  }
  // The 4 is the blank line: a head of 50 bytes and a body of 10 make 64. The limit above keeps
  // the sum from overflowing.
  question.length = end + 4 + body;
  if (arrived.size() < question.length) {
    question.wantsContinue = lowerCase(headers["expect"]) == "100-continue";
    return question;
  }
  question.request.body = arrived.substr(end + 4, body);
  question.state = State::Complete;
  return question;
}

std::string httpAnswer(const HttpQuestion& question, const PracticeServer::Reply& reply) {
  std::ostringstream answer;
  answer << "HTTP/1.1 " << reply.status << " " << reason(reply.status) << "\r\n"
         << "Content-Length: " << reply.body.size() << "\r\nCache-Control: no-cache\r\n"
         << "X-Content-Type-Options: nosniff\r\n";
  if (!reply.type.empty()) answer << "Content-Type: " << reply.type << "\r\n";
  if (isOfThisMachine(question.origin)) {
    answer << "Access-Control-Allow-Origin: " << question.origin << "\r\nVary: Origin\r\n"
           << "Access-Control-Allow-Headers: Content-Type\r\nAccess-Control-Allow-Methods: GET, POST\r\n";
  }
  if (question.closes) answer << "Connection: close\r\n";
  answer << "\r\n";
  // HEAD gets the same headers, with the Content-Length of the body it is spared.
  if (question.request.method != "HEAD") answer << reply.body;
  return answer.str();
}

}  // namespace om
