#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "platform/network/BatchLoader.hpp"
#include "platform/sound/Audio.hpp"

namespace om {
class Image;
}

namespace om::assessment {

// Where the pictures and narrations of a test lie.
struct AssetFolders {
  std::string pictures;
  std::string narration;

  // `language` "2" is Spanish. Reading items have folders of their own.
  [[nodiscard]] static AssetFolders of(const std::string& base, const std::string& language, bool reading);
};

// The pictures and sounds that one question needs, fetched together or one by one.
class AssetFiles : public Owner {
 public:
  explicit AssetFiles(AssetFolders folders);

  std::function<void(double fraction)> progress;
  // `then` comes later, when these have come or are given up. What was asked for before and is still on its way is
  // abandoned.
  void fetch(const std::vector<std::string>& pictures, const std::vector<std::string>& sounds,
             std::function<void()> then);

  [[nodiscard]] Ref<Image> picture(const std::string& file) const;  // nothing for one that is not there
  [[nodiscard]] Ref<Sound> sound(const std::string& file) const;
  [[nodiscard]] const std::set<std::string>& missing() const { return _missing; }  // what could not be fetched

 private:
  void unpack();

  AssetFolders _folders;
  BatchLoader _loader;
  std::map<std::string, std::string> _awaited;  // files by their addresses
  std::map<std::string, Ref<Image>> _pictures;
  std::map<std::string, Ref<Sound>> _sounds;
  std::set<std::string> _missing;
  std::function<void()> _then;
};

}  // namespace om::assessment
