/*
 * Lays out one stage as rows of text and start buttons and draws the lines that join them. _lineY
 * is the cursor: addLine() places a row there and moves it down. The button bounds which the
 * helpers return serve as the ends of the joining lines, and _startButtons pairs each start or
 * focus button with the block it stands for.
 */
#include "view/demo/DemoSecondaryNavItemView.hpp"

#include <algorithm>
#include <optional>

#include "controller/board/GameBoardRecord.hpp"
#include "pictures/Tones.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"
#include "view/HoverDim.hpp"

namespace om {
namespace {

constexpr double BUTTON_SCALE = 0.5;  // of their pictures
constexpr double INFO_X = 10;
constexpr double INFO_Y = 14;
constexpr double LABEL_GAP = 4;
constexpr double LABEL_SIZE = 14;
constexpr double FIRST_LINE_Y = 10;
constexpr double LINE_GAP = 10;
constexpr double PLACEMENT_START_X = 310;
constexpr double SKILL_START_X = 440;
constexpr double FOCUS_X = 570;
constexpr double FOCUS_GAP = 6;
constexpr double UNDER_BUTTON = 2;  // in which a line begins and ends
constexpr std::size_t WORD = 6;     // "Stage "

}  // namespace

// Members are built in the order of their declaration, so addButton() runs here before
// _startButtons and _lineY exist and must not touch them.
DemoSecondaryNavItemView::DemoSecondaryNavItemView(const DemoStage& stage)
    : _stage(stage.number), _infoButton(addButton("InfoButton", INFO_X, 0)), _lineY(FIRST_LINE_Y) {
  _infoButton->setY(INFO_Y);
  // Added before the start and focus buttons, so the lines lie beneath them and their ends stay
  // hidden.
  const auto lines = add(make<Sprite>());
  const auto join = [&](Point from, Point to) {
    lines->graphics().path(Path().moveTo(from.x, from.y).lineTo(to.x, to.y), line(1, tones::SAND_EDGE));
  };

  Rect placement;
  if (!stage.placement.empty()) {
    // Of several placement labels the last one is shown. Without any, placement keeps its width of
    // 0, which is tested below.
    placement =
        addLine(stage.placement.back(), PLACEMENT_START_X, {.taskBlockType = BoardBlock::STAGE, .level = stage.number});
  }
  std::optional<Point> first;
  for (std::size_t i = 0; i < stage.skill.size(); ++i) {
    const std::string& label = stage.skill[i];
    const int skill = static_cast<int>(i) + 1;
    const DemoBlock block{.taskBlockType = BoardBlock::SKILL, .level = stage.number, .subLevel = skill};
    // "Stage 3.1" is shown as "3.1"; min() keeps substr() from throwing on a label shorter than
    // WORD.
    const Point middle = addLine(label.substr(std::min(WORD, label.size())), SKILL_START_X, block).centre();
    if (!first) {
      first = middle;
      if (placement.width > 0) {
        // The line has a corner: level from the placement button to the skill column, then down to
        // the first skill.
        const Point turn{middle.x, placement.centre().y};
        join({placement.right() - UNDER_BUTTON, turn.y}, turn);
        join(turn, middle);
      }
    }
    const Rect focus = addFocusButtons(skill, stage.focusOf(label).size(), middle.y);
    // A skill without focus blocks gets no line to the right and none to the first skill.
    if (focus.width == 0) continue;
    join(middle, {focus.x + UNDER_BUTTON, middle.y});
    join(*first, middle);
  }
}

Ref<Sprite> DemoSecondaryNavItemView::addButton(const std::string& picture, double x, double middle) {
  const auto button = add(make<Picture>(picture));
  button->setScale(BUTTON_SCALE);
  button->setPosition(x, middle - button->height() / 2);
  button->setButton(true);
  dimUnderPointer(*button);
  return button;
}

Rect DemoSecondaryNavItemView::addLine(const std::string& label, double buttonX, const DemoBlock& block) {
  // Reads the info button's right edge, so that button must be in place before the first row.
  const double x = _infoButton->bounds().right() + LABEL_GAP;
  const TextFieldStyle style{
      .colour = tones::INK, .size = LABEL_SIZE, .width = buttonX - x - LABEL_GAP, .multiline = true};
  const auto text = add(make<TextField>(label, style));
  text->setPosition(x, _lineY);
  const auto button = addButton("StartButton", buttonX, text->bounds().centre().y);
  _startButtons.push_back({button, block});
  // The step follows the wrapped text: a text 20 high at 10 puts the next row at 40.
  _lineY += text->height() + LINE_GAP;
  return button->bounds();
}

Rect DemoSecondaryNavItemView::addFocusButtons(int skill, std::size_t count, double middle) {
  Rect last;
  double x = FOCUS_X;
  // The number counts from 1 and is both the button's caption and the block's diffRating.
  for (int number = 1; number <= static_cast<int>(count); ++number) {
    const auto button = addButton("FocusButton", x, middle);
    button->find<Text>("focusNum")->setText(std::to_string(number));
    _startButtons.push_back(
        {button, {.taskBlockType = BoardBlock::FOCUS, .level = _stage, .subLevel = skill, .diffRating = number}});
    last = button->bounds();
    x = last.right() + FOCUS_GAP;
  }
  return last;
}

}  // namespace om
