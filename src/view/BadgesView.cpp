/*
 * Builds the frame of the badge book once, fills its sheet from a badge record, and lets a small
 * badge slide in from above for a few seconds. The sheet and the pop-up are containers that stay
 * for the life of the view, while their contents are replaced at each call. The frame and its
 * buttons exist only after the view has reached the stage, which is when the ready event goes out.
 */
#include "view/BadgesView.hpp"

#include <algorithm>

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "pictures/BadgePictures.hpp"
#include "platform/text/Text.hpp"
#include "view/StageBadge.hpp"

namespace om {
namespace {

constexpr double NAME_ROOM = 480;

constexpr double POP_UP_SCALE = 0.25;
constexpr double POP_UP_X = 760;  // below the stage in the top bar
constexpr double POP_UP_Y = 65;
constexpr double POP_UP_PARKED_Y = -100;
constexpr double POP_UP_SECONDS = 5;

// Looks the part up by name and passes over one that the sheet lacks, so a sheet need not have a
// picture for each badge.
void show(const Sprite& sheet, const std::string& part, bool earned) {
  if (const auto found = sheet.find(part)) found->setAlpha(earned ? 1 : 0);
}

}  // namespace

BadgesView::BadgesView() { setVisible(false); }

void BadgesView::onAddedToStage() {
  // Being added to the stage again must not build a second frame or repeat the event.
  if (_holder) return;
  _holder = add(make<Picture>("framework"));
  _closeButton = _holder->find("badgeClose");
  _nextButton = _holder->find("badgeNext");
  _prevButton = _holder->find("badgePrev");
  _background = _holder->find("background");
  // Index 0 puts the sheet beneath the frame's own parts, so that the buttons stay on top.
  _holder->addAt(_sheet, 0);
  add(_popUp);
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::BADGES_VIEW_READY, ref<BadgesView>());
}

void BadgesView::setGoalSheet(int number, const BadgeRecord& record) {
  _sheet->removeAll();
  // The number becomes a letter: 0 is "scoresheetA", 5 is "scoresheetF".
  const auto sheet = _sheet->add(make<Picture>(std::string("scoresheet") + static_cast<char>('A' + number)));
  const auto name = sheet->find<Text>("StudentName");
  name->setText(UserModel::fname + " " + UserModel::lname);
  // A name 600 wide is scaled by 480 / 600 = 0.8; one that fits keeps its full size.
  name->setScale(std::min(1.0, NAME_ROOM / name->width()));
  sheet->find<Text>("StudentPoints")->setText(std::to_string(TaskModel::totalScore));
  if (TaskModel::totalScore == 1) sheet->find<Text>("unit")->setText("point");

  for (int i = 0; i < static_cast<int>(BadgeRecord::POINTS.size()); ++i) {
    show(*sheet, "Points" + std::to_string(BadgeRecord::POINTS.at(i)), record.has({BadgeKind::Points, i}));
  }
  for (int i = 0; i < AppModel::stages; ++i) {
    const bool earned = record.has({BadgeKind::Stage, i});
    show(*sheet, "Stage" + std::to_string(i + 1), earned);
    show(*sheet, "emoji" + std::to_string(i + 1), earned);
  }
  for (int i = 0; i < AppModel::masteryLevels; ++i) {
    show(*sheet, "MR" + std::to_string(i + 1), record.has({BadgeKind::Mastery, i}));
  }
}

Ref<Picture> BadgesView::picture(const Badge& badge) const {
  switch (badge.kind) {
    case BadgeKind::Points:
      return make<Picture>("points" + std::to_string(BadgeRecord::POINTS.at(badge.index)));
    case BadgeKind::Stage:
      return makeStageBadge(badge.index + 1);
    case BadgeKind::Mastery:
      return make<Picture>("assets.ui.badges.mr" + std::to_string(masteryStars(badge.index + 1)));
  }
  return nullptr;
}

void BadgesView::showSmallBadge(const Badge& badge) {
  _popUp->removeAll();
  if (const auto shown = picture(badge)) _popUp->add(shown);
  _popUp->setAlpha(0);
  _popUp->setScale(POP_UP_SCALE);
  _popUp->setPosition(POP_UP_X, POP_UP_PARKED_Y);
  // Ends the movement and the pending departure of an earlier badge, which would otherwise take
  // this one away too soon.
  _popUpTime.release();
  _popUpTime.tween(*_popUp, 1).alpha(1).y(POP_UP_Y);
  _popUpTime.after(POP_UP_SECONDS, [this] { _popUpTime.tween(*_popUp, 0.5).alpha(0).y(POP_UP_PARKED_Y); });
}

}  // namespace om
