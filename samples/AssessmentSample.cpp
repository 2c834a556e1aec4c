/*
 * Fills a white stage with texts that exercise the tags and entities of item texts at several
 * sizes, and sets a group of answer cards below them. The constructor does the whole work: texts
 * go through write(), which puts them at the left border, while the cards are dressed one by one
 * and then laid out together. Nothing listens or changes afterwards.
 */
#include "assessment/Area.hpp"
#include "assessment/quentaUI/ItemText.hpp"
#include "assessment/quentaUI/quentaLayout.hpp"
#include "assessment/quentaUI/quentaUIdresser.hpp"
#include "platform/display/Stage.hpp"
#include "samples/Samples.hpp"

namespace om {

namespace {

using namespace assessment;

// Texts as items write them, and cards with answers.
class AssessmentSample : public Sprite {
 public:
  AssessmentSample() {
    graphics().rect({0, 0, Stage::WIDTH, Stage::HEIGHT}, fill(0xFFFFFF));
    write("Which equals <f>{1}{2} of 3<power>{2} + 7 &times; <sqrt>16 - 2<f>{1}{4} ?", 30, 20);
    write("A 3/4 and 12/100 ; 0.<rpt>{3} is <u>{not more} than ? ; <f>{<emptybox>}{8} or <f>{5}{<emptybox>}", 30, 90);
    write("<angle> ABC and <angle>PQR ; <seg>AB, <line>CD <triangle>EFG 2<cbrt>27 <i>x + <i>y >>= 4 <<= 5 <pi>", 30,
          160);
    write("x<power>{2}y<power>{3} <emptybox> + 5 = 12 &divide; 3 &cent; 45&deg; km<per>h", 48, 240);
    write(
        "A long question that needs more than a line: what is <f>{3}{4} of the way from 0 to 1 on the line, when every "
        "step is <f>{1}{8} long and 2<power>{2} steps are done?",
        30, 315);
    write("Small: <f>{1}{2} of 3<power>{2} and 7/8 are here.", 18, 455);
    write(
        "<p>Ann has <em>three</em> apples. She gives one to Tom and keeps the others for a long while, until she is "
        "hungry.</p><p>Then she eats one.</p>",
        20, 485, 500);
    std::vector<Ref<Sprite>> cards;
    // The cards are children of this sprite from add() on; the vector gathers them so that they
    // can be centred as one group once the last is dressed.
    for (const auto* const text : {"9/2", "<sqrt>9", "3<power>{2}", "55"}) {
      const auto card = cards.emplace_back(add(make<Sprite>()));
      quentaUIdresser::dress(*card, quentaUIdresser::choiceCard(3, 4, false),
                             make<ItemText>(text, ItemTextStyle{.size = 42}));
    }
    quentaLayout::centerInArea(cards, {area::BORDER, 600, area::TEXT_WIDTH, 150});
  }

 private:
  // Size comes before y and both are doubles, so a swap would still compile: write(text, 30, 20)
  // is size 30 at y 20.
  void write(const std::string& text, double size, double y, double width = area::TEXT_WIDTH) {
    add(make<ItemText>(text, ItemTextStyle{.size = size, .width = width}))->setPosition(area::BORDER, y);
  }
};

}  // namespace

Ref<Sprite> makeAssessmentSample() { return make<AssessmentSample>(); }

}  // namespace om
