/*
 * Turns the server's JSON for a task into tokens, rows and narration, and can rewrite the
 * sentences so that an amount counts as one token. `TaskDefinition::read` unpacks the texts inside
 * the JSON first, builds the lists from them and gives nothing if a needed part is broken or can't
 * be solved. `withJoinedAmounts` takes a definition that was read and joins in two passes, amounts
 * before mixed numbers. Each pass records where the old tokens went, so that positions of blanks
 * and narration can follow. The checks made in reading are what the joining relies on: at least
 * one sentence, and a value in each token.
 */
#include "controller/task/TaskDefinition.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/StringUtil.hpp"

namespace om {

namespace {

// The division sign may come as the letters of its escape. A proper escape, with its backslash, is left to the reader.
std::string withDivisionSigns(std::string text) {
  constexpr std::string_view ESCAPE = "u00f7";
  // "8u00f72" becomes "8÷2". An escape behind a backslash is passed over, and the search goes on
  // one byte further, so it can't stop at the same place twice.
  for (auto at = text.find(ESCAPE); at != std::string::npos; at = text.find(ESCAPE, at + 1)) {
    if (at == 0 || text[at - 1] != '\\') text.replace(at, ESCAPE.size(), "÷");
  }
  return text;
}

Token readToken(const Json& value) {
  // A single value becomes a text and an array a list, even an array of one. The difference
  // matters later: `length()` is 2 for "12" but 1 for ["12"].
  if (!value.is_array()) return Token(StringUtil::withoutApostrophes(asText(value)));
  auto texts = asTexts(value);
  std::transform(texts.begin(), texts.end(), texts.begin(), StringUtil::withoutApostrophes);
  return Token(std::move(texts));
}

std::vector<Sentence> readSubtasks(const Json& list) {
  std::vector<Sentence> subtasks;
  // No list gives no subtasks, which `read` then refuses.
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
    // The first member of a record gives the row, its key the kind and its value the blanks:
    // {"bars": [0, 2]} is a row of bars with blanks at 0 and 2. Empty records and other values are
    // passed over.
    if (record.is_object() && !record.empty()) rows.push_back({record.begin().key(), asInts(record.begin().value())});
  }
  return rows;
}

std::vector<std::string> readTaskTypes(const Json& value, std::size_t subtasks) {
  // An array for a single subtask is set aside, which leaves that subtask an empty type. Otherwise
  // a short list is filled up with its last type and a long one cut: "4", "5" for three subtasks
  // become "4", "5", "5".
  auto types = value.is_array() && subtasks == 1 ? std::vector<std::string>() : asTexts(value);
  const std::string last = types.empty() ? "" : types.back();
  types.resize(subtasks, last);
  return types;
}

// The sums of a sentence must fit in an int.
bool isTooHigh(const std::string& text) {
  // Ten million itself still passes. With an int of 32 bits, some two hundred such numbers can be
  // added before it overflows.
  constexpr double HIGHEST = 10'000'000;
  return std::abs(toNumber(text)) > HIGHEST;
}

bool allCanBeShown(const std::vector<std::string>& values) {
  return std::none_of(values.begin(), values.end(), isTooHigh);
}

// A blank that accepts no answer could never be filled.
bool canBeSolved(const Sentence& sentence) {
  // An empty sentence has to be refused by itself, as `all_of` is true of nothing. The same goes
  // for a token without values, on which `joinTokens` could not work.
  return !sentence.empty() && std::all_of(sentence.begin(), sentence.end(), [](const Token& token) {
    return !token.values().empty() && allCanBeShown(token.values());
  });
}

// Of several answers, the first of one belongs to the first of the other; the
// last one serves all that are left.
template <class Join>
std::optional<Token> joinTokens(const Token& first, const Token& second, const Join& join) {
  const auto& firsts = first.values();
  const auto& seconds = second.values();
  std::vector<std::string> texts;
  // The answers 1 and 2 above a single 4 give 1/4 and 2/4. Both tokens need at least one value, or
  // `size() - 1` would wrap around.
  for (std::size_t i = 0; i < std::max(firsts.size(), seconds.size()); ++i) {
    const std::optional<Amount> amount =
        join(firsts[std::min(i, firsts.size() - 1)], seconds[std::min(i, seconds.size() - 1)]);
    // One pair that makes no amount gives up the whole join, and the caller keeps the tokens
    // apart.
    if (!amount) return std::nullopt;
    texts.push_back(amount->text());
  }
  // A single result becomes a text, even if it came from lists of one.
  return texts.size() == 1 ? Token(texts.front()) : Token(texts);
}

std::optional<Token> joinAnswers(const Token& above, const std::string& mark, const Token& below) {
  return joinTokens(above, below,
                    [&](const std::string& top, const std::string& bottom) { return Amount::join(top, mark, bottom); });
}

std::optional<Token> withWholes(const Token& wholes, const Token& fractions) {
  return joinTokens(wholes, fractions,
                    [](const std::string& whole, const std::string& rest) { return Amount::read(whole + " " + rest); });
}

}  // namespace

const std::string& Token::first() const {
  // Static, because the caller gets a reference that must outlive the call.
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
// `StringUtil::sign` gives back unchanged what it doesn't know as a sign. Of a list, the first
// answer decides.
bool Token::isSign() const { return StringUtil::sign(first()) != first(); }

std::vector<int> JoinedSentence::placesOf(const std::vector<int>& positions) const {
  std::vector<int> found;
  for (const int position : positions) {
    // Positions outside the sentence, such as the -1 of a help row, pass through unchanged. Where
    // 3, f, 4 became one token, the positions 0 and 2 both lead to 0, which is listed once.
    const bool known = position >= 0 && position < std::ssize(places);
    const int place = known ? places[static_cast<std::size_t>(position)] : position;
    if (std::find(found.begin(), found.end(), place) == found.end()) found.push_back(place);
  }
  return found;
}

JoinedSentence joinAmounts(const Sentence& sentence) {
  JoinedSentence joined;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    const bool isAmount = i + 2 < sentence.size() && Amount::isMark(sentence[i + 1].first());
    const auto amounts = isAmount ? joinAnswers(sentence[i], sentence[i + 1].first(), sentence[i + 2]) : std::nullopt;
    // Must come before the token is added, while the size is still the index it will get. For 3,
    // f, 4, = the places are 0, 0, 0, 1.
    joined.places.insert(joined.places.end(), amounts ? 3 : 1, static_cast<int>(joined.tokens.size()));
    joined.tokens.push_back(amounts.value_or(sentence[i]));
    if (amounts) i += 2;
  }
  return joined;
}

JoinedSentence joinMixedNumbers(const Sentence& sentence) {
  JoinedSentence joined;
  for (const Token& token : sentence) {
    // 0 begins none: "0", "1/4" are two labels of a line.
    const bool afterWhole =
        !joined.tokens.empty() && isNumber(joined.tokens.back().first()) && toNumber(joined.tokens.back().first()) > 0;
    // For 2, 1/4 the last token is replaced by "2 1/4", and both old tokens get its place.
    const auto mixed = afterWhole && Amount::isFraction(token.first()) ? withWholes(joined.tokens.back(), token)  //
                                                                       : std::nullopt;
    if (mixed) {
      joined.tokens.back() = *mixed;
    } else {
      joined.tokens.push_back(token);
    }
    joined.places.push_back(static_cast<int>(joined.tokens.size()) - 1);
  }
  return joined;
}

TaskDefinition withJoinedAmounts(TaskDefinition task) {
  // Has to happen before the joining, which reads the mark: 3, f, 10 would become 3/10 instead of
  // 0.3. Lists that contain an "f" don't equal the plain token and stay.
  if (asText(member(task.data, "representation")) == "numberLineDecimals") {
    for (Sentence& sentence : task.subtasks) std::replace(sentence.begin(), sentence.end(), Token("f"), Token("d"));
  }
  // These places count from the sentence whose amounts are joined already, so a position takes 3/4
  // as one token and moves just for mixed numbers. The first sentence serves for the rows and the
  // narration, and is read here before the loop below rewrites it.
  const JoinedSentence first = joinMixedNumbers(joinAmounts(task.subtasks.front()).tokens);
  for (DisplayRow& row : task.rows) {
    if (row.kind != "numberLine") row.fills = first.placesOf(row.fills);
  }
  task.audioPositions = first.placesOf(task.audioPositions);
  for (Sentence& sentence : task.subtasks) sentence = joinMixedNumbers(joinAmounts(sentence).tokens).tokens;
  return task;
}

std::optional<Json> innerJson(const Json& data, std::string_view key) {
  const Json& value = member(data, key);
  return value.is_string() ? parseJson(value.get<std::string>()) : std::optional(value);
}

std::optional<TaskDefinition> TaskDefinition::read(const Json& data) {
  // The copy is for repairing the division signs; `data` keeps the description as it came.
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
  // A taskType that doesn't parse as JSON is taken as the text it is.
  definition.taskTypes =
      readTaskTypes(innerJson(data, "taskType").value_or(member(data, "taskType")), definition.subtasks.size());
  definition.orient = asText(member(data, "orient"));
  if (const std::string text = asText(member(data, "wp")); !trimmed(text).empty()) definition.wordProblem = text;
  definition.requiredSolutions = std::max(asInt(member(data, "requiredSolutions")), 1);
  return definition;
}

std::vector<int> TaskDefinition::fillsFor(const std::string& sliderType) const {
  const auto ofKind = [&](const std::string& kind) {
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const DisplayRow& each) { return each.kind == kind; });
    return row == rows.end() ? std::vector<int>{} : row->fills;
  };
  if (sliderType == "barsnumbers") {
    // With equally many blanks the numbers win; a missing row counts as one without blanks.
    const auto bars = ofKind("bars");
    const auto numbers = ofKind("numbers");
    return bars.size() > numbers.size() ? bars : numbers;
  }
  // The order of the rows decides: the first that is of the tray's kind or a number line gives the
  // blanks.
  for (const auto& row : rows) {
    if (row.kind == sliderType || row.kind == "numberLine") return row.fills;
  }
  return {};
}

}  // namespace om
