#pragma once

#include <string>
#include <string_view>

#include "platform/display/Sprite.hpp"

namespace om {

struct Drawing;

// A picture of the library, made by its name: make<Picture>("assets.ui.login.LoginBtn"). Groups with an id are children
// of that name, texts with an id are Text fields. Some pictures have frames, some of them with labels. An unknown name
// gives a visible stand-in and a diagnostic line. It bears the name until it is given
// another. How pictures are made: art/README.md.
class Picture : public Sprite {
 public:
  explicit Picture(std::string_view name);
  // For the library's own pictures inside pictures.
  explicit Picture(const Ref<const Drawing>& drawing);
  ~Picture() override;
  [[nodiscard]] static bool exists(std::string_view name);

  // Frames count from 1 and are played 30 a second.
  [[nodiscard]] int frame() const;
  [[nodiscard]] int frames() const;
  void show(int frame);
  // Once, from the label to its end; an unknown label changes nothing.
  void play(std::string_view fromLabel);
  // On and on, with the first frame after the last, until stop.
  void play(int fromFrame = 1);
  void stop();

 protected:
  void onAddedToStage() override;
  void onRemovedFromStage() override;

 private:
  void draw(const Ref<const Drawing>& drawing);
  void turnTo(int frame);

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

// Pixels on the stage, such as a capture or a loaded photograph.
class Bitmap : public Sprite {
 public:
  explicit Bitmap(Ref<Image> image, double pixelsPerUnit = 1);

 protected:
  [[nodiscard]] Rect contentBounds() const override;
  void drawContent(Canvas& canvas) override;

 private:
  Ref<Image> _image;
  double _pixelsPerUnit;
};

}  // namespace om
