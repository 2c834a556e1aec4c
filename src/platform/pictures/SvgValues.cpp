/*
 * Reads the small languages inside attributes. Path data and transforms go through svgpp, which
 * calls the event structs below while they build up a Path or a Matrix; a text it refuses is
 * thrown as an exception. Colours, number lists and the notations for frames are cut up by hand
 * with split and cutAt, and their frame numbers pass through frameFrom.
 */
#include "platform/pictures/SvgValues.hpp"

#include <algorithm>
#include <charconv>
#include <numbers>
#include <stdexcept>
#include <svgpp/parser/path_data.hpp>
#include <svgpp/parser/transform_list.hpp>
#include <svgpp/policy/path.hpp>
#include <svgpp/svgpp.hpp>
#include <svgpp/utility/arc_endpoint_to_center.hpp>

#include "platform/Numbers.hpp"

namespace om {

namespace {

constexpr std::string_view BLANKS = " \t\r\n";

// Arcs are drawn here: the parser's own way never ends for one that goes nowhere.
struct PathPolicy : svgpp::policy::path::minimal {
  static const bool arc_as_cubic_bezier = false;  // NOLINT(readability-identifier-naming): the parser's name
};

// From the path's present point.
void addArc(Path& path, Point to, Point radius, double turned, bool large, bool clockwise) {
  // Draws an arc of the unit circle and maps it onto the turned ellipse. The path must already
  // have a step, since the arc begins where the last one ended.
  constexpr double DEGREE = std::numbers::pi / 180;
  const Point from = path.steps().back().to;
  // These two cases have no ellipse to reckon with. As SVG has it, an arc to its own beginning
  // draws nothing, and one without a radius is a straight line.
  if (from == to) return;
  if (radius.x == 0 || radius.y == 0) {
    path.lineTo(to.x, to.y);
    return;
  }
  Point centre;
  double begin = 0;
  double end = 0;
  svgpp::arc_endpoint_to_center(from.x, from.y, to.x, to.y, radius.x, radius.y, turned * DEGREE, large, clockwise,
                                centre.x, centre.y, begin, end);
  // The angles have to run in the direction asked for. Clockwise from 270 to 0 degrees, the end
  // becomes 360, which makes a quarter turn forwards and not three quarters back.
  if (clockwise && end < begin) end += 2 * std::numbers::pi;
  if (!clockwise && end > begin) end -= 2 * std::numbers::pi;
  const Matrix ellipse =
      Matrix::translation(centre.x, centre.y) * Matrix::rotation(turned) * Matrix::scale(radius.x, radius.y);
  const Path arc = Path().arc({}, 1, begin / DEGREE, end / DEGREE).mapped(ellipse);
  for (const Path::Step& step : arc.steps()) {
    const auto& [kind, control1, control2, next] = step;
    // Only the curves are taken over. The path already stands at the arc's beginning, and another
    // move there would break the outline in two.
    if (kind == Path::Kind::Curve) path.curveTo(control1.x, control1.y, control2.x, control2.y, next.x, next.y);
  }
}

// The parser's own way to refuse a text tells of it with streams and all that belongs to them: a tenth of the program.
template <class Context>
struct Refusal {
  using context_type = Context;  // NOLINT(readability-identifier-naming): the parser's names

  template <class Attribute, class Text>
  static bool parse_failed(const Context& /*events*/, Attribute /*name*/, const Text& text) {  // NOLINT
    // The refused text becomes the exception's message, which readSvg puts into its fault.
    throw std::invalid_argument(std::string(text));
  }
};

// The minimal policy has the parser turn relative steps, shorthands and quadratic curves into
// these few calls with absolute points. Arcs arrive as they are, because PathPolicy says so.
struct PathEvents {
  using Absolute = svgpp::tag::coordinate::absolute;

  Path path;

  void path_move_to(double x, double y, Absolute /*kind*/) { path.moveTo(x, y); }
  void path_line_to(double x, double y, Absolute /*kind*/) { path.lineTo(x, y); }
  void path_cubic_bezier_to(double x1, double y1, double x2, double y2, double x, double y, Absolute /*kind*/) {
    path.curveTo(x1, y1, x2, y2, x, y);
  }
  void path_elliptical_arc_to(double radiusX, double radiusY, double turned, bool large, bool clockwise, double x,
                              double y, Absolute /*kind*/) {
    addArc(path, {x, y}, {radiusX, radiusY}, turned, large, clockwise);
  }
  void path_close_subpath() { path.close(); }
  void path_exit() {}
};

struct TransformEvents {
  Matrix matrix;

  // Set and not multiplied on, as the parser joins a list of transforms into one matrix before it
  // calls.
  void transform_matrix(const boost::array<double, 6>& m) { matrix = {m[0], m[1], m[2], m[3], m[4], m[5]}; }
};

// A run of separators counts as one and no part is ever empty: "1,, 2" cut at blanks and commas
// gives "1" and "2". The parts are views into the text.
std::vector<std::string_view> split(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> parts;
  for (std::size_t from = text.find_first_not_of(separators); from != std::string_view::npos;) {
    const std::size_t to = std::min(text.find_first_of(separators, from), text.size());
    parts.push_back(text.substr(from, to - from));
    from = text.find_first_not_of(separators, to);
  }
  return parts;
}

// Numbers outside 0 to a million are moved to the nearer end. labelsFromText takes 0 for an end or
// a rest that isn't given.
int frameFrom(std::string_view text) {
  constexpr int LAST = 1'000'000;
  return std::clamp(toInt(text), 0, LAST);
}

// The text before the first separator and the text after it.
std::pair<std::string_view, std::string_view> cutAt(std::string_view text, char separator) {
  const std::size_t at = text.find(separator);
  return at == std::string_view::npos ? std::pair(text, std::string_view())
                                      : std::pair(text.substr(0, at), text.substr(at + 1));
}

}  // namespace

Path pathFromData(std::string_view text) {
  PathEvents events;
  using Parser = svgpp::value_parser<svgpp::tag::type::path_data, svgpp::path_policy<PathPolicy>,
                                     svgpp::error_policy<Refusal<PathEvents>>>;
  const bool whole = Parser::parse(svgpp::tag::attribute::d(), events, text, svgpp::tag::source::attribute());
  // When the parser stops early, the steps read so far are dropped, so the caller gets an empty
  // path and not half a shape.
  return whole ? events.path : Path();
}

Matrix matrixFromList(std::string_view text) {
  if (text.empty()) return {};
  TransformEvents events;
  using Parser = svgpp::value_parser<svgpp::tag::type::transform_list, svgpp::error_policy<Refusal<TransformEvents>>>;
  Parser::parse(svgpp::tag::attribute::transform(), events, text, svgpp::tag::source::attribute());
  return events.matrix;
}

std::optional<Colour> colourFromText(std::string_view text) {
  if (!text.starts_with("#") || (text.size() != 4 && text.size() != 7)) return std::nullopt;
  Colour colour = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), colour, 16);
  // from_chars stops at the first letter that is no hexadecimal digit, so without the look at the
  // end "#12x" would pass as 0x12.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if (text.size() == 7) return colour;
  // Each digit is spread to a byte of its own and then doubled: 0x1AF becomes 0x010A0F, and times
  // 0x11 that is 0x11AAFF.
  return 0x11 * ((colour & 0xF00) << 8 | (colour & 0x0F0) << 4 | (colour & 0x00F));
}

std::vector<double> numberList(std::string_view text) {
  std::vector<double> numbers;
  for (const std::string_view part : split(text, " ,\t\r\n")) numbers.push_back(toNumber(part));
  return numbers;
}

Track trackFromText(std::string_view text) {
  Track track;
  for (const std::string_view key : split(text, BLANKS)) {
    const auto [frame, value] = cutAt(key, ':');
    const std::vector<double> numbers = numberList(value);
    // A single number serves for both values, so "5:2" means 2 and 2 at frame 5. A key without a
    // number is left out.
    if (!numbers.empty()) track.keys.push_back({frameFrom(frame), {numbers.front(), numbers.back()}});
  }
  // Keys may be written in any order; those of the same frame keep theirs.
  std::stable_sort(track.keys.begin(), track.keys.end(),
                   [](const Track::Key& one, const Track::Key& other) { return one.frame < other.frame; });
  return track;
}

std::vector<std::pair<int, int>> stretchesFromText(std::string_view text) {
  std::vector<std::pair<int, int>> stretches;
  for (const std::string_view part : split(text, " ,")) {
    const auto [from, to] = cutAt(part, '-');
    // A part without an end is a stretch of one frame: "2-22,40" gives 2 to 22 and 40 to 40.
    stretches.emplace_back(frameFrom(from), frameFrom(to.empty() ? from : to));
  }
  return stretches;
}

std::vector<FrameLabel> labelsFromText(std::string_view text, int frames) {
  std::vector<FrameLabel> labels;
  for (const std::string_view part : split(text, BLANKS)) {
    const auto [name, times] = cutAt(part, ':');
    const auto [stretch, rest] = cutAt(times, '>');
    const auto [from, to] = cutAt(stretch, '-');
    // An open label ends one frame before the next begins. With 20 frames, "A:1 B:10" gives A 1 to
    // 9 and, after the loop, B 10 to 20.
    if (!labels.empty() && labels.back().to == 0) labels.back().to = frameFrom(from) - 1;
    labels.push_back({std::string(name), frameFrom(from), frameFrom(to), frameFrom(rest)});
  }
  if (!labels.empty() && labels.back().to == 0) labels.back().to = frames;
  for (FrameLabel& label : labels) {
    // Has to wait until every end is settled, since a label without ">" rests on its last frame.
    if (label.rest == 0) label.rest = label.to;
  }
  return labels;
}

}  // namespace om
