#pragma once

#include <string>

#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"

namespace om {

// Where a pupil is between the blocks of tasks.
class BoardView : public Sprite {
 public:
  BoardView();

  // Until it is shown, a spinner says that something is on its way.
  void show(const std::string& name, int points);
  void clear();
  [[nodiscard]] const Ref<Sprite>& spinner() const { return _spinner; }
  [[nodiscard]] const Ref<Picture>& goButton() const { return _goButton; }

 protected:
  void onAddedToStage() override;

 private:
  Ref<Sprite> _spinner = add(make<Sprite>());
  Ref<Sprite> _board = add(make<Sprite>());
  Ref<TextField> _name;
  Ref<TextField> _points;
  Ref<Picture> _goButton = _board->add(make<Picture>("goButton"));
};

}  // namespace om
