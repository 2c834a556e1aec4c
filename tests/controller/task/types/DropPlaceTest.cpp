/*
 * Checks that a blank in a tight row catches a value let go anywhere on its drop place. For each
 * kind of blank it builds three alike, fills them with what they already hold, lines them up by
 * their drop places and asks mostCovered which one a value belongs to.
 */
#include "controller/task/types/SentenceRow.hpp"
#include "controller/task/types/VerticalNumbersGroupController.hpp"
#include "tests/controller/task/ItemsTest.hpp"

namespace om {
namespace {

class DropPlaceTest : public ItemsTest {
 public:
  Ref<TypeItemController> addBlank(const std::string& kind, const std::string& answer) {
    if (kind == "cards" || kind == "numbers") return row->add(makeItem(kind, {answer}, {.isFill = true}));
    const auto group = row->add(make<VerticalNumbersGroupController>(
        "numbers", std::vector{answer}, NumbersGroupOptions{.isFill = true, .justified = "right"}));
    // Room for the whole answer, one tile for each character: 322 gets three.
    if (kind == "widened") group->setInvisibleWidth(static_cast<double>(answer.size()) * group->tileW());
    return group;
  }
  // As the pointer lets go of it.
  Ref<SliderItemController> letGo(const std::string& value, const std::string& kind, Point at) {
    auto tile = layer->add(makeValue(value, kind));
    // The point is the middle of the tile, so half its size is taken off each way.
    tile->setPosition(at.x - tile->width() / 2, at.y - tile->height() / 2);
    return tile;
  }
};

// Of three numbers close together each takes what is let go on it, from its first digit to its last.
TEST_F(DropPlaceTest, AllThatIsWrittenInABlankTakesValues) {
  const struct {
    const char* kind;
    const char* answer;
    std::vector<std::string> held;
    const char* next;
  } cases[] = {
      {"numbers", "345", {"300"}, "40"},    {"numbers", "2345", {"2000", "300"}, "40"},
      {"cards", "345", {"300", "40"}, "5"}, {"cards", "0.25", {"0.2"}, "0.05"},
      {"digits", "218", {"200"}, "10"},     {"digits", "218", {}, "10"},
      {"widened", "322", {"300"}, "20"},    {"widened", "322", {}, "20"},
      {"numbers", "3/4", {}, "3"},          {"numbers", "12/25", {}, "20"},
      {"numbers", "2 3/4", {}, "3"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(std::string(test.kind) + " " + test.answer);
    const std::string type = test.kind == std::string("cards") ? "cards" : "numbers";
    row->removeAll();
    std::vector<Ref<TypeItemController>> blanks;
    double right = 200;
    for (int i = 0; i < 3; ++i) {
      const auto blank = blanks.emplace_back(addBlank(test.kind, test.answer));
      // Filled before it is placed, so that the drop place is measured with the held value in it.
      for (const auto& value : test.held) drop(*blank, value, type);
      constexpr double GAP = 10;
      blank->setPosition(0, 200);
      // At x 0 the left edge of the drop place tells how far it is offset from the item. Taking
      // that off leaves gaps of 10 between the places, however wide each is.
      blank->setX(right + GAP - blank->dropPlace().left());
      right = blank->dropPlace().right();
    }
    for (const auto& blank : blanks) {
      const Rect place = blank->dropPlace();
      // At 0.02 and 0.98 the middle of the tile is barely inside, and the tile can reach over the
      // gap into the neighbour. The blank under its middle has to win even then.
      for (const double across : {0.02, 0.25, 0.5, 0.75, 0.98}) {
        for (const double down : {0.1, 0.5, 0.9}) {
          const auto value = letGo(test.next, type, {place.x + across * place.width, place.y + down * place.height});
          EXPECT_EQ(mostCovered(blanks, *value), blank) << across << " " << down;
          value->leave();
        }
      }
    }
  }
}

}  // namespace
}  // namespace om
