#pragma once

#include <array>
#include <random>
#include <string>
#include <vector>

#include "platform/network/Json.hpp"

namespace om {

// Spoils what comes from outside, the same way for the same seed.
class Damage {
 public:
  explicit Damage(unsigned seed) : _chance(seed) {}

  // Some places deep inside get lost, doubled or another content.
  void spoil(Json& data) {
    for (std::size_t times = 1 + below(2); times > 0; --times) spoilPart(data);
  }

  // Some stretches get lost, doubled or replaced.
  void spoil(std::string& text) {
    static constexpr std::array PIECES = {"", "0", "-1", "1e999", "99999999999", "nan", "\"", "<", ">", "/", "#arm"};
    for (std::size_t times = 1 + below(3); times > 0; --times) {
      const std::size_t at = below(text.size());
      const std::string lost = text.substr(at, below(12));
      text.replace(at, lost.size(), below(3) == 0 ? lost + lost : PIECES[below(PIECES.size())]);
    }
  }

 private:
  [[nodiscard]] std::size_t below(std::size_t end) { return _chance() % end; }

  void spoilPart(Json& data) {
    static const Json OTHERS = Json::parse(
        R"([null, [], {}, "", "0", "-1", "7", "-5", "1000", "2147483647", "99999999999", "x", "=", ">", "0.5", "1/2",
            -1, 2, 99, 2147483647, true, ["1", "2"], [[]], [0, 1, 2]])");
    if (!data.is_structured() || data.empty() || below(4) == 0) {
      data = OTHERS[below(OTHERS.size())];
      return;
    }
    const auto place = std::next(data.begin(), static_cast<std::ptrdiff_t>(below(data.size())));
    if (below(6) == 0) {
      data.erase(place);
    } else if (data.is_array() && below(6) == 0) {
      data.push_back(Json(*place));
    } else {
      spoilPart(*place);
    }
  }

  std::mt19937 _chance;
};

}  // namespace om
