/*
 * Builds a login panel of three text fields and a button, and greets the user by name on a click.
 * A change in a field hides or shows its placeholder and calls updateButton(), which looks at the
 * whole list of fields again. That list is filled in the order of the labels, and other code
 * relies on the order: the last field is the password, and greet() reads the second.
 */
#include <algorithm>
#include <vector>

#include "platform/display/Stage.hpp"
#include "platform/pictures/Picture.hpp"
#include "platform/text/Text.hpp"
#include "samples/Samples.hpp"

namespace om {

// A form: fields with placeholders, a button that wakes up when all are filled, a message that fades.
class LoginSample : public Sprite {
 public:
  LoginSample() {
    _panel->graphics().roundRect({0, 0, PANEL_WIDTH, PANEL_HEIGHT}, 24, fill(0x205780));
    _panel->setFilter(shadow(6, 90, 0, 0.5, 12));
    _panel->setPosition((Stage::WIDTH - PANEL_WIDTH) / 2, (Stage::HEIGHT - PANEL_HEIGHT) / 2);

    for (const auto* label : {"Account #", "Username", "Password"}) addField(label);
    _fields.back()->setPassword(true);

    _button->setPosition((PANEL_WIDTH - _button->width()) / 2, PANEL_HEIGHT - 30 - _button->height());
    on(*_button, Pointer::Over, [this] { _button->setAlpha(0.8); });
    on(*_button, Pointer::Out, [this] { _button->setAlpha(1); });
    on(*_button, Pointer::Click, [this] { greet(); });
    // Sets the button to its waiting state, since no change notice has come yet.
    updateButton();
  }

 private:
  static constexpr double PANEL_WIDTH = 500;
  static constexpr double PANEL_HEIGHT = 342;
  static constexpr double FIELD_WIDTH = 348;

  void addField(const std::string& name) {
    const double x = (PANEL_WIDTH - FIELD_WIDTH) / 2;
    // The number of fields so far gives the row: y is 40, 100 and 160.
    const double y = 40 + 60.0 * static_cast<double>(_fields.size());
    _panel->graphics().rect({x - 6, y - 4, FIELD_WIDTH + 12, 44}, fill(0xFFFFFF));
    // The placeholder is a text of its own at the same spot as the field, so it never becomes part
    // of what is typed.
    const auto label = _panel->add(make<Text>(name, TextFormat{.size = 24, .colour = 0x999999}));
    label->setPosition(x, y);
    const auto field = _panel->add(make<Text>("", TextFormat{.size = 24}));
    field->setInput(true);
    field->setFieldWidth(FIELD_WIDTH, false);
    field->setPosition(x, y);
    // The field is held by a plain pointer, as a Ref in its own handler would keep it alive
    // through itself.
    on(*field, TextNotice::Changed, [this, label, typed = field.get()] {
      label->setVisible(typed->text().empty());
      updateButton();
    });
    _fields.push_back(field);
  }

  void updateButton() {
    const bool ready =
        std::all_of(_fields.begin(), _fields.end(), [](const auto& field) { return !field->text().empty(); });
    _button->setButton(ready);
    _button->setAlpha(ready ? 1 : 0.6);
  }

  void greet() {
    const auto greeting =
        add(make<Text>("Hello " + _fields[1]->text() + "!", TextFormat{.size = 36, .colour = 0xFFFFFF}));
    greeting->setPosition((Stage::WIDTH - greeting->width()) / 2, 120);
    // The greeting stays for 2 seconds, fades for half a second and is then removed, so repeated
    // clicks don't pile up texts for good.
    tween(*greeting, 0.5).alpha(0).delay(2).thenRemove();
  }

  Ref<Sprite> _panel = add(make<Sprite>());
  // Made through _panel, which therefore has to be declared before it.
  Ref<Picture> _button = _panel->add(make<Picture>("assets.ui.login.LoginBtn"));
  std::vector<Ref<Text>> _fields;
};

Ref<Sprite> makeLoginSample() { return make<LoginSample>(); }

}  // namespace om
