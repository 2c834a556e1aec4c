/*
 * Checks form texts in both directions, including sloppy ones from elsewhere.
 */
#include "platform/network/Form.hpp"

#include <gtest/gtest.h>

namespace om {
namespace {

TEST(FormTest, ReadsWhatItWrites) {
  const Fields fields = {{"narr", "3 + 4 = <b>7</b> & 50%"}, {"empty", ""}, {"two lines", "a\nb?\xC3\xA9"}};
  EXPECT_EQ(readForm(formText(fields)), fields);
  EXPECT_EQ(formText({{"a b", "1+1=2"}}), "a+b=1%2B1%3D2");
}

TEST(FormTest, ReadsWhatOthersWrite) {
  // The last value of a repeated name wins.
  EXPECT_EQ(readForm("a=x%20y&b=%2b&a=2"), (Fields{{"a", "2"}, {"b", "+"}}));
  EXPECT_EQ(readForm("&a=1&&b&c=d=e&"), (Fields{{"a", "1"}, {"b", ""}, {"c", "d=e"}}));
  // A percent sign without two hex digits after it stays as it is.
  EXPECT_EQ(readForm("a=100%&b=%4"), (Fields{{"a", "100%"}, {"b", "%4"}}));
  EXPECT_TRUE(readForm("Server too busy").empty());
  EXPECT_TRUE(readForm("").empty());
}

}  // namespace
}  // namespace om
