/*
 * Plays 8 + 5 = 13 with the 13 left blank through expectToBeSolved: right at once, after a
 * mistake, and by hints alone.
 */
#include "samples/SentenceTask.hpp"

#include "tests/controller/task/PlayedTaskTest.hpp"

namespace om {
namespace {

class SentenceTaskTest : public PlayedTaskTest<> {
 public:
  Ref<AbstractType> makeTask(const TaskDefinition& definition) override {
    return make<SentenceTask>(definition, *view, drags, *this);
  }
  // "numbers 1 13": into the first blank.
  void take(const Step& step) override {
    std::vector<Ref<TypeItemController>> blanks = all<TypeItemController>();
    // Step numbers count from 1 and pass over items that are no blanks; at throws when there are
    // too few.
    std::erase_if(blanks, [](const auto& item) { return !item->isFill(); });
    drop(step.kind, step.value, blanks.at(step.number - 1)->card()->boundsOnStage().centre());
  }
  using PlayedTaskTest::drop;
};

TEST_F(SentenceTaskTest, TheSmallestKindOfTaskHasAllThatTasksHave) {
  const Json data = {{"taskArray", R"([["8","+","5","=","13"]])"},
                     {"taskType", "1"},
                     {"displayArray", R"([{"numbers":[4]}])"},
                     {"sliderType", "numbers"},
                     {"sliderContents", R"(["1s","10"])"}};
  // Two values share the blank: 10 and 3 make 13, while 10 and 4 are wrong.
  expectToBeSolved(data, "numbers 1 10, numbers 1 4", {"numbers 1 10, numbers 1 3"}, 1);
}

}  // namespace
}  // namespace om
