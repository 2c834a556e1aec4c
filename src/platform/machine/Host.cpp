/*
 * Keeps three lists of hearers, for leaving full screen, a repeated launch and closing, and runs
 * them in the order they were added when the matching tell method is called. An entry pairs the
 * callback with the life of its owner. A steady clock and a check of web addresses stand beside
 * this and share no state with the lists.
 */
#include "platform/machine/Host.hpp"

#include <algorithm>
#include <chrono>
#include <string_view>

#include "platform/Owner.hpp"
#include "platform/Platform.hpp"

namespace om {

namespace {

constexpr std::size_t MAX_LENGTH = 8192;

// The start has to be given in lower case, as letters are lowered in the text alone. The text must
// be longer than the start, so the letter after it exists.
bool startsWith(std::string_view text, std::string_view start) {
  return text.size() > start.size() && std::equal(start.begin(), start.end(), text.begin(), [](char a, char b) {
           return a == (b >= 'A' && b <= 'Z' ? static_cast<char>(b - 'A' + 'a') : b);
         });
}

// Who asks meanwhile hears the next notice.
template <class Hearer, class... Arguments>
void tellAll(const std::vector<Hearer>& hearers, const Arguments&... arguments) {
  // The loop runs over a copy because a hearer may add another one, and a growing vector would
  // invalidate the iteration.
  for (const Hearer& hearer : std::vector<Hearer>(hearers)) Platform::current().guard([&] { hearer(arguments...); });
}

}  // namespace

void Host::whenFullScreenLeft(const Owner& owner, std::function<void()> run) {
  _fullScreenHearers.push_back({owner.life(), std::move(run)});
}

void Host::tellFullScreenLeft() { tellAll(_fullScreenHearers); }

void Host::whenLaunched(const Owner& owner, std::function<void(const std::vector<std::string>&)> run) {
  _launchHearers.push_back({owner.life(), std::move(run)});
}

void Host::tellLaunch(const std::vector<std::string>& arguments) { tellAll(_launchHearers, arguments); }

void Host::whenClosing(const Owner& owner, std::function<void()> run) {
  _closingHearers.push_back({owner.life(), std::move(run)});
}

void Host::tellClosing() { tellAll(_closingHearers); }

double Host::time() const {
  // A steady clock does not jump when the system time is set, so differences between two calls can
  // be relied on.
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

bool isWebAddress(const std::string& url) {
  const std::string_view text = url;
  const std::size_t scheme = startsWith(text, "http://") ? 7 : startsWith(text, "https://") ? 8 : 0;
  if (scheme == 0 || text.size() > MAX_LENGTH) return false;
  const bool hasHost = std::string_view("/?#:").find(text[scheme]) == std::string_view::npos;
  // Read as unsigned, bytes from 0x80 up pass; as negative chars they would count as smaller than
  // a blank.
  return hasHost &&
         std::none_of(text.begin(), text.end(), [](unsigned char letter) { return letter <= ' ' || letter == 0x7F; });
}

}  // namespace om
