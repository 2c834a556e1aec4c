#pragma once

#include <optional>
#include <string>
#include <vector>

namespace om {

// Keeps the labels of a number line and of its jumps from running into each other.
class LabelRoom {
 public:
  [[nodiscard]] static double widthOf(const std::string& label);  // of its tiles

  // A jump that is longer has an arrowhead.
  static constexpr double SHORT = 60;

  // A high jump at an end of the line would have its label under one of the round buttons, and lower down under the
  // arrowheads of other jumps. The label moves aside: where its middle lies.
  [[nodiscard]] static double clearOfButtons(double middle, double height);

  // Takes the place when it is free.
  bool take(double middle, const std::string& label, double height = 0);
  void takeAnyway(double middle, const std::string& label) { _taken.push_back({middle, widthOf(label), 0}); }
  struct Place {
    double height;
    double aside;  // of the label, from where it would be at this height
  };
  // Of a jump's curve, so high that its label is free. Of equal jumps one label tells as much as two: nothing where
  // there is no room.
  std::optional<Place> placeOfCurve(double from, double to, const std::string& label, double height, bool equal);

  struct Curve {
    double from;
    double to;
    std::string label;  // empty: it needs no room
    double height;
    bool equal = false;
  };
  // The labels of high curves make way for those of the jumps below them.
  [[nodiscard]] std::vector<std::optional<Place>> placesOf(const std::vector<Curve>& curves);

 private:
  struct Label {
    double middle;
    double width;
    double height;  // of its curve
  };
  std::vector<Label> _taken;
};

}  // namespace om
