#pragma once

#include <array>
#include <string>
#include <vector>

#include "assessment/qtypes/Hand.hpp"
#include "assessment/qtypes/NarratedQuestion.hpp"

namespace om::assessment {

// Counters of up to four kinds, each worth something, are put into up to four places. All that lies there adds up.
class qtype4 : public NarratedQuestion {
 public:
  qtype4(const Item& item, EngineHost& host);

  [[nodiscard]] std::vector<std::string> pictures() const override;
  void build() override;
  void begin() override;
  void narrated(const std::string& /*label*/) override {}  // it tells by itself what comes next
  void interrupt() override { _hand.drop(); }
  [[nodiscard]] bool isCarrying() const override { return _hand.isCarrying(); }

  [[nodiscard]] bool isComplete() const override { return true; }  // nothing is an answer too
  [[nodiscard]] std::string answer() const override;               // the sum in each place, "a:12,b:0,c:0,d:0"

 private:
  static constexpr int NOWHERE = -1;
  // A place is known by its number in this list. The first one may be without a picture: it then only keeps its number.
  struct Target {
    std::string picture;
    std::string counts;  // begin of the fields that say how many counters lie there at first
    Ref<Sprite> sprite = nullptr;
  };
  struct Counter {
    Ref<Sprite> sprite;
    char kind;
    int value;
    int target = NOWHERE;
    Point home = {};
  };

  void addTargets();
  void addCounters();
  void fillTargets();
  void layOutWell();
  void layOutTargets();
  void refreshChoices();
  void fillRows(int target);
  [[nodiscard]] int findDropTarget(const Sprite& counter) const;
  [[nodiscard]] std::vector<Ref<Sprite>> counters() const;

  std::vector<Target> _targets;
  std::vector<Counter> _counters;
  double _wellScale = 1;
  double _targetScale = 1;  // also of the counters that lie there
  Hand _hand;
};

}  // namespace om::assessment
