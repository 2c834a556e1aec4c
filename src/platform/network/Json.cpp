/*
 * Parses JSON within limits of size and depth, writes it, and reads values leniently. The readers
 * do not throw on a wrong kind: member gives a null for what is missing, and the as... functions
 * turn a null into their default, so calls can be nested without checks in between.
 */
#include "platform/network/Json.hpp"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr std::size_t MAX_LENGTH = 16U << 20U;
constexpr int MAX_DEPTH = 64;

// Checked before parsing, as the parser itself goes as deep as it is led.
bool tooDeep(std::string_view text) {
  int depth = 0;
  bool quoted = false;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char letter = text[i];
    if (quoted) {
      // Skips the escaped letter, so that \" does not end the text. Brackets inside quotes are not
      // counted.
      if (letter == '\\') ++i;
      if (letter == '"') quoted = false;
    } else if (letter == '"') {
      quoted = true;
    } else if (letter == '[' || letter == '{') {
      // The 64th open level still passes, the 65th is refused.
      if (++depth > MAX_DEPTH) return true;
    } else if (letter == ']' || letter == '}') {
      --depth;
    }
  }
  return false;
}

}  // namespace

std::optional<Json> parseJson(std::string_view text) {
  if (text.size() > MAX_LENGTH || tooDeep(text)) return std::nullopt;
  // With exceptions switched off, a syntax error comes back as a discarded value.
  Json value = Json::parse(text, nullptr, false);
  if (value.is_discarded()) return std::nullopt;
  return value;
}

// The -1 keeps it in one line and false leaves letters beyond ASCII unescaped. Without replace,
// invalid UTF-8 would make dump throw.
std::string jsonText(const Json& value) { return value.dump(-1, ' ', false, Json::error_handler_t::replace); }

// Works on its own copy, so the caller's record stays whole.
Json withoutSecrets(Json record) {
  static constexpr std::array<std::string_view, 6> SECRETS = {"password",   "pword",  "code",
                                                              "user_token", "aToken", "toolgv"};
  if (!record.is_structured()) return record;
  for (const auto& [name, value] : record.items()) {
    const bool secret = std::find(SECRETS.begin(), SECRETS.end(), name) != SECRETS.end();
    // A listed name hides its whole value, even an object: {"code":{"a":1}} becomes
    // {"code":"..."}. Other values are searched further down, through arrays too.
    value = secret ? Json("...") : withoutSecrets(value);
  }
  return record;
}

const Json& member(const Json& record, std::string_view key) {
  // Static, so that the reference returned for a missing key stays valid. A found member lives
  // only as long as the record.
  static const Json nothing;
  if (!record.is_object()) return nothing;
  const auto found = record.find(std::string(key));
  return found == record.end() ? nothing : *found;
}

std::string asText(const Json& value, const std::string& otherwise) {
  if (value.is_string()) return value.get<std::string>();
  if (value.is_number()) return numberText(value.get<double>());
  if (value.is_boolean()) return value.get<bool>() ? "true" : "false";
  return otherwise;
}

int asInt(const Json& value, int otherwise) {
  const double number = asNumber(value);
  // NaN marks a value that is no number, so a real 0 is kept apart from the default.
  return std::isnan(number) ? otherwise : toInt(number);
}

double asNumber(const Json& value) {
  if (value.is_number()) return value.get<double>();
  if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
  if (value.is_string() && isNumber(value.get<std::string>())) return toNumber(value.get<std::string>());
  return std::nan("");
}

std::vector<std::string> asTexts(const Json& value) {
  std::vector<std::string> texts;
  // A null means no list at all, but a null inside an array becomes an empty text, which keeps the
  // positions of the others.
  if (!value.is_array()) return value.is_null() ? texts : std::vector{asText(value)};
  for (const auto& entry : value) texts.push_back(asText(entry));
  return texts;
}

std::vector<int> asInts(const Json& value) {
  std::vector<int> numbers;
  if (!value.is_array()) return value.is_null() ? numbers : std::vector{asInt(value)};
  // [1, null, "3"] gives 1, 0, 3.
  for (const auto& entry : value) numbers.push_back(asInt(entry));
  return numbers;
}

}  // namespace om
