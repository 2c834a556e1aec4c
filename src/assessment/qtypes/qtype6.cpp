/*
 * Runs a series of number facts against a stopwatch, with a go button in place of the host's next
 * button. Once the introduction is confirmed, nextNumberFact drives everything: it records the
 * fact that was running, then shows the next one or finishes. Keypad and value buttons both end in
 * enter, which holds the current value and switches the go button. The inputs are made once and
 * reused, while the panel is made anew for each fact.
 */
#include "assessment/qtypes/qtype6.hpp"

#include <algorithm>

#include "assessment/Area.hpp"
#include "assessment/qtypes/FittingText.hpp"
#include "assessment/quentaUI/ItemMarkup.hpp"
#include "assessment/quentaUI/quentaFX.hpp"
#include "assessment/quentaUI/quentaLayout.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "assessment/quentaUI/quentaUIdresser.hpp"
#include "platform/Numbers.hpp"
#include "platform/OwnedCallback.hpp"
#include "platform/pictures/Picture.hpp"

namespace om::assessment {

namespace {

constexpr const char* INTRODUCTION = "fluencyintro.mp3";
constexpr const char* BLANK = "<emptybox>";
constexpr Point PANEL{0.85 * area::WIDTH, 0.35 * area::HEIGHT};
constexpr double SIDE = 70;    // of the panel, free for the stopwatch
constexpr double BORDER = 12;  // of the panel, above and below the fact
constexpr double BUFFER = 20;  // wider than its digits is the blank; also between a picture and its blank
constexpr double WATCH_SCALE = 0.15;
constexpr double WATCH_BORDER = 5;
constexpr double VALUES_TOP = area::HEIGHT - area::BORDER - area::WELL - 50;
constexpr std::size_t MOST_IN_ROW = 12;
constexpr double MOST_QUESTION = 130;  // height

std::vector<std::string> factsOf(const Item& item) {
  std::vector<std::string> fields;
  for (const auto* const field : {"qImg", "qImg2", "qImg3", "qImg4", "qImg5"}) {
    if (!item.text(field).empty()) fields.emplace_back(field);
  }
  return fields;
}

std::vector<std::string> answersOf(const Item& item) {
  std::vector<std::string> answers = {"0"};  // there is room for two digits at least
  for (const auto* const field : {"sCorrect", "sCorrect2", "sCorrect3", "sCorrect4", "sCorrect5"}) {
    answers.push_back(item.text(field));
  }
  return answers;
}

std::vector<std::string> valuesOf(const std::string& entry) {
  // Either spelling gives an empty list, and an empty _values is what selects the keypad
  // everywhere else.
  const bool typed = entry == "numpad" || entry == "numberPad";
  return typed ? std::vector<std::string>() : quentaTools::splitList(entry);
}

// The first question mark is a blank too, if it comes before one.
std::string withAnswerPlace(std::string fact) {
  // Without a question mark, find returns npos, which is less than nothing, so the fact stays as
  // it is. Without a BLANK the right side is npos and any question mark qualifies, as in "7 + ? =
  // 10".
  const auto mark = fact.find('?');
  if (mark < fact.find(BLANK)) fact.replace(mark, 1, BLANK);
  return withBlank(fact);
}

}  // namespace

qtype6::qtype6(const Item& item, EngineHost& host)
    : NarratedQuestion(item, host),
      _facts(factsOf(item)),
      _values(valuesOf(item.text("userentry"))),
      _typed(answersOf(item)) {}

std::vector<std::string> qtype6::sounds() const {
  return host().narratesByItself() ? std::vector<std::string>{INTRODUCTION} : std::vector<std::string>();
}

// Holds finished facts only; the one on show is added by recordChoice. Values 7 and 12 with times
// 3 and 5 give "7:3,12:5".
std::string qtype6::answer() const {
  std::string all;
  for (const auto& entry : _entries) all += (all.empty() ? "" : ",") + entry;
  return all;
}

void qtype6::build() {
  const auto art = make<Picture>("goButtonMC");
  art->setName("type6gobutton");
  _go = make<quentaBtn>(art);
  _go->released = [this] { nextNumberFact(); };
  host().replaceNext(_go);
  _watch = make<stopwatch>();
  _watch->setScale(WATCH_SCALE);
}

void qtype6::begin() {
  if (host().narratesByItself()) host().say(INTRODUCTION, nullptr);
  // Pressing OK may cut the introduction short, so it is hushed before the first fact appears.
  const OwnedCallback<> start{life(), [this] {
                                host().hush();
                                nextNumberFact();
                              }};
  host().tell("Answer each question as quickly as you can. <br><br>Press OK to start.", start);
}

void qtype6::nextNumberFact() {
  // The watch has a parent only while a fact is being timed. The first call comes from begin,
  // before any fact, and so records nothing.
  if (_watch->parent() != nullptr) recordChoice();
  _go->setState(quentaBtn::State::Off);
  // _next counts the facts already shown, so this is reached after the last one was recorded, or
  // at once for an item without facts.
  if (_next == _facts.size()) {
    host().finish();
    return;
  }
  // Must come before the first showFact, since placeInputs needs _factsTop and the pad or buttons.
  if (_next == 0) addInputs();
  showFact(item().text(_facts[_next++]));
}

void qtype6::recordChoice() {
  _entries.push_back(_entered + ":" + std::to_string(_watch->deactivate()));
  // Taking the watch off also resets the sign that nextNumberFact looks at.
  _watch->leave();
}

void qtype6::showFact(const std::string& content) {
  _entered.clear();
  _typed.clear();
  // The old value needs no leave() of its own: it sits inside the old box, which is removed as a
  // whole.
  _shown = nullptr;
  if (_box) _box->leave();
  _box = add(make<Sprite>());
  _box->setName("qimg_mc");
  _box->add(quentaUIdresser::panel("fluencybck", PANEL.x, PANEL.y));
  addFact(content);
  placeInputs();
  allowInput(false);
  _box->setAlpha(0);
  // The clock starts and input opens together when the fade ends, so that the fade does not count
  // as answering time.
  tween(*_box, 1).alpha(1).ease(Ease::ExpoOut).then([this] {
    const Rect box = _box->bounds();
    const Rect dial = _watch->bounds();
    add(_watch)->setPosition(box.right() - dial.width / 2 - WATCH_BORDER, box.y + dial.height / 2 + WATCH_BORDER);
    _watch->activate();
    allowInput(true);
  });
}

// Gives all facts of the item the same blank, so its size does not hint at the answer's length.
// For the values 5, 12 and 100 it is three digits wide plus BUFFER: with digits of 24 that makes
// 92.
Point qtype6::blankSize() const {
  const double size = quentaTools::getFontSize(_typed.limit());
  const ItemText digit("0", textStyle(size));
  std::size_t letters = _values.empty() ? _typed.limit() : 2;
  double height = digit.height();
  for (const auto& value : _values) {
    letters = std::max(letters, value.size());
    height = std::max(height, ItemText(value, textStyle(size)).height());  // of a fraction
  }
  return {digit.width() * static_cast<double>(letters) + BUFFER, height};
}

void qtype6::addFact(const std::string& content) {
  const Point blank = blankSize();
  _fact = _box->add(make<Sprite>());
  if (isPicture(content)) {
    const auto shown = _fact->add(picture(content));
    // The blank and its gap are set aside first, so that picture and blank fit the panel side by
    // side. The picture is shrunk to this room but never enlarged.
    const Point room{PANEL.x - 2 * SIDE - BUFFER - blank.x, PANEL.y - 2 * BORDER};
    if (shown->width() > 0) shown->setScale(std::min({1.0, room.x / shown->width(), room.y / shown->height()}));
    _blank = {shown->width() + BUFFER, 0, blank.x, blank.y};
  } else {
    ItemTextStyle style = textStyle(quentaTools::getFontSize(_typed.limit()));
    style.width = PANEL.x - 2 * SIDE;
    style.answerBox = 1;
    // The text leaves a gap of this size, and blank() then tells where it ended up. In both
    // branches _blank is in the coordinates of _fact, which enter relies on.
    style.blank = blank;
    const auto text = _fact->add(make<ItemText>(withAnswerPlace(content), style));
    _blank = text->blank();
  }
  const auto box = _fact->add(quentaUIdresser::panel("fillinbck", _blank.width, _blank.height));
  box->setPosition(_blank.x, _blank.y);
  quentaLayout::centerInArea({_fact}, {SIDE, BORDER, PANEL.x - 2 * SIDE, PANEL.y - 2 * BORDER},
                             {.across = {0, 0}, .down = {0, 0}});
}

void qtype6::addInputs() {
  ItemTextStyle style = textStyle(quentaTools::QUESTION_SIZE);
  style.size = fittingSize({questionText()}, style, MOST_QUESTION);
  const auto text = add(make<ItemText>(questionText(), style));
  text->setName("question");
  text->setPosition(area::BORDER, area::TOP);
  _factsTop = text->y() + text->height();
  if (_values.empty()) {
    _pad = add(make<quentaNumPad>(toInt(item().text("ccsgrade")) > 3));
    _pad->pressed = [this](const std::string& key) {
      _typed.press(key);
      enter(_typed.text());
    };
    return;
  }
  const auto longer = [](const auto& one, const auto& other) { return one.size() < other.size(); };
  // The longest value decides for the whole row: with "100" or "1/2" among them, all buttons get
  // the smaller text.
  const bool isShort = std::max_element(_values.begin(), _values.end(), longer)->size() <= 2;
  auto card = quentaUIdresser::FLUENCY_BUTTON;
  if (!isShort) card.share = 0.7;  // all that a circle has room for
  for (const auto& value : _values) {
    const auto button = add(make<Sprite>());
    button->setName(value);
    quentaUIdresser::dress(*button, card, make<ItemText>(value, textStyle(isShort ? 48 : 30)));
    // The handlers are kept by the button itself, so they hold a plain pointer; a Ref would make
    // the button keep itself alive.
    Sprite* const pointed = button.get();
    on(*button, Pointer::Press, [this, pointed] {
      pointed->removeFilter();
      // The name doubles as the value, so renaming a button would change the answer.
      enter(pointed->name());
    });
    on(*button, Pointer::RollOver, [pointed](const PointerEvent& event) {
      if (!event.touch) pointed->setFilter(quentaFX::HOVER);
    });
    on(*button, Pointer::RollOut, [pointed] { pointed->removeFilter(); });
    _buttons.push_back(button);
  }
}

void qtype6::placeInputs() {
  constexpr double FOOT = area::HEIGHT - area::BORDER;
  // The panel gets the upper half of what is left below the question; pad or buttons go beneath
  // its actual bottom edge.
  const double half = cut((FOOT - _factsTop) / 2) - area::LEAST_GAP;
  quentaLayout::centerInArea({_box}, {area::BORDER, _factsTop + area::LEAST_GAP, area::TEXT_WIDTH, half});
  const double beneath = _box->bounds().bottom() + area::LEAST_GAP;
  if (_pad) quentaLayout::centerInArea({_pad}, {area::BORDER, beneath, area::TEXT_WIDTH, FOOT - beneath});
  // Rounded up, and the columns are then evened out: 13 buttons make two rows of 7 and 6 rather
  // than 12 and 1. No buttons give 0 rows, which must return before the division by rows.
  const std::size_t rows = (_buttons.size() + MOST_IN_ROW - 1) / MOST_IN_ROW;
  if (rows == 0) return;
  // The row starts lower if the panel reaches past VALUES_TOP, while its bottom limit stays put.
  const double top = std::max(VALUES_TOP, beneath);
  quentaLayout::centerInArea(_buttons, {area::BORDER, top, area::TEXT_WIDTH, VALUES_TOP + area::WELL - top},
                             {.across = {area::LEAST_GAP, area::LARGEST_GAP / 2},
                              .columns = static_cast<int>((_buttons.size() + rows - 1) / rows)});
}

void qtype6::allowInput(bool allow) {
  if (_pad && allow) _pad->activate();
  if (_pad && !allow) _pad->deactivate();
  for (const auto& button : _buttons) {
    button->setButton(allow);
    button->setAlpha(allow ? 1 : 0.2);
    // A hover effect would otherwise stay on a button that is switched off under the pointer.
    button->removeFilter();
  }
}

void qtype6::enter(const std::string& value) {
  _entered = value;
  // Deleting all digits switches the button off again, so a fact cannot be passed without a value.
  _go->setState(value.empty() ? quentaBtn::State::Off : quentaBtn::State::On);
  if (_shown) _shown->leave();
  _shown = nullptr;
  if (value.empty()) return;
  _shown = _fact->add(make<ItemText>(_pad ? quentaTools::formatNumber(value) : value,
                                     textStyle(quentaTools::getFontSize(_typed.limit()))));
  // Typed digits start at the left with half the BUFFER before them and grow to the right; a
  // picked value is complete and is centred.
  const double x = _pad ? BUFFER / 2 : (_blank.width - _shown->width()) / 2;
  _shown->setPosition(_blank.x + x, _blank.y + (_blank.height - _shown->height()) / 2);
}

}  // namespace om::assessment
