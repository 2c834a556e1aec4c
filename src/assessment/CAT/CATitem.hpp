#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "assessment/Item.hpp"

namespace om::assessment {

// How hard an item is, under the partial-credit model: its location, and a threshold for each of its scored categories.
class CATitem {
 public:
  struct Observed {
    int category = 0;
    int highest = 0;
  };
  struct Expected {
    double score = 0;
    double variance = 0;
  };

  // recode: the category that counts for each score, in rising order, "0112"; without one the item is right or wrong.
  // steps: "[0.0,-1.0,1.0]"; missing ones are 0.
  CATitem(std::string id, std::string_view location, std::string_view recode, std::string_view steps);
  explicit CATitem(const Item& item);

  std::string id;
  double loc = 0;

  // Without a sensible location an item says nothing about ability.
  [[nodiscard]] bool isCalibrated() const;
  [[nodiscard]] Observed addobs(std::string_view score) const;
  [[nodiscard]] double prob(double ability, int category) const;
  [[nodiscard]] Expected item_score_var(double ability) const;

 private:
  std::string _recode;
  std::vector<double> _cumulative;  // thresholds, one for each category from 0

  void readSteps(std::string_view steps);
};

}  // namespace om::assessment
