/*
 * Checks equal groups by lighting each group together with its share of the whole. countedDots()
 * takes one snapshot of the shown cards, and everything that lights, reddens or resets dots works
 * from that snapshot. A right answer leads on to the spoken sentence; a wrong one has its unpaired
 * dots turned red and the counting undone. Each way through ends in completeCheck().
 */
#include <algorithm>

#include "controller/AudioController.hpp"
#include "controller/task/types/dotCards/DotCardsMultiplicationController.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "view/task/types/dotCards/DotView.hpp"

// The check: the groups are counted against the whole.
namespace om {

namespace {

constexpr double PAUSE = 0.5;
constexpr double LOOK = 1;  // at what is wrong

// Few groups are counted slowly.
CountingSound pace(int groups) { return {"dot", COUNT_DOTS.steps, groups < 5 ? 0.6 : groups < 10 ? 0.35 : 0.1}; }

bool hasBlank(const std::vector<Ref<TypeItemController>>& items) {
  return std::any_of(items.begin(), items.end(), [](const auto& item) { return item->isFill(); });
}

}  // namespace

// The dots of the groups, in the order in which they are counted, and those of the whole.
struct DotCardsMultiplicationController::Counted {
  // The index here is the group number used in count.taken. It can differ from the position among
  // the cards, because cards without dots are left out.
  std::vector<Ref<DotView>> groups;
  Ref<DotView> whole;
  equalGroups::Count count;

  // The dots that belong to a group. LEFT_OVER: those that belong to none.
  [[nodiscard]] std::vector<Ref<Dot>> dotsOf(int group) const {
    std::vector<Ref<Dot>> dots;
    for (int i = 0; i < static_cast<int>(groups.size()); ++i) {
      // For LEFT_OVER this keeps the groups that the count never reached: with 5 groups and 3
      // steps, those at index 3 and 4. For any other number it keeps just that one group.
      if (i != group && (group != equalGroups::Count::LEFT_OVER || i < count.steps)) continue;
      const auto own = groups[static_cast<std::size_t>(i)]->dots();
      dots.insert(dots.end(), own.begin(), own.end());
    }
    const auto all = whole ? whole->dots() : std::vector<Ref<Dot>>();
    for (std::size_t i = 0; i < all.size(); ++i) {
      // Entries of taken run parallel to the dots of the whole, card after card.
      if (count.taken[i] == group) dots.push_back(all[i]);
    }
    return dots;
  }

  double open() const {
    if (!whole) return 0;
    const auto& opened = count.opened;
    auto marks = opened.begin();
    // The marks form one list for all cards, and each card takes as many as its digit. Digits 2
    // and 4 take marks 0 to 1 and 2 to 5.
    for (const auto& card : whole->cards()) {
      const auto end = marks + card->digit();
      card->open({marks, end});
      marks = end;
    }
    // With nothing opened there is no movement to wait for, so the check goes on at once.
    return std::find(opened.begin(), opened.end(), true) == opened.end() ? 0 : Dot::SECONDS;
  }

  void reset() const {
    for (const auto& group : groups) group->resetDots();
    if (whole) whole->resetDots();
  }
};

void DotCardsMultiplicationController::taskCheckingSequence() { check(); }

// From the far end towards the equals sign, or from there outwards.
DotCardsMultiplicationController::Counted DotCardsMultiplicationController::countedDots() const {
  Counted counted;
  std::vector<int> sizes;
  // A copy, so that reversing it leaves the order of the cards themselves alone.
  auto items = _cards->groups();
  if (_drops == equalGroups::Drops::Build && _roles->groupsFirst()) std::reverse(items.begin(), items.end());
  for (const auto& item : items) {
    const auto dots = shownDots(*item);
    // Skipped before either list grows, which keeps groups and sizes in step.
    if (!dots) continue;
    counted.groups.push_back(dots);
    sizes.push_back(toInt(shownValue(*item)));
  }
  const auto& whole = _cards->whole();
  if (whole) counted.whole = shownDots(*whole);
  counted.count = equalGroups::count(sizes, whole ? toInt(shownValue(*whole)) : 0);
  return counted;
}

Sequence DotCardsMultiplicationController::check() {
  co_await revealCards();
  // Cards and numbers that contradict each other end the check before anything is counted, since
  // the dots would not prove the written sentence.
  if (!cardsMatchNumbers()) {
    if (_roles->division && asked() == equalGroups::Asked::CardsAndNumbers) {
      const std::vector<Spoken> words = {{languageCue("matchCards")}};
      co_await speak(*this, words);
    }
    completeCheck(PAUSE);
    co_return;
  }
  if (_drops == equalGroups::Drops::Build) endBuilding();
  const Counted counted = countedDots();
  co_await counted.open();
  const int steps = counted.count.steps;
  const auto light = [counted](int group, double /*seconds*/) {
    for (const auto& dot : counted.dotsOf(group)) dot->light();
  };
  co_await count(*this, steps, pace(steps), light);
  co_await PAUSE;
  if (!isCorrect()) {
    // Not awaited, so check() ends while the mistake is still being shown. That is why
    // showMistake() takes its snapshot by value: the local one here goes away.
    showMistake(counted);
    co_return;
  }
  co_await revealNumbers();
  co_await speak(*this, sentence());
  completeCheck(PAUSE);
}

Sequence DotCardsMultiplicationController::showMistake(Counted counted) {
  const auto unpaired = counted.dotsOf(equalGroups::Count::LEFT_OVER);
  for (const auto& dot : unpaired) dot->turnRed();
  co_await LOOK;
  if (!unpaired.empty()) {
    const std::vector<Spoken> words = {{languageCue("thePartsMustBeEqualToWhole")}};
    co_await speak(*this, words);
    co_await LOOK;
  }
  // The counting runs back to where the pupil was.
  for (const auto& dot : unpaired) dot->reset();
  // Backwards through the same steps, each with the sound for its number: group 0 gives "dot1",
  // and the names start over after COUNT_DOTS.steps.
  for (int group = counted.count.steps - 1; group >= 0; --group) {
    for (const auto& dot : counted.dotsOf(group)) dot->reset();
    const std::vector<SoundCue> sound = {{.file = "dot" + std::to_string(group % COUNT_DOTS.steps + 1)}};
    co_await AudioController::play(sound);
  }
  counted.reset();
  if (_drops == equalGroups::Drops::Build) setBuiltGroups(0);
  completeCheck(PAUSE);
}

// Only where the pupil has set both can they differ without being wrong.
bool DotCardsMultiplicationController::cardsMatchNumbers() const {
  // Without a blank among the numbers, a difference is simply a wrong answer and is left to
  // isCorrect().
  if (cardsFollowNumbers() || !hasBlank(_numbers)) return true;
  const auto number = [this](std::size_t position) { return toInt(shownValue(*_numbers[position])); };
  const auto& groups = _cards->groups();
  // Compares the two pictures, not the arithmetic: 3 groups of 4 with a whole of 13 agree with 3 x
  // 4 = 13, and isCorrect() has to judge that.
  return static_cast<int>(groups.size()) == number(_roles->groups) &&
         toInt(shownValue(*_cards->whole())) == number(_roles->whole) &&
         std::all_of(groups.begin(), groups.end(),
                     [&](const auto& group) { return toInt(shownValue(*group)) == number(_roles->size); });
}

// The cards that show what stands at a position of the sentence.
std::vector<Ref<Sprite>> DotCardsMultiplicationController::cardsAt(std::size_t position) const {
  const auto& groups = _cards->groups();
  if (position == _roles->groups) return {groups.begin(), groups.end()};
  // The first group stands for the size, as all groups would look like their number.
  if (position == _roles->size && !groups.empty()) return {groups.front()};
  if (position == _roles->whole && _cards->whole()) return {_cards->whole()};
  if (position == _roles->equals) return {_cards->equals()};
  return {};
}

// Cards alone are not spoken.
std::vector<Spoken> DotCardsMultiplicationController::sentence() const {
  std::vector<Spoken> words;
  const bool asGroups = !_roles->division && asked() == equalGroups::Asked::CardsAndNumbers;
  for (std::size_t position = 0; position < _numbers.size(); ++position) {
    std::string word = shownValue(*_numbers[position]);
    if (position == _roles->sign) word = _roles->division ? "dividedBy" : asGroups ? "groupsOf" : "times";
    if (position == _roles->equals) word = asGroups && _roles->groupsFirst() ? "equal" : "equals";
    auto glowing = cardsAt(position);
    glowing.push_back(_numbers[position]);
    const bool closes = _roles->division && position + 1 == _numbers.size();
    words.push_back(Spoken::number(word, glowing, closes));
    // In a division no pause follows the whole: in 12 ÷ 3 = 4 the word for the sign comes straight
    // after 12.
    if (!_roles->division || position != _roles->whole) words.emplace_back(SoundCue{.pause = 0.25});
  }
  return words;
}

}  // namespace om
