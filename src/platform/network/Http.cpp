/*
 * Builds a POST request whose body is the fields as form text, with the content type to match.
 */
#include "platform/network/Http.hpp"

#include "platform/network/Form.hpp"

namespace om {

HttpRequest HttpRequest::form(std::string url, const Fields& fields) {
  return {.url = std::move(url),
          .method = "POST",
          .body = formText(fields),
          .contentType = "application/x-www-form-urlencoded"};
}

}  // namespace om
