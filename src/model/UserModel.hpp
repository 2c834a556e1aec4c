#pragma once

#include <map>
#include <string>
#include <vector>

#include "model/Snapshot.hpp"
#include "platform/network/Json.hpp"

namespace om {

// The pupil who is signed in, and the session.
struct UserModel {
  static inline bool isDemoUser = false;
  static inline std::string siteID;  // the account number as typed
  static inline int userID = 0;      // 0: nobody; -1: the demonstration, the developer or a task preview
  static inline std::string lname;
  static inline std::string fname;
  static inline std::string grade;
  static inline std::string username;
  static inline std::string pword;
  static inline std::string userToken;
  static inline int usageID = 0;
  static inline bool SSOsignin = false;

  static inline std::string langDirections = "1";  // "2": Spanish, "3": British English, else English
  static inline double timeLimitMins = 1000;
  static inline bool sessionTimeLimitReached = false;
  static inline std::string minsThisWeek = "--";
  static inline int daysStreak = 2;
  static inline std::string interventionActive;
  static inline std::string showRank;

  // The server keeps this record; "general" is the highest stage whose introduction the pupil has seen.
  static inline Json noticeHistory = Json::object();

  static inline std::vector<int> stagesAvailability;  // one for each stage; -1: not available
  static inline std::vector<int> stagesStatus;        // -1: not available, else 0 to 2; 3: the current stage
  static inline int currentStage = 0;
  static inline std::vector<int> masteryRoundAvailability;                // one for each level; from 0 on available
  static inline Json masteryRoundsStatus;                                 // the server's last answer on the due round
  static inline std::map<std::string, std::string> masteryRoundsHistory;  // a level, from "1", to "1" when mastered
  static inline bool masteryRoundLock = false;                            // no round is offered
  static inline bool forceDisableMasteryRound = false;                    // the 3D engine has failed

  // The current block.
  static inline int currTask = 0;  // tasks started
  static inline int hintsRemaining = 0;
  static inline int hintsUsed = 0;
  static inline bool earlyExitFromTaskBlock = false;
  static inline bool bailedMidTask = false;  // left through the logout
  static inline int hintEncouragementToday = 0;
  static inline int hintRandomStartIdx = 0;

  static inline bool assessmentGiven = false;
  static inline bool assessmentActive = false;
  static inline std::string assessmentToken;  // "0": none is due
  static inline std::string assessmentType;
  static inline std::string assessmentTestingWindow;

  static void reset() { atStart.restore(); }
  // A single task is shown, for nobody's score.
  [[nodiscard]] static bool isPreview() { return userID == -1 && !isDemoUser; }
  // The demonstration has no account; its access word stands for the names that others read.
  static void becomeDemoUser(const std::string& accessWord);

 private:
  // Below all fields, so that it is made after them.
  static inline const Snapshot atStart = Snapshot(
      isDemoUser, siteID, userID, lname, fname, grade, username, pword, userToken, usageID, SSOsignin, langDirections,
      timeLimitMins, sessionTimeLimitReached, minsThisWeek, daysStreak, interventionActive, showRank, noticeHistory,
      stagesAvailability, stagesStatus, currentStage, masteryRoundAvailability, masteryRoundsStatus,
      masteryRoundsHistory, masteryRoundLock, forceDisableMasteryRound, currTask, hintsRemaining, hintsUsed,
      earlyExitFromTaskBlock, bailedMidTask, hintEncouragementToday, hintRandomStartIdx, assessmentGiven,
      assessmentActive, assessmentToken, assessmentType, assessmentTestingWindow);
};

}  // namespace om
