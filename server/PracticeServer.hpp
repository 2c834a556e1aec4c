#pragma once

#include <functional>
#include <string>

#include "server/AudioFiles.hpp"
#include "server/Films.hpp"
#include "server/School.hpp"
#include "server/SiteFiles.hpp"

namespace om {

// Stands in for the real server, so that the program can be tried and tested: its functions, its sounds, and the files
// of the browser version. Knows nothing of sockets.
class PracticeServer {
 public:
  struct Request {
    std::string method = "GET";
    std::string path;  // decoded, without the query
    std::string body = {};
    std::string tag = {};  // of the file that is already there
    bool unpacks = false;  // with brotli
  };
  struct Reply {
    int status = 200;
    std::string type = "application/json";
    std::string body = {};
    std::string tag = {};  // under which it may be kept, asking each time whether it is still the same
    bool packed = false;
  };
  struct Folders {
    std::string content = PRACTICE_CONTENT;
    std::string kept = {};  // narration that has been spoken once
    std::string effects = {};
    std::string web = {};      // the browser version
    std::string records = {};  // the file that keeps what pupils do; without one they begin anew at each start
  };

  explicit PracticeServer(const Folders& folders);

  std::function<void(const std::string& line)> log;

  Reply answer(const Request& request);

 private:
  Reply callFunction(const Request& request);
  Reply assess(const Request& request);
  [[nodiscard]] Reply assessmentFile(const std::string& path);
  [[nodiscard]] Reply notice(const std::string& path) const;
  [[nodiscard]] Reply sound(const std::string& path) const;
  [[nodiscard]] Reply overview(const std::string& path) const;
  [[nodiscard]] Reply page(const Request& request);

  School _school;
  AudioFiles _audio;
  Films _films;
  SiteFiles _site;
};

}  // namespace om
