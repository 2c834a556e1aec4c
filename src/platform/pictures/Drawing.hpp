#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/display/Ref.hpp"
#include "platform/drawing/Geometry.hpp"
#include "platform/drawing/Graphics.hpp"
#include "platform/text/Text.hpp"
#include "platform/time/Ease.hpp"

namespace om {

// One number (or pair of numbers) of a part, given at some frames and in between on a straight way from one to the
// next, evenly or with an ease.
struct Track {
  struct Key {
    int frame = 1;
    Point value;
  };
  std::vector<Key> keys;  // in order of their frames; empty when the frames leave this alone

  [[nodiscard]] Point at(double frame, Ease ease = Ease::Linear) const;
};

// What the frames of a picture do to one of its parts. All tracks change the place that the part has in the drawing.
struct FrameCues {
  std::vector<std::pair<int, int>> shown;  // from and to; empty: always
  Track move;
  Track scale;
  Track turn;
  Track alpha;

  [[nodiscard]] bool empty() const;
  [[nodiscard]] bool shownAt(int frame) const;
};

// A stretch of frames that is played by its name.
struct FrameLabel {
  std::string name;
  int from = 1;
  int to = 1;
  int rest = 1;  // shown when it is over
};

struct FrameList {
  int count = 1;
  std::vector<FrameLabel> labels = {};
  bool playsAlways = false;
};

// A picture, or a part of one, as its file tells it. Read once, it is the pattern for every Picture of that name.
struct Drawing {
  struct Writing {
    std::string text;
    TextFormat format;
    double width = 0;  // of the field; 0: as wide as the text
  };

  std::string name;
  Point position;
  double scaleX = 1;
  double scaleY = 1;
  double rotation = 0;
  double alpha = 1;
  std::vector<Graphics::Shape> shapes;  // beneath the children
  std::optional<Writing> writing;
  std::vector<Drawing> children;
  FrameList frames;
  FrameCues cues;
  bool plain = false;  // only holds shapes that lie above the child before it
};

}  // namespace om
