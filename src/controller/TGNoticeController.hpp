#pragma once

#include "event/GlobalDispatcher.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

// Decides which introductions a pupil sees: that of a stage until the first time it was played.
class TGNoticeController : public Owner {
 public:
  TGNoticeController();

 private:
  static void onSignIn(const Json& reply);
  void onCheck();
  void onIntro();
  static void onEnd();
  void load(const std::string& movie);

  GlobalDispatcher& _dispatcher = GlobalDispatcher::getInstance();
};

}  // namespace om
