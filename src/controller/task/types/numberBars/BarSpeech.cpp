/*
 * Turns the values of a row into spoken cues and gathers beforehand the cues that a task may need.
 * Both functions recognise a sign by StringUtil::sign returning something other than the value,
 * and both ask namesNumbers whether numbers are spoken by name. A word added to `sentence`
 * therefore has to be listed in `soundsOf` as well. The only running state is a Tones object, made
 * anew for each sentence.
 */
#include "controller/task/types/numberBars/BarSpeech.hpp"

#include <algorithm>

#include "controller/NumberSpeech.hpp"
#include "controller/task/types/numberBars/BarTypes.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"
#include "utils/StringUtil.hpp"

namespace om::BarSpeech {

namespace {

constexpr int HIGHEST_TONE = 7;

std::string spokenSign(const std::string& word, int taskType) {
  if (taskType == barType::COMPARISON) {
    if (word == "less") return "isShorterThan";
    if (word == "greater") return "isTallerThan";
    if (word == "equals") return "isEqualTo";
  }
  return NumberSpeech::sign(word);
}

// Gives 0 for a position beyond the sentence and for a token that does not have exactly one value.
int numberAt(const Sentence& task, std::size_t position) {
  return position < task.size() && task[position].values().size() == 1 ? toInt(task[position].first()) : 0;
}

// One step up or down for each part of a number, as the first two of the task lead.
class Tones {
 public:
  // With 5 and 4 in front the tones fall from bar7 to bar6; with 4 and 5, or two equal numbers,
  // they rise from bar1 to bar2.
  explicit Tones(const Sentence& task)
      : _step(numberAt(task, 0) > numberAt(task, 1) ? -1 : 1), _next(_step < 0 ? HIGHEST_TONE : 1) {}
  std::string next() {
    std::string tone = "bar" + std::to_string(_next);
    // At either end the tone repeats: a rising row that has reached bar7 stays there.
    _next = std::clamp(_next + _step, 1, HIGHEST_TONE);
    return tone;
  }

 private:
  int _step;
  int _next;
};

}  // namespace

// Depends on the order of the enum: from 1 to 8 the numbered types are the even ones, and
// MATCHING, which is 9, has to be named. A type inserted between them would shift the parity.
bool namesNumbers(int taskType) { return taskType % 2 == 0 || taskType == barType::MATCHING; }

std::vector<SoundCue> sentence(const std::vector<std::string>& values, int taskType, const Sentence& task) {
  std::vector<SoundCue> cues;
  Tones tones(task);
  for (std::size_t i = 0; i < values.size(); ++i) {
    const auto say = [&](const std::string& file) { cues.push_back(languageCue(file, static_cast<int>(i))); };
    const std::string word = StringUtil::sign(values[i]);
    if (word != values[i]) {
      say(spokenSign(word, taskType));
    } else if (taskType == barType::COMPARISON) {
      say(i == 0 ? "pre_thisBar" : "post_thisBar");
    } else if (namesNumbers(taskType)) {
      for (const auto& file : NumberSpeech::of(values[i], i + 1 == values.size())) say(file);
    } else {
      // The tones run on from value to value: in a rising row a first value of two parts takes
      // bar1 and bar2, and the next value begins with bar3.
      for (std::size_t part = 0; part < StringUtil::separate(values[i], 2).size(); ++part) say(tones.next());
    }
  }
  return cues;
}

std::vector<SoundCue> soundsOf(const Sentence& task, int taskType, const std::vector<int>& fills) {
  std::vector<std::string> files = {"matchBars",          "isShorterThan",         "isLessThan",
                                    "isTallerThan",       "isGreaterThan",         "isEqualTo",
                                    "partsLessThanWhole", "partsGreaterThanWhole", "firstTakePartAway",
                                    "thePartsNotSame"};
  const auto add = [&files](const std::vector<std::string>& more) {
    files.insert(files.end(), more.begin(), more.end());
  };
  if (taskType == barType::COMPARISON) add({"pre_thisBar", "post_thisBar"});
  for (std::size_t i = 0; i < task.size(); ++i) {
    if (GeneralUtil::contains(fills, i)) {
      files.push_back(std::string(i + 1 == task.size() ? "post_" : "pre_") +
                      (namesNumbers(taskType) ? "whatNumber" : "whatBar"));
    }
    for (const auto& value : task[i].values()) {
      if (const std::string word = StringUtil::sign(value); word != value) {
        files.push_back(word);
      } else if (namesNumbers(taskType)) {
        add(NumberSpeech::of(value, true));  // the sentence may end there, before a wrong blank
        if (i + 1 < task.size()) add(NumberSpeech::of(value));
      }
    }
  }
  return languageCues(files);
}

}  // namespace om::BarSpeech
