#pragma once

#include <optional>
#include <string>

namespace om {

class Course;

// A page for teachers, as a PDF file: the skills of a stage with some of what is practised. Nothing when there is no
// such stage.
[[nodiscard]] std::optional<std::string> stageOverview(const Course& course, int stage);

}  // namespace om
