#include "controller/task/types/numberBars/NumberBarDivisionController.hpp"

namespace om {

// "Twelve divided by three equals four", or "the whole is twelve; it is divided into three groups of four".
std::vector<Spoken> NumberBarDivisionController::reading(bool hint) const {
  if (!hint && kind() != Kind::Read) return sentence("dividedBy", "equals", "pre_");
  const Spoken pause{SoundCue{.pause = 1}};
  std::vector<Spoken> said = {{"theWholeIs"}};
  const auto add = [&](const std::vector<Spoken>& words) { said.insert(said.end(), words.begin(), words.end()); };
  add(number(_equation.whole));
  add({pause, {"theWholeIsDividedInto"}});
  add(number(_equation.groups));
  add({pause, {"groupsOf"}, pause});
  add(number(_equation.amount));
  return said;
}

}  // namespace om
