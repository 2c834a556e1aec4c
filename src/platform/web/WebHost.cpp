/*
 * Answers questions about the surroundings by asking the page's script, and passes on wishes such
 * as full screen, opening an address or keeping a text. Texts that come back are copied and freed
 * by pageText. The display state is kept on this side and changes by two ways, setDisplayState and
 * leftFullScreen.
 */
#include "platform/web/WebHost.hpp"

#include "platform/web/PageCalls.hpp"
#include "platform/web/PageMemory.hpp"

namespace om {

namespace {

// The position is what pageFact receives, Address as 0 up to Maker as 4, so the order has to agree
// with the script.
enum Fact : char { Address, Query, Version, System, Maker };

// Store "game" and key "level" give "game/level", the name that both stored and keep use.
std::string placeOf(const std::string& store, const std::string& key) { return store + '/' + key; }

}  // namespace

std::string WebHost::version() const { return pageText(pageFact(Version)); }
std::string WebHost::operatingSystem() const { return pageText(pageFact(System)); }
std::string WebHost::manufacturer() const { return pageText(pageFact(Maker)); }
std::vector<std::string> WebHost::launchArguments() const { return {pageText(pageFact(Address))}; }
std::string WebHost::pageQuery() const { return pageText(pageFact(Query)); }

void WebHost::setDisplayState(DisplayState state) {
  _state = state;
  pageFullScreen(state != DisplayState::Normal);
}

void WebHost::leftFullScreen() {
  // The state is Normal before anyone is told, and a second call tells nothing.
  if (std::exchange(_state, DisplayState::Normal) != DisplayState::Normal) tellFullScreenLeft();
}

bool WebHost::openWebPage(const std::string& url) { return isWebAddress(url) && pageOpen(url.c_str()); }

std::string WebHost::stored(const std::string& store, const std::string& key) const {
  return pageText(pageStored(placeOf(store, key).c_str()));
}

bool WebHost::keep(const std::string& store, const std::string& key, const std::string& value) {
  return pageKeep(placeOf(store, key).c_str(), value.c_str());
}

}  // namespace om
