#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/Records.hpp"
#include "server/assessment/ItemBank.hpp"

namespace om {

// Gives the tests that wait for pupils, item by item, and remembers what was answered.
// For whom none of a subject waits, the open ones may be taken, again and again.
class Assessments {
 public:
  using Fields = std::map<std::string, std::string>;

  // accounts: whom it knows; "assessments" lists the tests that wait for a pupil, in order.
  Assessments(const std::string& folder, const Json& accounts, const Records& records);

  // Whatever is wrong with a request is said in "message". Empty when an answer could not be kept: then it does not
  // count.
  [[nodiscard]] Fields answer(const Fields& request);
  // Whether a test still waits for the pupil.
  [[nodiscard]] bool isDue(const std::string& userID) const;
  [[nodiscard]] const ItemBank& bank() const { return _bank; }

 private:
  struct Answered {
    std::string id;
    int percent = 0;
    bool counts = true;  // pilot items don't
  };
  struct Event {
    int number = 0;
    const ItemBank::Test* test = nullptr;
    std::vector<Answered> answered = {};
    std::string item = {};  // that is being asked
    double ability = 0;
    bool done = false;
  };
  // In one subject.
  struct Pupil {
    Json account;
    bool reading = false;
    bool assigned = false;     // the tests are for this pupil
    bool listIsKnown = false;  // else a test of the teacher's list can't be read today, or its name is a slip
    std::vector<std::string> tests;
    std::vector<Event> events = {};  // one for each test begun, the present one last
    Json others = Json::array();     // events, as recorded, of tests that are not for the pupil now
    int finished = 0;                // the last event that counts no more

    [[nodiscard]] std::vector<std::string> waiting() const;  // the tests that are not done
    [[nodiscard]] std::vector<std::string> given() const;    // the items that are answered
    void beginAnew();                                        // but for what is not done
  };

  [[nodiscard]] std::vector<std::string> unknownTests(const Json& account) const;  // that tests.json doesn't have
  void enrol(const Json& account, bool reading);
  [[nodiscard]] Pupil* find(const Fields& request);
  // The first one that can be given today; nullptr when there is none.
  [[nodiscard]] const ItemBank::Test* firstToGive(const Pupil& pupil, const std::vector<std::string>& tests) const;
  [[nodiscard]] Fields start(Pupil& pupil);
  bool begin(Pupil& pupil, const ItemBank::Test& test);  // false when it was begun before, and goes on
  [[nodiscard]] Fields record(Pupil& pupil, const Fields& request);
  [[nodiscard]] Fields preview(const Fields& request) const;
  [[nodiscard]] std::string pastItems(const Event& event) const;
  [[nodiscard]] Json recordOf(const Pupil& pupil) const;
  [[nodiscard]] Event eventOf(const Json& recorded) const;
  [[nodiscard]] Json olderEvents(const Pupil& pupil) const;
  void resume(Pupil& pupil);
  [[nodiscard]] std::string nextItem(const Pupil& pupil, const ItemBank::Test& test, double ability) const;
  void goOn(const Pupil& pupil, Event& event) const;      // to its next item
  void askAgain(const Pupil& pupil, Event& event) const;  // goes on where its item is not there, or answered elsewhere
  void fillIn(Fields& reply, const Event& event) const;

  const Records& _records;
  ItemBank _bank;
  Json _author;  // who may preview items
  std::vector<Pupil> _pupils;
  int _events = 9000;
};

}  // namespace om
