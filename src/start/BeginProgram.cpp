/*
 * Clears the four models first, so that the program object is built and put on the stage with
 * nothing left from an earlier run. Outside a web page it then hands over the arguments of this
 * launch, and has the host report later launches to the same onInvoke.
 */
#include "start/BeginProgram.hpp"

#include "controller/task/TopBarController.hpp"
#include "model/AppModel.hpp"
#include "model/MasteryModel.hpp"
#include "model/TaskModel.hpp"
#include "model/UserModel.hpp"
#include "platform/display/Stage.hpp"
#include "start/OrvantaMath.hpp"
#include "utils/UrlUtil.hpp"

namespace om {

void beginProgram() {
  AppModel::reset();
  UserModel::reset();
  TaskModel::reset();
  MasteryModel::reset();

  auto& platform = Platform::current();
  const auto program = make<OrvantaMath>();
  // Before the program itself listens, which then sends what it has not sent yet.
  platform.host().whenClosing(*program, TopBarController::saveFinishedTask);
  platform.stage().add(program);
  if (UrlUtil::isWebPage()) return;
  program->onInvoke(platform.host().launchArguments());
  platform.host().whenLaunched(*program, [&program = *program](const auto& arguments) { program.onInvoke(arguments); });
}

}  // namespace om
