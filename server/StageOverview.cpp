/*
 * Writes a PDF page about one stage: its title, then its skills with a few example tasks, and
 * their focuses as indented lines. The blocks of the board are gone through in order; for a skill
 * its tasks are read, and each definition is turned into a line of text, or into nothing when it
 * can't serve as an example.
 */
#include "server/StageOverview.hpp"

#include <algorithm>
#include <set>

#include "platform/Numbers.hpp"
#include "server/Course.hpp"
#include "server/PdfPage.hpp"

namespace om {

namespace {

constexpr std::size_t EXAMPLES = 4;  // for each skill

// The first sentence of a task, as the pupil sees it. Fractions and decimals are written as "3 f 4" and "3 d 10" in it.
std::string sentence(const Json& definition) {
  // The array is itself JSON within a string, so it is parsed once more.
  const auto sentences = parseJson(asText(member(definition, "taskArray")));
  if (!sentences || !sentences->is_array() || sentences->empty()) return "";
  const auto words = asTexts(sentences->front());
  const bool isSum = std::any_of(words.begin(), words.end(),
                                 [](const std::string& word) { return word == "=" || word == "<" || word == ">"; });
  // It has many solutions, or is asked in words: "1 HIGHER".
  const bool isOther = std::any_of(words.begin(), words.end(), [](const std::string& word) {
    return word.empty() || word.find(' ') != std::string::npos;
  });
  if (isOther) return "";
  std::string text;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    // Nothing goes around a fraction's stroke: 1 f 2 + 1 f 4 becomes "1/2 + 1/4" within a sum.
    // Without a sign of comparison, 2 4 6 becomes "2, 4, 6".
    const bool joins = word == "f" || text.empty() || text.back() == '/';
    text += joins ? "" : isSum ? " " : ", ";
    // 3 d 10 is 3 / 10 = 0.3; the two words after the 3 are used up with it.
    if (i + 2 < words.size() && words[i + 1] == "d") {
      text += numberText(static_cast<double>(toInt(word)) / toInt(words[i + 2]));
      i += 2;
    } else {
      text += word == "f" ? "/" : word == "x" ? "×" : word;
    }
  }
  return text;
}

void addExamples(PdfPage& page, const Course& course, const Course::Block& block) {
  std::set<std::string> shown;
  for (const int task : course.tasks(block)) {
    const std::string example = sentence(course.definition(task));
    // The size is tested before the insertion, so the set stays at four; a sentence already shown
    // fails to go in.
    if (example.empty() || shown.size() == EXAMPLES || !shown.insert(example).second) continue;
    page.add(example, {.indent = 36});
  }
}

}  // namespace

std::optional<std::string> stageOverview(const Course& course, int stage) {
  const std::size_t first = course.find(stage, 0, 0);
  // The size of the board as an index means that nothing was found.
  if (first == course.board().size()) return std::nullopt;
  PdfPage page;
  page.add("Stage " + std::to_string(stage) + ": " + course.board()[first].title(), {.size = 22, .bold = true});
  page.space(6);
  page.add("Overview for teachers", {.size = 13});
  page.space(12);
  page.add("The stage begins with a placement: whoever solves it goes on to the next stage at once.", {});
  for (const auto& block : course.board()) {
    // Skill 0 is the stage itself, whose title is the heading already.
    if (block.stage != stage || block.skill == 0) continue;
    if (block.focus > 0) {
      page.add("Focus " + block.number() + ": " + block.title(), {.indent = 18});
      continue;
    }
    page.space(14);
    page.add(block.number() + ": " + block.title(), {.size = 14, .bold = true});
    addExamples(page, course, block);
  }
  return page.file();
}

}  // namespace om
