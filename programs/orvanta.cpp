/*
 * Passes the words after the program's name to runProgram, with beginProgram to start.
 */
#include "platform/machine/Program.hpp"
#include "start/BeginProgram.hpp"

int main(int count, char** words) { return om::runProgram({words + 1, words + count}, om::beginProgram); }
