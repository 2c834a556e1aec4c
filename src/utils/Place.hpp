#pragma once

namespace om {

// The places of a number. The whole ones count from 0, so that they can be an index.
enum class Place : int { Thousandths = -3, Hundredths, Tenths, Ones, Tens, Hundreds, Thousands };

}  // namespace om
