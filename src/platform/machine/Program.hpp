#pragma once

#include <functional>
#include <string>
#include <vector>

namespace om {

// Opens the program's window, or takes its place in the web page, has `begin` put the first objects on the stage and
// runs until the window is closed. On a page it returns at once, and the page goes on. The result is main's.
int runProgram(const std::vector<std::string>& arguments, const std::function<void()>& begin);

}  // namespace om
