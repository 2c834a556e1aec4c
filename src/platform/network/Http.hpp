#pragma once

#include <map>
#include <memory>
#include <string>

#include "platform/Callback.hpp"
#include "platform/Connection.hpp"

namespace om {

struct HttpRequest {
  std::string url;  // http or https; anything else fails with SECURITY
  std::string method = "GET";
  std::string body = {};
  std::string contentType = {};
  std::map<std::string, std::string> headers = {};
  std::size_t limit = 16U << 20U;  // a longer reply is a failure
  double patience = 30;            // seconds without a byte, then it is one, too

  static HttpRequest post(std::string url, std::string json) {
    return {.url = std::move(url), .method = "POST", .body = std::move(json), .contentType = "application/json"};
  }
  static HttpRequest form(std::string url, const std::map<std::string, std::string>& fields);
};

struct HttpReply {
  enum Failure : int { NONE = 0, CONNECTION = 2032, SECURITY = 2048, TOO_LONG = 2124 };

  int status = 0;            // 0 when no answer came
  int failure = NONE;        // a status of 400 or more is a CONNECTION failure too
  std::string message = {};  // of the failure, for people
  std::string body = {};

  [[nodiscard]] bool ok() const { return failure == NONE; }
};

// Several exchanges run at once. Begin one with Owner::send; the reply comes with a later turn of the program.
class Http {
 public:
  virtual ~Http() = default;
  virtual Connection send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) = 0;
  // Hands out what has arrived; once a turn.
  virtual void turn() = 0;
};

}  // namespace om
