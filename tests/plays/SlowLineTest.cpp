#include "tests/plays/Solver.hpp"
#include "tests/support/Narration.hpp"

namespace om {
namespace {

// Half a minute of sounds is still to come when the pupil asks for help: the words wait for them.
TEST(SlowLineTest, NoWordOfAHintIsLeftOut) {
  for (const char* const task : {"45041", "58110", "46061", "46063"}) {
    SCOPED_TRACE(task);
    const EverythingIsSaid everything;
    Solver pupil;
    EXPECT_TRUE(pupil.does(std::string("start taskID=") + task +
                           "\nserver slow 0.6\nawait shown HintBtn_3\nwait 3\nclick 974 105\nwait 20\n"
                           "click 974 105\nwait 20\nexpect no shown HintBtn_3"))
        << pupil.complaints();
  }
}

}  // namespace
}  // namespace om
