#pragma once

#include <map>
#include <string>

// What the program learns from the page or the device that it runs on.
namespace om::UrlUtil {

[[nodiscard]] bool isWebPage();

// The query of the page, or of the address if one is given; keys and values as they are written, without decoding.
// Only in a web page; elsewhere empty.
[[nodiscard]] std::map<std::string, std::string> readQueryString(const std::string& url = "");

// Texts that outlive the program. A failure is a diagnostic line, and the text then empty.
void saveAppInfo(const std::string& key, const std::string& value);
[[nodiscard]] std::string getAppInfo(const std::string& key);

[[nodiscard]] bool isTabletOS();
[[nodiscard]] bool isAndroid();

}  // namespace om::UrlUtil
