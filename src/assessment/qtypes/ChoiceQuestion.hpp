#pragma once

#include <set>
#include <string>
#include <vector>

#include "assessment/qtypes/NarratedQuestion.hpp"
#include "assessment/quentaUI/quentaUIdresser.hpp"

namespace om::assessment {

// A question with answers on cards, of which the pupil presses some. A card bears the letter of its answer.
class ChoiceQuestion : public NarratedQuestion {
 public:
  using NarratedQuestion::NarratedQuestion;

  [[nodiscard]] std::vector<std::string> pictures() const override;
  void begin() override;
  void narrated(const std::string& label) override;
  void refuseNext() override;

 protected:
  struct CardRules {
    bool underPicture = true;  // something besides them is shown: pictures get smaller cards
    bool wait = true;          // with their speakers, until the introduction was read
  };
  void addCards(const CardRules& rules);
  void placeCards(ShownPicture above);
  virtual void press(Sprite& card) = 0;
  [[nodiscard]] virtual std::string letters() const { return "abcd"; }
  [[nodiscard]] virtual double textSize() const;  // of the answers, before it is made to fit
  [[nodiscard]] double readingSize() const;       // of all texts of a reading item

  [[nodiscard]] const std::vector<Ref<Sprite>>& cards() const { return _cards; }
  [[nodiscard]] const std::string& content(const Sprite& card) const { return item().text(card.name() + "Content"); }
  [[nodiscard]] std::vector<std::string> texts() const;  // the answers that are no pictures
  [[nodiscard]] std::size_t longestText() const;         // in letters; 0 when all are pictures

  void mark(Sprite& card, bool marked);
  void markOnly(const Sprite* card);  // nullptr: none
  [[nodiscard]] const std::set<std::string>& marked() const { return _marked; }

 private:
  void showCards();
  void addCard(const std::string& letter);
  void dressCards(const CardRules& rules);
  [[nodiscard]] bool cardsSpeak() const;  // one of them at least
  [[nodiscard]] double rowGap() const;
  void fitBesidePassage(quentaUIdresser::Card& forText, quentaUIdresser::Card& forPicture) const;
  [[nodiscard]] int columnsBesidePassage() const { return longestText() > 0 ? 1 : 2; }

  std::vector<Ref<Sprite>> _cards;
  std::set<std::string> _marked;  // letters
};

}  // namespace om::assessment
