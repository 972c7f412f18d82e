#include "tasks/personal_daily_task_manager.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "core/text/localize_manager.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "net/calls/server_calls.h"

namespace tidewheel::tasks {

PersonalDailyTaskManager::PersonalDailyTaskManager(PersonalDailyTaskData& data,
                                                   net::EventQueueHttpClient& httpClient,
                                                   const net::ActionCableManager& cable)
    : _data(data), _httpClient(httpClient) {
  cable.OnReturn().Subscribe(*this, [this] { Renew(); }).EndWith(*this);
  core::Utils::LocalizeManager()
      .CurrentLanguageObservable()
      .Skip(1)
      .Subscribe(*this, [this] { Expire(); })
      .EndWith(*this);
  _data.Changed()
      .Subscribe(*this,
                 [this] {
                   SetReady();
                   FollowExpiry();
                 })
      .EndWith(*this);
}

bool PersonalDailyTaskManager::HasExpiredTasks() const {
  return std::ranges::any_of(Tasks(), &PersonalTask::HasExpired);
}

bool PersonalDailyTaskManager::IsFresh() const {
  return AskedData::IsFresh() && HasData() && !HasExpiredTasks();
}

int PersonalDailyTaskManager::CompletedCount() const {
  return static_cast<int>(std::ranges::count(Tasks(), true, &PersonalTask::Completed));
}

bool PersonalDailyTaskManager::CanCollectReward() const {
  return std::ranges::count(Tasks(), true, &PersonalTask::IsCollected) < CompletedCount();
}

std::vector<PersonalTask> PersonalDailyTaskManager::Collectable() const {
  std::vector<PersonalTask> tasks;
  std::ranges::copy_if(Tasks(), std::back_inserter(tasks), &PersonalTask::IsCollectable);
  return tasks;
}

bool PersonalDailyTaskManager::TakeNewlyCollectable() {
  const size_t before = _seenCollectable.size();
  for (const PersonalTask& task : Collectable()) _seenCollectable.emplace(task.Id, task.ExpiredTime);
  return _seenCollectable.size() > before;
}

Task<bool> PersonalDailyTaskManager::RequestCollectAsync(std::vector<PersonalTask> tasks) {
  std::vector<int> ids;
  for (const PersonalTask& task : tasks) ids.push_back(task.Id);
  auto findOut = [this, tasks]() -> Task<std::optional<bool>> {
    const net::Booking collecting = net::Booking::Present();
    Expire();
    if (!co_await GetDataReadyAsync()) co_return std::nullopt;
    co_return collecting.Do([&] { return _data.TakeCollected(tasks); });
  };
  const net::Booking call;
  _data.Expect(call);
  const bool isCollected = co_await call.Do([&] {
    return net::RunFromServer(_httpClient,
                              {.api = "tasks/collect",
                               .httpMethod = "PUT",
                               .parameters = {{"task_ids", fmt::format("[{}]", fmt::join(ids, ","))}},
                               .isBusy = true},
                              net::RunFromServerCallbacks().OnUnclear({*this, findOut}))
        .played;
  });
  if (!isCollected) Renew();
  co_return isCollected;
}

// The next one ahead, else the last.
int64_t PersonalDailyTaskManager::Expiry() const {
  std::set<int64_t> times;
  for (const PersonalTask& task : Tasks()) times.insert(task.ExpiredTime);
  if (times.empty()) return 0;
  auto next = times.upper_bound(core::Utils::ServerTime().Now());
  return next != times.end() ? *next : *times.rbegin();
}

void PersonalDailyTaskManager::FollowExpiry() {
  Scope::Enter enter(GetScope());
  const int64_t expiry = Expiry();
  _counting = core::Utils::ServerTime().ObserveCountDown(expiry).Subscribe(
      [this](int64_t left) { _countDown.Set(left); },
      [this, expiry] {
        _countDown.Set(0);
        if (expiry != 0 && _fetchedExpiries.insert(expiry).second) Renew();
      });
}

Task<> PersonalDailyTaskManager::LoadAsync() {
  const bool isRefresh = HasExpiredTasks();
  if (isRefresh) _expired.Send();
  if (co_await net::RunFromServer(_httpClient, {.api = "tasks/daily", .isBusy = false}, net::Quietly())
          .played) {
    SetReady();
    if (isRefresh) _refreshCompleted.Send();
  }
  FollowExpiry();  // also where no tasks have come, others may expire later
}

}  // namespace tidewheel::tasks
