/*
 * Checks how a query, the host's own or that of a given link, turns into pairs in the order of
 * their names.
 */
#include "utils/UrlUtil.hpp"

#include <gmock/gmock.h>

#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;

class UrlUtilTest : public PlatformTest {};

TEST_F(UrlUtilTest, ReadsAQueryOnlyInAPage) {
  // Only taskID, a and acct are whole: a value starts after the first equals sign, the later acct
  // wins and its %20 stays as it is.
  host.query = "taskID=15&x&=y&a=b=c&acct=1%202&acct=3%204";
  EXPECT_THAT(UrlUtil::readQueryString(), IsEmpty());
  host.type = "PlugIn";
  EXPECT_THAT(UrlUtil::readQueryString(), ElementsAre(Pair("a", "b=c"), Pair("acct", "3%204"), Pair("taskID", "15")));
  EXPECT_THAT(UrlUtil::readQueryString("app://start?taskID=7?code=1"), ElementsAre(Pair("taskID", "7")));
  EXPECT_THAT(UrlUtil::readQueryString("app://start"), IsEmpty());
}

TEST_F(UrlUtilTest, KeepsTextsUnderTheirKeys) {
  EXPECT_EQ(UrlUtil::getAppInfo("orvantamathacctnum"), "");
  UrlUtil::saveAppInfo("orvantamathacctnum", "1234");
  EXPECT_EQ(UrlUtil::getAppInfo("orvantamathacctnum"), "1234");
}

}  // namespace
}  // namespace om
