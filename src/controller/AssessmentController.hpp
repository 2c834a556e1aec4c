#pragma once

#include <string>

#include "event/GlobalDispatcher.hpp"
#include "platform/network/JsonForward.hpp"

namespace om {

// Will run the assessments. There are none yet: one that is due counts as given, and the board opens.
class AssessmentController : public Owner {
 public:
  AssessmentController();

  [[nodiscard]] static bool isDue(const Json& signIn);  // by the server's reply

 private:
  static void onChangeView(const std::string& view);
  static void onSignIn(const Json& reply);
};

}  // namespace om
