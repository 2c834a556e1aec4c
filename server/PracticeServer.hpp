#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "server/School.hpp"

namespace om {

// Stands in for the real server, so that the program can be tried and tested: its functions, its sounds, and the files
// of the browser version. Knows nothing of sockets; everything is kept in memory and fresh at each start.
class PracticeServer {
 public:
  struct Request {
    std::string method = "GET";
    std::string path;
    std::string query = {};
    std::string body = {};
  };
  struct Reply {
    int status = 200;
    std::string type = "application/json";
    std::string body = {};
  };

  explicit PracticeServer(const std::string& contentFolder = PRACTICE_CONTENT);

  std::function<void(const std::string& line)> log;

  Reply answer(const Request& request);

 private:
  Reply callFunction(const Request& request);

  School _school;
};

// The record without the values that nobody else should read: passwords, codes and tokens.
[[nodiscard]] Json withoutSecrets(Json record);

}  // namespace om
