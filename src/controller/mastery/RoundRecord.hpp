#pragma once

#include <string>
#include <vector>

#include "model/MasteryModel.hpp"
#include "model/SoundCue.hpp"
#include "platform/network/JsonForward.hpp"

// What the server sends of a mastery round, and what is made of it.
namespace om::roundRecord {

// Its questions by difficulty, in the order in which the difficulties come. A question that can't be asked is left out;
// the diagnostic output says so. Without any there is no round to play.
[[nodiscard]] std::vector<MasteryLevel> levels(const Json& masteryData);

// Whether there is a question that can be asked.
[[nodiscard]] bool isPlayable(const Json& masteryData);

// The seconds for a question: a little more for each digit that is to be typed after the first.
[[nodiscard]] int timeLimit(const MasteryQuestion& question, int base);

[[nodiscard]] bool isHeard(const MasteryQuestion& question);
[[nodiscard]] std::vector<SoundCue> spoken(const MasteryQuestion& question);

}  // namespace om::roundRecord
