#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/network/Json.hpp"

namespace om {

// The items of the assessments, the tests that are made of them, and what is said in them: content/assessment/.
class ItemBank {
 public:
  using Item = std::map<std::string, std::string>;

  static constexpr auto READING = "ela";  // the "assessmentType" of reading tests

  struct Test {
    std::string name;
    std::string kind;       // as the program calls it: "Benchmarker", "'Screener'"
    std::string locations;  // of a screener
    std::vector<std::string> items = {};
    bool adapts = false;   // else one item comes after the other
    bool pilot = false;    // its items are tried out and don't count
    bool reading = false;  // else mathematics
    bool open = false;     // to everybody for whom no other test of its subject waits
    bool whole = true;     // else some of its items can't be read today
  };

  explicit ItemBank(const std::string& folder);

  [[nodiscard]] const Test* test(const std::string& name) const;  // nullptr when there is none
  [[nodiscard]] const std::map<std::string, Test>& tests() const { return _tests; }
  [[nodiscard]] std::vector<std::string> openTests(bool reading) const;
  [[nodiscard]] const Item* item(const std::string& id) const;
  [[nodiscard]] const std::map<std::string, Item>& items() const { return _items; }
  // The words of a sound file, in English and maybe in Spanish; empty when there is none of that name.
  [[nodiscard]] std::vector<std::string> said(const std::string& name) const;

  // The id of the item that comes next for an ability; empty when all were given. Among the items that are about as
  // hard as the pupil is able, the kind that came least often is best.
  [[nodiscard]] std::string next(const Test& test, const std::vector<std::string>& given, double ability) const;

 private:
  bool readItems(const std::string& file, std::vector<std::string>& ids);  // false when it can't be read
  void shareStories();  // one item of a set may have it for all, and a pupil may begin with any of them
  [[nodiscard]] bool canBeAsked(const std::string& id) const;
  [[nodiscard]] Item readItem(const std::string& id, const Json& record);

  std::map<std::string, Item> _items;  // by "questionID"
  std::map<std::string, std::vector<std::string>> _said;
  std::map<std::string, Test> _tests;
};

}  // namespace om
