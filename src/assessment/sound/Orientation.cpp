/*
 * Leads through a script of steps, each with its own narration, prompt, picture and buttons.
 * show() sets up a step; the end of a sound, a press or a timer calls reached(), which goes on if
 * the step waits for that and otherwise does nothing. After the last step it stops the sound and
 * reports ended. startOrient fetches the files and begin shows the first step; _wait holds the
 * pending sound or timer.
 */
#include "assessment/sound/Orientation.hpp"

#include <utility>

#include "assessment/Area.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Platform.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr Colour TITLE_COLOUR = 0x0066CC;
constexpr double ROOM = area::HEIGHT - area::TOP - area::BORDER;
constexpr double TITLE_Y = area::TOP + ROOM / 6;
constexpr Point PROMPT{area::BORDER, area::TOP + ROOM / 2};
constexpr Point FROM_PROMPT{-3, 5};  // to the button beside it
constexpr double GLIDE = 2;
constexpr double GLIDED = 3;

// Takes the second and third step, so a script needs at least three, with the wait for the green
// button and its glide in those places.
std::vector<Orientation::Step> shortened(std::vector<Orientation::Step> script) {
  return {script.at(1), script.at(2)};  // the green button
}

}  // namespace

Orientation::Orientation(std::vector<Step> script, const AssetFolders& folders, const std::string& title, bool quick)
    : _script(quick ? shortened(std::move(script)) : std::move(script)),
      _files(folders),
      _go(add(make<quentaBtn>(make<Picture>("goButtonMC")))),
      _play(add(make<SpeakerButton>("odAudBtn_first"))),
      _speaker(add(make<SpeakerButton>("odAudBtn"))) {
  const auto text = add(quentaTools::makeText(
      title,
      {.width = area::WIDTH, .size = quentaTools::QUESTION_SIZE, .align = Align::Centre, .colour = TITLE_COLOUR}));
  text->setY(TITLE_Y);
  _go->setPosition((area::WIDTH - area::NEXT.width) / 2, (area::HEIGHT - area::NEXT.height) / 2);
  _go->setState(quentaBtn::State::Hidden);
  _go->released = [this] { reached(GO); };
  _play->pressed = [this] { reached(PLAY); };
  _speaker->pressed = [this] { reached(SPEAKER); };
  setVisible(false);
}

void Orientation::startOrient() {
  std::vector<std::string> pictures;
  std::vector<std::string> sounds;
  for (const Step& step : _script) {
    pictures.push_back(step.picture);
    sounds.push_back(step.narration);
  }
  _files.progress = [this](double fraction) {
    if (loading) loading(fraction);
  };
  _files.fetch(pictures, sounds, [this] {
    if (loaded) loaded(_files.missing());
  });
}

void Orientation::begin() {
  setVisible(true);
  show(_script.front());
}

void Orientation::reached(Until what) {
  // A step with SAID | PLAY has 5: PLAY, which is 4, gets through; GO, which is 2, does not.
  if ((_script[_step].until & what) == 0) return;
  if (_step + 1 < _script.size()) return show(_script[++_step]);
  Platform::current().audio().stopAll();
  release();
  if (ended) ended();
}

void Orientation::show(const Step& step) {
  // Otherwise the narration of the step just left could still end and push the new one on.
  _wait.end();
  showPrompt(step);
  showPicture(step);
  // After the picture, whose size places the speaker under it.
  placeButtons(step);
  // Hidden until a step first waits for it; from then on it is merely off between such steps.
  if ((step.until & GO) != 0) {
    _go->setState(quentaBtn::State::On);
  } else if (_go->state() == quentaBtn::State::On) {
    _go->setState(quentaBtn::State::Off);
  }
  // The button arrives after 2 seconds and rests for one. Such a step must have no narration,
  // since narrate would replace the timer in _wait.
  if (step.until == AFTER_GLIDE) {
    tween(*_go, GLIDE).position(area::NEXT.x, area::NEXT.y).ease(Ease::ExpoOut);
    _wait = after(GLIDED, [this] { reached(AFTER_GLIDE); });
  }
  if (!step.narration.empty()) narrate(step.narration);
}

// One that is missing is over at once.
void Orientation::narrate(const std::string& file) {
  Audio& audio = Platform::current().audio();
  audio.stopAll();
  const auto told = [this] { reached(SAID); };
  const auto sound = _files.sound(file);
  _wait = sound ? whenEnded(*audio.play(sound), told) : after(0, told);
}

void Orientation::showPrompt(const Step& step) {
  if (_prompt) _prompt->leave();
  _prompt = nullptr;
  if (step.prompt.empty()) return;
  _prompt = add(quentaTools::makeText(step.prompt, {.width = area::TEXT_WIDTH, .size = quentaTools::QUESTION_SIZE}));
  _prompt->setPosition(PROMPT.x + step.nudge, PROMPT.y);
}

void Orientation::showPicture(const Step& step) {
  if (_picture) _picture->leave();
  _picture = nullptr;
  const auto image = _files.picture(step.picture);
  if (!image) return;
  _picture = add(make<Bitmap>(image));
  _picture->setPosition(step.at);
}

void Orientation::placeButtons(const Step& step) {
  _play->setVisible(step.beside == Beside::Play);
  _speaker->setVisible(step.beside == Beside::Speaker || step.beside == Beside::SpeakerUnder);
  if (step.beside == Beside::SpeakerUnder) {
    // Without a picture the sizes are 0: the button's top stands at the point itself, centred on
    // it.
    const double width = _picture ? _picture->width() : 0;
    const double height = _picture ? _picture->height() : 0;
    _speaker->setPosition(step.at.x + (width - _speaker->width()) / 2, step.at.y + height);
    return;
  }
  for (const auto& button : {_play, _speaker}) {
    button->setPosition(PROMPT.x + step.nudge - button->width() + FROM_PROMPT.x, PROMPT.y + FROM_PROMPT.y);
  }
}

}  // namespace om::assessment
