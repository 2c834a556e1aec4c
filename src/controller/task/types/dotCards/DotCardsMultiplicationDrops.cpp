#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/FillRules.hpp"
#include "controller/task/types/MultiplyingTypeItemController.hpp"
#include "controller/task/types/dotCards/DotCardsMultiplicationController.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"

// What the pupil puts in, and the hints that do it for him.
namespace om {

void DotCardsMultiplicationController::onHitTest(const HitTest& drop) {
  const auto value = std::dynamic_pointer_cast<SliderItemController>(drop.item);
  if (!value) return;
  if (_drops == equalGroups::Drops::Build) {
    buildGroup(value);
  } else if (_drops == equalGroups::Drops::Copy) {
    fillAllGroups(value);
  } else if (isTooManyGroups(*value)) {
    refuse(value);
  } else {
    return AbstractType::onHitTest(drop);
  }
  onValuesChanged();
  showCheck(allFills());
}

void DotCardsMultiplicationController::onValuesChanged() {
  if (cardsFollowNumbers()) updateCards();
}

void DotCardsMultiplicationController::refuse(const Ref<SliderItemController>& value) {
  AudioController::play({{.file = "dropMiss"}});
  removeSymbol(value);
}

// As the cards follow, there must be room for them.
bool DotCardsMultiplicationController::isTooManyGroups(const SliderItemController& value) {
  if (!cardsFollowNumbers()) return false;
  const auto& groups = _numbers[_roles->groups];
  if (blankFor(value) != groups) return false;
  return toInt(FillRules::combined(shownValue(*groups), value.value(), groups->values().front())) >
         equalGroups::MOST_TYPED;
}

// A miss clears them all.
void DotCardsMultiplicationController::fillAllGroups(const Ref<SliderItemController>& value) {
  const bool hit = blankFor(*value) != nullptr;
  if (hit) {
    AudioController::play({{.file = "dropHit"}});
    value->leave();
  } else {
    refuse(value);
  }
  for (const auto& group : _cards->groups()) group->setFill(hit ? makeTrayValue(value->value(), "cards") : nullptr);
}

// --- Groups that are built. ---

// Only cards of the group's size can be used, and a plus and a minus button do the same as drops.
void DotCardsMultiplicationController::prepareBuilding() {
  _dispatcher.addEventListener(TaskEvent::SLIDER_PLUS_MINUS_CLICKED, *this,
                               &DotCardsMultiplicationController::onPlusMinus);
  // The tray of this task is filled right after the task has come to the screen.
  after(0, [this] {
    _dispatcher.dispatchEvent(TaskEvent::DEACTIVATE_SLIDER_ITEMS, std::vector{_taskArray[_roles->size].first()});
  });
}

Ref<TypeItemController> DotCardsMultiplicationController::makeSlot() const {
  return make<MultiplyingTypeItemController>("cards", _taskArray[_roles->size].values(), ItemOptions{.isFill = true});
}

int DotCardsMultiplicationController::builtGroups() const {
  const auto& slots = _cards->groups();
  return static_cast<int>(std::count_if(slots.begin(), slots.end(), [](const auto& slot) { return slot->fill(); }));
}

void DotCardsMultiplicationController::buildGroup(const Ref<SliderItemController>& value) {
  const auto& slots = _cards->groups();
  const auto slot = mostCovered(slots, *value);
  if (!slot || value->value() != _taskArray[_roles->size].first()) return refuse(value);
  value->leave();
  if (slot->fill()) {
    AudioController::play({{.file = "dropHit"}});
  } else {
    setBuiltGroups(builtGroups() + 1);
  }
}

void DotCardsMultiplicationController::onPlusMinus(const std::string& which) {
  setBuiltGroups(builtGroups() + (which == "+" ? 1 : -1));
  showCheck(allFills());
}

// There is always one slot to come, up to the most that there can be.
void DotCardsMultiplicationController::setBuiltGroups(int count) {
  if (count < 0 || count > equalGroups::MOST_BUILT) {
    AudioController::play({{.file = "dropMiss"}});
    return;
  }
  if (count > builtGroups()) AudioController::play({{.file = "dropHit"}});
  auto slots = _cards->groups();
  slots.resize(static_cast<std::size_t>(std::min(count + 1, equalGroups::MOST_BUILT)));
  for (int i = 0; i < static_cast<int>(slots.size()); ++i) {
    auto& slot = slots[static_cast<std::size_t>(i)];
    if (!slot) slot = makeSlot();
    if (i < count && !slot->fill()) {
      slot->setFill(makeTrayValue(_taskArray[_roles->size].first(), "cards"));
      slot->fill()->enable(false, false);  // it goes by the buttons alone
    }
    if (i >= count) slot->setFill(nullptr);
  }
  _cards->showBuilt(slots);
  slots.front()->switchMode(count > 0 ? ItemMode::Multiplication : ItemMode::Normal);
  placeRows();
}

// While they are counted, nothing asks for more.
void DotCardsMultiplicationController::endBuilding() {
  const auto& slots = _cards->groups();
  slots.front()->switchMode(ItemMode::Normal);
  if (!slots.back()->fill()) slots.back()->setVisible(false);
}

// --- The answer. ---

bool DotCardsMultiplicationController::allFills() {
  return _drops == equalGroups::Drops::Build ? builtGroups() > 0 : AbstractType::allFills();
}

bool DotCardsMultiplicationController::isCorrect() {
  if (_drops != equalGroups::Drops::Build) return AbstractType::isCorrect();
  return FillRules::correct(std::to_string(builtGroups()), _taskArray[_roles->groups].values());
}

// --- Hints. ---

double DotCardsMultiplicationController::resetFillinsWithErrors() {
  return _drops == equalGroups::Drops::Build ? 0.5 : AbstractType::resetFillinsWithErrors();
}

// While neither the groups nor the whole are known, there are no cards that could help.
bool DotCardsMultiplicationController::hasHiddenCards() const {
  return _cardsHidden && (_cards->whole() || !_cards->groups().empty());
}

bool DotCardsMultiplicationController::hintAvailable() {
  return cardsFollowNumbers() && (hasHiddenCards() || isTrayShuffled());
}

double DotCardsMultiplicationController::giveTaskTypeHint() {
  return hasHiddenCards() ? revealCards() : unshuffleSlider();
}

double DotCardsMultiplicationController::populateNextEmptyFillin() {
  if (_drops != equalGroups::Drops::Build) return AbstractType::populateNextEmptyFillin();
  const int answer = toInt(_taskArray[_roles->groups].first());
  setBuiltGroups(builtGroups() + (builtGroups() < answer ? 1 : -1));
  return 1;
}

}  // namespace om
