#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/display/Sprite.hpp"

namespace om {

class Text;

// A panel in front of whatever screen is up. A veil over the whole stage takes every click beneath it. Where the panel
// has a default button, the Enter key presses it. Who was typing goes on when the panel has closed. It goes with the
// pupil to whom it speaks.
class ModalPanel : public Sprite {
 protected:
  explicit ModalPanel(double veilAlpha);

  // A picture of the library around the stage's centre, with a text field "message".
  void usePicture(const std::string& name);
  // A button in the picture that dims under the pointer.
  void useButton(const std::string& name, const std::function<void()>& pressed);
  [[nodiscard]] Ref<Sprite> part(const std::string& name) const;
  [[nodiscard]] const Ref<Sprite>& veil() const { return _veil; }
  void setMessage(const std::string& text);

  void open(std::function<void()> enterKey = nullptr);
  void close();
  virtual void onSignOut();

 private:
  Ref<Sprite> _veil;
  Ref<Sprite> _panel;
  Connection _keys;
  std::weak_ptr<Text> _typing;
};

}  // namespace om
