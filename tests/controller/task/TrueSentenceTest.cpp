/*
 * Reads sentences from JSON, turns each into tokens and checks what isTrue says of it. An inner
 * array becomes one token with several texts, one for each solution.
 */
#include "controller/task/TrueSentence.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

TEST(TrueSentenceTest, EachSolutionMustBeTrue) {
  // Texts at the same index belong together: 3 + 4 = 7 holds but 4 + 4 = 7 does not, so one false
  // solution spoils the sentence. The longer raw-string delimiter is needed where a bracket text
  // would end the literal early.
  const struct {
    const char* sentence;
    bool isTrue;
  } cases[] = {
      {R"(["2","+","3","x","4","=","14"])", true},
      {R"(["2","+","3","x","4","=","20"])", false},
      {R"(["12","÷","3","-","1","=","3"])", true},
      {R"-(["(","2","+","3",")","x","5","=","25"])-", true},
      {R"-(["(","2","x","5",")","+","(","3","x","5",")","=","26"])-", false},
      {R"-(["2","x","(","(","2","+","1",")","x","3","-","4",")","=","10"])-", true},
      {R"(["2","x","1","1","f","8","=","2","2","f","8"])", true},
      {R"(["1","d","3","+","1","d","3","=","2","d","3"])", true},
      {R"(["0.5","=","1","f","2",">","0.4"])", true},
      {R"(["0.5","=","1","f","2",">","0.6"])", false},
      {R"([["3","4"],"+",["4","3"],"=","7"])", true},
      {R"([["3","4"],"+",["4","4"],"=","7"])", false},
      {R"([["1","3"],"f","4",["<",">"],"2","f","4"])", true},
      {R"(["3","5","8"])", true},
  };
  for (const auto& test : cases) {
    // Dereferenced at once, so an entry has to be valid JSON.
    const Json tokens = *parseJson(test.sentence);
    Sentence sentence;
    for (const Json& token : tokens)
      sentence.push_back(token.is_array() ? Token(asTexts(token)) : Token(asText(token)));
    EXPECT_EQ(isTrue(sentence), test.isTrue) << test.sentence;
  }
}

}  // namespace
}  // namespace om
