#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/network/Json.hpp"

namespace om {

// The practice server's content with one task of the test's own in place of all others.
class ServedTask {
 public:
  static constexpr int ID = 7;

  explicit ServedTask(const Json& task = {}) {
    namespace files = std::filesystem;
    files::create_directories(_folder / "tasks");
    for (const auto& entry : files::directory_iterator(PRACTICE_CONTENT)) {
      if (entry.path().filename() != "tasks") files::create_symlink(entry.path(), _folder / entry.path().filename());
    }
    write(task);
  }
  ~ServedTask() { std::filesystem::remove_all(_folder); }
  ServedTask(const ServedTask&) = delete;
  ServedTask& operator=(const ServedTask&) = delete;

  void write(const Json& task) const {
    std::ofstream(_folder / "tasks" / "one.json") << Json{{std::to_string(ID), task}};
  }
  // One of the other files, which is only a link until then.
  void replace(const std::string& file, const Json& content) const {
    std::filesystem::remove(_folder / file);
    std::ofstream(_folder / file) << content;
  }
  [[nodiscard]] std::string folder() const { return _folder; }

 private:
  const std::filesystem::path _folder = testing::TempDir() + "servedTask" + std::to_string(getpid());
};

}  // namespace om
