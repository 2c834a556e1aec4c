#pragma once

#include <string>

#include "event/EventName.hpp"

namespace om {

// What the assessment engine tells its host.
struct AssessmentEvent {
  static constexpr EventName<std::string> ASSESSMENT_MSG{
      "AssessmentEvent.ASSESSMENT_MSG"};  // "assessmentDone" or "assessmentClose"
  static constexpr EventName<> ASSESSMENT_TESTAPI{"AssessmentEvent.ASSESSMENT_TESTAPI"};
};

}  // namespace om
