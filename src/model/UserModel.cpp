#include "model/UserModel.hpp"

#include "model/Snapshot.hpp"

namespace om {
namespace {

using M = UserModel;
const Snapshot atStart(M::isDemoUser, M::siteID, M::userID, M::lname, M::fname, M::grade, M::username, M::pword,
                       M::userToken, M::usageID, M::SSOsignin, M::langDirections, M::timeLimitMins,
                       M::sessionTimeLimitReached, M::minsThisWeek, M::daysStreak, M::interventionActive, M::showRank,
                       M::noticeHistory, M::stagesAvailability, M::stagesStatus, M::currentStage,
                       M::masteryRoundAvailability, M::masteryRoundsStatus, M::masteryRoundsHistory,
                       M::masteryRoundLock, M::forceDisableMasteryRound, M::currTask, M::hintsRemaining, M::hintsUsed,
                       M::earlyExitFromTaskBlock, M::bailedMidTask, M::hintEncouragementToday, M::hintRandomStartIdx,
                       M::assessmentGiven, M::assessmentActive, M::assessmentToken, M::assessmentType,
                       M::assessmentTestingWindow);

}  // namespace

void UserModel::reset() { atStart.restore(); }

void UserModel::becomeDemoUser(const std::string& accessWord) {
  userID = usageID = -1;
  fname = "Demonstration";
  lname = "Mode";
  grade = username = pword = accessWord;
  isDemoUser = true;
}

}  // namespace om
