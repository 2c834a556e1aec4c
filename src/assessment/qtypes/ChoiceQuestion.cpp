/*
 * Lays out answers as cards and brings them in once the introduction was read. `addCards` first
 * makes all cards and then dresses them, because their number and the longest text decide size and
 * style; `placeCards` arranges them afterwards. Beside a passage both read what is left of the
 * room, so the question must have taken its part before. Waiting cards stay hidden until `begin`,
 * `narrated` or `refuseNext` leads to `showCards`. `_marked` holds the letters of the chosen cards
 * and keeps the hover effect off them.
 */
#include "assessment/qtypes/ChoiceQuestion.hpp"

#include <algorithm>

#include "assessment/qtypes/FittingText.hpp"
#include "assessment/quentaUI/ItemMarkup.hpp"
#include "assessment/quentaUI/quentaFX.hpp"
#include "assessment/quentaUI/quentaLayout.hpp"
#include "assessment/quentaUI/quentaTools.hpp"
#include "platform/Numbers.hpp"
#include "platform/text/Utf8.hpp"

namespace om::assessment {

namespace {

constexpr double SPEAKER = 16;  // as far as a speaker on the lower edge reaches into its card
constexpr double LEAST_READING_SIZE = 22;
constexpr double BESIDE_PASSAGE = 84;  // height of a card
constexpr double LEAST_BESIDE_PASSAGE = 44;
// A size of letters, unlike the two card heights above.
constexpr double MOST_BESIDE_PASSAGE = 28;
constexpr std::size_t LONG_TEXT = 34;  // letters; from there on texts begin at the left
constexpr std::size_t LONG_BESIDE_PASSAGE = 20;
constexpr std::size_t FRACTION_LENGTH = 10;  // letters for which a short text with fractions counts

}  // namespace

std::vector<std::string> ChoiceQuestion::pictures() const {
  std::vector<std::string> fields = {"qImg"};
  for (const char letter : letters()) fields.push_back(std::string(1, letter) + "Content");
  return picturesIn(fields);
}

void ChoiceQuestion::addCards(const CardRules& rules) {
  for (const char letter : letters()) {
    // An answer without content gets no card: with a, b and d filled in there are three, and they
    // are laid out as three.
    if (!item().text(std::string(1, letter) + "Content").empty()) addCard(std::string(1, letter));
  }
  dressCards(rules);
  if (!rules.wait) return;
  for (const auto& card : _cards) {
    card->setAlpha(0);
    card->setVisible(false);  // a transparent one could be pressed
  }
}

void ChoiceQuestion::addCard(const std::string& letter) {
  const auto card = add(make<Sprite>());
  card->setName(letter);
  card->setButton(true);
  Sprite* const pointed = card.get();
  on(*card, Pointer::Press, [this, pointed] { press(*pointed); });
  on(*card, Pointer::RollOver, [this, pointed](const PointerEvent& event) {
    // A touch gets no hover, and on a marked card it would take the place of the selection's
    // filter.
    if (!event.touch && !_marked.contains(pointed->name())) pointed->setFilter(quentaFX::HOVER);
  });
  on(*card, Pointer::RollOut, [this, pointed] {
    if (!_marked.contains(pointed->name())) pointed->removeFilter();
  });
  _cards.push_back(card);
}

void ChoiceQuestion::dressCards(const CardRules& rules) {
  using namespace quentaUIdresser;
  const std::size_t longest = longestText();
  // A length of 0 asks for a picture's card, as on the next line, so texts count as 1 at least.
  Card forText = choiceCard(std::max<std::size_t>(longest, 1), _cards.size(), rules.underPicture);
  Card forPicture = choiceCard(0, _cards.size(), rules.underPicture);
  if (hasPassage()) fitBesidePassage(forText, forPicture);
  forText.speaker = forPicture.speaker = cardsSpeak() ? SPEAKER : 0;

  const auto all = texts();
  const auto isMarkedUp = [](const std::string& text) { return kindOf(text) == TextKind::Marked; };
  // A text of 35 letters is the first to begin at the left, or one of 21 beside a passage. A
  // single answer with markup rules this out for all.
  const bool atLeft =
      longest > (hasPassage() ? LONG_BESIDE_PASSAGE : LONG_TEXT) && std::none_of(all.begin(), all.end(), isMarkedUp);
  ItemTextStyle style = textStyle(textSize());
  style.width = forText.width * forText.share;
  // All text answers share one size, the one at which the most demanding of them fits. What the
  // speaker covers comes off the height.
  style.size = fittingSize(all, style, forText.height * forText.share - forText.speaker);
  for (const auto& card : _cards) {
    if (isPicture(content(*card))) {
      dress(*card, forPicture, picture(content(*card)));
    } else {
      dress(*card, forText, make<ItemText>(content(*card), style), atLeft);
    }
    host().addNarrated({.object = card,
                        .file = item().text(card->name() + "AudioFile"),
                        .label = "choice",
                        .place = Narrated::Place::OnButton,
                        .waits = rules.wait});
  }
}

void ChoiceQuestion::fitBesidePassage(quentaUIdresser::Card& forText, quentaUIdresser::Card& forPicture) const {
  const auto columns = static_cast<std::size_t>(columnsBesidePassage());
  // Rounded up: three pictures in two columns take (3 + 1) / 2 = 2 rows. The least of 1 keeps the
  // next line from dividing by zero when there are no cards.
  const std::size_t rows = std::max((_cards.size() + columns - 1) / columns, std::size_t{1});
  // If 400 is left for 4 rows with a gap of 20, a card gets 400 / 4 - 20 = 80. Text cards are then
  // held between 44 and 84.
  const double height = (area::ABOVE_NEXT - room().y - area::LEAST_GAP) / static_cast<double>(rows) - rowGap();
  forText.width = room().width;
  forText.height = std::clamp(height, LEAST_BESIDE_PASSAGE, BESIDE_PASSAGE);
  // Square, and at most half as wide as the room, because pictures alone stand in two columns.
  forPicture.width = forPicture.height = std::clamp(height, LEAST_BESIDE_PASSAGE, (room().width - area::LEAST_GAP) / 2);
}

// One answer with a narration is enough to change gaps and text height for all cards, which keeps
// the rows even.
bool ChoiceQuestion::cardsSpeak() const {
  return std::any_of(_cards.begin(), _cards.end(),
                     [this](const auto& card) { return !item().text(card->name() + "AudioFile").empty(); });
}

// A speaker reaches out of its card.
double ChoiceQuestion::rowGap() const { return area::LEAST_GAP + (cardsSpeak() ? SPEAKER : 0); }

void ChoiceQuestion::placeCards(ShownPicture above) {
  above.gap = rowGap();
  // Here only the gap of `above` matters: the cards are centred between the top of the remaining
  // room and the line above the next button.
  if (hasPassage()) {
    const double top = room().y + area::LEAST_GAP;
    quentaLayout::centerInArea(_cards, {room().x, top, room().width, area::ABOVE_NEXT - top},
                               {.down = {above.gap, above.gap}, .columns = columnsBesidePassage()});
    return;
  }
  placeAnswers(_cards, room(), above);
}

std::vector<std::string> ChoiceQuestion::texts() const {
  std::vector<std::string> all;
  for (const char letter : letters()) {
    const std::string& text = item().text(std::string(1, letter) + "Content");
    if (!text.empty() && !isPicture(text)) all.push_back(text);
  }
  return all;
}

std::size_t ChoiceQuestion::longestText() const {
  std::size_t longest = 0;
  for (const auto& text : texts()) {
    // Counted in letters, not bytes: "año" is 3 long, though it takes 4 bytes.
    longest = std::max(longest, toLetters(quentaTools::stripSpecialChars(text)).size());
  }
  return longest;
}

double ChoiceQuestion::textSize() const {
  const std::size_t longest = longestText();
  if (toInt(item().text("ccsgrade")) > 5 && longest < 30) return quentaTools::QUESTION_SIZE;
  const auto all = texts();
  const bool fractions =
      std::any_of(all.begin(), all.end(), [](const auto& text) { return text.find("<f>") != std::string::npos; });
  // If an answer has a fraction, a longest text of 4 letters is sized as if it had 10, and so is
  // one of 18.
  return quentaTools::getFontSizeChoiceArea(fractions && longest < 20 ? FRACTION_LENGTH : longest);
}

// One size for question, content and answers: the smallest that any of them asks for. Beside a
// passage 30 is cut to 28. The lower limit comes last and so wins: 18 becomes 22.
double ChoiceQuestion::readingSize() const {
  double size = quentaTools::getFontSizePassage(toLetters(questionText()).size());
  const std::string& shown = shownContent();
  if (!shown.empty() && !isPicture(shown)) {
    size = std::min(size, quentaTools::getFontSizePassage(toLetters(shown).size()));
  }
  if (longestText() > 0) size = std::min(size, quentaTools::getFontSizeChoiceArea(longestText()));
  if (hasPassage()) size = std::min(size, MOST_BESIDE_PASSAGE);
  return std::max(size, LEAST_READING_SIZE);
}

void ChoiceQuestion::begin() {
  NarratedQuestion::begin();
  // Without narration there is nothing to wait for.
  if (!host().narratesByItself()) showCards();
}

void ChoiceQuestion::narrated(const std::string& label) {
  NarratedQuestion::narrated(label);
  // If both are read, the cards come in after the first, while the second may still be running;
  // the later call finds them visible already.
  if (label == "preAud" || label == "narAud") showCards();
}

void ChoiceQuestion::refuseNext() {
  showCards();  // a narration that the offer cuts short would never show them
  NarratedQuestion::refuseNext();
}

void ChoiceQuestion::showCards() {
  for (std::size_t i = 0; i < _cards.size(); ++i) {
    _cards[i]->setVisible(true);
    // All fades start together, but each lasts longer than the one before: with four cards 0.025,
    // 0.275, 0.525 and 0.775 seconds.
    const double seconds = (static_cast<double>(i) + 0.1) / static_cast<double>(_cards.size());
    tween(*_cards[i], seconds).alpha(1).ease(Ease::Linear);
  }
  host().showNarrated();
}

void ChoiceQuestion::mark(Sprite& card, bool marked) {
  if (marked) {
    _marked.insert(card.name());
    card.setFilter(quentaFX::SELECT);
    card.setColourOffset(-21, -11, -3);  // white paper turns pale blue
  } else {
    _marked.erase(card.name());
    card.removeFilter();
    card.setColourOffset(0, 0, 0);
  }
}

void ChoiceQuestion::markOnly(const Sprite* card) {
  // Goes through all cards, so that earlier marks are taken back. A nullptr equals no card and
  // clears them all.
  for (const auto& each : _cards) mark(*each, each.get() == card);
}

}  // namespace om::assessment
