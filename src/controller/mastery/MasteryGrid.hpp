#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"
#include "platform/scene/World.hpp"

namespace om {

// The questions of a mastery round as boxes in a square tray. The present one rises with its question before it and
// sinks while the time runs; it hears from the round and answers it through "MasteryEvent"s.
class MasteryGrid : public Owner {
 public:
  static constexpr glm::vec3 PLACE{0, 500, 0};

  explicit MasteryGrid(World& world);
  ~MasteryGrid() override;

  void buildGrid(int taskCount);
  void batchUpdateBoxes(const std::vector<int>& states);  // 1: right, 2: wrong
  void lowerAllBoxes(bool levelMastered = false);         // a round ends
  void stopTweens();
  void clear();                        // takes all of it away
  [[nodiscard]] double depth() const;  // from its front edge to its back one; 0 while there is none

  void activate(bool active) { _active = active; }                 // else it neither moves nor tells anything
  void burst(const glm::vec3& at, bool stageCelebration = false);  // of small things that fly apart

 private:
  [[nodiscard]] glm::vec3 placeOf(std::size_t box) const;
  void buildTray();
  const Material& covered(const std::string& kind);
  void onNextQuestion(const NextQuestion& question);
  void drawQuestion(const std::vector<std::string>& typed);
  void moveToBox();
  void riseBox(bool lookUp);
  void pauseForAudio();
  void sinkBox();
  void onDisplayAnswer(const std::vector<std::string>& typed);
  void onDisplayCorrect(bool correct);
  void showWrong();
  void finishBox(bool correct);
  void moveBox(float height, double seconds, const std::function<void()>& then = {});  // with its question
  void lookAtBox();
  void onChampionProgress(const BoxRange& range);
  void lowerRaised();

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  World& _world;
  Ref<Node> _grid;
  std::vector<Ref<Model>> _boxes;
  std::set<std::size_t> _raised;
  Ref<Model> _current;  // the box that is asked
  Ref<Model> _plane;    // the question before it
  Ref<Model> _solved;   // above it after a wrong answer
  NextQuestion _question;
  Material _asked;
  std::map<std::string, Material> _covers;
  Owner _steps;  // what is still to come of the present question
  Ref<Node> _sparks;
  std::size_t _side = 0;  // boxes in a row
  bool _active = false;
  bool _first = true;  // the view has not yet been at a box
};

}  // namespace om
