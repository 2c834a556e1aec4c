#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/network/Json.hpp"

namespace om {

// One position of a task's sentence: a text (a number, a sign, a marker), or the list of the answers it accepts.
class Token {
 public:
  Token() = default;
  explicit Token(std::string text) : _values{std::move(text)} {}
  explicit Token(std::vector<std::string> answers) : _values(std::move(answers)), _isList(true) {}

  [[nodiscard]] bool isList() const { return _isList; }
  [[nodiscard]] const std::vector<std::string>& values() const { return _values; }  // a text counts as a list of one
  [[nodiscard]] const std::string& first() const;                                   // the empty text of an empty list
  // How many solutions are tried because of it: the answers of a list, the letters of a text.
  [[nodiscard]] int length() const;
  [[nodiscard]] bool isSign() const;        // one of the ten, or several to choose from
  [[nodiscard]] bool isComparison() const;  // =, < or >

  friend bool operator==(const Token&, const Token&) = default;

 private:
  std::vector<std::string> _values;
  bool _isList = false;
};

using Sentence = std::vector<Token>;

// A sentence in which each amount is one token: 3, f, 4 is 3/4, and 3, d, 10 is 0.3.
struct JoinedSentence {
  Sentence tokens;
  std::vector<int> places;  // where the tokens of the old one are now

  [[nodiscard]] std::vector<int> placesOf(const std::vector<int>& positions) const;  // each once; -1 stays
};
[[nodiscard]] JoinedSentence joinAmounts(const Sentence& sentence);
// Also the wholes of mixed numbers: 2, 1/4 is "2 1/4".
[[nodiscard]] JoinedSentence joinMixedNumbers(const Sentence& sentence);

// Which kind of pictures a row shows, and at which positions of the sentence it has blanks.
struct DisplayRow {
  std::string kind;
  std::vector<int> fills;

  // A second picture of the sentence, kept back for hints and checks.
  [[nodiscard]] bool isHelp() const { return fills.size() == 1 && fills.front() == -1; }
};

// A task as the server describes it, with the texts inside it read. Task families read their own further keys in
// `data`.
struct TaskDefinition {  // NOLINT(bugprone-exception-escape): moving JSON throws nothing
  Json data;
  std::vector<Sentence> subtasks;
  std::vector<DisplayRow> rows;
  std::vector<std::string> directions;  // narration files
  std::vector<int> audioPositions;      // whose answers the directions name
  std::vector<std::string> taskTypes;   // one for each subtask
  std::string orient;
  std::optional<std::string> wordProblem;
  int requiredSolutions = 1;

  // Nothing when one of the texts inside is broken, or when no task can be built of it: without a row, with an empty
  // sentence, with a blank that has no answer, or with numbers beyond all that pupils meet.
  static std::optional<TaskDefinition> read(const Json& data);

  // The blanks for a kind of tray: of the first row of that kind, or else of a number line. Of bars with numbers it is
  // the row with more blanks.
  [[nodiscard]] std::vector<int> fillsFor(const std::string& sliderType) const;
};

// With its sentences joined: numbers on lines are counted so. Rows of numbers count a mixed number as two, the line and
// what is heard as one.
[[nodiscard]] TaskDefinition withJoinedAmounts(TaskDefinition task);

// A member that holds JSON as a text; nothing when the text is broken. A member that is JSON already is taken as it is.
[[nodiscard]] std::optional<Json> innerJson(const Json& data, std::string_view key);

}  // namespace om
