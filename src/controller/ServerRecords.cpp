/*
 * Builds the JSON records that go to the server, reading the static fields of UserModel and
 * TaskModel or the request data passed in. Larger records grow from smaller ones: pupil is part of
 * session, which is part of pupilsTask, which is part of score. Values are read when a function is
 * called, so the models must be up to date by then.
 */
#include "controller/ServerRecords.hpp"

#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"

namespace om::serverRecords {
namespace {

// Works on its own copy of the record. Where both have a key, the value from `more` wins.
Json with(Json record, const Json& more) {
  record.update(more);
  return record;
}

}  // namespace

// A null value, unlike the object without keys that empty() gives.
Json nothing() { return {}; }
Json empty() { return Json::object(); }

Json signIn(const SignIn& signIn) {
  return {{"accountID", signIn.accountID},
          {"username", signIn.username},
          {"password", signIn.password},
          {"ver", signIn.ver}};
}

Json singleSignOn(const SingleSignOn& signOn) {
  return {{"service", signOn.service}, {"code", signOn.code}, {"ver", signOn.ver}};
}

// The server's accountID is filled from UserModel::siteID here.
Json account() {
  return {{"userID", UserModel::userID}, {"accountID", UserModel::siteID}, {"password", UserModel::pword}};
}

Json pupil() { return {{"userID", UserModel::userID}, {"user_token", UserModel::userToken}}; }
Json session() { return with(pupil(), {{"usageID", UserModel::usageID}}); }

Json task() { return {{"taskID", TaskModel::taskID}}; }
Json pupilsTask() { return with(session(), task()); }

// The whole notice history goes along, so a stage noted by TGNoticeController::onEnd is sent with
// the score.
Json score() {
  return with(pupilsTask(), {{"taskBlockID", TaskModel::taskBlockID},
                             {"startTime", TaskModel::taskStartTime},
                             {"score", TaskModel::score},
                             {"tbPos", TaskModel::tbPos},
                             {"notices", UserModel::noticeHistory}});
}

Json block() { return with(session(), {{"taskBlockID", TaskModel::taskBlockID}}); }

Json demoBlock(const DemoBlock& block) {
  return {{"taskBlockType", block.taskBlockType},
          {"level", block.level},
          {"subLevel", block.subLevel},
          {"diffRating", block.diffRating}};
}

// The key is "sublevel" here but "subLevel" in demoBlock, and JSON keys are case-sensitive.
Json skill() { return {{"level", TaskModel::levelNum}, {"sublevel", TaskModel::subLevel}}; }
Json difficulty() { return with(skill(), {{"difflevel", TaskModel::diffLevel}}); }

Json round(const std::string& number) { return {{"masteryRoundBlockID", number}}; }

Json roundResults(const MasteryResults& results) {
  Json answers = Json::array();
  // Each answer becomes an array of two, told apart by position alone: first the taskID, then the
  // status.
  for (const auto& answer : results.masteryRoundData) answers.push_back(Json::array({answer.taskID, answer.status}));
  return with(session(), {{"masteryRoundBlockID", results.masteryRoundBlockID},
                          {"masteryRoundStatus", results.masteryRoundStatus},
                          {"masteryRoundData", answers}});
}

}  // namespace om::serverRecords
