#pragma once

#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"
#include "engine/ui/graphics/image.h"
#include "tasks/personal_daily_task_manager.h"
#include "widgets/hints/fade_text.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::tasks {

struct PersonalTaskListItem {
  PersonalTask task;
  size_t row = 0;
};

// Its `button` collects the reward.
class PersonalTaskListItemView : public ListCell<PersonalTaskListItem> {
 public:
  void SetData(const PersonalTaskListItem& item) override;

 private:
  Ref<Text> title, description, progressText, rewardCoin, rewardGem;
  Ref<Image> taskIcon, progress, lock;
  Ref<Object> rewardCoinObj, rewardGemObj, completeIndicator, collect;
  std::vector<Sprite> progressSprites;  // of the rows, in turn
  Sprite lockedSprite, openedSprite;
  std::map<std::string, Sprite> icons;  // by the task's type
  Sprite defaultIcon;

  BOOST_DESCRIBE_CLASS(PersonalTaskListItemView, (ListCell<PersonalTaskListItem>), (), (),
                       (title, description, progressText, rewardCoin, rewardGem, taskIcon, progress, lock,
                        rewardCoinObj, rewardGemObj, completeIndicator, collect, progressSprites,
                        lockedSprite, openedSprite, icons, defaultIcon))
};

class PersonalTaskListView : public RecyclingListView<PersonalTaskListItem> {
  BOOST_DESCRIBE_CLASS(PersonalTaskListView, (RecyclingListView<PersonalTaskListItem>), (), (), ())
};

// The tasks, and how long they last. It asks for them when it opens on none, on expired ones, or on those of
// another language.
class PersonalTaskPanelWindow : public Component {
 private:
  void Started() override;
  void UpdatePanel();
  void ShowState();
  void ShowHint(std::string_view term);

  Ref<PersonalTaskListView> list;
  Ref<widgets::ListStatus> status;
  Ref<Text> countDown;
  Ref<Object> clock;  // around that
  Ref<widgets::FadeText> hint;
  Ref<Object> busy;  // over tasks that are being replaced
  Injected<PersonalDailyTaskManager> _manager;

  BOOST_DESCRIBE_CLASS(PersonalTaskPanelWindow, (Component), (), (),
                       (list, status, countDown, clock, hint, busy, _manager))
};

}  // namespace tidewheel::tasks
