/*
 * Checks coroutines that pause on the platform's clock and belong to an owner. Counting writes its
 * progress into a string, and a Note on the coroutine's stack adds "end " once that stack is
 * cleared. The tests run the clock in parts and compare the text.
 */
#include "platform/time/Sequence.hpp"

#include <stdexcept>
#include <string>

#include "tests/support/TestPlatform.hpp"

namespace om {

namespace {

// Notes its steps, and when something on its stack is cleared away.
class Counting : public Owner {
 public:
  explicit Counting(std::string& told) : _told(&told) {}

  Sequence count(std::string name) {
    // Copies the pointer, so its destructor needs no Counting, which may be gone by then.
    const Note note{_told};
    *_told += name + "1 ";
    co_await 0.5;
    *_told += name + "2 ";
    co_await 0.25;
    *_told += name + "3 ";
  }
  Sequence stopHalfway() {
    const Note note{_told};
    // The code runs on up to the next pause and never comes back from it.
    release();
    *_told += "released ";
    co_await 0.1;
    *_told += "never ";
  }
  Sequence fail() {
    co_await 0.1;
    throw std::runtime_error("no such card");
  }

 private:
  struct Note {
    std::string* told;
    ~Note() { *told += "end "; }
  };
  std::string* _told;
};

class SequenceTest : public PlatformTest {
 protected:
  // Must outlive the sequences that hold a Note, so the tests run the clock until those have
  // ended.
  std::string told;
};

}  // namespace

TEST_F(SequenceTest, GoesOnAfterEachPauseAndClearsAway) {
  Counting counting(told);
  counting.count("a");
  EXPECT_EQ(told, "a1 ");
  run(0.4);
  EXPECT_EQ(told, "a1 ");
  run(0.2);
  EXPECT_EQ(told, "a1 a2 ");
  run(0.3);
  EXPECT_EQ(told, "a1 a2 a3 end ");
}

TEST_F(SequenceTest, EndsWithItsOwner) {
  {
    Counting counting(told);
    counting.count("a");
    run(0.6);
  }
  EXPECT_EQ(told, "a1 a2 ");  // what it holds goes with the clock's next turn
  run(1);
  EXPECT_EQ(told, "a1 a2 end ");
}

TEST_F(SequenceTest, EndsWhenItsOwnerIsReleasedWhileAnotherBegunLaterGoesOn) {
  Counting counting(told);
  counting.count("a");
  counting.release();
  counting.count("b");
  run(2);
  // Where "end " of the first falls is left open, so only the steps are looked for.
  EXPECT_EQ(told.find("a2"), std::string::npos);
  EXPECT_NE(told.find("b3"), std::string::npos);
}

TEST_F(SequenceTest, MayReleaseItsOwnerItself) {
  Counting counting(told);
  counting.stopHalfway();
  run(1);
  EXPECT_EQ(told, "released end ");
}

TEST_F(SequenceTest, ReportsWhatItThrows) {
  std::string message;
  platform.onUncaught = [&](const UncaughtError& error) { message = error.message; };
  Counting counting(told);
  counting.fail();
  run(1);
  EXPECT_EQ(message, "no such card");
}

}  // namespace om
