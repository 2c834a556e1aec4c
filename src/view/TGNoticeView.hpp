#pragma once

#include <string>

#include "view/films/FilmPanel.hpp"

namespace om {

// Plays the introductions of the program and of its stages. One can be closed once most of it has been seen; each ends
// with one event, also when it can't be shown.
class TGNoticeView : public FilmPanel {
 public:
  TGNoticeView();

 private:
  void onLoad(const std::string& file);
  void onLoaded() override;
  void onFailed() override { closeFilm(); }
  void onAdvanced(double fraction) override;
  void onSignOut() override;
  void allowClosing(bool allow);
  void closeFilm();
  void tellEnd();

  std::string _file;
  bool _closable = false;
};

}  // namespace om
