#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "controller/task/types/dotCards/ColumnMethod.hpp"

// What is said of the written method: "ten plus two minus seven equals five".
namespace om::columnSpeech {

// A sound, and what it means.
struct Word {
  enum class Of : char { Nothing, Above, Number, Sign, Total };

  std::string file;
  Of of = Of::Nothing;
  std::size_t number = 0;  // which one of those before the equals sign

  friend bool operator==(const Word&, const Word&) = default;
};

// numbers: those of the whole sentence, which tell where each of them begins.
[[nodiscard]] std::vector<Word> sentence(const columnMethod::Column& column, const std::vector<std::string>& numbers,
                                         bool takesAway);
[[nodiscard]] std::vector<Word> total(const columnMethod::Column& column);

// All of it, and what is said when the answer is wrong after all: to be loaded.
[[nodiscard]] std::vector<std::string> filesOf(const std::vector<std::string>& numbers, const std::string& answer,
                                               bool takesAway);

}  // namespace om::columnSpeech
