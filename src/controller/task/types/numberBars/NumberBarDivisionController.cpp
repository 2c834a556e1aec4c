#include "controller/task/types/numberBars/NumberBarDivisionController.hpp"

namespace om {

// "Twelve divided by three equals four", or "the whole is twelve; it is divided into three groups of four".
std::vector<Spoken> NumberBarDivisionController::reading(bool hint) const {
  if (!hint && kind() != Kind::Read) return sentence("dividedBy", "equals", false);
  const Spoken pause{SoundCue{.pause = 1}};
  return {{"theWholeIs"},
          number(_equation.whole),
          pause,
          {"theWholeIsDividedInto"},
          number(_equation.groups),
          pause,
          {"groupsOf"},
          pause,
          number(_equation.amount)};
}

}  // namespace om
