/*
 * Joins a FilmLoader, the film on its screen and the FilmControls. A subclass calls load, hears
 * onLoaded or onFailed, and itself chooses with showContent what is seen. While the film plays,
 * the _frames connection calls onFrame, and that connection is also the only record of whether it
 * plays. play, rewind and the controls' calls need a film, so they may be used only between
 * onLoaded and the next load or forget.
 */
#include "view/films/FilmPanel.hpp"

#include <utility>

#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "utils/TextField.hpp"

namespace om {

namespace {

constexpr double VEIL = 0.4;
constexpr double PERCENT_WIDTH = 50;

}  // namespace

FilmPanel::FilmPanel(const std::string& picture, Point filmPlace) : ModalPanel(VEIL) {
  usePicture(picture);
  _spinner = part("spinner");
  _percent = add(make<TextField>("", TextFieldStyle{.size = 18, .width = PERCENT_WIDTH, .align = Align::Centre}));
  const Rect spinner = _spinner->boundsIn(*this);
  // Centred below the spinner: half of PERCENT_WIDTH, 25, lies on either side of its middle.
  _percent->setPosition(spinner.centre().x - PERCENT_WIDTH / 2, spinner.bottom());
  add(_screen)->setPosition(filmPlace);
  add(_controls)->setPosition(filmPlace + Point{0, Film::HEIGHT});
  _controls->buttonPressed = [this] { playOrPause(); };
  _controls->trackClicked = [this](double fraction) { playFromPart(fraction); };
  showContent(Content::Nothing);
}

void FilmPanel::load(const std::string& file) {
  forget();
  _percent->setText("");
  _loader = std::make_unique<FilmLoader>(file);
  _loader->progress = [this](double fraction) { _percent->setText(std::to_string(toInt(100 * fraction))); };
  _loader->done = [this](const Ref<Film>& film) { onLoaderDone(film); };
}

void FilmPanel::forget() {
  // First of all, since onFrame reads _film, which is dropped below.
  _frames.end();
  if (_loader) retire(std::move(_loader));
  _screen->removeAll();
  _film = nullptr;
}

void FilmPanel::onLoaderDone(const Ref<Film>& film) {
  // This runs inside the loader's own done, and `film` refers to a member of the loader.
  // Destroying the loader at once would take away both while they are in use, so it is handed to
  // retire.
  retire(std::move(_loader));
  if (!film) return onFailed();
  _film = _screen->add(film);
  rewind();
  // Last, so that a subclass can call play from here.
  onLoaded();
}

void FilmPanel::showContent(Content content) {
  _spinner->setVisible(content == Content::Spinner);
  _percent->setVisible(content == Content::Spinner);
  _screen->setVisible(content == Content::Film);
  _controls->setVisible(content == Content::Film);
}

void FilmPanel::play(int fromFrame) {
  // Playing may start while it already plays, as when the track is clicked; the old connection
  // ends first.
  _frames.end();
  _film->play(fromFrame);
  _controls->showPlaying(true);
  _frames = eachFrame([this] { onFrame(); });
}

void FilmPanel::onFrame() {
  // Frames count from 1, so frame 30 of 120 gives 0.25 and only the last one gives 1. The cast
  // prevents a whole-number division, which would give 0 until the end.
  const double fraction = static_cast<double>(_film->frame()) / _film->frames();
  _controls->showProgress(fraction);
  if (fraction >= 1) pause();
  // Comes last, after the pause, so a subclass that hears 1 may play again or forget the film;
  // nothing here touches it afterwards.
  onAdvanced(fraction);
}

void FilmPanel::pause() {
  _frames.end();
  _film->stop();
  _controls->showPlaying(false);
}

void FilmPanel::rewind() {
  pause();
  _film->show(1);
  _controls->showProgress(0);
}

void FilmPanel::playOrPause() {
  if (_frames.active()) return pause();
  // At the end it starts over; elsewhere it goes on from where it stands.
  play(_film->frame() == _film->frames() ? 1 : _film->frame());
}

void FilmPanel::playFromPart(double fraction) { play(toInt(fraction * _film->frames())); }

}  // namespace om
