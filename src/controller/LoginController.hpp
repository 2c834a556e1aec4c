#pragma once

#include <array>
#include <string>

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/network/Json.hpp"
#include "view/LoginView.hpp"

namespace om {

// Runs the sign-in form and the rules of a session: who is signed in, in which language, and for how long.
class LoginController : public Owner {
 public:
  LoginController();

 private:
  void onViewReady(const Ref<LoginView>& view);
  void onChangeView(const std::string& view);
  void onPreloader(const Preloader& preloader);
  void onBoardProgress(double fraction);
  void onSoundsLoad();
  void onError();

  // The form.
  void wireField(const LoginView::Field& field);
  void fillIn(const LoginView::Field& field, const std::string& text);
  void updateButton();
  void onKeyPress(const KeyEvent& key);
  void submit();
  void enterAsDeveloper();
  void enterDemonstration();
  void readQuery();

  // The session.
  void resetLogin();
  void onSignIn(const Json& reply);
  void onPreferences(const Json& preferences);
  void onTaskPreview();
  void setLanguage(const std::string& code);
  void startSession();
  void checkTimeLimit();
  void onTimeLimitReached();

  [[nodiscard]] std::array<LoginView::Field, 3> fields() const;
  [[nodiscard]] std::array<std::string, 3> typed() const;

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
  Ref<LoginView> _view;
  bool _signingIn = false;    // the server has not answered yet
  double _sessionStart = -1;  // on the clock; negative: no session yet
};

}  // namespace om
