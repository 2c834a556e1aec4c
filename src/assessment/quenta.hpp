#pragma once

#include <functional>
#include <string>

#include "assessment/StartPage.hpp"
#include "assessment/engine/QuentaEngine.hpp"
#include "platform/network/JsonForward.hpp"

namespace om::assessment {

// The assessments as a program of their own: from its start page a pupil takes a test, of reading too, or an author
// looks at an item.
class quenta : public Sprite {
 public:
  quenta();

  void preview(const std::string& questionID);  // "2011"; without one the item that every server has

 private:
  void showStartPage();
  void signIn(const StartPage::Pupil& pupil, bool reading);
  void onSignIn(const Json& reply, const StartPage::Pupil& pupil, bool reading);
  void tell(const std::string& text, std::function<void()> then = nullptr);
  QuentaEngine& makeEngine();

  Ref<StartPage> _page;
  Ref<QuentaEngine> _engine;
};

// Puts the program on the stage. Where authors may preview items, a page or a launch with "questionID=4451" shows this
// one.
void beginAssessment();

}  // namespace om::assessment
