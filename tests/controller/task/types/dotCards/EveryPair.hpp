#pragma once

#include <string>
#include <vector>

#include "controller/task/types/dotCards/ColumnMethod.hpp"

namespace om {

// All numbers of so many places with these digits alone, in order.
inline std::vector<int> numbersOf(const std::vector<int>& digits, int places) {
  std::vector<int> numbers = {0};
  for (int place = 0; place < places; ++place) {
    std::vector<int> longer;
    for (const int number : numbers) {
      for (const int digit : digits) longer.push_back(10 * number + digit);
    }
    numbers = longer;
  }
  return numbers;
}

// check(greater, smaller)
template <class Check>
void forEachPair(const std::vector<int>& numbers, const Check& check) {
  for (const int greater : numbers) {
    for (const int smaller : numbers) {
      if (smaller <= greater) check(greater, smaller);
    }
  }
}

// 45 with two decimals is "0.45".
inline std::string withDecimals(int number, int decimals) {
  return columnMethod::amountOf(number, static_cast<Place>(-decimals));
}

}  // namespace om
