#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "controller/Speaking.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/dotCards/EqualGroups.hpp"
#include "controller/task/types/dotCards/GroupsRow.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// A multiplication (types 12 to 14) or a division (15 to 17) as equal groups of dot cards. The pupil completes or
// builds the cards (12, 15), cards above the same sentence in numbers (13, 16), or the numbers alone (14, 17): then the
// cards follow them, hidden until a hint or the check.
//
// The check counts the groups: each lights up together with as many dots of the whole. What finds no partner turns red.
class DotCardsMultiplicationController : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] std::string flaw() const override;
  [[nodiscard]] bool allFills() override;

 protected:
  void init() override;
  void onHitTest(const HitTest& drop) override;
  void onValuesChanged() override;
  [[nodiscard]] bool isCorrect() override;
  void taskCheckingSequence() override;
  double resetFillinsWithErrors() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  double populateNextEmptyFillin() override;

 private:
  using Items = std::vector<Ref<TypeItemController>>;

  [[nodiscard]] equalGroups::Asked asked() const { return equalGroups::askedBy(_taskType); }

  [[nodiscard]] std::string groupsFlaw() const;

  // The display.
  [[nodiscard]] std::vector<SoundCue> sounds();
  void layoutTask();
  void addCards(const std::vector<int>& blanks);
  void addNumbers(const DisplayRow& display);
  void placeRows();
  double revealCards();
  double revealNumbers();  // they tell the answer, so they come when it is right
  // Cards without blanks show what the numbers say.
  [[nodiscard]] bool cardsFollowNumbers() const {
    return asked() == equalGroups::Asked::Numbers ||
           std::any_of(_displayArray.begin(), _displayArray.end(),
                       [](const auto& row) { return row.kind == "cards" && row.isHelp(); });
  }
  void updateCards();

  // Drops.
  void refuse(const Ref<SliderItemController>& value);
  [[nodiscard]] bool isTooManyGroups(const SliderItemController& value);
  void fillAllGroups(const Ref<SliderItemController>& value);

  // Groups that are built.
  void prepareBuilding();
  [[nodiscard]] Ref<TypeItemController> makeSlot() const;
  [[nodiscard]] int builtGroups() const;
  void buildGroup(const Ref<SliderItemController>& value);
  void onPlusMinus(const std::string& which);
  void setBuiltGroups(int count);
  void endBuilding();

  // Hints.
  [[nodiscard]] bool hasHiddenCards() const;

  // The check.
  struct Counted;
  Sequence check();
  Sequence showMistake(Counted counted);  // and back to the start
  [[nodiscard]] Counted countedDots() const;
  [[nodiscard]] bool cardsMatchNumbers() const;
  [[nodiscard]] std::vector<Ref<Sprite>> cardsAt(std::size_t position) const;
  [[nodiscard]] std::vector<Spoken> sentence() const;

  const std::optional<equalGroups::Roles> _roles = equalGroups::Roles::of(_taskArray);
  equalGroups::Drops _drops = equalGroups::Drops::Fill;
  Ref<GroupsRow> _cards;
  Items _numbers;  // the items of the numbers row, by the positions of the sentence
  bool _cardsHidden = false;
  bool _numbersHidden = false;
};

}  // namespace om
