/*
 * Fills three dependent lists and turns each choice into a request for the next: a level asks for
 * difficulties, a difficulty for ids, an id for the task itself. The choice is written to
 * TaskModel before the request goes out, since the events carry no data. Each choice also hides or
 * empties what depended on the earlier one.
 */
#include "controller/task/TaskBrowser.hpp"

#include "event/AppEvent.hpp"
#include "event/DataEvent.hpp"
#include "model/TaskModel.hpp"
#include "platform/Numbers.hpp"
#include "platform/widgets/ComboBox.hpp"

namespace om {

namespace {

constexpr Point PLACE{60, 15};

void fill(ComboBox& list, const Json& values) {
  list.clear();
  // The empty entry stands for no choice; picking it sends no request.
  list.addEntry("");
  for (const auto& value : asTexts(values)) list.addEntry(value);
}

}  // namespace

TaskBrowser::TaskBrowser(Sprite& topBar) : _view(topBar.add(make<TaskSelectorView>())) {
  _view->setPosition(PLACE);
  _view->level().list->whenChosen(*this, [this] { chooseLevel(); });
  _view->difficulty().list->whenChosen(*this, [this] { chooseDifficulty(); });
  _view->id().list->whenChosen(*this, [this] { chooseId(); });
  _dispatcher.dispatchEvent(DataEvent::GET_TASK_DEF_LEVELS);
}

// The data of a level is its number and the skill's: "3.2".
void TaskBrowser::fillLevels(const Json& rows) {
  ComboBox& list = *_view->level().list;
  list.clear();
  list.addEntry("");
  if (!rows.is_array()) return;
  for (const auto& row : rows) {
    // A row needs three columns. [3, 2, "Tens"] becomes the entry "3.2: Tens" with "3.2" as its
    // data, and shorter rows are passed over.
    if (!row.is_array() || row.size() < 3) continue;
    const std::string level = asText(row[0]) + "." + asText(row[1]);
    list.addEntry(level + ": " + asText(row[2]), level);
  }
}

void TaskBrowser::fillDifficulties(const Json& values) { fill(*_view->difficulty().list, values); }
void TaskBrowser::fillIds(const Json& values) { fill(*_view->id().list, values); }

void TaskBrowser::chooseLevel() {
  const std::string level = _view->level().list->value();
  if (!level.empty()) {
    TaskModel::levelNum = toInt(level);
    // For "3.2" this reads the text behind the point, "2". Without a point, npos + 1 wraps to 0
    // and the whole text is read.
    TaskModel::subLevel = toInt(level.substr(level.find('.') + 1));
    _dispatcher.dispatchEvent(DataEvent::GET_TASK_DEF_DIFF_LEVELS);
  }
  // The old difficulties belong to another level. As the request is already out, this counts on
  // the reply filling the list after this call.
  _view->difficulty().list->clear();
  showTaskView();
  showRows(!level.empty(), false);
}

void TaskBrowser::chooseDifficulty() {
  const std::string difficulty = _view->difficulty().list->value();
  TaskModel::diffLevel = toInt(difficulty);
  if (!difficulty.empty()) _dispatcher.dispatchEvent(DataEvent::GET_TASK_ID_LIST);
  _view->id().list->clear();
  showTaskView();
  showRows(true, !difficulty.empty());
}

void TaskBrowser::chooseId() {
  const std::string id = _view->id().list->value();
  TaskModel::taskID = toInt(id);
  if (!id.empty()) _dispatcher.dispatchEvent(DataEvent::GET_TASK);
  showTaskView();
  showRows(true, true);
}

// Takes the present task off the screen; the chosen one comes with the server's reply.
void TaskBrowser::showTaskView() { _dispatcher.dispatchEvent(AppEvent::CHANGE_VIEW, "taskView"); }

// The id row is shown only once a difficulty is chosen, and a new level hides it again.
void TaskBrowser::showRows(bool difficulty, bool id) {
  _view->difficulty().group->setVisible(difficulty);
  _view->id().group->setVisible(id);
}

}  // namespace om
