#pragma once

#include <cstddef>
#include <optional>
#include <string>

#include "controller/task/TaskDefinition.hpp"

namespace om {

// The words under the two sides of a comparison.
struct ComparisonWords {
  std::string before;
  std::string after;

  // What is said of the side that is the same, more or less; nothing when the sentence compares nothing.
  static std::optional<ComparisonWords> of(const Sentence& sentence, const std::string& same, const std::string& more,
                                           const std::string& less);
  // The comparison sign's place; "moremodel" and "lessmodel" stand for signs too.
  static std::optional<std::size_t> signIn(const Sentence& sentence);
};

}  // namespace om
