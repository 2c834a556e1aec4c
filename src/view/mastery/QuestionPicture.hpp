#pragma once

#include <string>
#include <vector>

#include "event/MasteryEvent.hpp"
#include "platform/scene/Texture.hpp"

namespace om {

// The sentence of a question in a mastery round, as it is painted on planes in space.
struct QuestionPicture {
  static constexpr int WIDTH = 512;  // and its height

  // What was typed stands in the blanks. The given numbers of a question that is heard are hidden.
  [[nodiscard]] static Ref<Texture> asked(const NextQuestion& question, const std::vector<std::string>& typed);
  [[nodiscard]] static Ref<Texture> solved(const NextQuestion& question);  // at the lower edge, on nothing
  [[nodiscard]] static std::vector<std::string> answers(const NextQuestion& question);
};

}  // namespace om
