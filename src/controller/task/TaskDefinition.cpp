#include "controller/task/TaskDefinition.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Numbers.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

// The division sign may come as the letters of its escape. A proper escape, with its backslash, is left to the reader.
std::string withDivisionSigns(std::string text) {
  constexpr std::string_view ESCAPE = "u00f7";
  for (auto at = text.find(ESCAPE); at != std::string::npos; at = text.find(ESCAPE, at + 1)) {
    if (at == 0 || text[at - 1] != '\\') text.replace(at, ESCAPE.size(), "÷");
  }
  return text;
}

Token readToken(const Json& value) { return value.is_array() ? Token(asTexts(value)) : Token(asText(value)); }

std::vector<Sentence> readSubtasks(const Json& list) {
  std::vector<Sentence> subtasks;
  if (!list.is_array()) return subtasks;
  for (const auto& subtask : list) {
    Sentence sentence;
    for (const auto& token : subtask) sentence.push_back(readToken(token));
    subtasks.push_back(std::move(sentence));
  }
  return subtasks;
}

std::vector<DisplayRow> readRows(const Json& list) {
  std::vector<DisplayRow> rows;
  for (const auto& record : list) {
    if (record.is_object() && !record.empty()) rows.push_back({record.begin().key(), asInts(record.begin().value())});
  }
  return rows;
}

std::vector<std::string> readTaskTypes(const Json& value, std::size_t subtasks) {
  auto types = value.is_array() && subtasks == 1 ? std::vector<std::string>() : asTexts(value);
  const std::string last = types.empty() ? "" : types.back();
  types.resize(subtasks, last);
  return types;
}

// The sums of a sentence must fit in an int.
bool isTooHigh(const std::string& text) {
  constexpr double HIGHEST = 10'000'000;
  return std::abs(toNumber(text)) > HIGHEST;
}

bool allCanBeShown(const std::vector<std::string>& values) {
  return std::none_of(values.begin(), values.end(), isTooHigh);
}

// A blank that accepts no answer could never be filled.
bool canBeSolved(const Sentence& sentence) {
  return !sentence.empty() && std::all_of(sentence.begin(), sentence.end(), [](const Token& token) {
    return !token.values().empty() && allCanBeShown(token.values());
  });
}

}  // namespace

const std::string& Token::first() const {
  static const std::string nothing;
  return _values.empty() ? nothing : _values.front();
}

int Token::length() const {
  if (_isList) return static_cast<int>(_values.size());
  // Letters, not bytes: the division sign is one.
  return static_cast<int>(
      std::count_if(first().begin(), first().end(), [](char byte) { return (byte & 0xC0) != 0x80; }));
}

bool Token::isComparison() const { return first() == "=" || first() == "<" || first() == ">"; }
bool Token::isSign() const { return !_isList && StringUtil::sign(first()) != first(); }

std::optional<Json> innerJson(const Json& data, std::string_view key) {
  const Json& value = member(data, key);
  return value.is_string() ? parseJson(value.get<std::string>()) : std::optional(value);
}

std::optional<TaskDefinition> TaskDefinition::read(const Json& data) {
  Json task = data;
  if (member(task, "taskArray").is_string()) task["taskArray"] = withDivisionSigns(asText(task["taskArray"]));
  const auto sentences = innerJson(task, "taskArray");
  const auto rows = innerJson(task, "displayArray");
  const auto directions = innerJson(task, "directionsArray");
  const auto audio = innerJson(task, "audReqArray");
  const auto tray = innerJson(task, "sliderContents");
  if (!sentences || !rows || !directions || !audio || !tray || !allCanBeShown(asTexts(*tray))) return std::nullopt;

  TaskDefinition definition;
  definition.data = data;
  definition.subtasks = readSubtasks(*sentences);
  definition.rows = readRows(*rows);
  const auto& subtasks = definition.subtasks;
  if (subtasks.empty() || definition.rows.empty() || !std::all_of(subtasks.begin(), subtasks.end(), canBeSolved))
    return std::nullopt;
  definition.directions = asTexts(*directions);
  definition.audioPositions = asInts(*audio);
  definition.taskTypes =
      readTaskTypes(innerJson(data, "taskType").value_or(member(data, "taskType")), definition.subtasks.size());
  definition.orient = asText(member(data, "orient"));
  if (const Json& text = member(data, "wp"); text.is_string()) definition.wordProblem = text.get<std::string>();
  definition.requiredSolutions = std::max(asInt(member(data, "requiredSolutions")), 1);
  return definition;
}

std::vector<int> TaskDefinition::fillsFor(const std::string& sliderType) const {
  const auto ofKind = [&](const std::string& kind) {
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const DisplayRow& each) { return each.kind == kind; });
    return row == rows.end() ? std::vector<int>{} : row->fills;
  };
  if (sliderType == "barsnumbers") {
    const auto bars = ofKind("bars");
    const auto numbers = ofKind("numbers");
    return bars.size() > numbers.size() ? bars : numbers;
  }
  for (const auto& row : rows) {
    if (row.kind == sliderType || row.kind == "numberLine") return row.fills;
  }
  return {};
}

}  // namespace om
