/*
 * Fetches the pictures and sounds of a question as one batch and keeps them decoded under their
 * file names. fetch() hands the loader what is not yet at hand, and when the batch is through
 * unpack() decodes it, notes what is missing and calls the caller back. A new fetch() replaces the
 * callback of the one before, which is then not called.
 */
#include "assessment/engine/AssetFiles.hpp"

#include "platform/Platform.hpp"
#include "platform/drawing/ImageFile.hpp"

namespace om::assessment {

namespace {

constexpr const char* VERSION = "?v=1.1.00";
// Some seconds without a network go by unnoticed.
constexpr double PAUSE = 3;
constexpr double PATIENCE = 5;

template <class T>
Ref<T> at(const std::map<std::string, Ref<T>>& files, const std::string& file) {
  const auto found = files.find(file);
  return found == files.end() ? nullptr : found->second;
}

}  // namespace

AssetFolders AssetFolders::of(const std::string& base, const std::string& language, bool reading) {
  const std::string subject = reading ? "ELA/" : "";
  // The parts are simply joined, so `base` must end with a slash: "x/" with language "2" and
  // reading gives "x/img/ELA/" and "x/audSpa/ELA/".
  return {base + "img/" + subject, base + (language == "2" ? "audSpa/" : "aud/") + subject};
}

AssetFiles::AssetFiles(AssetFolders folders) : _folders(std::move(folders)) {
  _loader.pause = PAUSE;
  _loader.patience = PATIENCE;
  _loader.progress = [this](double fraction) {
    if (progress) progress(fraction);
  };
  _loader.failed = [this](const std::string& address) {
    diagnostic("missing: " + address);
    _loader.dropFailed();
  };
  _loader.allArrived = [this] { unpack(); };
}

void AssetFiles::fetch(const std::vector<std::string>& pictures, const std::vector<std::string>& sounds,
                       std::function<void()> then) {
  _then = std::move(then);
  _loader.abandon();  // a file that never comes would keep back the others
  _awaited.clear();
  const auto add = [&](const std::string& folder, const std::string& file) {
    if (file.empty()) return;
    const std::string address = folder + file + VERSION;
    _awaited[address] = file;
    _loader.add(address, address);
  };
  // A file that failed earlier is stored as null, so it looks absent here and is asked for again,
  // while files at hand are not.
  for (const auto& file : pictures) {
    if (!picture(file)) add(_folders.pictures, file);
  }
  for (const auto& file : sounds) {
    if (!sound(file)) add(_folders.narration, file);
  }
  _loader.start();
}

void AssetFiles::unpack() {
  for (const auto& [address, file] : std::exchange(_awaited, {})) {
    const auto bytes = _loader.take(address);
    // The folder in the address tells the kind of the file, whatever its ending.
    const bool isSound = address.starts_with(_folders.narration);
    const bool good =
        isSound ? (_sounds[file] = Sound::fromMp3(bytes)) != nullptr : (_pictures[file] = readImage(bytes)) != nullptr;
    if (good) {
      _missing.erase(file);
    } else {
      _missing.insert(file);
    }
  }
  // Emptied before the call, because the callback may start another fetch() and set a new one.
  const auto told = std::exchange(_then, nullptr);
  if (told) told();
}

Ref<Image> AssetFiles::picture(const std::string& file) const { return at(_pictures, file); }
Ref<Sound> AssetFiles::sound(const std::string& file) const { return at(_sounds, file); }

}  // namespace om::assessment
