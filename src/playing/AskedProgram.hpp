#pragma once

namespace om {

// As a page does: "start assessment" is the program for assessments alone.
void beginAskedProgram();

}  // namespace om
