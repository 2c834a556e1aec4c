#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "controller/Speaking.hpp"
#include "controller/task/types/dotCards/ColumnMethod.hpp"
#include "controller/task/types/dotCards/ColumnSpeech.hpp"
#include "controller/task/types/dotCards/SentenceColumn.hpp"
#include "controller/task/types/dotCards/StruckDigits.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// Shows and says how a sum or a difference is worked out on paper, with cards and with numbers at once: each column's
// total appears where the answer stood, what is ten goes up as a little one, what is missing comes down.
class WrittenMethod : public Owner {
 public:
  // takesAway: the numbers after the first one.
  WrittenMethod(const SentenceColumn& cards, const SentenceColumn& numbers, bool takesAway);

  void play(std::function<void()> then);
  // The dots that the answer has more than the totals, or they more than it, in the lowest column that differs.
  [[nodiscard]] std::vector<Ref<Dot>> surplus() const;
  double clear();  // all is as it was after so many seconds

 private:
  using Item = Ref<TypeItemController>;
  // One of the two columns, with what has come to it.
  struct Side {
    explicit Side(const SentenceColumn& shown) : column(shown), struck(shown) {}

    SentenceColumn column;
    StruckDigits struck;
    double answerY = 0;  // at first
    std::map<Place, Item> totals = {};
    std::map<Place, std::vector<Item>> above = {};  // 82 - 37 - 28 opens two tens
    std::vector<Ref<Sprite>> others = {};
  };

  Sequence show(std::function<void()> then);
  void lowerAnswers();
  void showTotal(const columnMethod::Column& column);
  double lend(const columnMethod::Loan& loan);
  double carry(const columnMethod::Column& column);
  void settle(const columnMethod::Column& column);
  void fly(Side& side, const Item& item, Place place);
  [[nodiscard]] static Item addItem(Side& side, const std::string& value);
  static void replace(Side& side, Item& item, const std::string& value);
  [[nodiscard]] std::vector<Spoken> spoken(const std::vector<columnSpeech::Word>& words, Place place) const;
  [[nodiscard]] std::vector<Ref<Sprite>> meant(const columnSpeech::Word& word, Place place) const;

  std::array<Side, 2> _sides;  // cards, numbers
  bool _takesAway;
  std::vector<std::string> _numbers;
  std::string _answer;
  std::vector<columnMethod::Column> _plan;
  std::map<Place, int> _lent;  // by the first number
};

}  // namespace om
