#pragma once

#include <string>
#include <vector>

#include "controller/task/types/fractions/FractionsController.hpp"

namespace om {

// A whole number times a fraction: so many equal bars, and one for the product. The pupil builds bars (type 10), or
// completes the sentence below them (11). The check counts the parts of the groups together with those of the product.
class ProductController final : public FractionsController {
 public:
  using FractionsController::FractionsController;

  [[nodiscard]] std::string flaw() const override;

 protected:
  [[nodiscard]] bool needsBars() const override { return true; }
  [[nodiscard]] std::vector<std::string> forms() const override;
  void onValuesChanged() override;
  void buildBars(const std::vector<int>& fills) override;
  [[nodiscard]] double middleOf(const Sprite& item) const override;
  void placeBarRow() override;
  [[nodiscard]] Look look() const override;
  [[nodiscard]] std::vector<Ref<Sprite>> shownFor(std::size_t term) const override;
  [[nodiscard]] std::string wordFor(const std::string& sign) const override;
  void showNumbers() override;
  Sequence checkSentence() override;
  [[nodiscard]] bool hasOwnHint() const override { return !asksNumbers(); }
  double giveOwnHint() override;

 private:
  // Where in the sentence they stand: 3 x 2/5 = 6/5, or the other way round.
  struct Places {
    std::size_t groups = 0;
    std::size_t amount = 0;
    std::size_t product = 0;  // its last term
  };
  struct Numbers {
    int groups = 0;
    Parts amount;
    Parts product;
  };

  [[nodiscard]] bool asksNumbers() const { return _taskType > fractions::type::OTHERS; }
  [[nodiscard]] Places places() const;
  [[nodiscard]] Numbers numbers(bool held) const;
  void buildRow(const Numbers& numbers, const std::vector<int>& fills);
  void placeGroups();
  [[nodiscard]] fractions::BarPlan plan(std::size_t term, const Parts& answer, const std::vector<int>& fills) const;

  double countProduct(int parts);
  double markDifference(int expected);
  [[nodiscard]] int partsInGroups() const;
  void showWholes(const std::string& how);
  [[nodiscard]] Spoken amountName() const;

  Ref<Sprite> _groups;  // the equal bars
};

}  // namespace om
