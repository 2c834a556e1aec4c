/*
 * Solves the items of the practice bank on the screen in three ways, right, wrong and not at all,
 * and compares the answer and its score with what the solver expects. Each item gets its pictures
 * from the server's own drawing code before it is shown.
 */
#include "assessment/CAT/itemScoring.hpp"
#include "platform/drawing/ImageFile.hpp"
#include "server/assessment/ItemBank.hpp"
#include "server/assessment/ItemPictures.hpp"
#include "tests/assessment/qtypes/QuestionTest.hpp"
#include "tests/support/ItemSolver.hpp"

namespace om::assessment {

using Way = ItemSolver::Way;

// Every item that is served.
class EveryItemTest : public QuestionTest, public ::testing::WithParamInterface<Way> {
 protected:
  void showItem(const std::map<std::string, std::string>& item) {
    for (const auto& [name, value] : item) {
      if (!isPicture(value)) continue;
      const auto png = itemPicture(value.substr(0, value.find(".png")));
      ASSERT_TRUE(png) << value;
      // Has to be filled before show(), which builds the question with the pictures that the host
      // has.
      host.pictures[value] = readImage({png->begin(), png->end()});
    }
    show(item);
  }
};

TEST_P(EveryItemTest, GivesTheAnswerAndIsWorthWhatItsKeySays) {
  const ItemBank bank(PRACTICE_CONTENT);
  ItemSolver solver(*this, [this](double seconds) { run(seconds); });
  int answered = 0;
  for (const auto& [id, fields] : bank.items()) {
    const Item item(fields);
    if (item.text("qType").size() != 1) continue;  // those kinds have no screen
    SCOPED_TRACE(id + ", kind " + item.text("qType") + ", key " + item.text("sCorrect"));
    // Mouse and finger take turns: items 0, 2, 4 and so on are done with the mouse.
    touch = answered % 2 == 1;
    host.reading = item.text("orvantaID").starts_with("E");
    showItem(fields);
    const auto [answer, score] = solver.solve(item, GetParam());
    EXPECT_EQ(question->answer(), answer);
    EXPECT_EQ(itemScoring::scoreItem(item, question->answer()), score);
    // Wrong or missing answers may leave the question incomplete.
    EXPECT_TRUE(question->isComplete() || GetParam() != Way::Right);
    ++answered;
  }
  // An empty bank would pass the loop without a single check.
  EXPECT_GT(answered, 200);
}

INSTANTIATE_TEST_SUITE_P(Ways, EveryItemTest, ::testing::Values(Way::Right, Way::Wrong, Way::Nothing),
                         [](const auto& way) {
                           return way.param == Way::Right ? "Right" : way.param == Way::Wrong ? "Wrong" : "Nothing";
                         });

}  // namespace om::assessment
