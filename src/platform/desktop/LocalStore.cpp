/*
 * Reads all texts into memory once, answers from there, and writes the whole file anew at each
 * change. The new file is completed under another name and then renamed, so a failure on the way
 * leaves the old one in place.
 */
#include "platform/desktop/LocalStore.hpp"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace om {

namespace {

// A single write may take only part of the text, so the rest is offered again. fsync comes before
// the rename in write(), or the new name could outlive its contents in a crash.
bool writeAll(int file, std::string_view text) {
  while (!text.empty()) {
    const ssize_t written = ::write(file, text.data(), text.size());
    if (written <= 0) return false;
    text.remove_prefix(static_cast<std::size_t>(written));
  }
  return fsync(file) == 0;
}

}  // namespace

LocalStore::LocalStore(std::string folder) : _folder(std::move(folder)), _file(_folder + "/store.json") {
  std::ifstream file(_file, std::ios::binary);
  const std::string text{std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
  _stores = parseJson(text).value_or(Json::object());
  // keep() looks up stores by name, which works only on an object.
  if (!_stores.is_object()) _stores = Json::object();
}

std::string LocalStore::text(const std::string& store, const std::string& key) const {
  return asText(member(member(_stores, store), key));
}

// On false the value still stands in memory, and the next successful call writes it too.
bool LocalStore::keep(const std::string& store, const std::string& key, const std::string& value) {
  Json& texts = _stores[store];
  if (!texts.is_object()) texts = Json::object();
  texts[key] = value;
  return write();
}

bool LocalStore::write() const {
  std::error_code problem;
  std::filesystem::create_directories(_folder, problem);
  const std::string fresh = _file + ".new";
  const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file < 0) return false;
  // Bytes that are not valid UTF-8 are replaced, as dump would otherwise throw.
  const bool whole = writeAll(file, _stores.dump(2, ' ', false, Json::error_handler_t::replace) + "\n");
  // close comes first so that it happens even after a failed write.
  return ::close(file) == 0 && whole && std::rename(fresh.c_str(), _file.c_str()) == 0;
}

}  // namespace om
