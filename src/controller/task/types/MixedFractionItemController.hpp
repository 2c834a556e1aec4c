#pragma once

#include <string>
#include <vector>

#include "controller/task/types/FractionItemController.hpp"

namespace om {

// A fraction with its whole part in front: 5/4 is 1 and 1/4. 3/4 has no whole part, and 8/4 is only a 2.
class MixedFractionItemController : public FractionItemController {
 public:
  MixedFractionItemController(std::string type, const FractionValues& values, const FractionOptions& options = {});

  [[nodiscard]] bool isCorrect(bool ignoreEmpty = false, int solutionNo = -1) const override;
  void removeFill(int repeat = 2) override;
  [[nodiscard]] std::vector<std::string> values() const override { return {}; }
  [[nodiscard]] const Ref<TypeItemController>& wholeFill() const { return _wholeItem; }  // nullptr when there is none

 protected:
  [[nodiscard]] std::vector<Part> parts() const override;

 private:
  void placeWhole();

  Ref<TypeItemController> _wholeItem;
  bool _fractionPart = true;
};

}  // namespace om
