#pragma once

#include <string>

#include "platform/time/Sequence.hpp"
#include "view/board/SidePanel.hpp"

namespace om {

// How many minutes a pupil has practised this week. A ring is drawn around them, once for each three quarters of an
// hour.
class MinutesPanel : public SidePanel {
 public:
  explicit MinutesPanel(const std::string& minutes);  // "--" when nobody knows

 protected:
  void onAddedToStage() override;

 private:
  Sequence drawRings();

  int _minutes;
  Ref<Sprite> _rings;
  Ref<Picture> _hand;
};

}  // namespace om
