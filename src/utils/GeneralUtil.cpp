#include "utils/GeneralUtil.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"
#include "utils/MathUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::GeneralUtil {
namespace {

void insertAtRandom(std::vector<int>& list, int value, int range) {
  const auto place = static_cast<std::size_t>(roundHalfUp(MathUtil::random() * range));
  list.insert(list.begin() + static_cast<std::ptrdiff_t>(std::min(place, list.size())), value);
}

bool looselyEqual(const Json& a, const Json& b) {
  return a.is_number() || b.is_number() ? asNumber(a) == asNumber(b) : a == b;
}

}  // namespace

std::string signSound(std::string_view sign) {
  std::string word = StringUtil::sign(sign);
  if (word == "multiply") return "times";
  if (word == "divide") return "dividedBy";
  if (word == "less") return "isLessThan";
  if (word == "greater") return "isGreaterThan";
  return word;
}

std::vector<std::string> numberSounds(const std::string& number, bool closing) {
  auto files = StringUtil::separate(number, 2);
  for (auto& file : files) {
    if (file == ".") {
      file = "point";
    } else {
      file.insert(0, closing && &file == &files.back() ? "post_" : "pre_");
    }
  }
  return files;
}

std::vector<SoundCue> soundsOfNumber(const std::string& number) {
  std::vector<SoundCue> cues;
  for (const auto& part : StringUtil::separate(number, 2)) {
    if (part == ".") {
      cues.push_back(languageCue("point"));
    } else {
      for (const auto* const voice : {"pre_", "post_"}) cues.push_back(languageCue(voice + part));
    }
  }
  return cues;
}

std::vector<SoundCue> convertNumberToAudio(const std::string& number, int pos, const std::string& prefix) {
  std::vector<SoundCue> cues;
  const auto speak = [&](const std::string& file) { cues.push_back(languageCue(file, pos)); };
  if (std::isnan(toNumber(number))) {
    speak(number);
    return cues;
  }
  double rest = 0;
  bool restSpoken = false;
  for (const auto& part : StringUtil::separate(number)) {
    if (toInt(part) >= 100) {
      speak((cues.empty() ? prefix : "post_") + part);
    } else {
      rest += toInt(part);
      restSpoken = true;
    }
  }
  if (restSpoken) speak((cues.empty() ? prefix : "post_") + numberText(rest));
  return cues;
}

double setPrecision(double number, int places) {
  const double factor = std::pow(10, places);
  return roundHalfUp(number * factor) / factor;
}

double roundDecimal(double number, int places) {
  const double factor = std::pow(10, places);
  return toInt(roundHalfUp(number * factor)) / factor;
}

std::vector<int> getRandomList(int total, bool lockFirst) {
  std::vector<int> list;
  if (total <= 0) return list;
  for (int i = 1; i < total; ++i) insertAtRandom(list, i, i);
  insertAtRandom(list, 0, total - 1);
  if (lockFirst && list.front() == 0) std::rotate(list.begin(), list.begin() + 1, list.end());
  return list;
}

bool contains(const std::vector<int>& positions, std::ptrdiff_t position) {
  return std::find(positions.begin(), positions.end(), position) != positions.end();
}

const Json& findObjectInArray(const Json& list, std::string_view property, const Json& value) {
  static const Json nothing;
  for (const auto& record : list) {
    if (record.contains(property) && looselyEqual(member(record, property), value)) return record;
  }
  return nothing;
}

std::string objectToString(const Json& record) {
  std::string text;
  for (const auto& [key, value] : record.items()) {
    text += key + " = " + (value.is_string() ? value.get<std::string>() : value.dump()) + ",  ";
  }
  return text;
}

}  // namespace om::GeneralUtil
