#pragma once

#include <string_view>

#include "platform/display/Sprite.hpp"

namespace om {

// Small screens that show how the platform layer and the parts of tasks are used; the same picture is expected of each
// on every platform.
Ref<Sprite> makeAssessmentSample();
Ref<Sprite> makeLoginSample();
Ref<Sprite> makeTraySample();
Ref<Sprite> makeTaskSample();
Ref<Sprite> makeBarsSample();
Ref<Sprite> makeBoardSample();
Ref<Sprite> makeDotsSample();
Ref<Sprite> makeDrawingSample();
Ref<Sprite> makeMachineSample();
Ref<Sprite> makeLineSample();
Ref<Sprite> makeFractionsSample();

// "login" and so on; nothing when there is no such sample.
Ref<Sprite> makeSample(std::string_view name);

}  // namespace om
