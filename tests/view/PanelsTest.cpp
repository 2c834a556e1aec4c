/*
 * Opens the message, error, question and simple panels by their events and checks what they show,
 * how they close and what they keep from the screen below. That screen is one large button that
 * logs each press it gets, and the listeners log the answers to a question, so the log tells who
 * took a click or a key. The panels share the stage, its focus and the Enter key, and several
 * tests open more than one to see how they get on together.
 */
#include <functional>

#include "event/AppEvent.hpp"
#include "event/DialogEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "platform/text/Text.hpp"
#include "tests/support/TestPlatform.hpp"
#include "view/DialogView.hpp"
#include "view/ErrorView.hpp"
#include "view/MessageView.hpp"
#include "view/SimpleDialogView.hpp"

namespace om {
namespace {

using Buttons = Question::Buttons;

// A screen full of one button, and the panels over it as the program has them.
class PanelsTest : public PlatformTest, public Owner {
 protected:
  PanelsTest() {
    screen->graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0xFFFFFF));
    on(*screen, Pointer::Press, [this] { log += "screen "; });
    for (const auto& [name, answer] :
         {std::pair{DialogEvent::DIALOG_YES, "yes "}, std::pair{DialogEvent::DIALOG_NO, "no "},
          std::pair{DialogEvent::DIALOG_OK, "ok "}}) {
      bus.addEventListener(name, *this, [this, text = std::string(answer)] {
        log += text;
        // The follow-up is taken out before it is called, so it runs for one answer only and may
        // itself set another.
        if (const auto next = std::exchange(onAnswer, nullptr)) next();
      });
    }
  }

  [[nodiscard]] static std::string message(const Sprite& panel) { return panel.find<Text>("message")->text(); }
  // The names come in this fixed order with a space after each, and the expected texts have to be
  // written the same way.
  [[nodiscard]] std::string buttonsShown() const {
    std::string names;
    for (const auto* const name : {"yesBtn", "noBtn", "okBtn"}) {
      if (dialog->find(name)->visible()) names += std::string(name) + " ";
    }
    return names;
  }
  void clickOn(const Sprite& panel, const std::string& button) {
    click(panel.find(button)->boundsOnStage().centre());
    run(0.1);
  }
  std::string taken() { return std::exchange(log, ""); }

  GlobalDispatcher& bus = GlobalDispatcher::getInstance();
  // Members are set up in the order in which they stand here, so the screen goes onto the stage
  // first and the panels after it.
  Ref<Sprite> screen = stage.add(make<Sprite>());
  Ref<Sprite> notice = stage.add(make<MessageView>());
  Ref<Sprite> error = stage.add(make<ErrorView>());
  Ref<Sprite> dialog = stage.add(make<DialogView>());
  Ref<Sprite> simple = stage.add(make<SimpleDialogView>());
  std::string log;
  std::function<void()> onAnswer;
};

TEST_F(PanelsTest, AnErrorTellsItsCodeUnlessThereIsNone) {
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"-1", "No way."});
  EXPECT_EQ(message(*error), "An error (-1) occurred: \nNo way.");
  // With an empty code the text stands alone, without the sentence about an error, so the same
  // panel can bring good news.
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "Points: 2\nWell done."});
  EXPECT_EQ(message(*error), "Points: 2\nWell done.");
  EXPECT_FALSE(error->find("glad")->visible());
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {.text = "You have done it!", .isGood = true});
  EXPECT_TRUE(error->find("glad")->visible());
  EXPECT_FALSE(error->find("telling")->visible());
  click({5, 5});
  // An open error holds back clicks beside it; the same click reaches the screen once okBtn has
  // closed the panel.
  EXPECT_EQ(taken(), "");
  clickOn(*error, "okBtn");
  EXPECT_FALSE(error->visible());
  click({5, 5});
  EXPECT_EQ(taken(), "screen ");
}

TEST_F(PanelsTest, ALongErrorStaysClearOfTheButton) {
  const auto field = error->find<Text>("message");
  std::string text = "No way.";
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", text});
  // A long text may be set smaller to fit above the button. The size is kept here to check that
  // the next short text gets it back.
  const double size = field->format().size;
  while (text.size() < 800) text += " Please ask your teacher.";
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", text});
  EXPECT_LT(field->boundsOnStage().bottom(), error->find("okBtn")->boundsOnStage().y);
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "No way."});
  EXPECT_EQ(field->format().size, size);
}

TEST_F(PanelsTest, AKeyThatIsStillHeldClosesNothing) {
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "No way."});
  // A repeat comes from a key that was already down, perhaps since before the panel opened, so
  // only a fresh press may close it.
  stage.keyChanged({.code = static_cast<int>(Key::Enter), .repeat = true});
  EXPECT_TRUE(error->visible());
  press(Key::Enter);
  EXPECT_FALSE(error->visible());
}

TEST_F(PanelsTest, WhoWasTypingGoesOnWhenThePanelHasClosed) {
  const auto field = stage.add(make<Text>("fish"));
  field->setInput(true);
  stage.setFocus(field);
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "No."});
  // Two panels now lie over the field and typing must not reach it. One Enter closes both, and the
  // focus has to find its way back through both of them.
  bus.dispatchEvent(AppEvent::SHOW_DIALOG, {"Sure?"});
  stage.textTyped("x");
  EXPECT_EQ(field->text(), "fish");
  press(Key::Enter);
  EXPECT_EQ(stage.focus(), field);
}

TEST_F(PanelsTest, ADialogHasTheButtonsThatAreAskedFor) {
  // Enter stands for yes where there is a yes and for ok where there is only that. Without buttons
  // it answers nothing, and the dialog stays until HIDE_DIALOG.
  const std::tuple<Buttons, std::string, std::string> cases[] = {
      {Buttons::YesNo, "yesBtn noBtn ", "yes "}, {Buttons::None, "", ""}, {Buttons::Ok, "okBtn ", "ok "}};
  for (const auto& [buttons, shown, onEnter] : cases) {
    bus.dispatchEvent(AppEvent::SHOW_DIALOG, {"Sure?", buttons});
    EXPECT_EQ(buttonsShown(), shown);
    press(Key::Enter);
    EXPECT_EQ(taken(), onEnter);
    EXPECT_EQ(dialog->visible(), buttons == Buttons::None);
    bus.dispatchEvent(AppEvent::HIDE_DIALOG);
    EXPECT_FALSE(dialog->visible());
    // A hidden dialog must not go on listening for Enter, or it would answer a question nobody
    // sees.
    press(Key::Enter);
    EXPECT_EQ(taken(), "");
  }
  // When no buttons are named, the question can still be answered with no.
  bus.dispatchEvent(AppEvent::SHOW_DIALOG, {"Sure?"});
  clickOn(*dialog, "noBtn");
  EXPECT_EQ(taken(), "no ");
}

TEST_F(PanelsTest, AnAnswerMayBringTheNextQuestion) {
  // The next question is asked while the first is still telling its answer. A dialog that hid
  // itself only after telling would take the new question away with the old one.
  onAnswer = [this] { bus.dispatchEvent(AppEvent::SHOW_DIALOG, {"Really?"}); };
  bus.dispatchEvent(AppEvent::SHOW_DIALOG, {"Sure?"});
  press(Key::Enter);
  EXPECT_EQ(taken(), "yes ");
  EXPECT_TRUE(dialog->visible());
  EXPECT_EQ(message(*dialog), "Really?");
}

TEST_F(PanelsTest, OneEnterClosesAllThatWatchItButNotThePlainMessage) {
  bus.dispatchEvent(AppEvent::SHOW_MESSAGE, "Hello");
  bus.dispatchEvent(AppEvent::SHOW_ERROR, {"", "Oh."});
  bus.dispatchEvent(AppEvent::SHOW_DIALOG, {"Sure?"});
  bus.dispatchEvent(AppEvent::SHOW_SIMPLE_DIALOG, "12 points");
  press(Key::Enter);
  EXPECT_FALSE(error->visible() || dialog->visible() || simple->visible());
  EXPECT_TRUE(notice->visible());
  click({5, 5});
  // The one "yes" is from the dialog. The click adds no "screen", because the plain message is
  // still open and holds it back.
  EXPECT_EQ(taken(), "yes ");
  click({512, 449});  // its button
  EXPECT_FALSE(notice->visible());
}

}  // namespace
}  // namespace om
