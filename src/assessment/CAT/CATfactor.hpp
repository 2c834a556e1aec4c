#pragma once

#include <string_view>
#include <vector>

#include "assessment/CAT/CATitem.hpp"

namespace om::assessment {

// Estimates a pupil's ability from the items answered so far, and tells when it is known well enough.
class CATfactor {
 public:
  struct RawScore {
    int sum = 0;
    int highest = 0;
  };

  // An item that is not calibrated is left out.
  RawScore addObservation(const CATitem& item, std::string_view score);

  [[nodiscard]] double currLocation() const { return _rasch.location; }  // in logits; -20 before the first item
  [[nodiscard]] double currLocationRaw() const { return _rasch.location; }
  [[nodiscard]] double currentStandardError() const { return _rasch.error; }            // -1: not known yet
  [[nodiscard]] int numIterations() const { return static_cast<int>(_active.size()); }  // items observed

  [[nodiscard]] bool CATisdone() const;
  void setTestIterationLimit(int items) { _maxTestingIterations = items; }

 private:
  struct Estimate {
    double location = -20;
    double error = -1;
  };
  [[nodiscard]] Estimate rawtorasch(double raw) const;
  [[nodiscard]] Estimate refined(double start, double raw) const;

  std::vector<CATitem> _active;
  RawScore _raw;
  double _locationSum = 0;
  Estimate _rasch;
  int _maxTestingIterations = 22;
};

}  // namespace om::assessment
