#pragma once

#include <string>
#include <vector>

#include "platform/network/Json.hpp"

namespace om {

[[nodiscard]] std::string readFile(const std::string& file);  // empty when it cannot be read

// A file of the practice server that a teacher may have edited; a null and a line on the diagnostic output when it
// cannot be read.
[[nodiscard]] Json readContent(const std::string& file);

// The JSON files of a folder but for hidden ones, which editors and Macs leave. An original comes before its copies,
// whose names are longer, and so whoever takes each thing once takes it from there.
[[nodiscard]] std::vector<std::string> contentFiles(const std::string& folder);

// "5101, 5102", for a line that tells a school what is wrong.
[[nodiscard]] std::string listed(const std::vector<std::string>& names);

// Whether names of pupils are the same: a tablet begins them with a capital, and ends them with a space.
[[nodiscard]] bool sameName(const std::string& one, const std::string& other);

}  // namespace om
