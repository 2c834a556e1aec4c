#pragma once

#include <string>

namespace om::assessment {

// Whose test it is, and where it comes from.
struct StartParameters {
  std::string theURL = {};        // of the server of assessments; ends in "/", as the next one
  std::string theAssetsURL = {};  // of pictures and narrations
  std::string assessmentType = {};
  std::string testingWindow = {};  // "WINTER"
  std::string userID = {};
  std::string fname = {};
  std::string lname = {};
  std::string userGrade = {};
  std::string username = {};
  std::string thepassword = {};
  std::string userLang = {};  // of narrations; "2": Spanish
};

}  // namespace om::assessment
