#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assessment/quentaUI/quentaBtn.hpp"
#include "platform/text/Text.hpp"

namespace om::assessment {

// Where a pupil says who he is and which test he takes; an author also names an item to look at.
class StartPage : public Sprite {
 public:
  explicit StartPage(bool offersPreview);

  struct Pupil {
    std::string accountID;
    std::string username;
    std::string password;
  };
  std::function<void(const Pupil& pupil, bool reading)> begin;
  std::function<void(const std::string& questionID)> preview;

  void setBusy(bool busy);  // nothing can be pressed
  void askForPassword();    // anew

 private:
  Ref<Text> addField(const std::string& label, double y);
  void addButton(const std::string& label, Point at, std::function<void()> pressed);

  std::vector<Ref<quentaBtn>> _buttons;
  Ref<Text> _password;
};

}  // namespace om::assessment
