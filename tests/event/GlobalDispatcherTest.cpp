/*
 * Checks in what order the one global dispatcher calls its listeners, and what happens when they
 * change the list, die or dispatch again while it runs. Hearers write each call into a shared log,
 * and the tests compare that log with the expected order.
 */
#include "event/GlobalDispatcher.hpp"

#include <gmock/gmock.h>

#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;

constexpr EventName<> RING{"ring"};
constexpr EventName<std::string> TELL{"tell"};

class Hearer : public Owner {
 public:
  // Keeps the address of the log, so the log has to outlive the hearer.
  Hearer(std::string name, std::vector<std::string>& log) : _name(std::move(name)), _log(&log) {}

  void ring() {
    _log->push_back(_name);
    if (onRing) onRing();
  }
  void tell(const std::string& what) { _log->push_back(_name + " " + what); }

  // Runs after the name is logged, so whatever it sets off appears later in the log.
  std::function<void()> onRing;

 private:
  std::string _name;
  std::vector<std::string>* _log;
};

class GlobalDispatcherTest : public PlatformTest {
 protected:
  void listen(Hearer& hearer) { bus.addEventListener(RING, hearer, &Hearer::ring); }
  void mute(Hearer& hearer) { bus.removeEventListener(RING, hearer, &Hearer::ring); }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  // Declared before the hearers because they take its address.
  std::vector<std::string> log;
  Hearer first{"first", log};
  Hearer second{"second", log};
  // Held by pointer so that a test can destroy it in the middle of a dispatch.
  std::unique_ptr<Hearer> third = std::make_unique<Hearer>("third", log);
};

TEST_F(GlobalDispatcherTest, TellsEachHearerOnceInTheOrderOfRegistration) {
  listen(second);
  listen(first);
  // Registering again neither adds a second call nor moves the hearer to the end.
  listen(second);
  bus.addEventListener(TELL, first, &Hearer::tell);
  bus.dispatchEvent(RING);
  bus.dispatchEvent(TELL, "hello");
  EXPECT_THAT(log, ElementsAre("second", "first", "first hello"));
}

TEST_F(GlobalDispatcherTest, FixesTheHearersWhenTheDispatchBegins) {
  listen(first);
  listen(second);
  // Second is still told in this round and third is not; both changes count from the next
  // dispatch.
  first.onRing = [this] {
    mute(second);
    listen(*third);
  };
  bus.dispatchEvent(RING);
  EXPECT_THAT(log, ElementsAre("first", "second"));
  log.clear();
  bus.dispatchEvent(RING);
  EXPECT_THAT(log, ElementsAre("first", "third"));
}

TEST_F(GlobalDispatcherTest, SkipsWhoHasDiedOrWasReleasedDuringTheDispatch) {
  listen(first);
  listen(second);
  listen(*third);
  first.onRing = [this] {
    second.release();
    third.reset();
  };
  bus.dispatchEvent(RING);
  EXPECT_THAT(log, ElementsAre("first"));
}

TEST_F(GlobalDispatcherTest, EndsAnInnerDispatchFirstAndRunsWhatWaitsForTheOutermost) {
  listen(first);
  listen(second);
  bus.addEventListener(TELL, second, &Hearer::tell);
  first.onRing = [this] {
    // Queued before "inner" is sent, yet logged last: it waits until the outer RING has also
    // reached second.
    bus.afterDispatch([this] { bus.dispatchEvent(TELL, "after"); });
    bus.dispatchEvent(TELL, "inner");
  };
  bus.dispatchEvent(RING);
  EXPECT_THAT(log, ElementsAre("first", "second inner", "second", "second after"));
}

}  // namespace
}  // namespace om
