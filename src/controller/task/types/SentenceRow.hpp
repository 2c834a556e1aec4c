#pragma once

#include <functional>
#include <string>
#include <vector>

#include "controller/task/TaskDefinition.hpp"
#include "controller/task/types/ComparisonWords.hpp"
#include "controller/task/types/TypeItemController.hpp"

namespace om {

struct SentenceRowOptions {
  double gap = 15;
  std::optional<ComparisonWords> words = std::nullopt;  // hidden under the items until showWord
  // Makes what is no plain item, such as a fraction; nothing: a TypeItemController of the row's kind.
  std::function<Ref<TypeItemController>(const Token&, const ItemOptions&)> make = {};
};

// Puts a sentence into a row, one item for each token, side by side and centred on the row's y. At the row's positions
// are blanks; a list of numbers has commas. The i-th item is that of the i-th token.
std::vector<Ref<TypeItemController>> buildSentenceRow(Sprite& row, const DisplayRow& display, const Sentence& sentence,
                                                      const SentenceRowOptions& options = {});

// Closes a row up from x 0 after its items have changed their sizes.
void spreadItems(const std::vector<Ref<TypeItemController>>& items, double gap = SentenceRowOptions().gap);

// How far an answer in the first or the last of them may reach beyond the row.
[[nodiscard]] double roomBeside(const std::vector<Ref<TypeItemController>>& items);

// An item for what these answers are: a number, a fraction ("3/4") or a mixed number ("2 3/4"). A card shows a fraction
// as its decimal.
[[nodiscard]] Ref<TypeItemController> makeItem(const std::string& kind, const std::vector<std::string>& answers,
                                               const ItemOptions& options = {});

// What an item shows, as a decimal: 1/10 is 0.1. The empty text while that is nothing.
[[nodiscard]] std::string shownValue(const TypeItemController& item);

}  // namespace om
