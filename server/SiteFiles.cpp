/*
 * Finds a file of the site by its path and keeps it in memory with type, tag and packed form. A
 * kept file is used until its time on disk changes, and is then read anew.
 */
#include "server/SiteFiles.hpp"

#include <functional>

#include "server/Content.hpp"

namespace om {

namespace {

std::string typeOf(const std::filesystem::path& file) {
  static const std::map<std::string, std::string> TYPES = {{".html", "text/html; charset=utf-8"},
                                                           {".js", "text/javascript"},
                                                           {".css", "text/css"},
                                                           {".json", "application/json"},
                                                           {".txt", "text/plain; charset=utf-8"},
                                                           {".wasm", "application/wasm"},
                                                           {".svg", "image/svg+xml"},
                                                           {".png", "image/png"},
                                                           {".mp3", "audio/mpeg"},
                                                           {".ico", "image/x-icon"}};
  const auto found = TYPES.find(file.extension().string());
  return found == TYPES.end() ? "application/octet-stream" : found->second;
}

}  // namespace

// The pointer leads into the map, whose entries don't move when others are added, but a changed
// file is overwritten in place by a later call.
const SiteFiles::File* SiteFiles::find(const std::string& path) {
  // Under one name only, or each spelling of it would be kept.
  if (_folder.empty() || std::filesystem::path(path).lexically_normal().string() != path) return nullptr;
  const std::string place = _folder + (path == "/" ? "/index.html" : path);
  std::error_code failed;
  if (!std::filesystem::is_regular_file(place, failed)) return nullptr;
  const auto time = std::filesystem::last_write_time(place, failed);
  const auto known = _files.find(place);
  if (known != _files.end() && known->second.time == time) return &known->second.file;
  const std::string bytes = readFile(place);
  // The tag comes from the content, so a file saved again unchanged keeps it. The quotes are part
  // of it, as HTTP wants.
  const std::string tag = '"' + std::to_string(std::hash<std::string>()(bytes)) + '"';
  const std::string pack = place + ".br";
  // A pack older than its file would hold the former content, so it is left out. If there is none,
  // the call sets failed, which is looked at only afterwards.
  const bool packed = std::filesystem::last_write_time(pack, failed) >= time && !failed;
  return &(_files[place] = {time, {typeOf(place), tag, bytes, packed ? readFile(pack) : ""}}).file;
}

}  // namespace om
