/*
 * Checks that a text field is as wide as its text until it becomes an input of fixed width, and
 * that tags in a text are read only on request.
 */
#include "utils/TextField.hpp"

#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

class TextFieldTest : public PlatformTest {};

TEST_F(TextFieldTest, SizesItselfUnlessSomethingIsTypedIntoIt) {
  const auto label = make<TextField>("Account #", TextFieldStyle{.size = 24});
  EXPECT_NEAR(label->width(), label->textWidth() + 4, 0.01);

  const auto input = make<TextField>("", TextFieldStyle{.size = 24, .width = 348, .input = true});
  const double height = input->height();
  EXPECT_NEAR(height, label->height(), 0.01);
  // Two hundred letters and a second line need far more room than this, so a field that still
  // followed its text would grow here.
  input->setText(std::string(200, 'w') + "\nnext line");
  EXPECT_EQ(input->height(), height);
  EXPECT_EQ(input->width(), 348);
}

TEST_F(TextFieldTest, ReadsMarkupOnlyWhenAsked) {
  EXPECT_EQ(make<TextField>("10<sup>2</sup>", TextFieldStyle{.markup = true})->text(), "102");
  EXPECT_EQ(make<TextField>("10<sup>2</sup>")->text(), "10<sup>2</sup>");
}

}  // namespace
}  // namespace om
