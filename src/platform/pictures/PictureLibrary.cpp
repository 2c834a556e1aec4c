#include "platform/pictures/PictureLibrary.hpp"

#include <algorithm>
#include <cctype>
#include <filesystem>

#include "platform/Platform.hpp"
#include "platform/pictures/SvgReader.hpp"

namespace om {

namespace {

// "assets.ui.Spinner" is art/assets/ui/Spinner.svg. Names are partly made of what a server sends, so whatever could
// lead out of the folder has no file.
std::string fileOf(std::string_view name) {
  std::string file = "art/";
  for (const char letter : name) {
    // Slashes, backslashes and colons are refused, and as each dot becomes a slash, "a..b" gives
    // "art/a//b.svg" and no step to a parent folder. The cast is needed because isalnum is
    // undefined for negative chars.
    if (letter != '.' && letter != '_' && std::isalnum(static_cast<unsigned char>(letter)) == 0) return "";
    file += letter == '.' ? '/' : letter;
  }
  return file + ".svg";
}

Drawing standIn(std::string_view name) {
  constexpr double SIZE = 64;
  constexpr Colour PALE = 0xFFFFFF;
  constexpr Colour DARK = 0xF2705E;
  Graphics box;
  box.roundRect({1, 1, SIZE - 2, SIZE - 2}, 12, fill(PALE).withLine(2, DARK));
  box.path(Path().moveTo(12, 12).lineTo(SIZE - 12, SIZE - 12).moveTo(SIZE - 12, 12).lineTo(12, SIZE - 12),
           line(2, DARK));
  Drawing label;
  label.position = {0, SIZE + 14};
  // Without a dot rfind gives npos, and npos + 1 wraps to 0, so the whole name is written.
  label.writing = Drawing::Writing{std::string(name.substr(name.rfind('.') + 1)), {.size = 14, .colour = DARK}, 0};
  Drawing drawing;
  drawing.shapes = box.shapes();
  drawing.children.push_back(std::move(label));
  return drawing;
}

struct FamilyPicture {
  const PictureFamily* family = nullptr;
  std::string member;
};

FamilyPicture findInFamilies(std::string_view name) {
  for (const PictureFamily& family : pictureFamilies()) {
    if (!name.starts_with(family.name)) continue;
    // The whole rest of the name has to be a member; when only the beginning fits, the search goes
    // on with the next family.
    const auto member = std::find(family.members.begin(), family.members.end(), name.substr(family.name.size()));
    if (member != family.members.end()) return {&family, *member};
  }
  return {};
}

}  // namespace

bool PictureLibrary::has(std::string_view name) const {
  if (findInFamilies(name).family != nullptr) return true;
  const std::string file = fileOf(name);
  return !file.empty() && _resources->has(file);
}

bool PictureLibrary::drawFamilyPicture(Sprite& picture, std::string_view name) {
  const auto [family, member] = findInFamilies(name);
  if (family == nullptr) return false;
  family->draw(picture, member);
  return true;
}

Ref<const Drawing> PictureLibrary::drawing(std::string_view name) {
  const auto known = _drawings.find(name);
  if (known != _drawings.end()) return known->second;
  const std::string file = fileOf(name);
  Ref<const Drawing> found = file.empty() ? nullptr : read(file);
  if (!found) {
    diagnostic(std::string("no picture \"").append(name).append("\""));
    found = make<const Drawing>(standIn(name));
  }
  return _drawings.emplace(name, std::move(found)).first->second;
}

Ref<const Drawing> PictureLibrary::read(const std::string& file) {
  // Nested reads add to this map while entry is in use, which std::map allows without moving its
  // elements. A file that failed keeps its null and isn't parsed again.
  const auto [entry, isNew] = _files.try_emplace(file);  // a file that uses itself finds nothing here
  if (!isNew) return entry->second;
  if (!_resources->has(file)) return nullptr;
  const auto other = [&](std::string_view reference) {
    // References count from the folder of the file that holds them: "../c.svg" in art/a/b.svg
    // becomes "art/c.svg", the same key however it was written.
    return read((std::filesystem::path(file).parent_path() / reference).lexically_normal().generic_string());
  };
  SvgResult result = readSvg(_resources->text(file), other);
  for (const std::string& fault : result.faults) diagnostic(std::string(file).append(": ").append(fault));
  if (result.drawing) entry->second = make<const Drawing>(std::move(*result.drawing));
  return entry->second;
}

}  // namespace om
