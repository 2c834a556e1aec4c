/*
 * Carries out a script line by line, as a user's hands would, and stops at the first line that
 * fails. play passes each line to step, which chooses a method by the first word; places come from
 * a Finder on the current stage, and input goes straight to that stage. Time passes only in wait,
 * which calls turn in slices of at most a frame. A line that can't be done throws ScriptError,
 * which play alone catches. start builds a new host, server and Platform, and the other commands
 * work on these.
 */
#include "playing/Player.hpp"

#include <array>
#include <cstdlib>
#include <ostream>
#include <stdexcept>

#include "platform/Numbers.hpp"
#include "platform/display/Stage.hpp"
#include "playing/Finder.hpp"
#include "playing/MemoryHost.hpp"
#include "playing/SavePng.hpp"
#include "playing/ScenePicture.hpp"
#include "playing/SilentSound.hpp"

namespace om {

namespace {

// In seconds of stepped time, not of the real clock.
constexpr double LONGEST_AWAIT = 120;

// Ends the script; Player::play tells where.
struct ScriptError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string joined(const std::vector<std::string>& words) {
  std::string text;
  for (const auto& word : words) text += (text.empty() ? "" : " ") + word;
  return text;
}

// As a script has them.
std::string quoted(std::vector<std::string> words) {
  for (auto& word : words) {
    // Without quotes Script::read would split such a word, drop it or take its end for a remark.
    if (word.empty() || word.find_first_of(" \t#") != std::string::npos) word.insert(0, 1, '"').append(1, '"');
  }
  return joined(words);
}

// A name of one character stands for its own character code; a longer one must be in the table.
int keyCode(const std::string& name) {
  static const std::map<std::string, Key> KEYS = {
      {"Enter", Key::Enter}, {"Tab", Key::Tab},     {"Escape", Key::Escape}, {"Backspace", Key::Backspace},
      {"Left", Key::Left},   {"Right", Key::Right}, {"Up", Key::Up},         {"Down", Key::Down},
      {"Home", Key::Home},   {"End", Key::End},     {"Delete", Key::Delete}};
  if (const auto found = KEYS.find(name); found != KEYS.end()) return static_cast<int>(found->second);
  if (name.size() == 1) return name.front();
  throw ScriptError("unknown key");
}

}  // namespace

Player::Player(std::function<void()> begin, std::ostream& output) : _begin(std::move(begin)), _output(output) {
  // Looks up _platform at each call, so a turn wrapped by someone else still works after a new
  // start.
  turn = [this](double seconds) { _platform->turn(seconds); };
  // Appends, so several runs can share a file. Without the variable the stream stays closed and
  // what is written to it goes nowhere.
  if (const char* const steps = std::getenv("PLAYED_STEPS")) _steps.open(steps, std::ios::app);
}

Player::~Player() = default;

bool Player::play(const Script& script) {
  for (const auto& [number, words] : script.lines) {
    try {
      step(words);
      // Written only after the step succeeded, and flushed at once, so the file holds just what
      // was really done.
      _steps << quoted(words) << std::endl;
    } catch (const ScriptError& error) {
      _output << "line " << number << ": " << joined(words) << "\n  " << error.what() << '\n';
      return false;
    }
  }
  return true;
}

void Player::step(const Words& words) {
  const std::string& verb = words.front();
  const auto word = [&](std::size_t index) { return index < words.size() ? words[index] : std::string(); };
  if (verb == "start") return start(words);
  // A script may leave out "start". It is then done here and recorded as a line of its own, so
  // that the record plays the same way.
  if (!_platform) {
    start({"start"});
    _steps << "start" << std::endl;
  }

  if (verb == "wait") return wait(toNumber(word(1)));
  if (verb == "press" || verb == "move" || verb == "release" || verb == "click") return point(words);
  if (verb == "drag") return drag(words);
  if (verb == "swipe") return swipe(word(1));
  if (verb == "type") {
    tell("type " + word(1));
    return _platform->stage().textTyped(word(1));
  }
  if (verb == "key") return key(word(1));
  if (verb == "signin") return signIn(word(1), word(2));
  if (verb == "await") return await(words);
  if (verb == "server") return spoilServer(words);
  if (verb == "picture") return savePicture(words);
  if (verb == "calls") return printCalls();
  if (verb == "tree") {
    _output << Finder{_platform->stage()}.tree();
    return;
  }
  if (verb == "expect") {
    if (!holds(words)) throw ScriptError("this is not so");
    return;
  }
  throw ScriptError("unknown command");
}

// start, or start with a page's query: start taskID=5105. Again: everything is new, the server too.
void Player::start(const Words& words) {
  auto host = std::make_unique<MemoryHost>();
  auto server = std::make_unique<ServedHttp>(contentFolder);
  // "start a=1 b=2" gives the query "a=1&b=2".
  for (std::size_t i = 1; i < words.size(); ++i) host->query += (i > 1 ? "&" : "") + words[i];
  // With a query the program is taken to run in a page.
  if (!host->query.empty()) host->type = "PlugIn";
  _time = 0;
  tell("start " + host->query);
  // Remembered before the Platform takes ownership below. It is valid as long as that Platform
  // lives.
  _server = server.get();
  _window = nullptr;
  // Destroyed before the next is built, so that two never exist at once.
  _platform.reset();
  _platform = std::make_unique<Platform>(
      Platform::Parts{std::move(host), std::move(server), std::make_unique<SilentSound>(), RESOURCES_FOLDER});
  // Comes last, since the program needs the finished Platform and its stage.
  _begin();
}

void Player::wait(double seconds) {
  // Whole frames and then the rest: were a frame 0.04, then 0.1 would be 0.04, 0.04 and 0.02. The
  // 1e-9 keeps a remainder from rounding from causing one more tiny turn.
  for (double left = seconds; left > 1e-9; left -= Clock::FRAME) turn(std::min(left, Clock::FRAME));
  _time += seconds;
}

void Player::tell(const std::string& what) const {
  // hands is optional, and calling an empty function would throw.
  if (hands) hands(numberText(_time) + " " + what);
}

void Player::moveTo(Point place) {
  tell("move " + numberText(place.x) + " " + numberText(place.y));
  _platform->stage().pointerMoved(place);
}

void Player::press(Point place) {
  tell("press " + numberText(place.x) + " " + numberText(place.y));
  _platform->stage().pointerPressed(place);
}

void Player::release(Point place) {
  tell("release " + numberText(place.x) + " " + numberText(place.y));
  _platform->stage().pointerReleased(place);
}

// Moves at behind the description, so that drag can read on from there.
Point Player::place(const Words& words, std::size_t& at) const {
  const auto found = Finder{_platform->stage()}.find(words, at);
  if (!found.found) throw ScriptError("nothing like it is shown");
  return found.place;
}

void Player::point(const Words& words) {
  std::size_t at = 1;
  const Point spot = place(words, at);
  // The pointer arrives before it presses or releases, as a real one does. A click does all three
  // without time between them, and the frame afterwards lets the program respond.
  moveTo(spot);
  if (words.front() == "press" || words.front() == "click") press(spot);
  if (words.front() == "release" || words.front() == "click") release(spot);
  wait(Clock::FRAME);
}

// drag WHAT to WHERE
void Player::drag(const Words& words) {
  std::size_t at = 1;
  const Point from = place(words, at);
  if (at >= words.size() || words[at] != "to") throw ScriptError("drag WHAT to WHERE");
  ++at;
  // Both ends are found before anything moves, so the goal stays where it was even if the drag
  // changes the stage.
  const Point to = place(words, at);
  constexpr int STEPS = 8;
  moveTo(from);
  press(from);
  // A frame passes before each move, so the program sees the object travel. From x 100 to 180 the
  // pointer goes 110, 120 and so on; the eighth move has the factor 1 and ends at the goal.
  for (int i = 1; i <= STEPS; ++i) {
    wait(Clock::FRAME);
    moveTo(from + (to - from) * (static_cast<double>(i) / STEPS));
  }
  release(to);
  wait(Clock::FRAME);
}

void Player::swipe(const std::string& direction) {
  // Up is negative because y grows downwards on the stage.
  static const std::map<std::string, Point> DIRECTIONS = {
      {"left", {-1, 0}}, {"right", {1, 0}}, {"up", {0, -1}}, {"down", {0, 1}}};
  const auto found = DIRECTIONS.find(direction);
  if (found == DIRECTIONS.end()) throw ScriptError("swipe left, right, up or down");
  tell("swipe " + direction);
  _platform->stage().swiped(found->second);
  wait(Clock::FRAME);
}

void Player::key(const std::string& name) {
  // Comes first, so an unknown key throws before anything is told or sent.
  const int code = keyCode(name);
  tell("key " + name);
  _platform->stage().keyChanged({.down = true, .code = code});
  _platform->stage().keyChanged({.down = false, .code = code});
  wait(Clock::FRAME);
}

void Player::signIn(const std::string& name, const std::string& password) {
  const Script way =
      Script::read("await shown \"Account #\"\nwait 1\nclick \"Account #\"\nwait 0.2\ntype 100\nkey Tab\ntype " + name +
                   "\nkey Tab\ntype " + password + "\nkey Enter");
  // Goes through step and not play: the record gets the one signin line, and an error is reported
  // under its number in the outer script.
  for (const auto& line : way.lines) step(line.words);
}

// await text "Great Job!": until it holds
void Player::await(const Words& words) {
  // Tested before the first wait, so what already holds costs no time.
  for (double waited = 0; !holds(words); waited += Clock::FRAME) {
    if (waited > LONGEST_AWAIT) throw ScriptError("it did not come about in " + numberText(LONGEST_AWAIT) + " seconds");
    wait(Clock::FRAME);
  }
}

// [expect|await] [no] text T | shown WHAT | call FUNCTION [member=value...] [times N]
bool Player::holds(const Words& words) const {
  std::size_t at = 1;
  // "expect no shown CheckBtn" makes this false and steps over "no"; comparing each answer with
  // wanted then turns it round.
  const bool wanted = !(at < words.size() && words[at] == "no");
  if (!wanted) ++at;
  // The kind and at least one word behind it must be there, as both are read below without a
  // check.
  if (at + 1 >= words.size()) throw ScriptError("what is expected?");
  const std::string& kind = words[at++];
  const Finder finder{_platform->stage()};
  if (kind == "text") return finder.showsText(words[at]) == wanted;
  if (kind == "shown") return finder.find(words, at).found == wanted;
  if (kind == "call") return wasCalled({words.begin() + static_cast<std::ptrdiff_t>(at), words.end()}) == wanted;
  throw ScriptError("text, shown or call can be expected");
}

bool Player::wasCalled(const Words& words) const {
  // Negative means that no number was given: one call or more is then enough. "times 0" demands
  // that there was none.
  int times = -1;
  std::vector<std::pair<std::string, std::string>> members;
  for (std::size_t i = 1; i < words.size(); ++i) {
    if (words[i] == "times" && i + 1 < words.size()) {
      times = toInt(words[++i]);
      continue;
    }
    // The first equals sign divides, so "a=b=c" asks for member a with the value "b=c".
    const auto equals = words[i].find('=');
    if (equals == std::string::npos) throw ScriptError("call FUNCTION [member=value...] [times N]");
    members.emplace_back(words[i].substr(0, equals), words[i].substr(equals + 1));
  }
  int count = 0;
  for (const auto& call : _server->calls(words.front())) {
    // The member is turned into text first, as a script has only words to compare with.
    const auto same = [&](const auto& wanted) { return asText(member(call.body, wanted.first)) == wanted.second; };
    if (std::all_of(members.begin(), members.end(), same)) ++count;
  }
  return times < 0 ? count > 0 : count == times;
}

// server drop|broken|missing|hang|refused [N] [part of the address]; server slow SECONDS; server well
void Player::spoilServer(const Words& words) {
  static const std::map<std::string, ServedHttp::Fault> FAULTS = {{"drop", ServedHttp::Fault::Drop},
                                                                  {"broken", ServedHttp::Fault::BrokenJson},
                                                                  {"missing", ServedHttp::Fault::Missing},
                                                                  {"hang", ServedHttp::Fault::Hang},
                                                                  {"refused", ServedHttp::Fault::Refused}};
  const std::string what = words.size() > 1 ? words[1] : "";
  tell(joined(words));
  // "slow" without seconds is not in the table either and ends in the error below.
  if (what == "slow" && words.size() > 2) {
    _server->delay = toNumber(words[2]);
    return;
  }
  if (what == "well") return _server->recover();
  const auto fault = FAULTS.find(what);
  if (fault == FAULTS.end()) throw ScriptError("server drop, broken, missing, hang, refused, slow SECONDS or well");
  // Without further words this is one fault and an empty part of the address.
  _server->fail(fault->second, words.size() > 2 ? toInt(words[2]) : 1, words.size() > 3 ? words[3] : "");
}

// picture FILE [WIDTH [HEIGHT]]
void Player::savePicture(const Words& words) {
  const std::string file = words.size() > 1 ? words[1] : "";
  const int width = words.size() > 2 ? toInt(words[2]) : 1024;
  // Three quarters of the width in whole numbers: 1024 gives 768, and 801 gives 600.
  const int height = words.size() > 3 ? toInt(words[3]) : width * 3 / 4;
  tell("picture " + file);
  // Kept for pictures of the same size, since wholePicture draws on what is already there; another
  // size needs a new image.
  if (!_window || _window->width() != width || _window->height() != height) _window = make<Image>(width, height);
  if (!savePng(*wholePicture(_platform->stage(), _window), file)) throw ScriptError("can't write the file");
}

void Player::printCalls() {
  for (const auto& call : _server->calls()) _output << call.function << ' ' << call.body.dump() << '\n';
}

}  // namespace om
