#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/Sprite.hpp"

namespace om {

// Every object that a user can see, containers before what they hold, until a visit returns true.
bool eachShown(const Sprite& container, const std::function<bool(const Ref<Sprite>&)>& visit);

// Finds on the stage what a user would point at, only among what is shown.
//
//   512 300            a place
//   tray 40            the value in the tray; also tray 40 numbers, tray 40 bars
//   blank 1            the first blank, counted in reading order; also blank 1 numbers, blank 1 bars
//   point 1, dot 1     the first point of a number line, the first dot of a card, counted alike
//   tick 7             the place of this number on a number line
//   part 3             the third part of the fraction and decimal bars
//   grid 3 2           where lines meet on the grid of an assessment, 3 across and 2 down from its corner
//   CheckBtn           by name, "assets.ui.login.LoginBtn" also by its last part
//   "Account #"        by its text
struct Finder {
  const Sprite& stage;

  struct Found {
    Ref<Sprite> object;  // nullptr for a place, or when nothing was found
    Point place;
    bool found = false;
  };
  // Reads as many words as the description has and moves `at` behind them.
  [[nodiscard]] Found find(const std::vector<std::string>& words, std::size_t& at) const;

  [[nodiscard]] Ref<Sprite> named(const std::string& name) const;
  [[nodiscard]] bool showsText(const std::string& text) const;
  [[nodiscard]] std::string tree() const;

 private:
  [[nodiscard]] Ref<Sprite> first(const std::function<bool(const Sprite&)>& fits) const;
  [[nodiscard]] Ref<Sprite> trayValue(const std::string& value, const std::string& kind) const;
  [[nodiscard]] Ref<Sprite> blank(int number, const std::string& kind) const;
  template <class Kind>
  [[nodiscard]] Ref<Sprite> numbered(int number) const;
  [[nodiscard]] Found tick(const std::string& value) const;
  [[nodiscard]] Found part(int number) const;
  [[nodiscard]] Found crossing(int column, int row) const;
};

}  // namespace om
