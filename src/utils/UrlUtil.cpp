/*
 * Reads facts about the page or the device from the platform's host, and keeps small texts there
 * under one store name. Nothing is held between calls; each asks the host anew.
 */
#include "utils/UrlUtil.hpp"

#include <algorithm>

#include "platform/Platform.hpp"

namespace om::UrlUtil {
namespace {

constexpr const char* STORE = "orvantamathinfo";

Host& host() { return Platform::current().host(); }

// The text between the first question mark and a second one, if there is one: "a?b=1?c" gives
// "b=1".
std::string queryOf(const std::string& url) {
  const auto mark = url.find('?');
  if (mark == std::string::npos) return "";
  return url.substr(mark + 1, url.find('?', mark + 1) - mark - 1);
}

}  // namespace

bool isWebPage() { return host().playerType() == "PlugIn" || host().playerType() == "ActiveX"; }

std::map<std::string, std::string> readQueryString(const std::string& url) {
  std::map<std::string, std::string> values;
  if (!isWebPage()) return values;
  const std::string query = url.empty() ? host().pageQuery() : queryOf(url);
  for (std::size_t from = 0; from < query.size();) {
    // The last pair has no ampersand after it; the minimum then ends it with the text, and the
    // loop stops.
    const auto end = std::min(query.find('&', from), query.size());
    const auto equals = query.find('=', from);
    // "flag" and "=5" are skipped, as a pair needs a key and an equals sign. A repeated key keeps
    // its last value.
    if (equals > from && equals < end)
      values[query.substr(from, equals - from)] = query.substr(equals + 1, end - equals - 1);
    from = end + 1;
  }
  return values;
}

void saveAppInfo(const std::string& key, const std::string& value) {
  if (!host().keep(STORE, key, value)) diagnostic("could not keep " + key);
}

std::string getAppInfo(const std::string& key) { return host().stored(STORE, key); }

bool isTabletOS() { return isAndroid() || host().operatingSystem().find("iPhone") != std::string::npos; }

bool isAndroid() { return host().manufacturer() == "Android Linux"; }

}  // namespace om::UrlUtil
