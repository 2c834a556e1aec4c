/*
 * Turns text with simple HTML-like tags and entities into plain letters and a list of styled
 * spans. The reader goes through the markup once: a known tag changes the list of open tags, an
 * entity adds one letter, and whatever can't be read as either is shown as it stands. Whenever the
 * open tags change, the span so far is ended and the style is built anew from the base, so the two
 * must happen in that order. Limits on the markup, tags, depth and sizes bound the work that a
 * text can cause.
 */
#include "platform/text/Markup.hpp"

#include <algorithm>
#include <array>
#include <charconv>
#include <map>
#include <optional>

namespace om {

namespace {

constexpr std::size_t LONGEST_MARKUP = 200'000;  // bytes; the rest is left out
constexpr std::size_t LONGEST_TAG = 500;
// Tags open at the same time. Each change goes through all of them again, so this bounds its cost.
constexpr std::size_t DEEPEST = 32;
constexpr double LARGEST_SIZE = 500;

constexpr double SUPERSCRIPT_SIZE = 0.6;
constexpr double SUPERSCRIPT_RISE = 0.42;  // of the size around it

struct Tag {
  std::string name;
  bool closing = false;
  std::map<std::string, std::string> attributes;
  std::size_t length = 0;  // in the markup, with its brackets
};

constexpr std::string_view BLANKS = " \t\r\n";

std::string lowerCase(std::string_view text) {
  std::string lower(text);
  std::transform(lower.begin(), lower.end(), lower.begin(),
                 [](char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; });
  return lower;
}

// The ending character stays in the text for the caller to look at. Without one, all the rest is
// taken.
std::string_view takeUntil(std::string_view& text, std::string_view ends) {
  const std::size_t length = std::min(text.find_first_of(ends), text.size());
  const auto taken = text.substr(0, length);
  text.remove_prefix(length);
  return taken;
}

void skipBlanks(std::string_view& text) { text.remove_prefix(std::min(text.find_first_not_of(BLANKS), text.size())); }

// color="#FF0000", color='#FF0000' or color=#FF0000
std::optional<std::map<std::string, std::string>> readAttributes(std::string_view text) {
  std::map<std::string, std::string> attributes;
  for (skipBlanks(text); !text.empty(); skipBlanks(text)) {
    const auto name = takeUntil(text, " \t\r\n=");
    skipBlanks(text);
    // An attribute without a value makes the whole tag unreadable, and it is then shown as text.
    if (name.empty() || text.empty() || text.front() != '=') return std::nullopt;
    text.remove_prefix(1);
    skipBlanks(text);
    const bool quoted = !text.empty() && (text.front() == '"' || text.front() == '\'');
    // A quoted value runs to the same kind of quote and may hold blanks; a bare one ends at the
    // first blank.
    const std::string end = quoted ? std::string(1, text.front()) : std::string(BLANKS);
    if (quoted) text.remove_prefix(1);
    // When a name comes twice, the last value counts.
    attributes[lowerCase(name)] = takeUntil(text, end);
    // The closing quote is missing.
    if (quoted && text.empty()) return std::nullopt;
    if (quoted) text.remove_prefix(1);
  }
  return attributes;
}

// The tag at the front of the text; nothing when it is none that is known here.
std::optional<Tag> readTag(std::string_view text) {
  // Looking no further than this keeps a text full of lone '<' from being searched to its end for
  // each of them.
  const std::size_t end = text.substr(0, LONGEST_TAG).find('>');
  if (end == std::string_view::npos) return std::nullopt;
  Tag tag{.name = {}, .closing = false, .attributes = {}, .length = end + 1};
  // The caller has seen the '<' at the front, so `end` is at least 1.
  auto inside = text.substr(1, end - 1);
  if (inside.starts_with('/')) {
    tag.closing = true;
    inside.remove_prefix(1);
  }
  tag.name = lowerCase(takeUntil(inside, " \t\r\n/"));
  // The slash of <br/> would otherwise be taken for an attribute and refused. With other tags it
  // is: <b/> is shown as text.
  if (tag.name == "br" && inside.ends_with('/')) inside.remove_suffix(1);

  constexpr std::array<std::string_view, 16> KNOWN = {"b",  "i",  "u",  "p", "br",   "font", "sup", "h1",
                                                      "h2", "li", "em", "a", "span", "ul",   "ol",  "strong"};
  const auto attributes = readAttributes(inside);
  if (!attributes || std::find(KNOWN.begin(), KNOWN.end(), tag.name) == KNOWN.end()) return std::nullopt;
  // A closing tag has no attributes, and a line break has nothing to close.
  if (tag.closing && (tag.name == "br" || !attributes->empty())) return std::nullopt;
  tag.attributes = *attributes;
  return tag;
}

struct Entity {
  char32_t letter = 0;
  std::size_t length = 0;
};

std::optional<Entity> readEntity(std::string_view text) {
  // The ';' must be among the first 12 bytes, so that an ordinary '&' isn't joined to a ';' far
  // behind it.
  const std::size_t end = text.substr(0, 12).find(';');
  if (end == std::string_view::npos) return std::nullopt;
  const auto name = text.substr(1, end - 1);

  if (name.starts_with('#')) {
    const bool hexadecimal = name.starts_with("#x") || name.starts_with("#X");
    const auto digits = name.substr(hexadecimal ? 2 : 1);
    std::uint32_t code = 0;
    const auto [rest, error] =
        std::from_chars(digits.data(), digits.data() + digits.size(), code, hexadecimal ? 16 : 10);
    // Control characters, the halves of surrogate pairs and numbers beyond Unicode are no letters.
    const bool letter = code >= 32 && code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF);
    // The digits must fill the name: &#65; and &#x41; both give 'A', while &#65x; stays text.
    if (error != std::errc() || rest != digits.data() + digits.size() || !letter) return std::nullopt;
    return Entity{code, end + 1};
  }

  static const std::map<std::string_view, char32_t> NAMES = {
      {"lt", U'<'},     {"gt", U'>'},     {"amp", U'&'},    {"quot", U'"'},   {"apos", U'\''},  {"nbsp", 0xA0},
      {"times", U'×'},  {"divide", U'÷'}, {"cent", U'¢'},   {"deg", U'°'},    {"ndash", U'–'},  {"minus", U'−'},
      {"ne", U'≠'},     {"le", U'≤'},     {"ge", U'≥'},     {"frac12", U'½'}, {"frac14", U'¼'}, {"frac34", U'¾'},
      {"aacute", U'á'}, {"eacute", U'é'}, {"iacute", U'í'}, {"oacute", U'ó'}, {"uacute", U'ú'}, {"uuml", U'ü'},
      {"ntilde", U'ñ'}, {"iquest", U'¿'}, {"iexcl", U'¡'}};
  // Capitals count here, unlike in the names of tags.
  const auto known = NAMES.find(name);
  if (known == NAMES.end()) return std::nullopt;
  return Entity{known->second, end + 1};
}

std::optional<double> readNumber(std::string_view text, int base = 10) {
  int number = 0;
  const auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
  // The whole text must be a number: "12" is read, "12px" and an empty text are not, nor is one
  // too large for an int.
  if (text.empty() || error != std::errc() || rest != text.data() + text.size()) return std::nullopt;
  return number;
}

void applyFont(const std::map<std::string, std::string>& attributes, TextFormat& format) {
  for (const auto& [name, value] : attributes) {
    if (name == "face") format.font = value;
    if (name == "color" && value.size() == 7 && value.front() == '#') {
      if (const auto colour = readNumber(std::string_view(value).substr(1), 16)) {
        format.colour = static_cast<Colour>(*colour);
      }
    }
    if (name == "size") {
      const bool relative = value.starts_with('+') || value.starts_with('-');
      // from_chars knows '-' but no '+', so the plus is cut off. At size 12, "+2" gives 14, "-3"
      // gives 9 and "20" gives 20.
      const auto size = readNumber(value.starts_with('+') ? value.substr(1) : value);
      if (size) format.size = std::clamp(relative ? format.size + *size : *size, 1.0, LARGEST_SIZE);
    }
  }
}

void applyStyle(const MarkupStyles& styles, const std::string& selector, TextStyle& style) {
  const auto found = styles.find(selector);
  // Many tags and classes have no style of their own, which is no error.
  if (found == styles.end()) return;
  const auto& said = found->second;
  auto& format = style.format;
  // What the style leaves unsaid keeps the value from the tags around it.
  format.font = said.font.value_or(format.font);
  format.size = said.size.value_or(format.size);
  format.colour = said.colour.value_or(format.colour);
  format.bold = said.bold.value_or(format.bold);
  format.align = said.align.value_or(format.align);
  format.leading = said.leading.value_or(format.leading);
  style.indent = said.indent.value_or(style.indent);
}

bool isBlock(const std::string& tag) { return tag == "p" || tag == "h1" || tag == "h2" || tag == "li"; }

// Holds the state of one reading. `_style` is what `_base` becomes under the tags in `_open`,
// outermost first, and holds for the letters after the last span. `_styles` is only referred to
// and must outlive the reader.
class Reader {
 public:
  Reader(std::string_view markup, const TextFormat& format, const MarkupStyles& styles)
      : _rest(markup), _base{.format = format}, _style(_base), _styles(styles) {}

  StyledText read() {
    while (!_rest.empty()) {
      if (_rest.front() == '<' && takeTag()) continue;
      if (_rest.front() == '&' && takeEntity()) continue;
      // A '<' or '&' that is only a letter, and all that follows up to the next one.
      const std::size_t end = std::min(_rest.find_first_of("<&", 1), _rest.size());
      append(linesOf(_rest.substr(0, end)));
      // The search for the end began at byte 1, so at least one byte goes each time and a refused
      // '<' can't hold up the loop.
      _rest.remove_prefix(end);
    }
    endSpan();
    // Even a text without letters has one span, which carries the base style.
    if (_text.spans.empty()) _text.spans.push_back({0, _base});
    return std::move(_text);
  }

 private:
  bool takeTag() {
    const auto tag = readTag(_rest);
    // A tag that open() or close() refuses stays in the text and is shown as letters, such as a
    // </b> that nothing has opened.
    if (!tag || !(tag->closing ? close(tag->name) : open(*tag))) return false;
    _rest.remove_prefix(tag->length);
    return true;
  }

  bool takeEntity() {
    const auto entity = readEntity(_rest);
    if (!entity) return false;
    // The letter goes straight to the result and isn't read again, so &lt;b&gt; shows "<b>" and
    // opens nothing.
    append({entity->letter});
    _rest.remove_prefix(entity->length);
    return true;
  }

  bool open(const Tag& tag) {
    // A line break never stays open, so it works even at the greatest depth.
    if (tag.name == "br") {
      append(U"\n");
      return true;
    }
    if (_open.size() == DEEPEST) return false;
    if (isBlock(tag.name)) startParagraph();
    _open.push_back(tag);
    restyle();
    // After restyle(), so that the bullet has the style of its item.
    if (tag.name == "li") append(U"• ");
    return true;
  }

  // Tags may overlap: the innermost one of that name is closed, the others go on.
  bool close(const std::string& name) {
    const auto tag = std::find_if(_open.rbegin(), _open.rend(), [&name](const Tag& open) { return open.name == name; });
    if (tag == _open.rend()) return false;
    // The base of a reverse iterator lies one place further on; stepping once more makes it point
    // at the tag itself.
    _open.erase(std::next(tag).base());
    // Between </p> and <p> this is called twice, but sets one flag, so a single line end comes of
    // it.
    if (isBlock(name)) startParagraph();
    restyle();
    return true;
  }

  // The line ends only when something follows.
  void startParagraph() { _lineDue = !_text.letters.empty() && (_lineDue || _text.letters.back() != U'\n'); }

  void restyle() {
    // Before `_style` changes, because the letters so far belong to the old style.
    endSpan();
    // The closed tag may lie between others that stay open, so its effect can't simply be taken
    // back.
    _style = _base;
    for (const auto& tag : _open) apply(tag);
  }

  // Later steps win over earlier ones: first the tag's own effect, then the style for its name,
  // then the one for its class, and last the align of a paragraph. Tags such as "em", "a" and
  // "span" change nothing unless a style says so.
  void apply(const Tag& tag) {
    auto& format = _style.format;
    if (tag.name == "b" || tag.name == "strong") format.bold = true;
    if (tag.name == "i") format.italic = true;
    if (tag.name == "u") _style.underlined = true;
    if (tag.name == "font") applyFont(tag.attributes, format);
    if (tag.name == "sup") {
      // The rise is taken from the size before it shrinks: at 20 the letters rise by 8.4 and
      // become 12. One inside another adds 5.04 and becomes 7.2.
      _style.raised += SUPERSCRIPT_RISE * format.size;
      format.size *= SUPERSCRIPT_SIZE;
    }
    applyStyle(_styles, tag.name, _style);
    if (const auto type = tag.attributes.find("class"); type != tag.attributes.end()) {
      applyStyle(_styles, "." + type->second, _style);
    }
    const auto align = tag.attributes.find("align");
    if (tag.name == "p" && align != tag.attributes.end()) {
      const std::string place = lowerCase(align->second);
      format.align = place == "right" ? Align::Right : place == "center" ? Align::Centre : Align::Left;
    }
  }

  void append(const std::u32string& letters) {
    // The line end that was due falls into the span of the letters that follow it.
    if (_lineDue) _text.letters += U'\n';
    _lineDue = false;
    _text.letters += letters;
  }

  void endSpan() {
    // Spans join without gaps, each beginning where the last ended: "a<b>bc</b>" gives ends 1 and
    // 3. Tags with no letters between them leave no span.
    const std::size_t begin = _text.spans.empty() ? 0 : _text.spans.back().end;
    if (_text.letters.size() > begin) _text.spans.push_back({_text.letters.size(), _style});
  }

  std::string_view _rest;
  TextStyle _base;
  TextStyle _style;
  const MarkupStyles& _styles;
  StyledText _text;
  std::vector<Tag> _open;
  bool _lineDue = false;
};

}  // namespace

StyledText readMarkup(std::string_view markup, const TextFormat& format, const MarkupStyles& styles) {
  // The cut counts bytes and may fall inside a tag, whose beginning is then shown as text.
  return Reader(markup.substr(0, LONGEST_MARKUP), format, styles).read();
}

}  // namespace om
