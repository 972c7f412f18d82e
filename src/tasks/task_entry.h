#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "shell/global_common_config_data_source.h"
#include "tasks/personal_daily_task_manager.h"

// What the lobby shows of the tasks; nothing, where the server has switched them off.
namespace tidewheel::tasks {

// How many are done, and whether a reward waits. It asks for the tasks when there are none.
class PersonalTaskEntryView : public Component {
 private:
  void Started() override;
  void UpdateTaskProgress();

  Ref<Text> progressText, percentText;
  Ref<Image> progress;
  Ref<Object> origin;  // in place of the percentage, until a task is done
  Ref<Object> canCollectHint;
  Injected<shell::GlobalCommonConfigDataSource> _config;
  Injected<PersonalDailyTaskManager> _manager;

  BOOST_DESCRIBE_CLASS(PersonalTaskEntryView, (Component), (), (),
                       (progressText, percentText, progress, origin, canCollectHint, _config, _manager))
};

// Slides up for a while when a task is first seen collectable, with the coins of all that are. Its button
// collects them.
class TaskRewardCollectBar : public Component {
 private:
  void Started() override;
  void FollowTasks();
  void Render();
  void Hide();

  Ref<Object> bar;  // below this, and hidden while it rests
  Ref<Text> rewardCoin;
  Ref<Button> collect;
  float moveOffset = 0;
  Injected<shell::GlobalCommonConfigDataSource> _config;
  Injected<PersonalDailyTaskManager> _manager;
  float _restingY = 0;
  TweenSequence _sliding;

  BOOST_DESCRIBE_CLASS(TaskRewardCollectBar, (Component), (), (),
                       (bar, rewardCoin, collect, moveOffset, _config, _manager))
};

}  // namespace tidewheel::tasks
