#pragma once

#include <string>

#include "event/DataEvent.hpp"
#include "platform/network/Json.hpp"

// What is sent to the server's functions, from the models and from the data of the requests.
namespace om::serverRecords {

[[nodiscard]] Json nothing();
[[nodiscard]] Json empty();

[[nodiscard]] Json signIn(const SignIn& signIn);
[[nodiscard]] Json singleSignOn(const SingleSignOn& signOn);
[[nodiscard]] Json account();
[[nodiscard]] Json pupil();
[[nodiscard]] Json session();

[[nodiscard]] Json task();
[[nodiscard]] Json pupilsTask();
[[nodiscard]] Json score();
[[nodiscard]] Json block();
[[nodiscard]] Json demoBlock(const DemoBlock& block);
[[nodiscard]] Json skill();
[[nodiscard]] Json difficulty();

[[nodiscard]] Json round(const std::string& number);
[[nodiscard]] Json roundResults(const MasteryResults& results);

}  // namespace om::serverRecords
