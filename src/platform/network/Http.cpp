#include "platform/network/Http.hpp"

#include <string_view>

namespace om {

namespace {

std::string formEncoded(std::string_view text) {
  static constexpr std::string_view PLAIN = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._*";
  static constexpr std::string_view DIGITS = "0123456789ABCDEF";
  std::string result;
  for (const unsigned char letter : text) {
    if (PLAIN.find(static_cast<char>(letter)) != std::string_view::npos) {
      result += static_cast<char>(letter);
    } else if (letter == ' ') {
      result += '+';
    } else {
      result += {'%', DIGITS[letter >> 4U], DIGITS[letter & 15U]};
    }
  }
  return result;
}

}  // namespace

HttpRequest HttpRequest::form(std::string url, const std::map<std::string, std::string>& fields) {
  std::string body;
  for (const auto& [name, value] : fields) {
    if (!body.empty()) body += '&';
    body += formEncoded(name) + '=' + formEncoded(value);
  }
  return {.url = std::move(url),
          .method = "POST",
          .body = std::move(body),
          .contentType = "application/x-www-form-urlencoded"};
}

}  // namespace om
