/*
 * Finds a sample's maker by name and calls it, so one sample is built per request and an unknown
 * name gives null.
 */
#include "samples/Samples.hpp"

#include <map>

namespace om {

Ref<Sprite> makeSample(std::string_view name) {
  // Built once, at the first call; the keys point at literals, which last as long as the program.
  static const std::map<std::string_view, Ref<Sprite> (*)()> SAMPLES = {
      {"login", makeLoginSample},         {"assessment", makeAssessmentSample},
      {"tray", makeTraySample},           {"task", makeTaskSample},
      {"bars", makeBarsSample},           {"board", makeBoardSample},
      {"dots", makeDotsSample},           {"line", makeLineSample},
      {"fractions", makeFractionsSample}, {"drawing", makeDrawingSample},
      {"machine", makeMachineSample}};
  const auto found = SAMPLES.find(name);
  return found == SAMPLES.end() ? nullptr : found->second();
}

}  // namespace om
