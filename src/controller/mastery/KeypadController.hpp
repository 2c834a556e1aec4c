#pragma once

#include <string>

#include "event/GlobalDispatcher.hpp"
#include "event/MasteryEvent.hpp"
#include "view/mastery/KeypadButtonView.hpp"

namespace om {

// Turns the keys on the screen and those of the keyboard, whatever has the focus, into "MasteryEvent.KEY_HIT"s. Made
// before its view, for one round; it ends with its destruction.
class KeypadController : public Owner {
 public:
  KeypadController();

  void setID(const std::string& id) { _id = id; }  // told with every key
  void setActive(bool on) { _active = on; }
  void deleteOnly(bool on) { _deleteOnly = on; }  // on the keyboard

 private:
  void onViewReady(const Ref<KeypadView>& view);
  void wire(const Ref<KeypadButtonView>& key);
  void onKeyboard(const KeyEvent& event);
  void send(int answer);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<KeypadView> _view;
  std::string _id;
  bool _active = false;
  bool _deleteOnly = false;
};

}  // namespace om
