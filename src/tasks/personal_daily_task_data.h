#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/stream/subject.h"
#include "net/current_user_balance.h"
#include "net/events/event_handle_method_map.h"
#include "net/events/newest.h"
#include "tasks/personal_task.h"

namespace tidewheel::tasks {

// The player's tasks, as the server's events tell of them.
//
// No event brings their rewards. A task pays once: when an update first shows it collected after it has been
// known open, whatever list has come in between. One that is set anew pays anew.
class PersonalDailyTaskData : public Scoped {
 public:
  PersonalDailyTaskData(net::EventHandleMethodMap& events, net::ICurrentUserBalance& balance);

  // As they are shown: what can be collected, then what is nearest to its goal, and last what is collected.
  const std::vector<PersonalTask>& TaskList() const { return _tasks; }
  const Stream<Nothing>& Changed() const { return _changed; }
  // A reward is about to be added to the balance.
  const Stream<Nothing>& Rewarded() const { return _rewarded; }

  // He asks for rewards by this call: while it is under way, it is what books them, though a message may tell
  // of it first.
  void Expect(const net::Booking& call) { _collecting = call; }
  // For a collection that nobody has told of: those that are collected now pay. Whether all are; none where
  // one isn't listed any more.
  std::optional<bool> TakeCollected(const std::vector<PersonalTask>& tasks);

 private:
  void TakeIn(std::vector<PersonalTask>& tasks);
  Task<> UpdateAsync(std::vector<PersonalTask> tasks);
  Task<> PayAsync(const std::vector<PersonalTask>& tasks);
  void Store(const PersonalTask& task);
  void SortTaskList();

  net::ICurrentUserBalance& _balance;
  net::Newest _told;
  std::vector<PersonalTask> _tasks;
  std::set<int> _unpaid;
  std::map<int, int64_t> _paid;  // with its expiry: under another, the same id is another day's task
  net::Booking _collecting;      // the last call for rewards
  Signal _changed, _rewarded;
};

}  // namespace tidewheel::tasks
