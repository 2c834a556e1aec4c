#pragma once

#include <optional>
#include <string>
#include <vector>

#include "controller/Speaking.hpp"
#include "controller/task/types/AbstractType.hpp"
#include "controller/task/types/fractions/BarPlan.hpp"
#include "controller/task/types/fractions/CountedParts.hpp"
#include "controller/task/types/fractions/PartsBar.hpp"
#include "platform/time/Sequence.hpp"

namespace om {

// What the tasks with fraction bars and those with decimal bars have in common: a row of bars and a row of numbers that
// say the same sentence. The pupil cuts and paints bars, fills in numbers, or finds the sign between two bars. The
// check counts parts and pairs those of the two sides off; a right sentence is spoken.
//
// What the pupil has made is asked of the bars themselves: nothing else remembers it. A row of bars may be hidden until
// a hint or the check brings it in; then it shows the numbers that the pupil has filled in.
class PartsTask : public AbstractType {
 public:
  using AbstractType::AbstractType;

  [[nodiscard]] std::string flaw() const override;
  [[nodiscard]] bool allFills() override;

 protected:
  using Parts = fractions::Parts;
  using Term = fractions::Term;

  struct Look {
    double top = 0;  // of the first row
    double rowGap = 0;
    double barWidth = 0;
    double barHeight = 0;
    double tileGap = 0;
    double pause = 0;      // between words and after counting
    bool inLines = false;  // each side of the sentence has a line of bars of its own
  };
  struct Bar {
    fractions::BarPlan plan;
    Ref<PartsBar> view;
    [[nodiscard]] Parts now() const { return {view->numerator(), view->denominator()}; }
  };

  void init() override;
  void onHitTest(const HitTest& drop) override;
  [[nodiscard]] bool isCorrect() override;
  void taskCheckingSequence() override;
  double resetFillinsWithErrors() override;
  [[nodiscard]] bool hintAvailable() override;
  double giveTaskTypeHint() override;
  double populateNextEmptyFillin() override;
  void onValuesChanged() override;
  void onFillInComplete(const Ref<TypeItemController>& blank, const Ref<SliderItemController>& value) override;

  // --- What a family does in its own way. ---

  [[nodiscard]] virtual Look look() const = 0;
  // Of the sentences that it can show; none: all with a fraction or a decimal.
  [[nodiscard]] virtual std::vector<std::string> forms() const;
  [[nodiscard]] virtual bool wholesHaveBars() const { return true; }
  [[nodiscard]] virtual bool canAsk(const Term& term, const DisplayRow& row) const;  // for it, where the row names it
  [[nodiscard]] virtual bool needsBars() const { return _taskType <= fractions::type::NAME; }
  [[nodiscard]] virtual Ref<PartsBar> makeBar(const fractions::BarPlan& plan, const PartsBarOptions& options) const = 0;
  virtual void buildBars(const std::vector<int>& fills);
  [[nodiscard]] virtual Ref<TypeItemController> makeTile(const Term& term, const std::vector<int>& fills) const;
  [[nodiscard]] virtual NumberSpeech::Style style() const { return NumberSpeech::Style::Plain; }  // of spoken amounts
  [[nodiscard]] virtual std::string wordFor(const std::string& sign) const;
  virtual double showParts();  // of all bars
  [[nodiscard]] virtual bool showsWhereSumIsWrong() const { return true; }
  virtual double tellWrongSentence() { return 0; }
  void followNumbers();        // the bars, where they were hidden at first
  virtual void showNumbers();  // on the bars, as far as the pupil has filled them in
  [[nodiscard]] virtual bool hasOwnHint() const;
  virtual double giveOwnHint();

  // --- Rows. ---

  void addToBarRow(std::size_t term, const Ref<Sprite>& item);
  void clearBarRow();
  [[nodiscard]] virtual double middleOf(const Sprite& item) const;  // the line around which it lies
  virtual void placeBarRow();
  Bar& addBar(const fractions::BarPlan& plan);
  // Places everything anew, after bars have grown or a row has come in. What is too wide becomes smaller.
  void arrange(double seconds);
  double showBars();

  // --- Speaking. ---

  // All that shows this term.
  [[nodiscard]] virtual std::vector<Ref<Sprite>> shownFor(std::size_t term) const;
  // One part of an amount's tile; the tile itself when it has no parts.
  [[nodiscard]] std::vector<Ref<Sprite>> numeratorOf(std::size_t term) const;
  [[nodiscard]] std::vector<Ref<Sprite>> denominatorOf(std::size_t term) const;
  // What the pupil has made of it, where that is right; else what stands there.
  [[nodiscard]] std::string spokenAmount(std::size_t term) const;
  double speakSentence(double pause);  // between its words
  double compareBars();                // "Compare this fraction and this fraction."
  virtual double speakAmount();        // what the one bar of types 2 and 3 shows

  // --- Checking. ---

  virtual Sequence checkAmount();
  virtual Sequence checkSentence();
  void finishCheck();               // hides what was counted
  double countParts(double pause);  // of all bars together, with a pause after each
  double showPaintedParts();
  [[nodiscard]] bool isWrong(const Bar& bar) const;
  [[nodiscard]] bool isCutRight() const;
  double markWrongCuts();
  [[nodiscard]] std::vector<Parts> barsNow() const;
  // While parts are counted together, they have one size: 1/4 is 2/8 beside 6/8. Uncut wholes are counted as they are,
  // or cut, too.
  double cutAlike(int parts, bool wholesToo = false);
  void showAgain(const std::vector<Parts>& bars);

  // The sign between two given bars is asked for.
  [[nodiscard]] bool comparesBars() const { return _taskType == fractions::type::FIND_SIGN; }
  [[nodiscard]] bool isSum() const;  // or a difference
  [[nodiscard]] bool buildsBars() const;
  [[nodiscard]] Parts heldIn(std::size_t term) const;  // by its tile
  [[nodiscard]] std::size_t amount() const;            // the last term that is a fraction or a decimal
  [[nodiscard]] bool isImproper() const { return fractions::hasImproper(_terms); }

  fractions::Terms _terms;
  std::vector<Bar> _bars;
  std::vector<Ref<TypeItemController>> _tiles;  // of the row of numbers: the i-th is that of the i-th term
  bool _longBars = false;
  bool _barsHidden = false;
  bool _barsFollow = false;
  bool _touched = false;  // some bar, by the pupil or the help
  bool _hintGiven = false;

 private:
  struct BarRowItem {
    std::size_t term;
    Ref<Sprite> item;
  };

  void readTask();
  void buildRows();
  void buildTiles(const std::vector<int>& fills);
  void addPartsWord();
  void loadBarsMade() const;
  void loadNumbersHeld() const;
  void placeBarsInColumn();
  [[nodiscard]] int lineOf(std::size_t term) const;
  [[nodiscard]] fractions::OtherCuts otherCuts(const fractions::BarPlan& plan) const;

  Sequence check();
  Sequence checkCut();
  Sequence checkSum();
  double countPainted(const Bar& bar);
  double pairOff();
  double takeAway();
  void light(const fractions::CountedPart& part);
  [[nodiscard]] std::size_t firstRightBar() const;
  double matchBars();
  [[nodiscard]] std::optional<Parts> madeOf(std::size_t term) const;

  double takeBack(const Bar& bar);
  [[nodiscard]] std::vector<Spoken> otherName(const Parts& made, const std::vector<Ref<Sprite>>& shown,
                                              const Parts& given, const std::vector<Ref<Sprite>>& shownGiven) const;
  double speakOtherName();
  double speakPartsWord();
  double speakDivision(int parts, const std::vector<Ref<Sprite>>& shown);
  double speakPaintedParts();
  double speakWrongBar();
  bool helpWithBars();

  std::vector<BarRowItem> _barRow;
  std::vector<Ref<Sprite>> _shownRows;  // from the top
  bool _isList = false;                 // of numbers, with commas
  Ref<Sprite> _partsWord;               // type 1 shows it
};

}  // namespace om
