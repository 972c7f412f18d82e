#include "tasks/install_tasks.h"

#include "engine/object/scene_reader.h"
#include "tasks/task_entry.h"
#include "tasks/task_window.h"

namespace tidewheel::tasks {

void InstallTasks(Container& game) {
  game.Bind<PersonalDailyTaskData>();
  game.Bind<PersonalDailyTaskManager>().AtStart();
}

void AddTaskTypes(Types& types) {
  types.Add<PersonalTaskEntryView, PersonalTaskListItemView, PersonalTaskListView, PersonalTaskPanelWindow,
            TaskRewardCollectBar>();
}

}  // namespace tidewheel::tasks
