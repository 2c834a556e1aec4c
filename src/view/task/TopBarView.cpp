/*
 * Puts the bar together on first arrival on the stage, from back to front: background, bubbles,
 * left, middle and right parts, then the message. Until then the getters give nullptr. When
 * everything is in place it announces itself, and its owners fill in texts and move parts through
 * the getters.
 */
#include "view/task/TopBarView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "pictures/Tones.hpp"
#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"
#include "utils/UrlUtil.hpp"

namespace om {

namespace {

// Where the parts stand along the bar; the pictures begin at their top left corners.
constexpr double LOGOUT_X = 8;
constexpr double HOW_TO_X = 60;
constexpr double SPINNER_X = 112;
constexpr double COIN_X = 146;
constexpr double BADGES_X = 769;
constexpr Point TINY_BADGE{5, 7};  // on its button
constexpr double STAGE_X = 38;
constexpr double TASK_ID_X = 884;
constexpr double FULL_SCREEN_X = 972;
constexpr double BUTTON_Y = 1;
constexpr double MIDDLE_Y = 23;  // of the buttons' faces, and of what stands between them
constexpr double SCORE_Y = 19;
constexpr double NAME_Y = 0;
constexpr double SMALL_SPINNER = 26;
constexpr double LARGE_SPINNER = 72;

// Uses the width at the moment of the call; a part that grows later is no longer centred.
double centred(const Sprite& part) { return roundHalfUp((Stage::WIDTH - part.width()) / 2); }

}  // namespace

TopBarView::TopBarView() { setVisible(false); }

void TopBarView::onAddedToStage() {
  // The score stands for all the parts: once it is there, the bar is built.
  if (_score) return;
  add(make<Picture>("Background"));
  _bubbles = add(make<Picture>("Bubbles"));
  addLeft();
  addMiddle();
  addRight();
  _taskMsg = add(make<Picture>("taskSmallMsg"));
  // Waits transparent, a whole width beyond the right edge.
  _taskMsg->setPosition(Stage::WIDTH + _taskMsg->width(), 0);
  _taskMsg->setAlpha(0);
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::TOP_BAR_VIEW_READY, ref<TopBarView>());
}

void TopBarView::addLeft() {
  _logoutBtn = add(make<Picture>("LogoutBtn"));
  _logoutBtn->setPosition(LOGOUT_X, BUTTON_Y);
  _logoutBtn->setButton(true);
  _howToBtn = add(make<Picture>("HowToBtn"));
  _howToBtn->setPosition(HOW_TO_X, BUTTON_Y);
  _howToBtn->setButton(true);

  _coin = add(make<Sprite>());
  _goldCoin = _coin->add(make<Picture>("GoldIcon"));
  _goldCoin->setScale(0.57);
  const Rect coin = _goldCoin->bounds();
  // The drawing need not begin at the picture's origin. If its bounds start at (-10, -12), this
  // moves it by (10, 12), so that the coin's corner lies at (0, 0) and the text can be placed by
  // its size alone.
  _goldCoin->setPosition(_goldCoin->position() - Point{coin.x, coin.y});
  _textCoin = _coin->add(make<TextField>(" ", TextFieldStyle{.colour = 0xFFFFFF, .size = 14}));
  _textCoin->setPosition(coin.width + 4, (coin.height - _textCoin->height()) / 2);
  _coin->setPosition(COIN_X, MIDDLE_Y - coin.height / 2);

  _spinner = add(make<Picture>("Spinner"));
  _spinner->setWidth(SMALL_SPINNER);
  _spinner->setHeight(SMALL_SPINNER);
  _spinner->setPosition(SPINNER_X, MIDDLE_Y - SMALL_SPINNER / 2);
  _spinner->setVisible(false);
  _spinnerLarge = add(make<Picture>("Spinner"));
  _spinnerLarge->setWidth(LARGE_SPINNER);
  _spinnerLarge->setHeight(LARGE_SPINNER);
  // Already centred across, so only its height has to change to bring it into view.
  _spinnerLarge->setPosition(centred(*_spinnerLarge), PARKED_Y);
}

void TopBarView::addMiddle() {
  _score = add(make<Picture>("ScoreBck"));
  _score->setPosition(centred(*_score), SCORE_Y);
  _username = add(make<TextField>("", TextFieldStyle{.colour = 0xFFFFFF, .size = 14}));
  _username->setFilter(glow(0x205780, 1, 3, 4));
}

void TopBarView::placeUsername(bool aboveScore) {
  // Has to be called again after the name changes, since the place depends on the text's width.
  _username->setPosition(centred(*_username), aboveScore ? NAME_Y : MIDDLE_Y - _username->height() / 2);
}

void TopBarView::addRight() {
  addBadgesButton();
  _taskID = add(make<TextField>("", TextFieldStyle{.colour = 0xFFFFFF, .size = 10}));
  _taskID->setPosition(TASK_ID_X, MIDDLE_Y - _taskID->height() / 2);
  // Everything a tablet needs must be added before this return.
  if (UrlUtil::isTabletOS()) return;
  _fullScreenBtn = add(make<Picture>("FullScreenBtn"));
  _fullScreenBtn->setPosition(FULL_SCREEN_X, BUTTON_Y);
  _fullScreenBtn->setButton(true);
}

void TopBarView::addBadgesButton() {
  _badgesBtn = add(make<Picture>("BadgesBtn"));
  _badgesBtn->setPosition(BADGES_X, BUTTON_Y);
  _badgesBtn->setButton(true);
  // The badge and the number hang on this part of the button's picture, so they go along when it
  // moves.
  const auto face = _badgesBtn->find("face");
  _tinyBadge = face->add(make<Sprite>());
  _tinyBadge->setPosition(TINY_BADGE);
  _stageNum = face->add(make<TextField>("", TextFieldStyle{.colour = tones::LABEL, .size = 14}));
  // The middle is measured from the bar's top, but the button stands 1 lower, so within it the
  // middle is at 22.
  _stageNum->setPosition(STAGE_X, MIDDLE_Y - BUTTON_Y - _stageNum->height() / 2);
}

void TopBarView::setMsgText(const std::string& picture) {
  _taskMsg->toFront();
  const auto old = _taskMsg->find("icon1");
  // Without an icon to replace, the message has still come to the front.
  if (!old) return;
  const auto icon = make<Picture>("assets.emoji." + picture);
  // Takes over the name, so that the next call finds this icon in turn.
  icon->setName("icon1");
  icon->setPosition(old->position());
  icon->setScaleX(old->scaleX());
  icon->setScaleY(old->scaleY());
  icon->setRotation(old->rotation());
  // Goes in at the old icon's index while that one is still there, which keeps its layer among the
  // other parts.
  if (Sprite* const holder = old->parent()) holder->addAt(icon, holder->indexOf(*old));
  old->leave();
}

}  // namespace om
