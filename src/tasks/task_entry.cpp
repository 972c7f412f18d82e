#include "tasks/task_entry.h"

#include <fmt/core.h>

#include "core/data/amounts.h"
#include "core/text/number_text.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::tasks {
namespace {

constexpr double slideSeconds = 1, staySeconds = 5;

}  // namespace

void PersonalTaskEntryView::Started() {
  if (!_config->Data().enable_task) return GetObject().SetActive(false);
  _manager->DataChanged().Subscribe([this] { UpdateTaskProgress(); }).EndWith(*this);
  if (!_manager->HasData()) _manager->GetDataReadyAsync().Forget();
}

void PersonalTaskEntryView::UpdateTaskProgress() {
  const int done = _manager->CompletedCount(), all = static_cast<int>(_manager->Tasks().size());
  const int percent = done == 0 ? 0 : done * 100 / all;
  progressText->SetText(all == 0 ? "" : fmt::format("{}/{}", done, all));
  percentText->SetText(fmt::format("{}%", percent));
  percentText->GetObject().SetActive(done > 0);
  origin->SetActive(done == 0);
  progress->SetFillAmount(static_cast<float>(percent) / 100);
  canCollectHint->SetActive(_manager->CanCollectReward());
}

void TaskRewardCollectBar::Started() {
  if (!_config->Data().enable_task) return;
  _restingY = bar->AnchoredPosition().y;
  collect->Clicked()
      .Subscribe([this] { _manager->RequestCollectAsync(_manager->Collectable()).Forget(); })
      .EndWith(*this);
  _manager->DataChanged().Subscribe(*this, [this] { FollowTasks(); }).EndWith(*this);
}

void TaskRewardCollectBar::FollowTasks() {
  const std::vector<PersonalTask> tasks = _manager->Collectable();
  collect->SetInteractable(!tasks.empty());
  if (tasks.empty()) return Hide();
  int64_t coins = 0;
  for (const PersonalTask& task : tasks) coins = core::Sum(coins, task.RewardCoins);
  rewardCoin->SetText(core::ToThousandFormatString(coins));
  if (_manager->TakeNewlyCollectable()) Render();
}

void TaskRewardCollectBar::Render() {
  bar->SetActive(true);
  _sliding.Kill();
  _sliding = MakeSequence()
                 .Append(TweenAnchoredY(bar, _restingY + moveOffset, slideSeconds).SetEase(Ease::OutCubic))
                 .Wait(staySeconds)
                 .OnComplete([this] { Hide(); });
}

void TaskRewardCollectBar::Hide() {
  if (!bar->IsActive()) return;
  _sliding.Kill();
  _sliding = MakeSequence().Append(TweenAnchoredY(bar, _restingY, slideSeconds)).Append([this] {
    bar->SetActive(false);
  });
}

}  // namespace tidewheel::tasks
