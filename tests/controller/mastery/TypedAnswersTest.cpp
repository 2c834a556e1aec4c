#include "controller/mastery/TypedAnswers.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

// "<" is the Delete key.
TEST(TypedAnswers, FillsTheBlanksDigitByDigit) {
  struct Case {
    std::vector<std::string> answers;
    std::string keys;
    std::vector<std::string> texts;
    bool full;
    bool right;
  };
  for (const auto& [answers, keys, texts, full, right] :
       std::vector<Case>{{{"7"}, "7", {"7"}, true, true},
                         {{"7"}, "78", {"7"}, true, true},
                         {{"12"}, "1", {"1"}, false, false},
                         {{"12"}, "13<2", {"12"}, true, true},
                         {{"12"}, "0512", {"0"}, false, false},  // nothing goes on after a 0
                         {{"12"}, "0<12", {"12"}, true, true},
                         {{"0"}, "<", {""}, false, false},  // an empty blank is no 0
                         {{"0"}, "0", {"0"}, true, true},
                         {{"3", "12"}, "3", {"3", ""}, false, false},
                         {{"3", "12"}, "312", {"3", "12"}, true, true},
                         {{"3", "12"}, "412", {"4", "12"}, true, false},
                         {{"3", "12"}, "4<", {"4", ""}, false, false},  // the first Delete in a new blank stays there
                         {{"3", "12"}, "4<<312", {"3", "12"}, true, true},
                         {{"3", "12"}, "412<<<312", {"3", "12"}, true, true}}) {
    TypedAnswers typed;
    typed.expect(answers);
    for (const char key : keys) {
      typed.hit(key == '<' ? TypedAnswers::DELETE : key - '0');
      typed.expect(answers);  // as after each drawing of the question
    }
    EXPECT_EQ(typed.texts(), texts) << keys;
    EXPECT_EQ(typed.full(), full) << keys;
    EXPECT_EQ(typed.right(), right) << keys;
  }
}

}  // namespace
}  // namespace om
