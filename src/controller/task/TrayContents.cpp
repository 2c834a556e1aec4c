/*
 * Turns the tokens of a task into the values of its tray. Each token loses its apostrophes, is
 * tried as the name of a family, then as a removal, and is otherwise kept as a value. The list
 * grows from left to right, so the order of the tokens decides the result.
 */
#include "controller/task/TrayContents.hpp"

#include <algorithm>
#include <map>

#include "utils/StringUtil.hpp"

namespace om {

namespace {

std::vector<std::string> multiples(int unit, int first) {
  std::vector<std::string> values;
  for (int i = first; i <= 10; ++i) values.push_back(std::to_string(i * unit));
  return values;
}

// With "0" as zeros the digits give 0.01 to 0.09.
std::vector<std::string> decimals(const std::string& zeros) {
  std::vector<std::string> values = {"0"};
  for (int digit = 1; digit <= 9; ++digit) values.push_back("0." + zeros + std::to_string(digit));
  return values;
}

const std::vector<std::string>* family(const std::string& token) {
  static const std::map<std::string, std::vector<std::string>> FAMILIES = {
      {"1s", multiples(1, 0)}, {"10s", multiples(10, 1)}, {"100s", multiples(100, 1)}, {"1000s", multiples(1000, 1)},
      {".1s", decimals("")},   {".01s", decimals("0")},   {".001s", decimals("00")}};
  const auto found = FAMILIES.find(token);
  return found == FAMILIES.end() ? nullptr : &found->second;
}

}  // namespace

std::vector<std::string> expandTrayTokens(const std::vector<std::string>& tokens) {
  std::vector<std::string> contents;
  const auto append = [&](const std::string& value) {
    if (std::find(contents.begin(), contents.end(), value) == contents.end()) contents.push_back(value);
  };
  for (const auto& each : tokens) {
    const std::string token = StringUtil::withoutApostrophes(each);
    if (const auto* const values = family(token)) {
      for (const auto& value : *values) append(value);
    } else if (token.find('x') != std::string::npos) {
      // The first character is dropped and the rest looked up: "x5" takes out "5". Only values
      // already in the list can go, so a later token may bring one back.
      const auto found = std::find(contents.begin(), contents.end(), token.substr(1));
      if (found != contents.end()) contents.erase(found);
    } else {
      append(token);
    }
  }
  return contents;
}

}  // namespace om
