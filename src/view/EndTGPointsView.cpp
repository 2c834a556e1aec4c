/*
 * Shows the points of a block with a word of encouragement, and reports when the panel has closed.
 * The show event sets pictures and texts at once, but the panel opens only when its sounds are
 * loaded. The button and the Enter key both just send the hide event, whose handler closes the
 * panel and passes on whether the block was complete.
 */
#include "view/EndTGPointsView.hpp"

#include <algorithm>
#include <array>

#include "controller/AudioController.hpp"
#include "event/GlobalDispatcher.hpp"
#include "event/TaskEvent.hpp"
#include "platform/text/Text.hpp"

namespace om {

namespace {

constexpr int MOST_POINTS = 16;

struct Praise {
  const char* text;
  const char* sound;
};
constexpr std::array<Praise, 3> MOVING_ON = {{{"Your brain is growing!", "motivation1"},
                                              {"You are on the right track!", "youreOnRightTrack"},
                                              {"You are working hard!", "youAreWorkingHard"}}};
constexpr std::array<Praise, 3> NOT_YET = {
    {{"You haven't gotten it... YET!", "strategy5"}, {"Keep at it!", "keepAtIt"}, {"You can do it!", "motivation3"}}};

// Of the points of a block, by its kind: placement, skill or focus.
int lifelinesAllowed(int blockType) { return blockType == 1 ? 1 : 2; }

// Points short of 16 count as lifelines used. With 14 points that is 2: too many for kind 1, which
// allows 1, but enough to move on in kinds 2 and 3. An unknown kind does not move on.
bool movesOn(const BlockPoints& block) {
  const bool known = block.blockType >= 1 && block.blockType <= 3;
  return known && MOST_POINTS - block.points <= lifelinesAllowed(block.blockType);
}

}  // namespace

EndTGPointsView::EndTGPointsView() : ModalPanel(0.5) {
  usePicture("endTGpoints");
  useButton("okBtn", [] { GlobalDispatcher::getInstance().dispatchEvent(AppEvent::HIDE_END_TG_POINTS_DIALOG); });
}

void EndTGPointsView::onAddedToStage() {
  auto& dispatcher = GlobalDispatcher::getInstance();
  dispatcher.addEventListener(AppEvent::SHOW_END_TG_POINTS_DIALOG, *this, &EndTGPointsView::onShow);
  dispatcher.addEventListener(AppEvent::HIDE_END_TG_POINTS_DIALOG, *this, &EndTGPointsView::onHide);
}

void EndTGPointsView::onShow(const BlockPoints& block) {
  _blockComplete = block.blockComplete;
  const bool on = movesOn(block);
  // The count goes up before it is used, so the messages come in the order 1, 2, 0. Each outcome
  // has its own count, which the map starts at 0.
  const Praise& praise = (on ? MOVING_ON : NOT_YET).at(++_shownBefore[on] % MOVING_ON.size());
  part("tracks")->setVisible(on);
  part("emoji")->setVisible(!on);
  if (on) AudioController::playSoundFx("taskGroupDone");
  setMessage(praise.text);
  setText("addPoints", block.points > 0 ? "+" + std::to_string(block.points) : "0");
  setText("lifelinesUsed", std::to_string(MOST_POINTS - block.points));
  setText("lifelinesAllowed", "( " + std::to_string(lifelinesAllowed(block.blockType)) + " allowed )");

  const std::vector<SoundCue> words = {languageCue(on ? "movingOn" : "notMovingOn"), languageCue(praise.sound)};
  // The panel waits for the words, so that it appears as they begin to play.
  AudioController::loadSounds(
      words, {_opening.life(), [this, words] {
                AudioController::play(words);
                open([] { GlobalDispatcher::getInstance().dispatchEvent(AppEvent::HIDE_END_TG_POINTS_DIALOG); });
              }});
}

void EndTGPointsView::onSignOut() {
  // Gives up an opening that still waits for its sounds, so that the panel does not appear after
  // the pupil has left.
  _opening.release();
  ModalPanel::onSignOut();
}

void EndTGPointsView::onHide() {
  // A hide event that comes while the panel is hidden must not report a closing.
  if (!visible()) return;
  close();
  GlobalDispatcher::getInstance().dispatchEvent(TaskEvent::POINTS_DIALOGUE_CLOSED, _blockComplete);
}

void EndTGPointsView::setText(const std::string& field, const std::string& text) {
  // The cast gives null for a part that is missing or is no text, and such a field is left alone.
  if (const auto shown = std::dynamic_pointer_cast<Text>(part(field))) shown->setText(text);
}

}  // namespace om
