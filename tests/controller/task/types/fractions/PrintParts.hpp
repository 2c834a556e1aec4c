#pragma once

#include <ostream>

#include "controller/task/types/fractions/Parts.hpp"

namespace om::fractions {

// How a failed comparison shows them.
inline void PrintTo(const Parts& parts, std::ostream* out) { *out << parts.numerator << '/' << parts.denominator; }

}  // namespace om::fractions
