#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/display/Ref.hpp"
#include "platform/machine/Resources.hpp"
#include "platform/pictures/Drawing.hpp"

namespace om {

class Sprite;

// Pictures that differ by a number or a word alone, drawn by code.
struct PictureFamily {
  std::string name;                  // that all of them begin with
  std::vector<std::string> members;  // the ends of their names
  std::function<void(Sprite& picture, const std::string& member)> draw;
};

// All of them, as the program lists them in src/pictures/Families.cpp.
[[nodiscard]] const std::vector<PictureFamily>& pictureFamilies();

// The pictures that come with the program. Their files are read when they are first asked for, and kept.
class PictureLibrary {
 public:
  explicit PictureLibrary(const Resources& resources) : _resources(&resources) {}

  [[nodiscard]] bool has(std::string_view name) const;
  // Fills the empty object with the picture drawn by code; false when the name belongs to no family.
  static bool drawFamilyPicture(Sprite& picture, std::string_view name);
  // A stand-in when there is no such file or it is broken; the diagnostic output then says so once.
  Ref<const Drawing> drawing(std::string_view name);

 private:
  Ref<const Drawing> read(const std::string& file);

  const Resources* _resources;
  std::map<std::string, Ref<const Drawing>, std::less<>> _files;  // nothing for those that can't be read
  std::map<std::string, Ref<const Drawing>, std::less<>> _drawings;
};

}  // namespace om
