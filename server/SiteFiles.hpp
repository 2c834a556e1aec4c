#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace om {

// The files of the browser version, each with what its build has packed beside it. Browsers keep them and ask with
// their tag whether they are still the same.
class SiteFiles {
 public:
  struct File {
    std::string type;
    std::string tag;  // another one when the file has changed
    std::string bytes;
    std::string packed;  // with brotli; empty when it is not
  };

  explicit SiteFiles(std::string folder) : _folder(std::move(folder)) {}
  // "/" is the page itself. Nothing when there is no such file.
  [[nodiscard]] const File* find(const std::string& path);

 private:
  struct Kept {
    std::filesystem::file_time_type time;
    File file;
  };
  std::string _folder;
  std::map<std::string, Kept> _files;
};

}  // namespace om
