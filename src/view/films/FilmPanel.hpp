#pragma once

#include <memory>
#include <string>

#include "view/ModalPanel.hpp"
#include "view/films/FilmControls.hpp"
#include "view/films/FilmLoader.hpp"

namespace om {

class TextField;

// A panel that loads one film at a time and plays it, with controls beneath it. Its picture has a "spinner", shown
// while a film is on its way.
class FilmPanel : public ModalPanel {
 protected:
  FilmPanel(const std::string& picture, Point filmPlace);  // of the film's top left corner

  void load(const std::string& file);  // takes the place of the film that is there or on its way
  void forget();                       // both
  [[nodiscard]] bool hasFilm() const { return _film != nullptr; }
  [[nodiscard]] bool isLoading() const { return _loader != nullptr; }

  enum class Content : char { Nothing, Spinner, Film };
  void showContent(Content content);
  void play(int fromFrame = 1);
  void rewind();  // and stand still

  virtual void onLoaded() = 0;                     // the film stands on its first frame
  virtual void onFailed() = 0;                     // there is none
  virtual void onAdvanced(double /*fraction*/) {}  // while it plays, once a frame

 private:
  void onLoaderDone(const Ref<Film>& film);
  void onFrame();
  void pause();
  void playOrPause();
  void playFromPart(double fraction);

  Ref<Sprite> _spinner;
  Ref<TextField> _percent;
  Ref<Sprite> _screen = make<Sprite>();  // holds the film
  Ref<FilmControls> _controls = make<FilmControls>();
  Ref<Film> _film;
  std::unique_ptr<FilmLoader> _loader;
  Connection _frames;  // while it plays
};

}  // namespace om
