/*
 * Passes the words after the program's name to runProgram, with beginAssessment to start.
 */
#include "assessment/quenta.hpp"
#include "platform/machine/Program.hpp"

int main(int count, char** words) {
  return om::runProgram({words + 1, words + count}, om::assessment::beginAssessment);
}
