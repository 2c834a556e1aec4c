/*
 * Plays each question of a round as a timed chain of steps on one box of the tray. NEXT_QUESTION
 * leads through drawQuestion(), moveToBox(), riseBox() and pauseForAudio(); QUESTION_AUDIO_DONE
 * then starts sinkBox(), and DISPLAY_CORRECT ends in finishBox(), which asks for the next
 * question. The waits between steps are kept in _steps, so stopTweens() can break the chain at any
 * point. buildGrid() has to come first, and activate(true) before a question is sent, since an
 * inactive grid stores the question but doesn't start on it.
 */
#include "controller/mastery/MasteryGrid.hpp"

#include <algorithm>

#include "controller/AudioController.hpp"
#include "pictures/Tones.hpp"
#include "utils/MathUtil.hpp"
#include "view/mastery/QuestionPicture.hpp"
#include "view/mastery/Sparks.hpp"
#include "view/mastery/Surfaces.hpp"

namespace om {
namespace {

constexpr float SIDE = 100;  // of a box
constexpr float WALL = 10;
constexpr float RESTING = 0;  // heights of a box
constexpr float MASTERED = 30;
constexpr float RISEN = 85;
constexpr float WRONG = 42.5F;
constexpr float SUNK = 20;
// Half a box is 50, so the question's plane is 1 in front of the box's face and isn't hidden in
// it.
constexpr float BEFORE_BOX = 51;
constexpr glm::vec3 FACING{-90, 0, 0};

double playEffect(const std::string& name) { return AudioController::play({{.file = name}}, {.interruptable = true}); }

}  // namespace

MasteryGrid::MasteryGrid(World& world) : _world(world) {
  _dispatcher.addEventListener(MasteryEvent::NEXT_QUESTION, *this, &MasteryGrid::onNextQuestion);
  _dispatcher.addEventListener(MasteryEvent::QUESTION_AUDIO_DONE, *this, &MasteryGrid::sinkBox);
  _dispatcher.addEventListener(MasteryEvent::DISPLAY_ANSWER, *this, &MasteryGrid::onDisplayAnswer);
  _dispatcher.addEventListener(MasteryEvent::DISPLAY_CORRECT, *this, &MasteryGrid::onDisplayCorrect);
  _dispatcher.addEventListener(MasteryEvent::DISPLAY_CHAMPIONPROGRESS, *this, &MasteryGrid::onChampionProgress);
  _dispatcher.addEventListener(MasteryEvent::LOWER_BOXES, *this, &MasteryGrid::lowerRaised);
  _dispatcher.addEventListener(MasteryEvent::STOP_TWEENS, *this, &MasteryGrid::stopTweens);
  _dispatcher.addEventListener(MasteryEvent::KILL_ALL_TWEENS, *this, &MasteryGrid::stopTweens);
}

MasteryGrid::~MasteryGrid() { clear(); }

// One picture on the graphics card serves all boxes of a kind.
const Material& MasteryGrid::covered(const std::string& kind) {
  // The first request for a kind adds an empty material, which is then given its picture. clear()
  // leaves _covers alone, so a new grid uses the same pictures again.
  Material& cover = _covers[kind];
  if (!cover.texture) cover.texture = pictureTexture("CubeTexture" + kind, {0, 0, 256, 256});
  return cover;
}

double MasteryGrid::depth() const { return _grid ? SIDE * static_cast<float>(_side) + WALL : 0; }

// The first one is far away on the left.
glm::vec3 MasteryGrid::placeOf(std::size_t box) const {
  const float half = static_cast<float>(_side) / 2;
  // With three boxes in a row, box 0 is at x = -100, z = 100, and box 5, in row 1 and column 2, at
  // x = 100, z = 0. The places are relative to the grid's node, so PLACE must be added for the
  // view or for anything hung on the world's root.
  const std::size_t row = box / _side;
  const std::size_t column = box % _side;
  return {(static_cast<float>(column) - half + 0.5F) * SIDE, RESTING, (half - static_cast<float>(row) - 0.5F) * SIDE};
}

void MasteryGrid::buildGrid(int taskCount) {
  clear();
  // At least one task is assumed, so that an empty round doesn't ask for a square of no boxes.
  // Places beyond taskCount are filled with inactive boxes: with a side of 3 and 7 tasks, the last
  // two are inactive.
  _side = static_cast<std::size_t>(MathUtil::getSquareSideLength(std::max(taskCount, 1)));
  _grid = _world.root().add(make<Node>());
  _grid->setPosition(PLACE);
  buildTray();
  const auto mesh = Mesh::box({SIDE, SIDE, SIDE}, {10, 10, 10});
  const Material standard = covered("Standard");
  const Material inactive = covered("Inactive");
  for (std::size_t i = 0; i < _side * _side; ++i) {
    _boxes.push_back(_grid->add(make<Model>(mesh, static_cast<int>(i) < taskCount ? standard : inactive)));
    _boxes.back()->setPosition(placeOf(i));
  }
  const Material plain{.texture = pictureTexture("PlaneTexture", {0, 0, 512, 512}, 512), .transparent = true};
  _plane = _grid->add(make<Model>(Mesh::plane(SIDE, SIDE), plain));
  _plane->setTurn(FACING);
  _plane->setVisible(false);  // but while its box is up
}

void MasteryGrid::buildTray() {
  constexpr float LOWER = 2;
  const float length = static_cast<float>(_side) * SIDE;
  const auto mesh = Mesh::box({length + 2 * WALL, SIDE, WALL}, {4, 4, 4});
  for (const float degrees : {0.0F, 90.0F, 180.0F, 270.0F}) {
    const auto side = _grid->add(make<Node>());
    // The wall hangs on a turned node, so one offset serves all four sides. With three boxes in a
    // row a wall is 320 long and its middle is 155 from the centre, which closes the corners.
    side->setTurn({0, degrees, 0});
    side->add(make<Model>(mesh, Material{.colour = tones::SAND_SHADE}))->setPosition({0, -LOWER, (length + WALL) / 2});
  }
}

void MasteryGrid::batchUpdateBoxes(const std::vector<int>& states) {
  for (std::size_t i = 0; i < std::min(states.size(), _boxes.size()); ++i) {
    // Other states keep the cover that the box has, and states beyond the last box are ignored.
    if (states[i] == 1 || states[i] == 2) _boxes[i]->setMaterial(covered(states[i] == 1 ? "Correct" : "Incorrect"));
  }
}

void MasteryGrid::onNextQuestion(const NextQuestion& question) {
  _question = question;
  if (!_active) return;
  drawQuestion({});
  _steps.after(0.5, [this] { moveToBox(); });
}

void MasteryGrid::drawQuestion(const std::vector<std::string>& typed) {
  if (_solved) _solved->leave();
  // Listeners get the answers of the new question here, before its box rises and input is
  // unlocked.
  _dispatcher.dispatchEvent(MasteryEvent::SET_ANSWERS, QuestionPicture::answers(_question));
  _asked = {.texture = QuestionPicture::asked(_question, typed), .lit = false, .transparent = true};
}

void MasteryGrid::moveToBox() {
  constexpr float ABOVE = 110;
  constexpr float BEFORE = 200;
  playEffect("masteryCameraTurns");
  const auto box = static_cast<std::size_t>(_question.boxNum);
  // A negative number becomes a huge one in the cast, so this turns it away as well. The chain
  // then ends here, with no box raised.
  if (box >= _boxes.size()) return;
  _current = _boxes[box];
  const glm::vec3 place = _current->position();
  _plane->setPosition({place.x, RESTING, place.z - BEFORE_BOX});
  _plane->setMaterial(_asked);
  if (!_active) return;
  _dispatcher.dispatchEvent(MasteryEvent::PAUSE_TIMER, false);
  const glm::vec3 view = PLACE + place + glm::vec3(0, ABOVE, 0);
  // The eye ends 200 in front of the point it looks at, at the same height: for a box at x = 100,
  // z = 0 it goes to (100, 610, -200) and looks at (100, 610, 0).
  _world.eye().moveTo(view - glm::vec3(0, 0, BEFORE), {.seconds = 0.75});
  _world.target().moveTo(view, {.seconds = 0.75});
  // lookUp is captured before _first is cleared, so the first box rises without lookAtBox(). Its
  // rise begins after 0.5 seconds, while the view's move takes 0.75.
  _steps.after(0.5, [this, lookUp = !_first] { riseBox(lookUp); });
  _first = false;
}

// The view may still be on its way there.
void MasteryGrid::lookAtBox() {
  constexpr float ABOVE = 100;
  _world.target().moveTo(PLACE + _current->position() + glm::vec3(0, ABOVE, 0), {.seconds = 0.5});
}

void MasteryGrid::moveBox(float height, double seconds, const std::function<void()>& then) {
  const glm::vec3 box = _current->position();
  const glm::vec3 plane = _plane->position();
  _plane->moveTo({plane.x, height, plane.z}, {.seconds = seconds});
  // Box and plane move for the same time to the same height, which keeps the question before its
  // box. The follow-up hangs on the box alone, so it isn't called twice.
  _current->moveTo({box.x, height, box.z}, {.seconds = seconds, .then = then});
}

void MasteryGrid::riseBox(bool lookUp) {
  playEffect("masteryCubeRises");
  // finishBox() leaves the plane turned after a right answer, so it has to be set upright for the
  // next question.
  _plane->setTurn(FACING);
  _plane->setVisible(true);
  if (!_active) return;
  if (lookUp) lookAtBox();
  moveBox(RISEN, 0.5);
  // Typing is allowed from the start of the rise, a second before the question's audio is asked
  // for.
  _dispatcher.dispatchEvent(MasteryEvent::UNLOCK_INPUT);
  _steps.after(1, [this] { pauseForAudio(); });
}

void MasteryGrid::pauseForAudio() {
  if (!_active) return;
  _dispatcher.dispatchEvent(MasteryEvent::PLAY_QUESTION_AUDIO);
  _dispatcher.dispatchEvent(MasteryEvent::PAUSE_TIMER, true);
}

// The question's clock; each key gives the whole time again.
void MasteryGrid::sinkBox() {
  playEffect("masteryCubeFalls");
  if (!_current || !_active) return;
  _dispatcher.dispatchEvent(MasteryEvent::PAUSE_TIMER, false);
  // The sinking is itself the time limit: the box goes down to 20 in timeLimit seconds, and its
  // arrival reports the time-out. _active is checked again then, as it may have changed on the
  // way.
  moveBox(SUNK, _question.timeLimit, [this] {
    if (_active) _dispatcher.dispatchEvent(MasteryEvent::QUESTION_TIMED_OUT);
  });
}

void MasteryGrid::onDisplayAnswer(const std::vector<std::string>& typed) {
  if (!_plane) return;
  drawQuestion(typed);
  _plane->setMaterial(_asked);
}

void MasteryGrid::onDisplayCorrect(bool correct) {
  if (!_current) return;
  // The cover changes even while the grid is inactive; the moves, sounds and further steps don't
  // follow then.
  _current->setMaterial(covered(correct ? "Correct" : "Incorrect"));
  if (!_active) return;
  if (!correct) return showWrong();
  _current->setTurn({0, 0, 90});  // so that the sign on it stands upright once it has turned
  burst(PLACE + _current->position() + glm::vec3(0, 60, 0));
  const double seconds = playEffect("masteryFactGood");
  // The box turns back half a second before the effect ends: 2 seconds of sound give a wait of
  // 1.5. A sound shorter than half a second gives no wait.
  _steps.after(std::max(0.0, seconds - 0.5), [this] { finishBox(true); });
}

void MasteryGrid::showWrong() {
  constexpr float TILE = 64;  // the solved sentence is at the lower edge of its plane
  lookAtBox();
  moveBox(WRONG, 0.5);
  const glm::vec3 box = _current->position();
  // The solved sentence hangs on the root and not on the grid, so its height includes PLACE: 500 +
  // 100 + 64 = 664. For the same reason it has to be removed separately from the grid.
  _solved = _world.root().add(
      make<Model>(Mesh::plane(SIDE, SIDE),
                  Material{.texture = QuestionPicture::solved(_question), .lit = false, .transparent = true}));
  _solved->setTurn(FACING);
  _solved->setPosition({box.x, PLACE.y + SIDE + TILE, box.z - SIDE / 2});
  _dispatcher.dispatchEvent(MasteryEvent::PAUSE_TIMER, true);
  _steps.after(5.5, [this] { finishBox(false); });
}

// Back into the tray, turned over after a right answer.
void MasteryGrid::finishBox(bool correct) {
  constexpr double SECONDS = 0.7;
  playEffect("masteryCubeTurns");
  if (_solved) _solved->leave();
  if (!_active) return;
  moveBox(RESTING, SECONDS);
  if (correct) {
    for (const auto& turned : {_current, _plane}) {
      turned->turnTo(turned->turn() - glm::vec3(0, 0, 90), {.seconds = SECONDS});
    }
  }
  // The plane is hidden once it is down, at 0.7 seconds, and the next question is asked for at
  // 1.2.
  _steps.after(SECONDS, [this] { _plane->setVisible(false); });
  _steps.after(SECONDS + 0.5, [this] {
    if (_active) _dispatcher.dispatchEvent(MasteryEvent::GET_NEXT_QUESTION);
  });
}

void MasteryGrid::onChampionProgress(const BoxRange& range) {
  if (!_active) return;
  // Runs from box 0 up to and including endBox, so an endBox of 4 raises five boxes. Boxes that
  // are already up are passed over.
  for (std::size_t i = 0; i < _boxes.size() && static_cast<int>(i) <= range.endBox; ++i) {
    const glm::vec3 place = _boxes[i]->position();
    if (place.y == MASTERED) continue;
    _boxes[i]->moveTo({place.x, MASTERED, place.z}, {.seconds = 1});
    _raised.insert(i);
  }
}

void MasteryGrid::lowerRaised() {
  if (!_active) return;
  // The set is emptied as it is read, so a second call moves nothing. While the grid is inactive
  // the set is kept.
  for (const std::size_t box : std::exchange(_raised, {})) _boxes[box]->moveTo(placeOf(box), {.seconds = 0.5});
}

void MasteryGrid::stopTweens() {
  // Dropping the waiting steps keeps an old question from going on after the stop. Other boxes
  // that are rising or being lowered aren't stopped.
  _steps.release();
  if (_current) _current->stopMoving();
  if (_plane) _plane->stopMoving();
}

void MasteryGrid::lowerAllBoxes(bool levelMastered) {
  if (_boxes.empty()) return;
  const Material correct = levelMastered ? covered("Correct") : Material();
  for (std::size_t i = 0; i < _boxes.size(); ++i) {
    if (_boxes[i] == _current) _boxes[i]->setPosition(placeOf(i));
    _boxes[i]->moveTo(placeOf(i), {.seconds = 1});
    if (levelMastered) _boxes[i]->setMaterial(correct);
  }
  if (_solved) _solved->leave();
  const glm::vec3 plane = _plane->position();
  // The plane goes down with the boxes and is taken away on arrival, so buildGrid() is needed
  // before another question can be shown.
  _plane->moveTo({plane.x, RESTING, plane.z}, {.seconds = 1, .then = [this] { _plane->leave(); }});
}

void MasteryGrid::clear() {
  // This comes first because it needs _current and _plane, which are emptied below. The solved
  // sentence and the sparks aren't children of the grid, so they have to leave by themselves.
  stopTweens();
  if (_grid) _grid->leave();
  if (_solved) _solved->leave();
  if (_sparks) _sparks->leave();
  _grid = _sparks = nullptr;
  _current = _plane = _solved = nullptr;
  _boxes.clear();
  _raised.clear();
  _asked = {};
}

void MasteryGrid::burst(const glm::vec3& at, bool stageCelebration) {
  // A new burst replaces the one before. The place is in the world's coordinates, as the sparks
  // hang on its root.
  if (_sparks) _sparks->leave();
  _sparks = _world.root().add(make<Sparks>(stageCelebration));
  _sparks->setPosition(at);
}

}  // namespace om
