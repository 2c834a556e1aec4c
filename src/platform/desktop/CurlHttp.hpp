#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/network/Http.hpp"

namespace om {

class CurlHttp : public Http {
 public:
  CurlHttp();
  ~CurlHttp() override;
  CurlHttp(const CurlHttp&) = delete;
  CurlHttp& operator=(const CurlHttp&) = delete;

  Connection send(HttpRequest request, const std::weak_ptr<const void>& life, Callback<HttpReply> run) override;
  // The body is handed out in pieces as it comes, and an empty one once no more will come, whatever the reason.
  Connection receive(const std::string& url, const std::weak_ptr<const void>& life, Callback<std::string_view> piece);
  void turn() override;
  // Whether turns are needed to get on.
  [[nodiscard]] bool busy() const { return !_exchanges.empty(); }

 private:
  struct Exchange;
  Connection begin(std::unique_ptr<Exchange> exchange);
  void finish(void* handle, int result);
  void stopAbandoned();

  void* _multi;
  std::vector<std::unique_ptr<Exchange>> _exchanges;
};

}  // namespace om
