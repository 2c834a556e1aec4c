#pragma once

#include <string>
#include <vector>

#include "assessment/qtypes/Hand.hpp"
#include "assessment/qtypes/NarratedQuestion.hpp"

namespace om::assessment {

// Each answer belongs to one of up to four targets and is carried there.
class qtype3 : public NarratedQuestion {
 public:
  using NarratedQuestion::NarratedQuestion;

  [[nodiscard]] std::vector<std::string> pictures() const override;
  void build() override;
  void interrupt() override { _hand.drop(); }
  [[nodiscard]] bool isCarrying() const override { return _hand.isCarrying(); }

  [[nodiscard]] bool isComplete() const override;
  [[nodiscard]] std::string answer() const override;  // the target of each answer, "2,1,0,3"

 private:
  static constexpr int HOME = -1;
  struct Choice {
    Ref<Sprite> card;
    Point home = {};
    int target = HOME;
  };
  struct Target {
    Ref<Sprite> frame;
    Ref<Sprite> content;
    double speaker = 0;  // room for it, under the content
  };

  void addChoices(double textSize);
  void addTargets(double textSize);
  [[nodiscard]] double textSize() const;  // before it is made to fit
  void layOut(const Rect& where);
  void layOutTargets(double top, double height);
  void offerChoices();
  void slideIn();

  void drop(Choice& choice);
  [[nodiscard]] int targetUnder(const Sprite& card) const;
  [[nodiscard]] bool isFilled(int target) const;
  void showFrames();

  std::vector<Choice> _choices;
  std::vector<Target> _targets;
  double _slot = 0;  // height for the answer in a frame
  Hand _hand;
};

}  // namespace om::assessment
