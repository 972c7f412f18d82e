#include "tasks/task_window.h"

#include <algorithm>

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/time/time_text.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::tasks {

void PersonalTaskListItemView::SetData(const PersonalTaskListItem& item) {
  const PersonalTask& task = item.task;
  auto icon = icons.find(task.Type);
  taskIcon->SetSprite(icon != icons.end() ? icon->second : defaultIcon);
  title->SetText(task.Title);
  description->SetText(task.Description);

  progress->SetSprite(progressSprites.at(item.row % progressSprites.size()));
  progress->SetFillAmount(static_cast<float>(std::clamp(task.Ratio(), 0., 1.)));
  progressText->SetText(core::ToThousandFormatString(task.Progress) + "/" +
                        core::ToThousandFormatString(task.Goal));

  rewardCoinObj->SetActive(task.RewardCoins != 0 && !task.IsCollected);
  rewardCoin->SetText(core::ToShortNumber(static_cast<double>(task.RewardCoins)));
  rewardGemObj->SetActive(task.RewardGems != 0 && !task.IsCollected);
  rewardGem->SetText(std::to_string(task.RewardGems));

  lock->SetSprite(task.IsCollected ? openedSprite : lockedSprite);
  completeIndicator->SetActive(task.IsCollected);
  collect->SetActive(task.IsCollectable());
}

void PersonalTaskPanelWindow::Started() {
  list->Tapped()
      .Subscribe(
          [this](const PersonalTaskListItem& item) { _manager->RequestCollectAsync({item.task}).Forget(); })
      .EndWith(*this);
  _manager->DataChanged().Subscribe([this] { UpdatePanel(); }).EndWith(*this);
  _manager->CountDown().Changes().Subscribe([this] { ShowState(); }).EndWith(*this);
  _manager->Fetching().Changes().Subscribe([this] { ShowState(); }).EndWith(*this);
  _manager->OnExpired()
      .Subscribe([this] { ShowHint("Widgets/personal_task_update_tasks_hint"); })
      .EndWith(*this);
  _manager->OnRefreshCompleted()
      .Subscribe([this] { ShowHint("Widgets/personal_task_update_tasks_complete_hint"); })
      .EndWith(*this);
  _manager->Rewarded()
      .Subscribe([] { core::Utils::AudioManager().PlaySound("collect_bonus"); })
      .EndWith(*this);
  status->Follow(*_manager);
}

void PersonalTaskPanelWindow::UpdatePanel() {
  std::vector<PersonalTaskListItem> items;
  for (const PersonalTask& task : _manager->Tasks()) items.push_back({task, items.size()});
  const float scrolled = list->Fraction();
  list->SetItems(items);
  list->ReloadAt(scrolled);
  status->ShowCount(static_cast<int>(items.size()));
  ShowState();
}

void PersonalTaskPanelWindow::ShowState() {
  busy->SetActive(_manager->HasData() && _manager->Fetching().Current() == core::AskedData::Fetch::Running);
  const int64_t left = _manager->CountDown().Current();
  clock->SetActive(left > 0 || _manager->HasExpiredTasks());
  countDown->SetText(left > 0 ? core::ToDateTimeStr(left, false)
                              : core::Localized("Widgets/personal_task_expired"));
}

void PersonalTaskPanelWindow::ShowHint(std::string_view term) {
  constexpr double seconds = 2.4;
  hint->Show(core::Localized(term), seconds);
}

}  // namespace tidewheel::tasks
