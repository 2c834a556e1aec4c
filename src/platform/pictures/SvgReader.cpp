/*
 * Turns the text of an SVG file into a tree of Drawing. readSvg parses the text and hands the root
 * to Reader, which first gathers the ids and then walks the elements with the matrix that leads to
 * the nearest object around. An element with nothing of its own is drawn into that object, the
 * matrix worked into its points; one that becomes an object takes the matrix as its placement, and
 * its contents start afresh. Faults are collected while the rest is still drawn, but an exception
 * leaves no drawing at all.
 */
#include "platform/pictures/SvgReader.hpp"

#include <algorithm>
#include <cmath>
#include <exception>
#include <map>
#include <numbers>
#include <rapidxml_ns/rapidxml_ns.hpp>
#include <utility>

#include "platform/Numbers.hpp"
#include "platform/pictures/SvgValues.hpp"

namespace om {

namespace {

using Node = rapidxml_ns::xml_node<>;

// A missing attribute and an empty one both give empty text, so callers can't tell them apart. The
// view points into the parsed document and must not outlive it.
std::string_view ownAttribute(const Node& node, std::string_view name) {
  const auto* attribute = node.first_attribute(name.data(), name.size());
  return attribute == nullptr ? std::string_view() : std::string_view(attribute->value(), attribute->value_size());
}

// Drawing programs write what a shape looks like into its style, "fill:#ffffff;stroke:none".
std::string_view ownLook(const Node& node, std::string_view name) {
  std::string_view style = ownAttribute(node, "style");
  while (!style.empty()) {
    const std::string_view entry = trimmed(style.substr(0, style.find(';')));
    // The colon has to follow the name at once, so that a search for "stroke" passes over
    // "stroke-width:2".
    if (entry.starts_with(name) && entry.substr(name.size(), 1) == ":") return trimmed(entry.substr(name.size() + 1));
    // Drops the entry together with its semicolon. The last one may have none; then all that is
    // left goes, which ends the loop.
    style.remove_prefix(
        std::min(style.size(), style.find(';') == std::string_view::npos ? style.size() : style.find(';') + 1));
  }
  return ownAttribute(node, name);
}

// Its own look or that of the groups around it.
std::string_view look(const Node& node, std::string_view name, std::string_view otherwise) {
  for (const Node* at = &node; at != nullptr; at = at->parent()) {
    const std::string_view value = ownLook(*at, name);
    if (!value.empty()) return value;
  }
  return otherwise;
}

double length(const Node& node, std::string_view name, double otherwise = 0) {
  const std::string_view text = ownAttribute(node, name);
  return text.empty() ? otherwise : toNumber(text);
}

// Splits a matrix into position, turn and two scales. The sign of the determinant goes into
// scaleY, so a mirroring survives: scale(-1, 1) becomes a turn of 180 degrees with scaleX 1 and
// scaleY -1. None of the fields set here can hold a skew. A scaleX of 0 would divide by zero,
// hence the case of its own.
void place(Drawing& part, const Matrix& matrix) {
  part.position = {matrix.tx, matrix.ty};
  part.rotation = std::atan2(matrix.b, matrix.a) * 180 / std::numbers::pi;
  part.scaleX = std::hypot(matrix.a, matrix.b);
  part.scaleY = part.scaleX == 0 ? 0 : (matrix.a * matrix.d - matrix.b * matrix.c) / part.scaleX;
}

// One factor for lengths that have no direction, such as a pen's width: the square root of how
// much areas grow. A scale of 2 by 8 gives 4.
double sizeOf(const Matrix& matrix) { return std::sqrt(std::abs(matrix.a * matrix.d - matrix.b * matrix.c)); }

Path shapePath(const Node& node, std::string_view kind) {
  Path path;
  if (kind == "path") return pathFromData(ownAttribute(node, "d"));
  if (kind == "rect") {
    const Rect rect{length(node, "x"), length(node, "y"), length(node, "width"), length(node, "height")};
    // All corners share one radius: rx, or ry when there is no rx.
    const double radius = length(node, "rx", length(node, "ry"));
    return radius > 0 ? path.roundRect(rect, 2 * radius) : path.rect(rect);
  }
  if (kind == "circle" || kind == "ellipse") {
    // A circle has only r, which then serves both directions; an ellipse's rx and ry take its
    // place.
    const double radius = length(node, "r");
    const double radiusX = length(node, "rx", radius);
    const double radiusY = length(node, "ry", radius);
    return path.ellipse({length(node, "cx") - radiusX, length(node, "cy") - radiusY, 2 * radiusX, 2 * radiusY});
  }
  if (kind == "line") {
    return path.moveTo(length(node, "x1"), length(node, "y1")).lineTo(length(node, "x2"), length(node, "y2"));
  }
  // Only polygon and polyline get this far, as fillWith lets no other kind through. A last number
  // without a partner is dropped: "0,0 10,0 5" gives two points.
  const std::vector<double> numbers = numberList(ownAttribute(node, "points"));
  for (std::size_t at = 0; at + 1 < numbers.size(); at += 2) {
    if (at == 0) {
      path.moveTo(numbers[0], numbers[1]);
    } else {
      path.lineTo(numbers[at], numbers[at + 1]);
    }
  }
  return kind == "polygon" ? path.close() : path;
}

FrameList framesOf(const Node& node) {
  FrameList frames;
  // There is at least one frame, whatever the attribute says. The count has to be known before the
  // labels are read, because a last label without an end runs up to it.
  frames.count = std::max(1, toInt(ownAttribute(node, "data-frames")));
  frames.labels = labelsFromText(ownAttribute(node, "data-labels"), frames.count);
  frames.playsAlways = ownAttribute(node, "data-play") == "always";
  return frames;
}

FrameCues cuesOf(const Node& node) {
  return {stretchesFromText(ownAttribute(node, "data-frame")), trackFromText(ownAttribute(node, "data-move")),
          trackFromText(ownAttribute(node, "data-scale")), trackFromText(ownAttribute(node, "data-turn")),
          trackFromText(ownAttribute(node, "data-alpha"))};
}

// Serves a single document: the ids and nodes it remembers point into that document, and the
// result and the callback are held by pointer, so all of them must outlive it.
class Reader {
 public:
  Reader(SvgResult& result, const std::function<Ref<const Drawing>(std::string_view)>& other)
      : _result(&result), _other(&other) {}

  // The ids are gathered from the whole tree before anything is drawn, so a <use> or a gradient's
  // reference may stand before the element it names.
  Drawing read(const Node& root) {
    gather(root);
    Drawing drawing;
    drawing.frames = framesOf(root);
    addChildren(drawing, root, {});
    return drawing;
  }

 private:
  void gather(const Node& node) {
    const std::string_view id = ownAttribute(node, "id");
    // With a duplicate id the first element in the document wins, since emplace doesn't replace.
    // The contents of <defs> are gathered too, though add passes them over.
    if (!id.empty()) _byId.emplace(id, &node);
    for (const Node* child = node.first_node(); child != nullptr; child = child->next_sibling()) gather(*child);
  }

  void addChildren(Drawing& into, const Node& node, const Matrix& matrix) {
    for (const Node* child = node.first_node(); child != nullptr; child = child->next_sibling()) {
      if (child->type() == rapidxml_ns::node_element) add(into, *child, matrix);
    }
  }

  // What has a name, an opacity or a life in frames becomes an object of its own; the rest is drawn by the one around.
  void add(Drawing& into, const Node& node, const Matrix& outer) {
    const std::string_view kind(node.name(), node.name_size());
    // These are passed over without a fault. What lies in <defs> is drawn only when a <use> or a
    // paint refers to it, and names with a colon are those of other namespaces, such as an
    // editor's own data.
    if (kind == "defs" || kind == "title" || kind == "desc" || kind == "metadata" ||
        kind.find(':') != std::string_view::npos) {
      return;
    }
    // The element's own transform acts on its points first, then that of its surroundings; the
    // order of the factors matters.
    const Matrix matrix = outer * matrixFromList(ownAttribute(node, "transform"));
    // Only the element's own opacity counts. A group with one becomes an object that bears it, so
    // inheriting it here would apply it twice.
    const std::string_view opacity = ownLook(node, "opacity");
    Drawing part;
    part.name = ownAttribute(node, "id");
    part.alpha = opacity.empty() ? 1 : toNumber(opacity);
    part.frames = framesOf(node);
    part.cues = cuesOf(node);
    if (kind == "text") {
      write(part, node, matrix);
      into.children.push_back(std::move(part));
    } else if (part.name.empty() && part.alpha == 1 && part.frames.count == 1 && part.cues.empty()) {
      fillWith(into, node, kind, matrix);
    } else {
      // The object now carries the matrix, so its contents begin with the identity; handing the
      // matrix on as well would apply it twice.
      place(part, matrix);
      fillWith(part, node, kind, {});
      into.children.push_back(std::move(part));
    }
  }

  void fillWith(Drawing& into, const Node& node, std::string_view kind, const Matrix& matrix) {
    if (kind == "g") {
      addChildren(into, node, matrix);
    } else if (kind == "use") {
      use(into, node, matrix * Matrix::translation(length(node, "x"), length(node, "y")));
    } else if (kind == "path" || kind == "rect" || kind == "circle" || kind == "ellipse" || kind == "line" ||
               kind == "polygon" || kind == "polyline") {
      const Path path = shapePath(node, kind);
      if (path.empty()) _result->faults.push_back("an empty or broken <" + std::string(kind) + ">");
      // The style gets the path before mapping, because a gradient may be measured by the shape's
      // box in its own units.
      drawInto(into, {path.mapped(matrix), styleOf(node, path, matrix)});
    } else {
      _result->faults.push_back("left out <" + std::string(kind) + ">");
    }
  }

  // An object draws itself beneath its children, so what lies above a child needs another child.
  static void drawInto(Drawing& into, Graphics::Shape shape) {
    // For a rect, a text, a second rect and a circle, the first rect goes into the object's own
    // shapes and the text becomes a child. The second rect then opens a plain child above the
    // text, and the circle joins it there.
    if (into.children.empty()) {
      into.shapes.push_back(std::move(shape));
      return;
    }
    if (!into.children.back().plain) into.children.emplace_back().plain = true;
    into.children.back().shapes.push_back(std::move(shape));
  }

  void use(Drawing& into, const Node& node, const Matrix& matrix) {
    const std::string_view reference = ownAttribute(node, "href");
    if (reference.starts_with("#")) {
      const auto found = _byId.find(reference.substr(1));
      // _inUse holds the elements now being drawn through a <use>. If "a" uses "b" and "b" uses
      // "a", the second arrival at "a" ends as a fault instead of recursing forever. Using an
      // element twice side by side is fine, as it is taken off the list in between.
      const bool usesItself =
          found != _byId.end() && std::find(_inUse.begin(), _inUse.end(), found->second) != _inUse.end();
      if (found != _byId.end() && !usesItself) {
        _inUse.push_back(found->second);
        const std::string_view kind(found->second->name(), found->second->name_size());
        // Goes to fillWith and not through add, so the used element's id makes no second object.
        // Its transform, which add would have worked in, must therefore be multiplied in here.
        fillWith(into, *found->second, kind, matrix * matrixFromList(ownAttribute(*found->second, "transform")));
        _inUse.pop_back();
        return;
      }
    } else if (const auto drawing = (*_other)(reference)) {
      // The library shares this drawing with others and it is const, so a copy is placed.
      Drawing part = *drawing;
      place(part, matrix);
      into.children.push_back(std::move(part));
      return;
    }
    _result->faults.push_back("nothing to use at \"" + std::string(reference) + "\"");
  }

  Style styleOf(const Node& node, const Path& path, const Matrix& matrix) {
    Style style;
    style.inside = paintOf(node, "fill", "#000000", path, matrix);
    const std::optional<Paint> stroke = paintOf(node, "stroke", "none", path, matrix);
    if (!stroke) return style;
    Pen pen;
    pen.paint = *stroke;
    // Mapping the path moves its points but not the pen, so width and dashes are scaled
    // separately: a width of 3 under a scale of 2 becomes 6. Inside an object of its own the
    // matrix starts as the identity, and the object's scale does this instead.
    pen.width = toNumber(look(node, "stroke-width", "1")) * sizeOf(matrix);
    pen.roundEnds = look(node, "stroke-linecap", "") == "round" || look(node, "stroke-linejoin", "") == "round";
    const std::string_view dashes = look(node, "stroke-dasharray", "none");
    if (dashes != "none") pen.dashes = numberList(dashes);
    for (double& dash : pen.dashes) dash *= sizeOf(matrix);
    style.outline = std::move(pen);
    return style;
  }

  std::optional<Paint> paintOf(const Node& node, const std::string& what, std::string_view otherwise, const Path& path,
                               const Matrix& matrix) {
    const std::string_view text = look(node, what, otherwise);
    if (text == "none") return std::nullopt;
    Paint paint;
    paint.alpha = toNumber(look(node, what + "-opacity", "1"));
    if (text.starts_with("url(#")) {
      // In "url(#a)" the id begins at 5 and the bracket stands at 6, which leaves one letter. An
      // id that isn't found falls through to the colours, where it is reported and painted black.
      const auto found = _byId.find(text.substr(5, text.find(')') - 5));
      if (found != _byId.end()) {
        paint.gradient = gradientOf(*found->second, path, matrix);
        return paint;
      }
    }
    const std::optional<Colour> colour = colourFromText(text);
    if (!colour) _result->faults.push_back("an unknown colour \"" + std::string(text) + "\"");
    paint.colour = colour.value_or(0);
    return paint;
  }

  // Unless the units are userSpaceOnUse, the ends are fractions of the shape's box. With the
  // defaults (0, 0) and (1, 0), a box at x 10 and y 0 with a width of 40 gives (10, 0) and (50,
  // 0). After that they go through the same matrix as the path, so that paint and shape stay
  // together.
  static Gradient gradientOf(const Node& node, const Path& path, const Matrix& matrix) {
    Gradient gradient{{length(node, "x1"), length(node, "y1")}, {length(node, "x2", 1), length(node, "y2")}, {}};
    if (ownAttribute(node, "gradientUnits") != "userSpaceOnUse") {
      const Rect box = path.bounds();
      const Matrix toBox = Matrix::translation(box.x, box.y) * Matrix::scale(box.width, box.height);
      gradient.from = toBox.map(gradient.from);
      gradient.to = toBox.map(gradient.to);
    }
    gradient.from = matrix.map(gradient.from);
    gradient.to = matrix.map(gradient.to);
    gradient.repeats = ownAttribute(node, "spreadMethod") == "repeat";
    for (const Node* stop = node.first_node("stop"); stop != nullptr; stop = stop->next_sibling("stop")) {
      const std::string_view opacity = ownLook(*stop, "stop-opacity");
      gradient.stops.push_back({length(*stop, "offset"), colourFromText(ownLook(*stop, "stop-color")).value_or(0),
                                opacity.empty() ? 1 : toNumber(opacity)});
    }
    return gradient;
  }

  static void write(Drawing& part, const Node& node, const Matrix& matrix) {
    place(part, matrix * Matrix::translation(length(node, "x"), length(node, "y")));
    Drawing::Writing writing;
    writing.text = std::string(node.value(), node.value_size());
    writing.format.size = toNumber(look(node, "font-size", "14"));
    writing.format.colour = colourFromText(look(node, "fill", "#000000")).value_or(0);
    // Text is bold unless the exact word "normal" is found on it or on a group around it, so a
    // missing weight means bold.
    writing.format.bold = look(node, "font-weight", "bold") != "normal";
    writing.format.italic = look(node, "font-style", "normal") == "italic";
    const std::string_view anchor = look(node, "text-anchor", "start");
    writing.format.align = anchor == "middle" ? Align::Centre : anchor == "end" ? Align::Right : Align::Left;
    writing.width = length(node, "data-width");
    part.writing = std::move(writing);
  }

  SvgResult* _result;
  const std::function<Ref<const Drawing>(std::string_view)>* _other;
  // The first element for each id; the keys are views into the document's text.
  std::map<std::string_view, const Node*> _byId;
  std::vector<const Node*> _inUse;
};

}  // namespace

SvgResult readSvg(std::string text, const std::function<Ref<const Drawing>(std::string_view file)>& other) {
  SvgResult result;
  try {
    rapidxml_ns::xml_document<> document;
    // The parser works in place: it writes into the text, and its nodes point there. That is why
    // the text is taken by value and has to outlive the document.
    document.parse<rapidxml_ns::parse_trim_whitespace>(text.data());
    const Node* root = document.first_node("svg");
    if (root == nullptr) {
      result.faults.emplace_back("no <svg>");
    } else {
      result.drawing = Reader(result, other).read(*root);
    }
  } catch (const std::exception& error) {  // of the XML, or of a path or transform in it
    result.faults.emplace_back(std::string("broken: ") + error.what());
  }
  return result;
}

}  // namespace om
