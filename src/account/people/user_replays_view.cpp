/*
 * Hands a player's replays to several lists, each in its own order with the greatest first. The
 * key of a list in the map is also the JSON field to sort by, and Sort makes a fresh vector for
 * each list.
 */
#include "account/people/user_replays_view.h"

#include <algorithm>
#include <functional>

namespace tidewheel::account {
namespace {

std::vector<Json> Sort(const Json& replays, const std::string& by) {
  std::vector<Json> sorted;
  for (Json replay : replays) sorted.push_back(replay);
  if (by == "date") {
    // Dates are compared as text, any other field as a number. The sort is stable, so equal values
    // keep the order in which they came: of 5, 9, 5 the 9 goes first and the fives follow as they
    // stood.
    std::ranges::stable_sort(sorted, std::greater(),
                             [](const Json& replay) { return replay["date"].Text(); });
  } else {
    std::ranges::stable_sort(sorted, std::greater(),
                             [&](const Json& replay) { return FromJson<double>(replay[by]); });
  }
  return sorted;
}

}  // namespace

void UserReplaysView::SetReplays(const Json& replays, const UserInfo& owner) {
  bool isShown = false;
  for (const auto& [by, list] : lists) {
    auto* view = list->Get<IReplayListView>();
    // Without replays no list is touched, isShown stays false, and the rank button, if there is
    // one, appears instead of the tabs.
    if (!view || replays.Size() == 0) continue;
    view->SetReplays(Sort(replays, by), owner);
    isShown = true;
  }
  tabs->SetActive(isShown);
  if (showRankWindowButton) showRankWindowButton->SetActive(!isShown);
}

}  // namespace tidewheel::account
