/*
 * Checks whether a task can be shown as equal groups of cards, and lays it out. The code from
 * init() on reads _roles without testing it, so it needs a sentence in which flaw() finds the
 * roles. init() settles the answers, waits for the sounds and then calls layoutTask(), which fills
 * the card row and the numbers row and has placeRows() fade them in. Later, updateCards() and the
 * reveal methods change the content or a hidden flag, and placeRows() works out the positions
 * afresh.
 */
#include "controller/task/types/dotCards/DotCardsMultiplicationController.hpp"

#include <algorithm>
#include <utility>

#include "controller/NumberSpeech.hpp"
#include "controller/task/WordProblemController.hpp"
#include "controller/task/types/dotCards/CardBlanks.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "utils/GeneralUtil.hpp"

// The display.
namespace om {

namespace {

constexpr double MARGIN = 96;  // beside the stage's buttons
constexpr double ROW_GAP = 20;
constexpr double TALLEST_UNDER_PROBLEM = 240;  // cards, with numbers and a tray of two rows below
constexpr double NUMBER_GAP = 30;
constexpr double ROW_SECONDS = 0.3;

// In the coordinates of the item's parent, without the parent's own scale, which the caller has to
// apply.
double middleOf(const Sprite& item) { return item.x() + item.width() / 2; }

}  // namespace

std::string DotCardsMultiplicationController::flaw() const {
  if (std::string flaw = cardBlanks::valueFlaw(_definition); !flaw.empty()) return flaw;
  if (!_roles) return "has a sentence that does not multiply or divide whole numbers";
  // updateCards() looks up values by their position in _numbers, which stays empty without such a
  // row.
  const bool hasNumbers =
      std::any_of(_displayArray.begin(), _displayArray.end(), [](const auto& row) { return row.kind == "numbers"; });
  if (cardsFollowNumbers() && !hasNumbers) return "has no numbers in its displayArray";
  if (std::string flaw = groupsFlaw(); !flaw.empty()) return flaw;
  return cardBlanks::kindFlaw(_definition);
}

// There is room for so many, and a group that is built is one value of the tray.
std::string DotCardsMultiplicationController::groupsFlaw() const {
  const Token& groups = _taskArray[_roles->groups];
  // Unless the cards follow the numbers, init() cuts the tokens down to their first value, so the
  // other answers do not count here.
  const auto answers = cardsFollowNumbers() ? groups.values() : std::vector{groups.first()};
  const auto mayBe = [&](int least, int most) {
    return std::any_of(answers.begin(), answers.end(),
                       [&](const std::string& answer) { return toInt(answer) >= least && toInt(answer) <= most; });
  };
  const std::string& size = _taskArray[_roles->size].first();
  for (const DisplayRow& row : _displayArray) {
    const bool isBuilt = row.kind == "cards" && !row.isHelp() &&
                         equalGroups::dropsOf(*_roles, asked(), row.fills) == equalGroups::Drops::Build;
    const bool isTyped =
        row.kind == "numbers" && cardsFollowNumbers() && GeneralUtil::contains(row.fills, _roles->groups);
    const int most = isBuilt ? equalGroups::MOST_BUILT : equalGroups::MOST_TYPED;
    // allFills() asks for at least one built group, so an answer of 0 alone could not be given.
    // With 0 and 3 as answers the task passes, if 3 is within the limit.
    if (isBuilt && mayBe(0, 0) && !mayBe(1, most)) return "asks for no group";
    if ((isBuilt || isTyped) && !mayBe(0, most)) return "asks for more than " + std::to_string(most) + " groups";
    const auto& tray = TaskModel::sliderContents;
    // buildGroup() refuses a value other than the size, so without it in the tray no drop could
    // build a group.
    if (isBuilt && std::find(tray.begin(), tray.end(), size) == tray.end())
      return "has no " + size + " in its sliderContents, of which its groups are built";
  }
  return "";
}

void DotCardsMultiplicationController::init() {
  AbstractType::init();
  // Cards that are there from the beginning show the first of several answers.
  if (!cardsFollowNumbers())
    for (Token& token : _taskArray) token = Token(token.first());
  // sounds() is called after the tokens are cut down, so it covers just the answers that are left.
  loadSounds(sounds(), [this] { layoutTask(); });
}

std::vector<SoundCue> DotCardsMultiplicationController::sounds() {
  auto cues = displaySentenceAll();
  for (const std::size_t position : {_roles->groups, _roles->size, _roles->whole}) {
    for (const auto& number : _taskArray[position].values()) {
      const auto spoken = NumberSpeech::toLoad(number);
      cues.insert(cues.end(), spoken.begin(), spoken.end());
    }
  }
  for (const auto* const word :
       {"groupsOf", "times", "dividedBy", "equal", "equals", "matchCards", "thePartsMustBeEqualToWhole"}) {
    cues.push_back(languageCue(word));
  }
  return cues;
}

void DotCardsMultiplicationController::layoutTask() {
  _cards = _holder->addAt(make<GroupsRow>(_roles->groupsFirst()), 0);
  // Both rows start transparent and placeRows() fades them in; one that it leaves out stays at 0.
  _cards->setAlpha(0);
  _fillRow->setAlpha(0);
  for (const DisplayRow& display : _displayArray) {
    if (display.kind == "numbers") {
      addNumbers(display);
    } else if (!display.isHelp()) {
      addCards(display.fills);
    }
  }
  // Set before updateCards(), which would otherwise place the rows itself, ahead of the call
  // below.
  _cardsHidden = cardsFollowNumbers();
  if (_cardsHidden) updateCards();
  placeRows();
  if (_drops == equalGroups::Drops::Build) prepareBuilding();
  taskReady();
}

void DotCardsMultiplicationController::addCards(const std::vector<int>& blanks) {
  _drops = equalGroups::dropsOf(*_roles, asked(), blanks);
  const int count = toInt(_taskArray[_roles->groups].first());
  std::vector<int> blankGroups;
  for (const std::size_t position : {_roles->groups, _roles->size}) {
    // In a multiplication with three groups, a blank number of groups marks card 0 and a blank
    // size marks card 2. When the cards are copied, this choice does not matter, as they are all
    // blank.
    if (GeneralUtil::contains(blanks, position)) blankGroups.push_back(_roles->blankGroup(position, count));
  }
  Items groups;
  for (int i = 0; i < count; ++i) {
    const bool blank = _drops == equalGroups::Drops::Copy || GeneralUtil::contains(blankGroups, i);
    groups.push_back(
        make<TypeItemController>("cards", _taskArray[_roles->size].values(), ItemOptions{.isFill = blank}));
  }
  // While the groups are asked for, the whole is known.
  const bool asksForWhole = _drops == equalGroups::Drops::Fill && GeneralUtil::contains(blanks, _roles->whole);
  _cards->show(groups, make<TypeItemController>("cards", _taskArray[_roles->whole].values(),
                                                ItemOptions{.isFill = asksForWhole}));
  if (_drops == equalGroups::Drops::Build) _cards->showBuilt({makeSlot()});
  const auto items = _cards->items();
  // At the front, so the cards come before the numbers whichever row displayArray names first.
  _fillItems.insert(_fillItems.begin(), items.begin(), items.end());
}

void DotCardsMultiplicationController::addNumbers(const DisplayRow& display) {
  _numbers = buildSentenceRow(*_fillRow, display, _taskArray, {.gap = NUMBER_GAP});
  _fillItems.insert(_fillItems.end(), _numbers.begin(), _numbers.end());
  _numbersHidden = display.isHelp();
}

// The numbers stand under the cards; in a division the sign, which parts the whole from its groups, is under the equals
// sign of the cards.
void DotCardsMultiplicationController::placeRows() {
  const auto show = [this](Sprite& row, double x, double y) {
    row.setX(x);
    tween(row, ROW_SECONDS).alpha(1).y(y).ease(Ease::SineIn);
  };
  const auto centred = [](double width) { return roundHalfUp((Stage::WIDTH - width) / 2); };
  const double numbersWidth = _numbers.empty() ? 0 : _numbers.back()->x() + _numbers.back()->width();
  double y = firstRowY();
  if (_cardsHidden) return show(*_fillRow, centred(numbersWidth), y);

  // Back to full size before measuring: the new scale is worked out from the unscaled row, and
  // this method runs again after each change of the cards.
  _cards->setScale(1);
  const double tallest = _wp ? TALLEST_UNDER_PROBLEM : _cards->height();
  // The tightest limit wins, and nothing is enlarged. Under a word problem a row 400 high gets at
  // most 240 / 400 = 0.6; without one the last term is 1.
  _cards->setScale(std::min({1.0, (Stage::WIDTH - 2 * MARGIN) / _cards->width(), tallest / _cards->height()}));
  // y is the middle of the row, so half its scaled height has to fit below the problem.
  if (_wp) y = std::max(y, WordProblemController::BOTTOM + _cards->height() / 2);
  double cardsX = centred(_cards->width());
  if (!_numbers.empty() && !_numbersHidden) {
    const auto& anchor = _numbers[_roles->division ? _roles->sign : _roles->equals];
    // The equals sign lies inside the scaled card row, so its middle is multiplied by the scale;
    // the numbers row keeps its full size.
    double numbersX = cardsX + _cards->scaleX() * middleOf(*_cards->equals()) - middleOf(*anchor);
    // The wider row is the one to be centred. If the numbers would stand at 100 but are centred at
    // 80, the cards move 20 to the left as well, and the signs stay in line.
    if (numbersWidth > _cards->width()) {
      cardsX += centred(numbersWidth) - numbersX;
      numbersX = centred(numbersWidth);
    }
    // The right margin matters more than the alignment, so the signs may part here.
    numbersX = std::min(numbersX, Stage::WIDTH - MARGIN - numbersWidth);
    show(*_fillRow, numbersX, y + (_cards->height() + _numbers.front()->height()) / 2 + ROW_GAP);
  }
  show(*_cards, cardsX, y);
}

double DotCardsMultiplicationController::revealCards() {
  if (!_cardsHidden) return 0;
  // Cleared first, as placeRows() shows the numbers alone while it is set.
  _cardsHidden = false;
  placeRows();
  return 0.5;
}

double DotCardsMultiplicationController::revealNumbers() {
  // Tests and clears the flag in one go, so a second call takes no time and moves nothing.
  if (!std::exchange(_numbersHidden, false)) return 0;
  placeRows();
  return ROW_SECONDS;
}

// They show the groups of which the numbers tell, as far as these are known.
void DotCardsMultiplicationController::updateCards() {
  const std::string size = shownValue(*_numbers[_roles->size]);
  const std::string whole = shownValue(*_numbers[_roles->whole]);
  const auto card = [](const std::string& value) {
    return value.empty() ? nullptr : make<TypeItemController>("cards", std::vector{value});
  };
  Items groups;
  // Without a size there is nothing to draw on the groups, even if their number is known. With 3
  // groups of 4 and no whole yet, three cards appear and the whole is null.
  const int count = size.empty() ? 0 : toInt(shownValue(*_numbers[_roles->groups]));
  for (int i = 0; i < count; ++i) groups.push_back(card(size));
  _cards->show(groups, card(whole));
  // Hidden cards are kept up to date but not placed; revealCards() does that later.
  if (!_cardsHidden) placeRows();
}

}  // namespace om
