#include "controller/task/TaskTypes.hpp"

#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {
namespace {

using TaskTypesTest = PlayedTaskTest<>;

TEST_F(TaskTypesTest, ATaskThatLacksSomethingIsRefused) {
  const struct {
    const char* representation;
    const char* type;
    const char* sentence;
    const char* rows;
  } cases[] = {
      {"fractionBars", "2", R"(["3","f","4"])", R"([{"numbers":[]}])"},
      {"fractionBars", "3", R"(["3","f","4"])", R"([{"fractionBar":[]}])"},
      {"fractionBars", "5", R"(["1","+","2","=","3"])", R"([{"fractionBar":[4]}])"},
      {"fractionBars", "10", R"(["2","f","5","=","6","f","5"])", R"([{"fractionBar":[4,6]}])"},
      {"fractionBars", "12", R"(["3","f","4","=","9"])", R"([{"fractionBar":[4]}])"},
      {"cards", "12", R"(["3","+","4","=","7"])", R"([{"cards":[4]}])"},
      {"numberLine", "1", R"(["3"])", R"([{"numbers":[0]}])"},
      {"numberLine", "2", R"(["3","1 HIGHER","40"])", R"([{"numberLine":[2]}])"},
      {"numberLine", "4", R"(["3","+","x","=","7"])", R"([{"numberLine":[4]}])"},
  };
  for (const auto& test : cases) {
    const auto definition = TaskDefinition::read({{"representation", test.representation},
                                                  {"taskType", test.type},
                                                  {"taskArray", "[" + std::string(test.sentence) + "]"},
                                                  {"displayArray", test.rows},
                                                  {"endPoints", {0, 20}},
                                                  {"steps", 21}});
    ASSERT_TRUE(definition);
    EXPECT_FALSE(makeTask(*definition)) << test.representation << test.type;
  }
}

}  // namespace
}  // namespace om
