/*
 * Picks the program from the host's page query: "assessment" at its start begins assessments,
 * anything else beginProgram.
 */
#include "playing/AskedProgram.hpp"

#include "assessment/quenta.hpp"
#include "platform/Platform.hpp"
#include "start/BeginProgram.hpp"

namespace om {

void beginAskedProgram() {
  if (Platform::current().host().pageQuery().starts_with("assessment")) {
    assessment::beginAssessment();
  } else {
    beginProgram();
  }
}

}  // namespace om
