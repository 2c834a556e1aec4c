#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace om {

// What a pupil types into the blanks of a question, from the first one to the last. A blank is full when it has as many
// digits as its answer, and the next one follows by itself.
class TypedAnswers {
 public:
  static constexpr int DELETE = -1;

  // Keeps what is typed: the answers are told again whenever the question is drawn.
  void expect(std::vector<std::string> answers);

  // A digit or DELETE; whether that changed anything.
  bool hit(int key);

  [[nodiscard]] std::vector<std::string> texts() const;
  [[nodiscard]] bool full() const { return _full; }  // only DELETE does anything
  [[nodiscard]] bool right() const;                  // all of them, once the last is reached

 private:
  bool erase();
  bool append(int digit);

  std::vector<std::string> _answers;
  std::vector<std::optional<std::string>> _texts;  // nothing where no key was hit yet
  std::size_t _current = 0;
  bool _full = false;
};

}  // namespace om
