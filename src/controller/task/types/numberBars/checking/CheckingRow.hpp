#pragma once

#include <string>
#include <vector>

#include "controller/task/types/numberBars/BarController.hpp"
#include "controller/task/types/numberBars/checking/CheckFilm.hpp"
#include "view/task/types/numberBars/BarView.hpp"

namespace om {

// A copy of a row of bars, every place-value part by itself, in which a film is shown.
class CheckingRow : public Sprite {
 public:
  explicit CheckingRow(const std::vector<Ref<BarController>>& items);

  [[nodiscard]] const std::vector<SumPart>& parts() const { return _parts; }
  [[nodiscard]] const Ref<Sprite>& equals() const { return _equals; }  // nullptr when there is none
  void fadeSigns(double seconds);                                      // but the equals sign
  void show(const CheckFilm::Scene& scene);
  void markWrong(const std::vector<std::size_t>& bars, double seconds);  // as numbered in the film

 private:
  using Bar = Ref<numberBars::BarView>;

  Bar addBar(const std::string& value, Point corner);
  void changeBar(Bar& bar, const CheckFilm::Bar& to, double seconds);

  std::vector<SumPart> _parts;
  std::vector<Bar> _bars;  // as numbered in the film; nullptr once they are gone
  std::vector<Ref<Sprite>> _signs;
  Ref<Sprite> _equals;
};

}  // namespace om
