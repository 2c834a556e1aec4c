#include <sstream>

#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {
namespace {

class DotCardsDefinitionTest : public PlayedTaskTest<> {
 public:
  Ref<AbstractType> made(int type, const std::string& sentence, const std::string& rows, const std::string& orient) {
    Json tokens = Json::array();
    std::istringstream words(sentence);
    for (std::string word; words >> word;) tokens.push_back(word);
    const auto definition = TaskDefinition::read({{"representation", "cards"},
                                                  {"taskType", std::to_string(type)},
                                                  {"sliderType", "cards"},
                                                  {"sliderContents", {"1s"}},
                                                  {"orient", orient},
                                                  {"taskArray", Json::array({tokens})},
                                                  {"displayArray", Json::parse(rows)}});
    return definition ? makeTask(*definition) : nullptr;
  }
};

TEST_F(DotCardsDefinitionTest, WhatCannotBeShownIsRefused) {
  const struct {
    int type;
    const char* orient;
    const char* sentence;
    const char* rows;
    bool sound;
  } cases[] = {
      {6, "v", "27 + 15 = 42", R"([{"cards":[4]}])", true},
      {6, "v", "27 + 15 = 42", R"([{"cards":[3]}])", false},
      {6, "v", "+ 27 15 = 42", R"([{"cards":[4]}])", false},
      {6, "v", "42 = 27 + 15", R"([{"cards":[0]}])", false},
      {6, "v", "52 - 15 = 37", R"([{"cards":[4]}])", false},
      {6, "h", "42 = 27 + 15", R"([{"cards":[0]}])", true},
      {6, "h", "27 + 15 = 42", R"([{"bars":[4]}])", false},
      {6, "h", "12000 + 1 = 12001", R"([{"cards":[4]}])", false},
      {8, "h", "52 - 18 = 0.4", R"([{"cards":[4]}])", false},
      {18, "h", "27 + 15 = 42", R"([{"cards":[4]}])", false},
      {19, "v", "27 + 15 = 42", R"([{"cards":[4]}])", false},
      {19, "v", "27 + 15 = 42", R"([{"cards":[4]},{"numbers":[4]}])", true},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(made(test.type, test.sentence, test.rows, test.orient) != nullptr, test.sound)
        << test.type << test.orient << " " << test.sentence << " " << test.rows;
  }
}

}  // namespace
}  // namespace om
