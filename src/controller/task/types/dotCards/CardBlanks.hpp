#pragma once

#include <string>

#include "controller/task/TaskDefinition.hpp"

// What keeps the blanks of cards and numbers from being filled, as in TaskFlaws.hpp.
namespace om::cardBlanks {

// The tray has no values of a kind that is asked for, or nothing is.
[[nodiscard]] std::string kindFlaw(const TaskDefinition& task);

// It lacks a value that an answer is built of.
[[nodiscard]] std::string valueFlaw(const TaskDefinition& task);

}  // namespace om::cardBlanks
