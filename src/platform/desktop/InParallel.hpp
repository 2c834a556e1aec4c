#pragma once

#include <functional>

namespace om {

// Does job(0) to job(count - 1), on all processors of the machine at once, and returns when all are done.
void inParallel(int count, const std::function<void(int)>& job);

}  // namespace om
