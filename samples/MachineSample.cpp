/*
 * Tries out the host, network and audio services of the platform from a column of buttons, and
 * logs the outcomes beside them. Requests made with ask() end in one common reply line, while
 * loadSound() decodes and plays what it receives. Request addresses are mostly built on site(),
 * which is worked out anew from the launch arguments. Replies come later through callbacks, so log
 * lines stand in the order of arrival, not of clicks.
 */
#include "platform/Numbers.hpp"
#include "platform/Platform.hpp"
#include "platform/display/Stage.hpp"
#include "platform/text/Text.hpp"
#include "samples/Samples.hpp"

namespace om {

// One button for each thing that the program asks of its machine; what comes of it is shown and written out.
class MachineSample : public Sprite {
 public:
  MachineSample() {
    // The number includes the present start: with "4" stored, "5" is kept and shown.
    const auto starts = numberText(toInt(host().stored("samples", "starts")) + 1);
    host().keep("samples", "starts", starts);
    tell(host().playerType() + " on " + host().operatingSystem() + " of " + host().manufacturer() + ", " +
         host().version());
    tell("started before: " + starts);

    addButton("greeting", [this] { ask({.url = site() + "greeting"}); });
    addButton("form", [this] { ask(HttpRequest::form(site() + "echo", {{"word", "two + two"}})); });
    addButton("too long", [this] { ask({.url = site() + "greeting", .limit = 3}); });
    addButton("missing", [this] { ask({.url = site() + "missing"}); });
    addButton("no address", [this] { ask({.url = "file:///etc/hostname"}); });
    // Ends the connection right after sending, without waiting for a reply.
    addButton("given up", [this] { ask({.url = site() + "silence"}).end(); });
    addButton("sound", [this] { loadSound(); });
    addButton("stream", [this] { _channel = Platform::current().audio().stream(site() + "sound.mp3"); });
    addButton("quiet", [] { Platform::current().audio().stopAll(); });
    addButton("page", [this] { tell(host().openWebPage(site() + "greeting") ? "page opened" : "no page"); });
    addButton("script", [this] { tell(host().openWebPage("javascript:alert(1)") ? "page opened" : "no page"); });
    addButton("full screen", [] { host().setDisplayState(DisplayState::FullScreen); });
    host().whenFullScreenLeft(*this, [this] { tell("full screen left"); });
  }

 private:
  static constexpr double ROW = 48;
  static constexpr double BUTTON_WIDTH = 160;

  static Host& host() { return Platform::current().host(); }

  // The server that the program came from, or one given as its last argument.
  static std::string site() {
    const auto arguments = host().launchArguments();
    const std::string address = arguments.empty() ? "" : arguments.back();
    // The search begins behind the double slash, so it finds the slash that ends the server's
    // name: "a//b/c/d" becomes "a//b/". If there is none, find() gives npos, the whole text is
    // taken and a slash is added; without arguments the result is just "/".
    const auto end = address.find('/', address.find("//") + 2);
    return address.substr(0, end) + '/';
  }

  void addButton(const std::string& name, std::function<void()> run) {
    const auto button = add(make<Sprite>());
    button->setName(name);
    button->graphics().roundRect({0, 0, BUTTON_WIDTH, ROW - 4}, 12, fill(0x61A6E2));
    const auto label = button->add(make<Text>(name, TextFormat{.size = 20, .colour = 0xFFFFFF}));
    label->setPosition((BUTTON_WIDTH - label->width()) / 2, 6);
    button->setPosition(20, 20 + ROW * _buttons++);
    button->setButton(true);
    on(*button, Pointer::Click, std::move(run));
  }

  void tell(const std::string& line) {
    // The line also goes to the diagnostic output, so results can be followed without the screen.
    diagnostic(line);
    const auto text = add(make<Text>(line, TextFormat{.size = 16, .colour = 0x205780}));
    text->setPosition(BUTTON_WIDTH + 60, 20 + 28.0 * _lines++);
  }

  // Returns the connection so that a caller can end it, as "given up" does; the other buttons let
  // go of it. A good reply is shown with its body, a failed one with its message.
  Connection ask(HttpRequest request) {
    return send(std::move(request), [this](const HttpReply& reply) {
      tell("reply " + numberText(reply.status) + ", " + numberText(reply.failure) + ": " +
           (reply.ok() ? reply.body : reply.message));
    });
  }

  void loadSound() {
    send({.url = site() + "sound.mp3"}, [this](const HttpReply& reply) {
      const auto sound = Sound::fromMp3({reply.body.begin(), reply.body.end()});
      // Bytes that give no sound are told as such, and nothing is played.
      if (!sound) return tell("no sound");
      tell("sound of " + numberText(sound->seconds()) + " s");
      _channel = Platform::current().audio().play(sound, 0.5, 2);
      whenEnded(*_channel, [this] { tell("sound over"); });
    });
  }

  // Shared by "sound" and "stream": the later one replaces the reference to the earlier.
  Ref<Channel> _channel;
  int _buttons = 0;
  int _lines = 0;
};

Ref<Sprite> makeMachineSample() { return make<MachineSample>(); }

}  // namespace om
