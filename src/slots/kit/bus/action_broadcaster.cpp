/*
 * Runs the added actions one after the other. After each it searches the list again for the first
 * entry that hasn't run, and knows entries by their pointers, so the list may change in between.
 * Actions that report their own end are wrapped in a task, which lets both kinds be awaited alike.
 */
#include "slots/kit/bus/action_broadcaster.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::legacy {
namespace {

Task<> RunBlockAction(BlockAction action, Json data) {
  // The flag is shared because the action may keep the callback and call it after this task has
  // ended.
  auto isEnded = std::make_shared<bool>(false);
  Completion<> ended;
  Task<> begun = action(data, [isEnded, ended, data] {
    if (std::exchange(*isEnded, true)) {
      LogError("ActionBroadcaster", "OnEnd action can be called only once! Current action : {}",
               data.Write());
    }
    ended.Set();
  });
  // Everything is passed as a parameter, not captured: this coroutine may outlive the lambda when
  // the callback comes first. The return of the action isn't its end; the wait goes on until the
  // callback comes or the action is over.
  auto givenUp = [](BlockAction action, Task<> begun, Completion<> ended) -> Task<> {
    co_await begun;
    if (!ended.IsSet()) co_await Until([=] { return ended.IsSet() || action.IsOver(); });
  };
  co_await WhenAny({ended.GetTask(), givenUp(action, std::move(begun), ended)});
}

bool IsOver(const std::shared_ptr<const ActionBroadcaster::Entry>& entry) {
  return std::visit([](const auto& action) { return action.IsOver(); }, entry->action);
}

}  // namespace

bool ActionBroadcaster::IsEmpty() const { return std::ranges::all_of(_entries, IsOver); }

void ActionBroadcaster::AddAction(Entry entry) {
  // Entries that are over are swept out here, so the list doesn't grow with them.
  std::erase_if(_entries, IsOver);
  _entries.push_back(std::make_shared<Entry>(std::move(entry)));
}

bool ActionBroadcaster::RemoveAction(const std::variant<BusAction, BlockAction>& action) {
  auto found = std::ranges::find(_entries, action, &Entry::action);
  if (found == _entries.end()) return false;
  _entries.erase(found);
  return true;
}

Task<> ActionBroadcaster::Broadcast(Json data, CancelToken token) const {
  std::vector<std::shared_ptr<const Entry>> done;
  for (;;) {
    token.ThrowIfCancelled();
    // If A runs while B is removed and D added to A, B, C, then C and D follow.
    auto next =
        std::ranges::find_if(_entries, [&](const auto& each) { return std::ranges::count(done, each) == 0; });
    if (next == _entries.end()) co_return;
    // The copy of the pointer keeps the entry alive, even if the action removes itself while it
    // runs.
    const Entry& entry = *done.emplace_back(*next);
    const auto* block = std::get_if<BlockAction>(&entry.action);
    co_await TaskEnd(block ? RunBlockAction(*block, data) : std::get<BusAction>(entry.action)(data), token);
    // The pause follows the last action too, so the broadcast ends only after it.
    if (entry.blockDuration > 0) co_await Seconds(entry.blockDuration).With(token);
  }
}

}  // namespace tidewheel::legacy
