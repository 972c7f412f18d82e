#include "tasks/personal_daily_task_data.h"

#include <algorithm>
#include <tuple>

namespace tidewheel::tasks {
namespace {

struct ListedTasks {
  std::vector<PersonalTask> tasks;
};
BOOST_DESCRIBE_STRUCT(ListedTasks, (), (tasks))

auto Prominence(const PersonalTask& task) {
  return std::tuple(!task.IsCollected, task.Completed, task.Goal != 0, task.Ratio(), task.RewardCoins);
}

}  // namespace

PersonalDailyTaskData::PersonalDailyTaskData(net::EventHandleMethodMap& events,
                                             net::ICurrentUserBalance& balance)
    : _balance(balance) {
  events.Register("sync_daily_tasks", {*this, [this](ListedTasks listed) {
                                         TakeIn(listed.tasks);
                                         _tasks.clear();
                                         for (const PersonalTask& task : listed.tasks) Store(task);
                                         SortTaskList();
                                       }});
  events.Register("update_tasks",
                  {*this, [this](const ListedTasks& listed) { return UpdateAsync(listed.tasks); }});
  events.Register("set_task", {*this, [] {}});
}

// What may be late takes back nothing that he has reached.
void PersonalDailyTaskData::TakeIn(std::vector<PersonalTask>& tasks) {
  const bool mayBeLate = !_told.Take() || _told.IsUnclear();
  for (PersonalTask& task : tasks) {
    const auto known = std::ranges::find(_tasks, task.Id, &PersonalTask::Id);
    if (mayBeLate && known != _tasks.end() && known->ExpiredTime == task.ExpiredTime) task.Keep(*known);

    if (!task.Completed) _paid.erase(task.Id);
    const auto paid = _paid.find(task.Id);
    task.IsCollected |= paid != _paid.end() && paid->second == task.ExpiredTime;
    if (!task.IsCollected) _unpaid.insert(task.Id);
  }
}

Task<> PersonalDailyTaskData::UpdateAsync(std::vector<PersonalTask> tasks) {
  TakeIn(tasks);
  const auto listed = std::ssize(_tasks);
  for (const PersonalTask& task : tasks) Store(task);
  const Task<> paying = PayAsync(tasks);
  // What is told after its day may still pay, but isn't listed any more.
  const auto late = std::ranges::remove_if(_tasks.begin() + listed, _tasks.end(), &PersonalTask::HasExpired);
  _tasks.erase(late.begin(), late.end());
  co_await paying;
  SortTaskList();
}

std::optional<bool> PersonalDailyTaskData::TakeCollected(const std::vector<PersonalTask>& tasks) {
  PayAsync(tasks).Forget();
  bool areCollected = true;
  for (const PersonalTask& task : tasks) {
    const auto now = std::ranges::find(_tasks, task.Id, &PersonalTask::Id);
    if (now == _tasks.end() || now->ExpiredTime != task.ExpiredTime) return std::nullopt;
    areCollected &= now->IsCollected;
  }
  return areCollected;
}

// Those that are collected.
Task<> PersonalDailyTaskData::PayAsync(const std::vector<PersonalTask>& tasks) {
  std::optional<net::BalanceData> reward;
  for (const PersonalTask& task : _tasks) {
    if (!task.Completed || !task.IsCollected || !std::ranges::count(tasks, task.Id, &PersonalTask::Id))
      continue;
    if (!_unpaid.erase(task.Id)) continue;
    _paid[task.Id] = task.ExpiredTime;
    if (!reward) reward.emplace();
    *reward += {.coin = task.RewardCoins, .gem = task.RewardGems};
  }
  if (!reward) co_return;
  const bool isCollecting =
      _collecting.Sent() != net::Booking::never && _collecting.Ended() == net::Booking::never;
  const net::Booking booking = isCollecting ? _collecting : net::Booking::Present();
  _rewarded.Send();
  co_await _balance.GainAsync(*reward, {}, booking);
}

void PersonalDailyTaskData::Store(const PersonalTask& task) {
  auto stored = std::ranges::find(_tasks, task.Id, &PersonalTask::Id);
  stored == _tasks.end() ? _tasks.push_back(task) : stored->Update(task);
}

void PersonalDailyTaskData::SortTaskList() {
  std::ranges::stable_sort(_tasks, std::greater(), Prominence);
  _changed.Send();
}

}  // namespace tidewheel::tasks
