/*
 * Finds resources by putting the folder before the name and asking the page's script. The size is
 * asked first, and the script then fills a buffer of just that size.
 */
#include "platform/machine/Resources.hpp"

// The functions of Resources.js.
extern "C" {
int resourceSize(const char* path);  // -1 when there is none
void resourceRead(const char* path, void* to);
bool resourcesComplete();
}

namespace om {

namespace {

template <class Bytes>
Bytes read(const std::string& path) {
  const int size = resourceSize(path.c_str());
  // A missing resource and an empty one both give an empty result; has() tells them apart.
  if (size <= 0) return {};
  // Round brackets give size zeros; braces would mean a list of two elements.
  Bytes bytes(static_cast<std::size_t>(size), 0);
  resourceRead(path.c_str(), bytes.data());
  return bytes;
}

}  // namespace

bool Resources::has(std::string_view name) const { return resourceSize((_folder + std::string(name)).c_str()) >= 0; }

bool Resources::complete() const { return resourcesComplete(); }

std::vector<std::uint8_t> Resources::bytes(std::string_view name) const {
  return read<std::vector<std::uint8_t>>(_folder + std::string(name));
}

std::string Resources::text(std::string_view name) const { return read<std::string>(_folder + std::string(name)); }

}  // namespace om
