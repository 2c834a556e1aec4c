#pragma once

#include "platform/display/Sprite.hpp"

namespace om {

class TextField;

// The sign-in form with its pattern, spinner and the progress of the board.
class LoginView : public Sprite {
 public:
  // An input with the label that stands in it while it is empty.
  struct Field {
    Ref<TextField> input;
    Ref<TextField> label;
  };

  LoginView();

  [[nodiscard]] const Ref<Sprite>& spinner() const { return _spinner; }
  [[nodiscard]] const Ref<Sprite>& holder() const { return _holder; }  // the form's panel
  [[nodiscard]] const Ref<Sprite>& loginBtn() const { return _loginBtn; }
  [[nodiscard]] const Ref<Sprite>& boardLoader() const { return _boardLoader; }
  [[nodiscard]] const Field& accountID() const { return _accountID; }
  [[nodiscard]] const Field& username() const { return _username; }
  [[nodiscard]] const Field& password() const { return _password; }

 protected:
  void onAddedToStage() override;

 private:
  void addForm();
  [[nodiscard]] Field addField(const std::string& label, int row);
  void addPictures();
  void addVersion();

  Ref<Sprite> _spinner;
  Ref<Sprite> _holder;
  Ref<Sprite> _loginBtn;
  Ref<Sprite> _boardLoader;
  Field _accountID;
  Field _username;
  Field _password;
};

}  // namespace om
