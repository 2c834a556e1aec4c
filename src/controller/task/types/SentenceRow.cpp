#include "controller/task/types/SentenceRow.hpp"

#include <algorithm>

#include "controller/task/types/FractionItemController.hpp"
#include "platform/Numbers.hpp"
#include "utils/GeneralUtil.hpp"

namespace om {

std::vector<Ref<TypeItemController>> buildSentenceRow(Sprite& row, const DisplayRow& display, const Sentence& sentence,
                                                      const SentenceRowOptions& options) {
  const bool isList = std::none_of(sentence.begin(), sentence.end(), [](const Token& token) { return token.isSign(); });
  const std::size_t sign = ComparisonWords::signIn(sentence).value_or(sentence.size());
  std::vector<Ref<TypeItemController>> items;
  for (std::size_t i = 0; i < sentence.size(); ++i) {
    ItemOptions item;
    item.isFill = GeneralUtil::contains(display.fills, i);
    item.addComma = isList && sign == sentence.size() && i + 1 < sentence.size();
    if (options.words && i != sign) item.word = i < sign ? options.words->before : options.words->after;
    const auto made = options.make ? options.make(sentence[i], item)
                                   : make<TypeItemController>(display.kind, sentence[i].values(), item);
    made->setY(-roundHalfUp(made->height() / 2));
    items.push_back(row.add(made));
  }
  spreadItems(items, options.gap);
  return items;
}

void spreadItems(const std::vector<Ref<TypeItemController>>& items, double gap) {
  double x = 0;
  for (const auto& item : items) {
    item->setX(x);
    x += item->width() + gap;
  }
}

std::string shownValue(const TypeItemController& item) {
  if (!item.isFill()) return item.values().empty() ? "" : item.values().front();
  if (const auto* const fraction = dynamic_cast<const FractionItemController*>(&item)) {
    if (!fraction->completeFill() || fraction->denominatorValue() == 0) return "";
    return numberText(static_cast<double>(fraction->numeratorValue()) / fraction->denominatorValue());
  }
  return item.fill() ? item.fill()->value() : "";
}

}  // namespace om
