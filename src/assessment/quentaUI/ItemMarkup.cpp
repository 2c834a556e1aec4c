#include "assessment/quentaUI/ItemMarkup.hpp"

#include <algorithm>
#include <array>
#include <map>
#include <optional>

namespace om::assessment {

namespace {

using Kind = Piece::Kind;

bool holds(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

// Words up to the next blank; a group in braces may hold blanks of its own.
class Words {
 public:
  explicit Words(std::string_view text) : _rest(text) {}

  [[nodiscard]] bool atEnd() const { return _over; }
  std::string next() {
    const auto blank = _rest.find(' ');
    std::string word(_rest.substr(0, blank));
    _over = blank == std::string_view::npos;
    _rest.remove_prefix(_over ? _rest.size() : blank + 1);
    return word;
  }
  void close(std::string& word, std::ptrdiff_t groups) {
    while (std::count(word.begin(), word.end(), '}') < groups && !atEnd()) word += ' ' + next();
  }

 private:
  std::string_view _rest;
  bool _over = false;
};

struct Groups {
  std::string before;
  std::vector<std::string> inside;
  std::string after;
};

// "2<f>{1}{4}." is 2, [1, 4] and a full stop.
std::optional<Groups> readGroups(const std::string& word, const std::string& tag, std::size_t count) {
  const auto begin = word.find(tag + '{');
  if (begin == std::string::npos) return std::nullopt;
  Groups groups{word.substr(0, begin), {}, {}};
  std::size_t at = begin + tag.size();
  for (std::size_t i = 0; i < count; ++i) {
    const auto end = word.find('}', at);
    if (at >= word.size() || word[at] != '{' || end == std::string::npos) return std::nullopt;
    groups.inside.push_back(word.substr(at + 1, end - at - 1));
    at = end + 1;
  }
  groups.after = word.substr(at);
  return groups;
}

std::optional<Piece> readSigned(const std::string& word) {
  static const std::array<std::pair<const char*, Kind>, 6> SIGNS = {{{"<angle>", Kind::Angle},
                                                                     {"<sqrt>", Kind::Root},
                                                                     {"<cbrt>", Kind::CubeRoot},
                                                                     {"<seg>", Kind::Segment},
                                                                     {"<line>", Kind::Line},
                                                                     {"<triangle>", Kind::Triangle}}};
  for (const auto& [tag, kind] : SIGNS) {
    const auto at = word.find(tag);
    if (at != std::string::npos) return Piece{kind, word.substr(0, at), word.substr(at + std::string(tag).size())};
  }
  return std::nullopt;
}

Piece readPiece(std::string word, Words& words, bool boxes) {
  static const std::map<std::string, Kind> WHOLE = {{"<emptybox>", Kind::EmptyBox},
                                                    {"<pi>", Kind::Pi},
                                                    {">>=", Kind::GreaterEqual},
                                                    {"<<=", Kind::LessEqual},
                                                    {"<br>", Kind::LineBreak}};
  if (const auto found = WHOLE.find(word); found != WHOLE.end()) return {found->second};
  if (word == "?" && boxes) return {Kind::AnswerBox};
  if (holds(word, "<f>")) words.close(word, 2);
  if (holds(word, "<u>{")) words.close(word, 1);
  if (const auto f = readGroups(word, "<f>", 2))
    return {Kind::Fraction, f->before, f->inside[0], f->inside[1], f->after};
  if (const auto slash = word.find('/'); slash != std::string::npos && slash > 0 && !holds(word, "<")) {
    return {Kind::Fraction, "", word.substr(0, slash), word.substr(slash + 1)};
  }
  if (const auto r = readGroups(word, "<rpt>", 1)) return {Kind::Repeating, r->before, r->inside[0], "", r->after};
  if (const auto p = readGroups(word, "<power>", 1); p && !p->before.empty()) {
    return {Kind::Power, "", p->inside[0], p->before, p->after};
  }
  if (const auto at = word.find("<power>"); at != std::string::npos && at > 0) {
    return {Kind::Power, "", word.substr(at + 7), word.substr(0, at)};
  }
  if (const auto piece = readSigned(word)) return *piece;
  if (const auto u = readGroups(word, "<u>", 1)) return {Kind::Underlined, u->before, u->inside[0], "", u->after};
  return {Kind::Text, "", word};
}

}  // namespace

TextKind kindOf(std::string_view text) {
  if (holds(text, "</p>") || holds(text, "</span>")) return TextKind::Passage;
  static constexpr std::array<std::string_view, 17> MARKS = {
      " ? ",   "/",     "<f>", "<power>", "<sqrt>", "<cbrt>", "<angle>", "<triangle>", "<line>",
      "<seg>", "<rpt>", "<u>", "<i>",     "<pi>",   ">>=",    "<<=",     "<emptybox>"};
  const bool marked = text == "?" || holds(text, "<br>") ||
                      std::any_of(MARKS.begin(), MARKS.end(), [&](auto mark) { return holds(text, mark); });
  return marked ? TextKind::Marked : TextKind::Plain;
}

std::vector<Piece> readPieces(std::string_view text, bool boxes) {
  std::vector<Piece> pieces;
  Words words(text);
  while (!words.atEnd()) {
    const std::string word = words.next();
    pieces.push_back(readPiece(word, words, boxes));
  }
  return pieces;
}

}  // namespace om::assessment
