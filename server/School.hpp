#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/Course.hpp"
#include "server/MasteryRounds.hpp"
#include "server/Pupil.hpp"
#include "server/Records.hpp"
#include "server/assessment/Assessments.hpp"

namespace om {

// The functions that the program calls with a record and that answer with one. Knows the pupils, remembers their scores
// and moves them on.
class School {
 public:
  // records: the file that keeps what pupils do.
  School(const std::string& folder, const std::string& records);
  School(const School&) = delete;
  School& operator=(const School&) = delete;

  [[nodiscard]] bool has(const std::string& function) const { return _functions.contains(function); }
  // Nothing when what a pupil has done could not be kept: then it does not count.
  std::optional<Json> call(const std::string& function, const Json& body);
  [[nodiscard]] const Course& course() const { return _course; }
  [[nodiscard]] Assessments& assessments() { return _assessments; }

 private:
  using Function = std::function<std::optional<Json>(const Json& body)>;
  using PupilFunction = Json (School::*)(Pupil& pupil, const Json& body);
  School(const std::string& folder, const std::string& records, const Json& accounts);
  void addSignIn();
  void addLists();
  // Answers only the pupil who is signed in.
  void addPupils(const std::string& name, PupilFunction function);

  // What the answer changes counts once it is kept; nothing when that fails.
  std::optional<Json> answer(Pupil& pupil, PupilFunction function, const Json& body);

  Json signIn(Pupil* pupil);
  Json welcome(Pupil& pupil, const Json& body);
  Json currentBlock(Pupil& pupil, const Json& body);
  Json task(Pupil& pupil, const Json& body);
  Json setScore(Pupil& pupil, const Json& body);
  Json completeBlock(Pupil& pupil, const Json& body);
  Json gameBoard(Pupil& pupil, const Json& body);
  Json masteryRound(Pupil& pupil, const Json& body);
  Json setRoundScores(Pupil& pupil, const Json& body);

  Pupil* find(const Json& body, const std::vector<std::string>& members);
  [[nodiscard]] Pupil enrol(const Json& account) const;
  [[nodiscard]] Json recordOf(const Pupil& pupil) const;
  [[nodiscard]] Json board(const Pupil& pupil) const;
  void findPlace(Pupil& pupil) const;
  void beginBlock(Pupil& pupil) const;
  void endSolvedBlock(Pupil& pupil);
  void finishBlock(Pupil& pupil);

  Records _records;
  Course _course;
  MasteryRounds _rounds;
  Assessments _assessments;
  std::vector<Pupil> _pupils;
  std::map<std::string, Function> _functions;
  int _usages = 87;
};

}  // namespace om
