#pragma once

namespace om {

// Puts the program on the stage, everything as new. For runProgram, and for tests and scripts that play it.
void beginProgram();

}  // namespace om
