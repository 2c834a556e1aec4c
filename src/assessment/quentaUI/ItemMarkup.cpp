/*
 * Turns the marked text of an item into a flat list of pieces. readPieces first sets line breaks
 * and empty boxes apart with blanks, then lets readFront take one word after another from the
 * front, where a group in braces may carry a word past a blank. Each word becomes one piece,
 * except that an underlined phrase is split into several by addPhrase. Groups that are not closed
 * are no error: their word stays text as written. The string views point into strings that their
 * callers keep alive.
 */
#include "assessment/quentaUI/ItemMarkup.hpp"

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <utility>

#include "assessment/quentaUI/quentaTools.hpp"

namespace om::assessment {

namespace {

using Kind = Piece::Kind;

constexpr auto NOWHERE = std::string_view::npos;

bool holds(std::string_view text, std::string_view part) { return text.find(part) != NOWHERE; }

struct Split {
  std::string before;
  std::string after;
};

// Around the first tag; what follows a second one is lost.
std::optional<Split> around(std::string_view word, std::string_view tag) {
  const auto at = word.find(tag);
  if (at == NOWHERE) return std::nullopt;
  const auto after = word.substr(at + tag.size());
  // Without a second tag find gives npos, and substr then takes all the rest. "1/2/3" around "/"
  // is 1 and 2.
  return Split{std::string(word.substr(0, at)), std::string(after.substr(0, after.find(tag)))};
}

// Where the group ends that begins with the brace at `from`; groups may hold groups.
std::size_t groupEnd(std::string_view text, std::size_t from) {
  if (from >= text.size() || text[from] != '{') return NOWHERE;
  int open = 0;
  for (std::size_t i = from; i < text.size(); ++i) {
    if (text[i] == '{') ++open;
    // Only the brace that brings the count back to 0 ends the group: in "{a{b}}" that is the one
    // at 5, not at 4.
    if (text[i] == '}' && --open == 0) return i;
  }
  return NOWHERE;
}

struct Groups {
  std::string before;
  std::vector<std::string> inside;
  std::string after;
  std::size_t length = 0;  // of the whole word, which is longer where groups hold blanks
};

// "2<f>{1}{4}." at the front of the text is 2, [1, 4] and a full stop.
std::optional<Groups> readGroups(std::string_view text, std::string_view tag, std::size_t count) {
  const auto begin = text.find(tag);
  if (begin == NOWHERE) return std::nullopt;
  Groups groups{std::string(text.substr(0, begin)), {}, {}};
  std::size_t at = begin + tag.size();
  for (std::size_t i = 0; i < count; ++i) {
    // Each group must begin right behind the one before; a blank between them, or a brace that is
    // not closed, makes the whole reading fail.
    const auto end = groupEnd(text, at);
    if (end == NOWHERE) return std::nullopt;
    groups.inside.emplace_back(text.substr(at + 1, end - at - 1));
    at = end + 1;
  }
  // The search for the blank starts behind the last group, so blanks inside do not count: "<f>{a
  // b}{4}" has length 11, though its first blank is at 5. At the end of the text find gives npos,
  // which min turns into the size.
  groups.length = std::min(text.find(' ', at), text.size());
  groups.after = text.substr(at, groups.length - at);
  return groups;
}

std::optional<Kind> readSign(std::string_view word, bool boxes) {
  static const std::map<std::string_view, Kind> SIGNS = {{"<angle>", Kind::Angle}, {"<emptybox>", Kind::EmptyBox},
                                                         {"<pi>", Kind::Pi},       {">>=", Kind::GreaterEqual},
                                                         {"<<=", Kind::LessEqual}, {"<br>", Kind::LineBreak}};
  // Where no boxes are wanted, a question mark stays text.
  if (word == "?" && boxes) return Kind::AnswerBox;
  const auto found = SIGNS.find(word);
  return found == SIGNS.end() ? std::nullopt : std::optional(found->second);
}

// "<sqrt>9", "<angle>ABC"
std::optional<Piece> readLabelled(std::string_view word) {
  static constexpr std::array<std::pair<std::string_view, Kind>, 5> TAGS = {{{"<sqrt>", Kind::Root},
                                                                             {"<cbrt>", Kind::CubeRoot},
                                                                             {"<seg>", Kind::Segment},
                                                                             {"<line>", Kind::Line},
                                                                             {"<triangle>", Kind::Triangle}}};
  for (const auto& [tag, kind] : TAGS) {
    // The order of TAGS decides, not the place in the word: the first tag of the list that occurs
    // anywhere is taken, and other tags stay in the parts.
    if (auto parts = around(word, tag)) return Piece{kind, std::move(parts->before), std::move(parts->after)};
  }
  return std::nullopt;
}

// What lies within one word. The order decides where a word holds several.
Piece readWord(std::string_view word, bool boxes) {
  const Piece asWritten{Kind::Text, "", std::string(word)};
  // A slash at the very front has nothing to stand above the bar, so "/2" is no fraction. around
  // cannot fail here, since the slash has been found.
  if (const auto slash = word.find('/'); slash != NOWHERE && slash > 0) {
    auto parts = *around(word, "/");
    return {Kind::Fraction, "", std::move(parts.before), std::move(parts.after)};
  }
  if (holds(word, "<rpt>")) {
    // Only the word is handed over, not the whole text, so a group with a blank in it is cut off,
    // fails and stays as written. The same holds for the exponent below.
    auto digits = readGroups(word, "<rpt>", 1);
    return digits ? Piece{Kind::Repeating, digits->before, digits->inside[0], "", digits->after} : asWritten;
  }
  if (const auto at = word.find("<power>"); at != NOWHERE && at > 0) {
    // Without braces the exponent takes all the rest: "x<power>2" has 2 as upper and x as lower.
    // With them something may follow: "x<power>{2}+1" keeps "+1" as after.
    if (!holds(word, "<power>{")) {
      auto parts = *around(word, "<power>");
      return {Kind::Power, "", std::move(parts.after), std::move(parts.before)};
    }
    auto exponent = readGroups(word, "<power>", 1);
    return exponent ? Piece{Kind::Power, "", exponent->inside[0], exponent->before, exponent->after} : asWritten;
  }
  if (const auto sign = readSign(word, boxes)) return {*sign};
  if (auto angle = around(word, "<angle>")) return {Kind::Angle, std::move(angle->before), std::move(angle->after)};
  return readLabelled(word).value_or(asWritten);
}

struct Read {
  Piece piece;
  std::size_t length = 0;
};

Read readFront(std::string_view text, bool boxes) {
  // At a blank, or in an empty text, the word is empty and becomes a Text piece without letters.
  const std::size_t length = std::min(text.find(' '), text.size());
  const auto word = text.substr(0, length);
  // Looked for in the word but read from the text, as the groups may hold blanks. It comes before
  // readWord, whose test for a slash would otherwise tear "<f>{1/2}{3}" apart.
  if (holds(word, "<f>")) {
    const auto f = readGroups(text, "<f>", 2);
    if (!f) return {{Kind::Text, "", std::string(word)}, length};
    return {{Kind::Fraction, f->before, f->inside[0], f->inside[1], f->after}, f->length};
  }
  Piece piece = readWord(word, boxes);
  // Underlining counts only if readWord found nothing else in the word.
  if (piece.kind == Kind::Text && holds(word, "<u>{")) {
    if (const auto u = readGroups(text, "<u>", 1))
      return {{Kind::Underlined, u->before, u->inside[0], "", u->after}, u->length};
  }
  return {std::move(piece), length};
}

// "5=<emptybox>." becomes "5= <emptybox> ."; parts of fractions, exponents and the like stay whole.
std::string separateBlanks(std::string text) {
  const std::string blank = "<emptybox>";
  // Neighbours that show the box to be a part of something: braces, a slash or the brackets of
  // another tag.
  const auto belongs = [&](std::size_t at) { return at < text.size() && holds("{}/<>", text.substr(at, 1)); };
  for (auto at = text.find(blank); at != std::string::npos; at = text.find(blank, at + blank.size())) {
    const auto end = at + blank.size();
    if ((at > 0 && belongs(at - 1)) || belongs(end)) continue;
    // Behind the box first, while `end` still holds. The blank in front then moves the box on by
    // one, and at++ follows it, so that the next search starts behind this box and does not find
    // it again.
    if (end < text.size() && text[end] != ' ') text.insert(end, 1, ' ');
    if (at > 0 && text[at - 1] != ' ') text.insert(at++, 1, ' ');
  }
  return text;
}

// Of what ends the line at the front of the text, however it is written; 0 if nothing does.
std::size_t breakLength(std::string_view text) {
  for (const std::string_view mark : {"<br>", "<br/>", "<br />", "\n"})
    if (text.starts_with(mark)) return mark.size();
  return 0;
}

// "one<br>two" becomes "one <br> two"; in groups it stays.
std::string separateLines(std::string_view text) {
  std::string separated;
  int open = 0;
  while (!text.empty()) {
    // "<= 0" rather than "== 0", so that a closing brace too many does not keep later breaks from
    // counting.
    const std::size_t length = open <= 0 ? breakLength(text) : 0;
    if (length == 0) {
      open += text.front() == '{' ? 1 : text.front() == '}' ? -1 : 0;
      separated += text.front();
      text.remove_prefix(1);
      continue;
    }
    // Blanks are added only where there is none, as two in a row would give an empty piece.
    if (!separated.empty() && separated.back() != ' ') separated += ' ';
    separated += "<br>";
    text.remove_prefix(length);
    if (!text.empty() && text.front() != ' ') separated += ' ';
  }
  return separated;
}

// An underlined phrase may go on in the next line: each of its words is a piece, with the blank behind it.
void addPhrase(std::vector<Piece>& pieces, Piece phrase) {
  // Breaks inside the group were left alone by the first pass and are separated only here.
  const std::string lines = separateLines(phrase.upper);
  std::string_view rest = lines;
  // Runs for all words but the last, which keeps what follows the phrase. "(<u>{two words}." gives
  // "two " with "(" before it, then "words" with "." after it.
  for (Read word = readFront(rest, false); word.length < rest.size(); word = readFront(rest, false)) {
    if (word.piece.kind == Kind::LineBreak) {
      pieces.push_back(word.piece);
    } else {
      // exchange gives what stands before the phrase to its first word only.
      pieces.push_back(
          {Kind::Underlined, std::exchange(phrase.before, ""), std::string(rest.substr(0, word.length + 1))});
    }
    rest.remove_prefix(word.length + 1);
  }
  phrase.upper = rest;
  pieces.push_back(std::move(phrase));
}

}  // namespace

TextKind kindOf(std::string_view text) {
  if (quentaTools::isPassageHTML(text)) return TextKind::Passage;
  // The question mark needs a blank on both sides, so one that ends a sentence does not make a
  // text marked. A slash does so anywhere.
  static constexpr std::array<std::string_view, 18> MARKS = {
      " ? ",   "/",     "<f>", "<power>", "<sqrt>", "<cbrt>", "<angle>", "<triangle>", "<line>",
      "<seg>", "<rpt>", "<u>", "<i>",     "<pi>",   ">>=",    "<<=",     "<emptybox>", "<br>"};
  const bool marked =
      text == "?" || std::any_of(MARKS.begin(), MARKS.end(), [&](auto mark) { return holds(text, mark); });
  return marked ? TextKind::Marked : TextKind::Plain;
}

bool hasBlank(const std::string& text) {
  const auto pieces = readPieces(text, false);
  return std::any_of(pieces.begin(), pieces.end(), [](const Piece& piece) {
    constexpr auto BOX = "<emptybox>";
    // In a fraction the box must be the whole upper or lower part. One in an exponent is not
    // counted, so withBlank would still add another.
    return piece.kind == Kind::EmptyBox || (piece.kind == Kind::Fraction && (piece.upper == BOX || piece.lower == BOX));
  });
}

std::string withBlank(std::string text) { return hasBlank(text) ? text : std::move(text) + " <emptybox>"; }

std::vector<Piece> readPieces(std::string_view text, bool boxes) {
  std::vector<Piece> pieces;
  // Lines before boxes: in "5=<emptybox><br>" the bracket behind the box would otherwise make it
  // look like a part of something, and it would stay stuck to "5=".
  const std::string separated = separateBlanks(separateLines(text));
  text = separated;
  while (true) {
    auto [piece, length] = readFront(text, boxes);
    if (piece.kind == Kind::Underlined) {
      addPhrase(pieces, std::move(piece));
    } else {
      pieces.push_back(std::move(piece));
    }
    // Tested after the piece is added, so even an empty text gives one piece. A blank at the very
    // end gives an empty last one.
    if (length >= text.size()) return pieces;
    text.remove_prefix(length + 1);
  }
}

}  // namespace om::assessment
