#pragma once

#include <optional>
#include <string>

#include "platform/network/Json.hpp"

namespace om {

// The words behind the names of narrations, from a table that a teacher can edit.
class Narration {
 public:
  explicit Narration(const std::string& folder);

  // "english", "british" or "spanish" gives the voice that speaks it; nothing for any other language.
  [[nodiscard]] std::optional<std::string> voice(const std::string& language) const;

  // "pre_300" is a number inside a sentence, "post_7" one that ends it, "3_4" a fraction; a name that the table does
  // not hold is spoken as its words: "findAnother" as "find another".
  [[nodiscard]] std::string words(const std::string& language, const std::string& name) const;

 private:
  [[nodiscard]] std::string phrase(std::size_t language, const std::string& name) const;
  [[nodiscard]] std::string fraction(std::size_t language, const std::string& top, const std::string& bottom) const;

  Json _table;
};

}  // namespace om
