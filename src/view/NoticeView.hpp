#pragma once

#include <string>

#include "view/films/FilmPanel.hpp"

namespace om {

// Plays the film that shows how the present task is done. It is loaded when the pupil first asks for it, and kept until
// the next task.
class NoticeView : public FilmPanel {
 public:
  NoticeView();

 protected:
  void onAddedToStage() override;
  void onSignOut() override { onAnnounced("none"); }

 private:
  void onAnnounced(const std::string& file);
  void openOrClose();
  void openFilm();
  void closeFilm();
  void onLoaded() override;
  void onFailed() override;
  [[nodiscard]] bool hasNone() const { return _file == "none"; }

  std::string _file = "none";
  Ref<Sprite> _noFilm;  // says so
  Connection _opens;    // for the time of a double click
};

}  // namespace om
