#pragma once

namespace om {

// How a tween gets from 0 to 1. In begins slowly, Out ends slowly.
enum class Ease : char {
  Linear,
  QuadIn,
  QuadOut,  // what a tween does when nothing is said
  QuadInOut,
  QuintIn,
  QuintOut,  // the "strong" one
  QuintInOut,
  ExpoIn,
  ExpoOut,
  ExpoInOut,
  SineIn,
  SineOut,
  SineInOut,
};

double eased(Ease ease, double time);

}  // namespace om
