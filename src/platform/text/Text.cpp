/*
 * Keeps a field's content, its plain text and its layout in step. New text or markup goes through
 * replace, a new look through restyle, and both end in relayout, as do new measures. relayout
 * throws the old layout away; the next call of laidOut makes it anew, so measuring and drawing
 * share one layout.
 */
#include "platform/text/Text.hpp"

#include "platform/text/TextParts.hpp"
#include "platform/text/Utf8.hpp"

namespace om {

Text::Text(const std::string& text, TextFormat format) : _parts(std::make_unique<Parts>()) {
  _parts->format = std::move(format);
  _parts->content = plainText(text, _parts->format);
  _parts->text = fromLetters(_parts->content.letters);
}

Text::~Text() = default;

const std::string& Text::text() const { return _parts->text; }

void Text::setText(const std::string& text) {
  // The same text still counts as new after markup, since its look has to become plain.
  if (!_parts->markup && text == _parts->text) return;
  _parts->markup.reset();
  replace(plainText(text, _parts->format));
}

void Text::setMarkup(const std::string& markup) {
  _parts->markup = markup;
  replace(readMarkup(markup, _parts->format, _parts->styles));
}

void Text::setSuperscriptFont(const std::string& font) {
  // Only the font of "sup" changes here; setStyles replaces the whole map, this entry included.
  _parts->styles["sup"].font = font;
  restyle();
}

void Text::setStyles(const MarkupStyles& styles) {
  _parts->styles = styles;
  restyle();
}

const TextFormat& Text::format() const { return _parts->format; }

void Text::setFormat(const TextFormat& format) {
  if (format == _parts->format) return;
  _parts->format = format;
  restyle();
}

void Text::restyle() {
  if (_parts->markup) {
    // Markup is read again from its source, because the format is the ground on which its tags
    // build.
    _parts->content = readMarkup(*_parts->markup, _parts->format, _parts->styles);
  } else {
    // The end of 0 does no harm: the last span holds for all letters that follow.
    _parts->content.spans = {{0, {.format = _parts->format}}};
  }
  relayout();
}

void Text::replace(StyledText content) {
  _parts->content = std::move(content);
  _parts->text = fromLetters(_parts->content.letters);
  // The old caret could lie beyond the end of a shorter text.
  _parts->editing.moveTo(_parts->content.letters.size(), false);
  relayout();
}

void Text::relayout() {
  _parts->layout.reset();
  // This needs the caret's place, so an input field is laid out again at once.
  if (_parts->input) _parts->showCaret();
  contentChanged();
}

void Text::setFieldWidth(double width, bool wrap) {
  if (width == _parts->width && wrap == _parts->wraps) return;
  _parts->width = width;
  _parts->wraps = wrap;
  relayout();
}

void Text::setFieldHeight(double height) {
  if (height == _parts->height) return;
  _parts->height = height;
  relayout();
}

double Text::textWidth() const { return _parts->laidOut().width(); }
double Text::textHeight() const { return _parts->laidOut().height(); }
int Text::lines() const { return static_cast<int>(_parts->laidOut().lines().size()); }

Rect Text::characterBounds(std::size_t index) const {
  Rect bounds = _parts->laidOut().letter(index);
  const Point origin = _parts->origin();
  bounds.x += origin.x;
  bounds.y += origin.y;
  return bounds;
}

Rect Text::contentBounds() const {
  const Point size = _parts->size();
  return {0, 0, size.x, size.y};
}

void Text::drawContent(Canvas& canvas) {
  const auto& layout = _parts->laidOut();
  Rect field = contentBounds();
  canvas.save();
  // Text that fits is not clipped: 97 wide in a field of 100 needs 101 and is, 96 is not.
  if (layout.width() + 2 * BORDER > field.width || layout.height() + 2 * BORDER > field.height) {
    // No crumbs of letters beside the caret.
    if (_parts->scroll.x > 0) field = {field.x + BORDER, field.y, field.width - 2 * BORDER, field.height};
    canvas.clip(field);
  }
  const Point origin = _parts->origin();
  canvas.transform(Matrix::translation(origin.x, origin.y));
  if (_parts->focused) _parts->drawSelection(canvas);
  // Only the looks come from the content. The glyphs are those of the layout, so a masked field
  // draws its dots.
  for (const auto& ink : layout.inks(_parts->content)) canvas.fill(ink.path, {ink.colour});
  if (_parts->focused && _parts->caretShown) _parts->drawCaret(canvas);
  canvas.restore();
}

}  // namespace om
