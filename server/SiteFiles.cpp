#include "server/SiteFiles.hpp"

#include <zlib.h>

#include <functional>

#include "server/Content.hpp"

namespace om {

namespace {

std::string typeOf(const std::filesystem::path& file) {
  static const std::map<std::string, std::string> TYPES = {{".html", "text/html; charset=utf-8"},
                                                           {".js", "text/javascript"},
                                                           {".css", "text/css"},
                                                           {".json", "application/json"},
                                                           {".wasm", "application/wasm"},
                                                           {".svg", "image/svg+xml"},
                                                           {".png", "image/png"},
                                                           {".mp3", "audio/mpeg"},
                                                           {".ico", "image/x-icon"}};
  const auto found = TYPES.find(file.extension().string());
  return found == TYPES.end() ? "application/octet-stream" : found->second;
}

std::string pack(std::string bytes) {
  constexpr int GZIP = 16 + MAX_WBITS;
  constexpr int MEMORY = 8;
  z_stream stream{};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GZIP, MEMORY, Z_DEFAULT_STRATEGY) != Z_OK) return {};
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(bytes.data());
  stream.avail_in = static_cast<uInt>(bytes.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  const bool done = deflate(&stream, Z_FINISH) == Z_STREAM_END;
  packed.resize(done ? stream.total_out : 0);
  deflateEnd(&stream);
  return packed;
}

}  // namespace

const SiteFiles::File* SiteFiles::find(const std::string& path) {
  if (_folder.empty() || path.find("..") != std::string::npos) return nullptr;
  const std::string place = _folder + (path == "/" ? "/index.html" : path);
  std::error_code failed;
  if (!std::filesystem::is_regular_file(place, failed)) return nullptr;
  const auto time = std::filesystem::last_write_time(place, failed);
  const auto known = _files.find(place);
  if (known != _files.end() && known->second.time == time) return &known->second.file;
  const std::string bytes = readFile(place);
  const std::string tag = '"' + std::to_string(std::hash<std::string>()(bytes)) + '"';
  return &(_files[place] = {time, {typeOf(place), tag, bytes, pack(bytes)}}).file;
}

}  // namespace om
