/*
 * Turns the tokens of a sentence into items and lines them up. Each item is made with its options,
 * added to the row and centred vertically, and only then are all spread out, because spacing needs
 * their widths. A blank can be narrower than its answer, so spacing measures the answer as well.
 */
#include "controller/task/types/SentenceRow.hpp"

#include <algorithm>
#include <iterator>

#include "controller/task/types/FractionItemController.hpp"
#include "platform/Numbers.hpp"
#include "utils/Amount.hpp"
#include "utils/GeneralUtil.hpp"

namespace om {

namespace {

// How far an answer reaches beyond its blank on each side.
double overhang(const TypeItemController& item) {
  const auto answers = item.values();
  // Only number blanks with a plain answer need extra room; the first answer decides whether it is
  // a fraction.
  if (!item.isFill() || item.itemType() != "numbers" || answers.empty() || Amount::isFraction(answers.front()))
    return 0;
  // A throwaway item, built as a given, shows how wide the answers are drawn. An answer 50 wide in
  // a blank 30 wide reaches 10 beyond each side; a narrower one gives 0.
  return std::max((make<TypeItemController>("numbers", answers)->width() - item.width()) / 2, 0.0);
}

}  // namespace

std::vector<Ref<TypeItemController>> buildSentenceRow(Sprite& row, const DisplayRow& display, const Sentence& sentence,
                                                      const SentenceRowOptions& options) {
  const bool isList = std::none_of(sentence.begin(), sentence.end(), [](const Token& token) { return token.isSign(); });
  // Without a comparison sign this is the sentence's size, so every item then counts as standing
  // before it.
  const std::size_t sign = ComparisonWords::signIn(sentence).value_or(sentence.size());
  std::vector<Ref<TypeItemController>> items;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    ItemOptions item;
    item.isFill = GeneralUtil::contains(display.fills, i);
    // In a list of three numbers, the first two get a comma.
    item.addComma = isList && sign == sentence.size() && i + 1 < sentence.size();
    if (options.words && i != sign) item.word = i < sign ? options.words->before : options.words->after;
    const auto made =
        options.make ? options.make(sentence[i], item) : makeItem(display.kind, sentence[i].values(), item);
    made->setY(-roundHalfUp(made->height() / 2));
    items.push_back(row.add(made));
  }
  spreadItems(items, options.gap);
  return items;
}

// spreadItems puts the first item at x 0 and reserves nothing to its left, so callers have to
// leave this much room themselves.
double roomBeside(const std::vector<Ref<TypeItemController>>& items) {
  return items.empty() ? 0 : std::max(overhang(*items.front()), overhang(*items.back()));
}

// With a gap of 15, a given 30 wide stands at 0. A blank 30 wide with an overhang of 10 follows at
// 55, and the next item's place is counted from 110.
void spreadItems(const std::vector<Ref<TypeItemController>>& items, double gap) {
  double x = 0;
  for (const auto& item : items) {
    const double room = overhang(*item);
    if (item != items.front()) x += room;
    item->setX(x);
    x += item->width() + room + gap;
  }
}

Ref<TypeItemController> makeItem(const std::string& kind, const std::vector<std::string>& answers,
                                 const ItemOptions& options) {
  // The first answer decides for all of them. No answers at all make a plain item.
  if (answers.empty() || !Amount::isFraction(answers.front())) return make<TypeItemController>(kind, answers, options);
  if (kind != "cards") return make<FractionItemController>(kind, answers, options);
  std::vector<std::string> decimals;
  std::transform(answers.begin(), answers.end(), std::back_inserter(decimals), Amount::decimalOf);
  return make<TypeItemController>(kind, decimals, options);
}

std::string shownValue(const TypeItemController& item) { return Amount::decimalOf(item.written()); }

}  // namespace om
