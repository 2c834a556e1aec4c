/*
 * Changes the static fields of the models and checks that reset brings back their first values,
 * reading the settings anew with the environment ahead of the file.
 */
#include <cmath>
#include <cstdlib>

#include "model/AppModel.hpp"
#include "model/TaskModel.hpp"
#include "tests/support/TestPlatform.hpp"

namespace om {
namespace {

class ModelsTest : public PlatformTest {};

TEST_F(ModelsTest, StartAnewWithTheirFirstValues) {
  TaskModel::studentMDA = 9;
  TaskModel::tasks = {{.taskID = 5101}};
  AppModel::sliderItemWidth = 93;
  TaskModel::reset();
  AppModel::reset();
  EXPECT_EQ(TaskModel::studentMDA, 3);
  EXPECT_TRUE(TaskModel::tasks.empty());
  EXPECT_TRUE(std::isnan(AppModel::sliderItemWidth));
}

TEST_F(ModelsTest, ReadSettingsFromTheFileAndFirstFromTheEnvironment) {
  setenv("ORVANTA_API_PATH", "http://elsewhere/api", 1);
  AppModel::reset();
  EXPECT_EQ(AppModel::apiPath, "http://elsewhere/api");
  EXPECT_EQ(AppModel::assetsPath, "http://127.0.0.1:8737");
  // The variable would outlive this test; removing it before the second reset also leaves the
  // file's path for later tests.
  unsetenv("ORVANTA_API_PATH");
  AppModel::reset();
  EXPECT_EQ(AppModel::apiPath, "http://127.0.0.1:8737/api");
}

}  // namespace
}  // namespace om
