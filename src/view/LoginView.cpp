/*
 * Builds the sign-in screen when the view first reaches the stage, and then sends itself out with
 * the ready event. The form starts invisible and with alpha 0, so a hearer who wants it seen must
 * change both through the accessors. On a tablet the form is raised by 80, while the pattern and
 * the spinner's goal are raised by 42.
 */
#include "view/LoginView.hpp"

#include "event/AppEvent.hpp"
#include "event/GlobalDispatcher.hpp"
#include "model/AppModel.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "utils/TextField.hpp"
#include "utils/UrlUtil.hpp"

namespace om {

namespace {

constexpr double PANEL_WIDTH = 500;
constexpr double PANEL_HEIGHT = 342;
constexpr double TABLET_LIFT = 80;  // leaves room for the keyboard on the screen
constexpr double SIGN_LIFT = 42;    // which the sign leaves to the lifted form
constexpr double INPUT_WIDTH = 348;
constexpr double FIRST_ROW = 36;
constexpr double ROW_HEIGHT = 64;
constexpr double BOX_HEIGHT = 48;
constexpr double BOX_MARGIN = 8;
constexpr double FOOT = 30;
constexpr double PATTERN_DISTANCE = 282;
constexpr Point CENTRE{Stage::WIDTH / 2, Stage::HEIGHT / 2};
constexpr Colour GREY = 0x8A8A8A;
constexpr Colour DARK_GREY = 0x4A4A4A;

// Wherever its origin lies.
void centre(Sprite& picture, Point on) {
  // The position moves by the distance between the present middle and the wanted one: with the
  // position at 10, the middle at 30 and the goal at 100, the new position is 80.
  const Point middle = picture.bounds().centre();
  picture.setPosition(picture.position() + on - middle);
}

}  // namespace

LoginView::LoginView() { setVisible(false); }

void LoginView::onAddedToStage() {
  // The parts are built once; being added again neither doubles them nor repeats the event.
  if (_holder) return;
  addForm();
  addPictures();
  addVersion();
  GlobalDispatcher::getInstance().dispatchEvent(AppEvent::LOGIN_VIEW_READY, ref<LoginView>());
}

void LoginView::addForm() {
  _holder = add(make<Sprite>());
  _holder->graphics().roundRect({0, 0, PANEL_WIDTH, PANEL_HEIGHT}, 48, fill(0x205780).withLine(2, 0x163C59));
  _holder->setFilter(shadow(6, 90, 0, 0.5, 12));
  _holder->setPosition((Stage::WIDTH - PANEL_WIDTH) / 2,
                       (Stage::HEIGHT - PANEL_HEIGHT) / 2 - (UrlUtil::isTabletOS() ? TABLET_LIFT : 0));
  _holder->setVisible(false);
  _holder->setAlpha(0);

  _accountID = addField("Account #", 0);
  _username = addField("Username", 1);
  _password = addField("Password", 2);
  _password.input->setPassword(true);

  _loginBtn = _holder->add(make<Picture>("assets.ui.login.LoginBtn"));
  const Rect button = _loginBtn->bounds();
  // For a button 50 high the middle is at 342 - 30 - 25 = 287, which leaves 30 free below its
  // lower edge.
  centre(*_loginBtn, {PANEL_WIDTH / 2, PANEL_HEIGHT - FOOT - button.height / 2});
  _loginBtn->setButton(true);
}

LoginView::Field LoginView::addField(const std::string& label, int row) {
  const double x = (PANEL_WIDTH - INPUT_WIDTH) / 2;
  // The three rows begin at 36, 100 and 164; boxes 48 high leave gaps of 16 between them.
  const double y = FIRST_ROW + ROW_HEIGHT * row;
  const auto box = _holder->add(make<Sprite>());
  box->graphics().roundRect({x - BOX_MARGIN, y, INPUT_WIDTH + 2 * BOX_MARGIN, BOX_HEIGHT}, 12, fill(0xFFFFFF));
  // Label and input share the left edge, and each is centred in the box by its own height.
  const auto place = [&](const Ref<TextField>& field) {
    field->setPosition(x, y + (BOX_HEIGHT - field->height()) / 2);
    return _holder->add(field);
  };
  Field field;
  field.label = place(make<TextField>(label, TextFieldStyle{.colour = GREY, .size = 24}));
  // The label shares the input's place, so it must not take the clicks that are meant for typing.
  field.label->setTakesPointer(false);
  field.input = place(make<TextField>("", TextFieldStyle{.size = 24, .width = INPUT_WIDTH, .input = true}));
  field.input->setName(label);
  // The box reaches 8 beyond the input on either side; a press there has to start the typing, too.
  on(*box, Pointer::Press, [input = field.input] { Platform::current().stage().setFocus(input); });
  return field;
}

void LoginView::addPictures() {
  // The distance above the stage's centre is 282, or 324 on a tablet.
  const double distance = PATTERN_DISTANCE + (UrlUtil::isTabletOS() ? SIGN_LIFT : 0);
  const auto pattern = add(make<Picture>("assets.ui.login.Pattern"));
  centre(*pattern, CENTRE - Point{0, distance});
  pattern->setAlpha(0);
  pattern->setButton(false);
  tween(*pattern, 0.5).alpha(1).delay(0.3);

  _spinner = add(make<Picture>("assets.ui.login.Spinner"));
  _spinner->setScale(1.5);
  centre(*_spinner, CENTRE);
  if (const auto circle = _spinner->find("circle")) circle->setAlpha(0);
  // The spinner begins in the centre of the stage and slides up to the middle of the pattern, as
  // both use the same distance.
  tween(*_spinner, 0.5).y(_spinner->y() - distance);

  _boardLoader = add(make<Picture>("assets.ui.login.BoardLoader"));
  centre(*_boardLoader, CENTRE + Point{0, PATTERN_DISTANCE});
}

void LoginView::addVersion() {
  constexpr double MARGIN = 5;
  const auto version =
      add(make<TextField>(std::string(AppModel::programVersion), TextFieldStyle{.colour = DARK_GREY, .size = 12}));
  // Placed by its measured size, so a longer version text grows to the left and keeps its margin.
  version->setPosition(Stage::WIDTH - version->width() - MARGIN, Stage::HEIGHT - version->height() - MARGIN);
}

}  // namespace om
