#include "model/UserModel.hpp"

namespace om {

// isDemoUser must be set, since userID -1 alone would count as a preview.
void UserModel::becomeDemoUser(const std::string& accessWord) {
  userID = usageID = -1;
  fname = "Demonstration";
  lname = "Mode";
  grade = username = pword = accessWord;
  isDemoUser = true;
}

}  // namespace om
