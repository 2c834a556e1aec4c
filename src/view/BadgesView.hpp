#pragma once

#include <vector>

#include "model/BadgeRecord.hpp"
#include "platform/display/Sprite.hpp"

namespace om {

class Picture;

// Above all screens: the badge book with its six sheets, one for each board, and the badge that is announced.
class BadgesView : public Sprite {
 public:
  BadgesView();

  // The book's frame, and in it what takes clicks.
  [[nodiscard]] const Ref<Sprite>& holder() const { return _holder; }
  [[nodiscard]] const Ref<Sprite>& closeButton() const { return _closeButton; }
  [[nodiscard]] const Ref<Sprite>& nextButton() const { return _nextButton; }
  [[nodiscard]] const Ref<Sprite>& prevButton() const { return _prevButton; }
  [[nodiscard]] const Ref<Sprite>& background() const { return _background; }

  void setGoalSheet(int number, const BadgeRecord& record);  // from 0
  void showSmallBadge(const Badge& badge);

  static constexpr int SHEETS = 6;

 protected:
  void onAddedToStage() override;

 private:
  [[nodiscard]] Ref<Picture> picture(const Badge& badge) const;

  Ref<Sprite> _holder;
  Ref<Sprite> _closeButton;
  Ref<Sprite> _nextButton;
  Ref<Sprite> _prevButton;
  Ref<Sprite> _background;
  Ref<Sprite> _sheet = make<Sprite>();  // holds the one that is seen
  Ref<Sprite> _popUp = make<Sprite>();
  Owner _popUpTime;
};

}  // namespace om
