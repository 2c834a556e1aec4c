#pragma once

#include <string>
#include <vector>

#include "controller/task/types/TypeItemController.hpp"
#include "utils/TextField.hpp"

namespace om {

// What a written calculation shows: a product with its partial products, or a quotient with the products that are taken
// away, and a remainder.
struct WrittenPlan {
  struct Number {
    std::vector<std::string> answers;
    bool isFill = false;
  };
  struct Partial {
    Number product;
    std::string from;  // "20 × 10"
  };

  Number first;   // the first factor, or the divisor
  Number second;  // the second factor, or the quotient
  Number result;  // the product, or the dividend
  std::vector<Partial> partials;
  Number rest = {{"0"}};   // at the foot of a division
  bool namesRest = false;  // also beside the quotient
  int decimalPlaces = 0;
};

// The written calculation beside an area model, from its top left corner. Its numbers stand digit under digit.
class WrittenCalculation : public Sprite {
 public:
  using Item = Ref<TypeItemController>;

  void addProduct(const WrittenPlan& plan);
  void addDivision(const WrittenPlan& plan);

  [[nodiscard]] const Item& first() const { return _first; }
  [[nodiscard]] const Item& second() const { return _second; }
  [[nodiscard]] const Item& result() const { return _result; }
  [[nodiscard]] const std::vector<Item>& partials() const { return _partials; }
  [[nodiscard]] const Item& rest() const { return _rest; }
  [[nodiscard]] const Item& namedRest() const { return _namedRest; }  // nullptr when the sentence has none
  [[nodiscard]] const Ref<Sprite>& times() const { return _times; }
  [[nodiscard]] const Ref<Sprite>& plus() const { return _plus; }

  // Which parts each partial product is made of.
  void showOrigins();
  [[nodiscard]] bool originsShown() const { return _originsShown; }

 private:
  // A blank takes what is let go in all of its room, if that is wider than its answer.
  Item addNumber(const WrittenPlan::Number& number, int decimalPlaces, double room = 0,
                 const std::string& justified = "right");
  void placeNumber(const Item& item, double right, double y);
  Ref<Sprite> addSign(const std::string& sign, double scale, Point corner);
  void addRule(double y, double width);
  // On its coloured band it ends at x; beside the numbers it begins there.
  void addOrigin(const std::string& text, double x, double y, bool onBand);
  void addBracket(Point corner, double width, double height);

  Item _first;
  Item _second;
  Item _result;
  std::vector<Item> _partials;
  Item _rest;
  Item _namedRest;
  Ref<Sprite> _times;
  Ref<Sprite> _plus;
  std::vector<Ref<TextField>> _origins;
  bool _originsShown = false;
};

}  // namespace om
