#pragma once

#include <string>

#include "platform/network/JsonForward.hpp"

// Diagnostic lines on the talk with the server. Passwords, tokens and sign-on codes never appear in them.
namespace om::serverLog {

void called(const std::string& function, const Json& body);
void answered(const std::string& function, const std::string& reply, double seconds);

}  // namespace om::serverLog
