#pragma once

#include <cstdlib>
#include <memory>
#include <string>

namespace om {

struct FreePageMemory {
  void operator()(void* memory) const { std::free(memory); }  // NOLINT(cppcoreguidelines-no-malloc)
};

// What the page's scripts have made for the program.
template <class T>
using PageMemory = std::unique_ptr<T, FreePageMemory>;

inline std::string pageText(char* made) { return PageMemory<char>(made).get(); }

}  // namespace om
