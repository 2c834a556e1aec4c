#pragma once

#include <string>

#include "platform/network/Json.hpp"

namespace om {

// Texts by store and key in one JSON file, which is always whole: a new one takes the place of the old.
class LocalStore {
 public:
  explicit LocalStore(std::string folder);

  [[nodiscard]] std::string text(const std::string& store, const std::string& key) const;
  bool keep(const std::string& store, const std::string& key, const std::string& value);

 private:
  [[nodiscard]] bool write() const;

  std::string _folder;
  std::string _file;
  Json _stores;
};

}  // namespace om
