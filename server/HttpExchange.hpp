#pragma once

#include <cstddef>
#include <optional>
#include <string>

#include "server/PracticeServer.hpp"

namespace om {

// One question as it comes over the wire, read from the front of what has arrived.
struct HttpQuestion {
  static constexpr std::size_t LONGEST_HEAD = 16U << 10U;
  static constexpr std::size_t LONGEST_BODY = 1U << 20U;
  enum class State : char { Incomplete, Complete, Bad, TooLong };

  State state = State::Incomplete;
  std::size_t length = 0;      // of the whole question
  bool wantsContinue = false;  // waits for a word before it sends the body
  bool closes = false;
  std::string origin = {};  // the page that asks
  PracticeServer::Request request = {};

  static HttpQuestion read(const std::string& arrived);
};

// The answer for the wire. Pages of this machine, on whatever port, may read it.
[[nodiscard]] std::string httpAnswer(const HttpQuestion& question, const PracticeServer::Reply& reply);

}  // namespace om
