#pragma once

#include "core/data/asked.h"
#include "net/calls/event_queue_http_client.h"
#include "net/channel/action_cable_manager.h"
#include "tasks/personal_daily_task_data.h"

namespace tidewheel::tasks {

// Asks the server for the tasks and for their rewards: for the tasks again when they may have changed
// unheard, and when they expire, once for each expiry, whatever the answer.
class PersonalDailyTaskManager : public core::AskedData {
 public:
  PersonalDailyTaskManager(PersonalDailyTaskData& data, net::EventQueueHttpClient& httpClient,
                           const net::ActionCableManager& cable);

  const std::vector<PersonalTask>& Tasks() const { return _data.TaskList(); }
  bool HasData() const { return !Tasks().empty(); }
  bool HasExpiredTasks() const;
  int CompletedCount() const;
  bool CanCollectReward() const;
  // At once, then after each change.
  Stream<Nothing> DataChanged() const { return _data.Changed().StartWith({}); }
  const Stream<Nothing>& Rewarded() const { return _data.Rewarded(); }

  // Those whose rewards wait for him.
  std::vector<PersonalTask> Collectable() const;
  // Whether one of these is new since this was last asked.
  bool TakeNewlyCollectable();
  // Ends when the answer's events have run.
  Task<bool> RequestCollectAsync(std::vector<PersonalTask> tasks);

  // They are until one has expired, or the player chooses another language: the server words them.
  bool IsFresh() const override;

  // Seconds until the next task expires; 0 when none will.
  const ReadOnlyProperty<int64_t>& CountDown() const { return _countDown; }
  // Tasks have expired, and new ones are asked for; the server has answered that.
  const Stream<Nothing>& OnExpired() const { return _expired; }
  const Stream<Nothing>& OnRefreshCompleted() const { return _refreshCompleted; }

 private:
  int64_t Expiry() const;
  void FollowExpiry();
  Task<> LoadAsync() override;

  PersonalDailyTaskData& _data;
  net::EventQueueHttpClient& _httpClient;
  std::set<std::pair<int, int64_t>> _seenCollectable;  // ids, each with its expiry
  std::set<int64_t> _fetchedExpiries;
  Property<int64_t> _countDown;
  Subscription _counting;
  Signal _expired, _refreshCompleted;
};

}  // namespace tidewheel::tasks
