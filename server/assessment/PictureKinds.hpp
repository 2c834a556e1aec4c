#pragma once

#include <string>
#include <vector>

#include "pictures/Tones.hpp"
#include "server/assessment/PictureSheet.hpp"

// What itemPicture() chooses from: each draws the kind of its name from the numbers in the name.
namespace om::pictureKinds {

// "things-7-apple" taken apart.
struct Wish {
  std::vector<int> numbers = {};
  std::string word = {};
  double density = 1;

  [[nodiscard]] int operator[](std::size_t index) const { return numbers[index]; }
  [[nodiscard]] std::size_t size() const { return numbers.size(); }
};

// Questions are shown a little pale, so edges and letters are dark.
inline constexpr Colour EDGE = tones::ONES.edge;
inline constexpr Colour LETTERS = 0x333333;
inline constexpr double PEN = 3;

[[nodiscard]] inline Style filled(Colour inside, Colour edge = EDGE) { return fill(inside).withLine(PEN, edge); }

// How many numbers each needs, and what they may be, stands in ItemPictures.cpp.
std::string things(const Wish& wish);
std::string heap(const Wish& wish);
std::string groups(const Wish& wish);
std::string array(const Wish& wish);
std::string tenFrame(const Wish& wish);
std::string blocks(const Wish& wish);
std::string coins(const Wish& wish);
std::string tiles(const Wish& wish);
std::string counter(const Wish& wish);
std::string coin(const Wish& wish);
std::string tray(const Wish& wish);

std::string pie(const Wish& wish);
std::string bar(const Wish& wish);
std::string numberLine(const Wish& wish);
std::string axis(const Wish& wish);
std::string chart(const Wish& wish);

std::string shape(const Wish& wish);
std::string sides(const Wish& wish);
std::string angle(const Wish& wish);
std::string cubes(const Wish& wish);
std::string clock(const Wish& wish);
std::string pencil(const Wish& wish);
std::string strip(const Wish& wish);
std::string ruler(const Wish& wish);

std::string pans(const Wish& wish);
std::string plane(const Wish& wish);
std::string figure(const Wish& wish);
std::string arrowToNext(const Wish& wish);
std::string arrowToSpeaker(const Wish& wish);
std::string bed(const Wish& wish);

}  // namespace om::pictureKinds
