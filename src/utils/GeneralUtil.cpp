/*
 * Small helpers without state of their own: rounding to places, random orders drawn from MathUtil,
 * and searches in lists and JSON records.
 */
#include "utils/GeneralUtil.hpp"

#include <algorithm>
#include <cmath>

#include "platform/Numbers.hpp"
#include "platform/network/Json.hpp"
#include "utils/MathUtil.hpp"

namespace om::GeneralUtil {
namespace {

// The rounded place can lie one beyond the end, as when the list is still empty and the range is
// 1, so it is held to the size of the list.
void insertAtRandom(std::vector<int>& list, int value, int range) {
  const auto place = static_cast<std::size_t>(roundHalfUp(MathUtil::random() * range));
  list.insert(list.begin() + static_cast<std::ptrdiff_t>(std::min(place, list.size())), value);
}

bool looselyEqual(const Json& a, const Json& b) {
  return a.is_number() || b.is_number() ? asNumber(a) == asNumber(b) : a == b;
}

}  // namespace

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
  // The 0 goes in last. If it lands in front and may not, the rotation moves it to the end: 0 2 1
  // becomes 2 1 0.
  insertAtRandom(list, 0, total - 1);
  if (lockFirst && list.front() == 0) std::rotate(list.begin(), list.begin() + 1, list.end());
  return list;
}

bool contains(const std::vector<int>& positions, std::ptrdiff_t position) {
  return std::find(positions.begin(), positions.end(), position) != positions.end();
}

const Json& findObjectInArray(const Json& list, std::string_view property, const Json& value) {
  // Static, because a reference to it is returned. A record that is found belongs to the list,
  // which must outlive its use.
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
