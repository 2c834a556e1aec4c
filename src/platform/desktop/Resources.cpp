/*
 * Finds files by name below one folder and reads them whole, as bytes or as text. A name is
 * normalised and checked first, and one that is refused becomes an empty path. That is no regular
 * file, so has() says no and both readers return an empty result.
 */
#include "platform/machine/Resources.hpp"

#include <filesystem>
#include <fstream>

namespace om {

namespace {

// Names come from pictures and sound cues too; none of them leads out of the folder.
std::filesystem::path pathOf(const std::string& folder, std::string_view name) {
  const auto path = std::filesystem::path(name).lexically_normal();
  // Normalising moves steps upwards to the front: "a/../../b" becomes "../b", so the first part
  // tells.
  if (path.empty() || path.is_absolute() || *path.begin() == "..") return {};
  return folder / path;
}

template <class Bytes>
Bytes read(const std::filesystem::path& path) {
  // Opened at its end, so that tellg gives the size, or -1 if opening failed.
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  const auto size = file.tellg();
  if (size <= 0) return {};
  Bytes bytes(static_cast<std::size_t>(size), 0);
  file.seekg(0);
  file.read(reinterpret_cast<char*>(bytes.data()), size);
  bytes.resize(static_cast<std::size_t>(file.gcount()));
  return bytes;
}

}  // namespace

bool Resources::has(std::string_view name) const {
  std::error_code problem;
  return std::filesystem::is_regular_file(pathOf(_folder, name), problem);
}

bool Resources::complete() const { return true; }

std::vector<std::uint8_t> Resources::bytes(std::string_view name) const {
  return has(name) ? read<std::vector<std::uint8_t>>(pathOf(_folder, name)) : std::vector<std::uint8_t>();
}

std::string Resources::text(std::string_view name) const {
  return has(name) ? read<std::string>(pathOf(_folder, name)) : std::string();
}

}  // namespace om
