#include "controller/task/types/numberBars/NumberBarMultiplicationController.hpp"

namespace om {

// "Three groups of four equal twelve", "three times four equals twelve".
std::vector<Spoken> NumberBarMultiplicationController::reading(bool hint) const {
  const bool asGroups = hint || kind() == Kind::Read;
  const bool groupsFirst = !_equation.wholeFirst();
  return sentence(asGroups ? "groupsOf" : "times", asGroups && groupsFirst ? "equal" : "equals", true);
}

}  // namespace om
