#pragma once

#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

class Picture;
class TextField;

// The strip across the top of every screen but the sign-in, with its parts in place.
class TopBarView : public Sprite {
 public:
  TopBarView();

  [[nodiscard]] const Ref<Sprite>& bubbles() const { return _bubbles; }
  [[nodiscard]] const Ref<Sprite>& logoutBtn() const { return _logoutBtn; }
  [[nodiscard]] const Ref<Sprite>& howToBtn() const { return _howToBtn; }
  [[nodiscard]] const Ref<Sprite>& coin() const { return _coin; }  // the coin with its total
  [[nodiscard]] const Ref<Picture>& goldCoin() const { return _goldCoin; }
  [[nodiscard]] const Ref<TextField>& textCoin() const { return _textCoin; }
  [[nodiscard]] const Ref<Sprite>& spinner() const { return _spinner; }
  [[nodiscard]] const Ref<Sprite>& spinnerLarge() const { return _spinnerLarge; }
  [[nodiscard]] const Ref<Sprite>& score() const { return _score; }
  [[nodiscard]] const Ref<TextField>& username() const { return _username; }
  [[nodiscard]] const Ref<Sprite>& badgesBtn() const { return _badgesBtn; }  // on which the two stand
  [[nodiscard]] const Ref<Sprite>& tinyBadge() const { return _tinyBadge; }
  [[nodiscard]] const Ref<TextField>& stageNum() const { return _stageNum; }
  [[nodiscard]] const Ref<TextField>& taskID() const { return _taskID; }
  [[nodiscard]] const Ref<Sprite>& fullScreenBtn() const { return _fullScreenBtn; }  // nullptr on a tablet
  [[nodiscard]] const Ref<Sprite>& taskMsg() const { return _taskMsg; }

  void placeUsername(bool aboveScore);          // else in the middle of the bar
  void setMsgText(const std::string& picture);  // "audio", "qmark" or "thinking"

  static constexpr double PARKED_Y = -500;  // of the large spinner

 protected:
  void onAddedToStage() override;

 private:
  void addLeft();
  void addMiddle();
  void addRight();
  void addBadgesButton();

  Ref<Sprite> _bubbles;
  Ref<Sprite> _logoutBtn;
  Ref<Sprite> _howToBtn;
  Ref<Sprite> _coin;
  Ref<Picture> _goldCoin;
  Ref<TextField> _textCoin;
  Ref<Sprite> _spinner;
  Ref<Sprite> _spinnerLarge;
  Ref<Sprite> _score;
  Ref<TextField> _username;
  Ref<Sprite> _badgesBtn;
  Ref<Sprite> _tinyBadge;
  Ref<TextField> _stageNum;
  Ref<TextField> _taskID;
  Ref<Sprite> _fullScreenBtn;
  Ref<Sprite> _taskMsg;
};

}  // namespace om
