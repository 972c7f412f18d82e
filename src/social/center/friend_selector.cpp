/*
 * Opens a window for picking a friend and waits until it is destroyed; the answer is the id
 * selected last, or none without a selection or a window.
 */
#include "social/center/friend_selector.h"

namespace tidewheel::social {

Task<std::optional<int64_t>> FriendSelector::SelectFriendAsync() {
  auto window = co_await _objects.CreateTaskAsync<SingleSelectFriendWindow>();
  std::optional<int64_t> chosen;
  if (!window) co_return chosen;
  Subscription choice = window->OnSelect().Subscribe([&chosen](const FriendInfo& info) { chosen = info.Id; });
  co_await window->GetObject().WhenDestroyed();
  co_return chosen;
}

}  // namespace tidewheel::social
