/*
 * Checks that typed and clicked keys of the keypad become KEY_HIT events with the keypad's id and
 * a number, where -1 stands for delete. Whether a key is told depends on the controller being
 * active and on deleteOnly. The fixture gathers the answers in heard, and the tests empty it
 * between steps.
 */
#include "controller/mastery/KeypadController.hpp"

#include <gmock/gmock.h>

#include "tests/support/TestPlatform.hpp"
#include "view/mastery/KeypadView.hpp"

namespace om {
namespace {

using testing::ElementsAre;

class KeypadControllerTest : public PlatformTest, public Owner {
 protected:
  KeypadControllerTest() {
    GlobalDispatcher::getInstance().addEventListener(MasteryEvent::KEY_HIT, *this, [this](const KeyHit& hit) {
      EXPECT_EQ(hit.id, "mine");
      heard.push_back(hit.answer);
    });
    keypad->setID("mine");
    stage.add(view);
  }

  // Holds a key down with one repeat before letting go; this must give a single hit.
  void code(int key) {
    stage.keyChanged({.down = true, .code = key});
    stage.keyChanged({.down = true, .code = key, .repeat = true});
    stage.keyChanged({.down = false, .code = key});
  }
  void clickAll() {
    for (const auto& key : view->children()) {
      if (std::dynamic_pointer_cast<KeypadButtonView>(key)) click(key->boundsOnStage().centre());
    }
  }

  // Held by pointer so that a test can destroy the controller while its view stays on the stage.
  std::unique_ptr<KeypadController> keypad = std::make_unique<KeypadController>();
  Ref<KeypadView> view = make<KeypadView>();
  std::vector<int> heard;
};

TEST_F(KeypadControllerTest, TellsEachKeyOnceWhileItIsActive) {
  EXPECT_GT(view->height(), 4 * 44);  // known as soon as it is on the stage
  const auto hitAll = [this] {
    // 96 and 105 are 0 and 9 on the number pad, 46 is delete and 8 backspace; the last five must
    // give nothing.
    for (const int key : std::vector<int>{'0', '9', 96, 105, 46, 8, 'A', 13, 32, 37, 16}) code(key);
  };
  hitAll();
  clickAll();
  EXPECT_TRUE(heard.empty());

  keypad->setActive(true);
  hitAll();
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre(0, 9, 0, 9, -1, -1));
  clickAll();
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, -1, 0));

  keypad->deleteOnly(true);
  hitAll();
  clickAll();
  // deleteOnly silences typed digits but not clicked ones: the two leading -1 were typed, the rest
  // clicked.
  EXPECT_THAT(std::exchange(heard, {}), ElementsAre(-1, -1, 1, 2, 3, 4, 5, 6, 7, 8, 9, -1, 0));

  keypad.reset();
  hitAll();
  clickAll();
  EXPECT_TRUE(heard.empty());
}

TEST_F(KeypadControllerTest, LightsTheKeyUnderThePointer) {
  const auto first = view->children().at(1);
  const auto blank = view->children().back();
  const auto lit = [&](const Ref<Sprite>& key) {
    stage.pointerMoved(key->boundsOnStage().centre());
    return key->filter().has_value();
  };
  EXPECT_FALSE(lit(first));
  keypad->setActive(true);
  EXPECT_FALSE(lit(blank));
  EXPECT_TRUE(lit(first));
  // Moving on to the blank key must also take the light off the first.
  EXPECT_FALSE(lit(blank));
  EXPECT_FALSE(first->filter());
}

}  // namespace
}  // namespace om
