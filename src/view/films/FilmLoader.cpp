/*
 * Loads a film file, reads it, then loads the sound that it names, and hands the film over through
 * done. Each way out goes through finish: both files are there, the film needs no sound, a file
 * failed, or FAIL_SAFE has run out. What done receives depends only on whether _film has been read
 * by then.
 */
#include "view/films/FilmLoader.hpp"

#include "model/AppModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "utils/UrlUtil.hpp"

namespace om {

namespace {

const std::string FILM = "film";
const std::string SOUND = "sound";
constexpr double FAIL_SAFE = 30;  // seconds; nobody waits longer for a silent server

}  // namespace

// Keeps the slash: "a/b.json" gives "a/". Without a slash, npos + 1 wraps to 0 and the folder is
// empty.
FilmLoader::FilmLoader(const std::string& file) : _folder(file.substr(0, file.rfind('/') + 1)) {
  // Tablets would show an older one that they have kept.
  if (UrlUtil::isTabletOS()) _query = "?load=" + std::to_string(toInt(Platform::current().clock().now() * 1000));
  _loader.cameIn = [this](const std::string& id) { onFile(id); };
  _loader.failed = [this](const std::string& id) { onFailure(id); };
  _loader.add(FILM, address(file));
  _loader.start();
  // Nothing stops this count when finish is called earlier, so the listener should let go of the
  // loader at done, as FilmPanel does.
  after(FAIL_SAFE, [this] { finish(); });
}

std::string FilmLoader::address(const std::string& file) const {
  return AppModel::assetsPath + "/notices/" + file + _query;
}

void FilmLoader::onFile(const std::string& id) {
  const auto bytes = _loader.take(id);
  if (id == SOUND) {
    _film->setSound(Sound::fromMp3(bytes));
    return finish();
  }
  // Kept before the sound is asked for, so that a failed or late sound still leaves a film to hand
  // over.
  _film = Film::read({bytes.begin(), bytes.end()});
  if (!_film || _film->soundFile().empty()) return finish();
  if (progress) progress(0.5);  // of two files
  // The sound is named relative to the film's folder, not to the notices.
  _loader.add(SOUND, address(_folder + _film->soundFile()));
  _loader.start();
}

void FilmLoader::onFailure(const std::string& id) {
  diagnostic("a film's " + id + " could not be loaded");
  _loader.dropFailed();
  finish();
}

void FilmLoader::finish() {
  if (done) done(_film);
}

}  // namespace om
