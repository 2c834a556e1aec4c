#pragma once

#include <optional>
#include <string>

namespace om {

// The pictures of items, drawn after their names, as PNG files. Numbers are what is to be seen:
//
//   things-7-apple      seven apples; also star, ball, fish, leaf;    groups-3-4   three plates with four balls each
//                       heap-7-apple is nearly square
//   array-3-4           three rows of four                            frame-7      a ten frame; above 10 there are two
//   blocks-125          hundreds, tens and ones                       tiles-3-4    a rectangle of unit squares
//   pie-3-8, bar-3-8    three of eight parts are coloured             sides-5-3    a rectangle, its lengths beside it
//   line-0-10-5-3       from 0 to 10 in 5 parts, "?" at the third     clock-7-30
//   pencil-2-7          on a ruler, from 2 to 7 cm                    angle-60     degrees
//   coins-25-10-1       their values in cents                         chart-3-5-2  bars over A, B, C
//   cubes-4-3-2         unit cubes: length, width and height          shape-cone   and others
//
// These are drawn large, since questions are shrunk until they fit; "small-" before the name halves them, for targets.
// The rest have their size: strip-5 and ruler-10 to measure it with; counter-10, coin-25, tray, pans-5-3 to put things
// in; axis, plane and figure for grids; arrow1, arrow2 and bed for the orientation.
//
// Nothing when there is no such picture.
[[nodiscard]] std::optional<std::string> itemPicture(const std::string& name);

}  // namespace om
