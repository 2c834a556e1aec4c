#include "controller/task/TaskFlaws.hpp"

#include <algorithm>

#include "controller/task/TaskDefinition.hpp"

namespace om {

namespace {

bool isMissing(const Json& description, const std::string& name) {
  const Json& entry = member(description, name);
  return !entry.is_structured() && asText(entry).empty();
}

}  // namespace

std::string missingEntry(const Json& description, const std::vector<std::string>& needed) {
  const auto missing =
      std::find_if(needed.begin(), needed.end(), [&](const std::string& name) { return isMissing(description, name); });
  return missing == needed.end() ? "" : "has no " + *missing;
}

std::string flawOf(const Json& description) {
  std::string missing =
      missingEntry(description, {"representation", "taskType", "sliderType", "taskArray", "displayArray"});
  if (!missing.empty()) return missing;
  const bool hasTray = asText(member(description, "sliderType")) != "none";
  if (hasTray && isMissing(description, "sliderContents")) return "has no sliderContents";
  for (const std::string name :
       {"taskArray", "displayArray", "directionsArray", "audReqArray", "sliderContents", "notices"}) {
    if (!innerJson(description, name)) return "has a damaged " + name;
  }
  return TaskDefinition::read(description) ? "" : "asks for nothing, or has a number that no pupil meets";
}

}  // namespace om
