/*
 * Brings together two reports on one spin result: how many items it collected, and the ids the
 * server gave them. Collect adds waiting items without ids, Confirm keeps the ids, and both call
 * Match, which acts once both are there, whichever came first. Use takes an item out and remembers
 * its id, and Sync puts the player's own items in place of the list.
 */
#include "slots/titles/common/room/collected_items.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"

namespace tidewheel::slots {
namespace {

constexpr int mostAtOnce = 100;

// Of the first whose member has this value; -1.
template <class Value>
int PlaceOf(const ObservableList<CollectedItem>& items, Value CollectedItem::*member, const Value& value) {
  const std::vector<CollectedItem>& all = items.Current();
  const auto found = std::ranges::find(all, value, member);
  return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

}  // namespace

bool CollectedItems::Collect(const Json& event) {
  const int64_t resultId = _game.SpinResult().Id();
  const CollectedItem item{.bet = _game.Bet(), .user_uuid = _user.UuId(), .id = {}, .resultId = resultId};
  std::vector<CollectedItem>& batch = _collected[resultId];
  // An amount of 250 adds 100 items. With 0 none is added, but the empty batch still lets Match
  // find the result.
  for (int left = std::min(core::GetInt(event, "item_amount", 0), mostAtOnce); left > 0; --left) {
    batch.push_back(item);
    _items.Add(item);
  }
  return Match(resultId);
}

bool CollectedItems::Confirm(int64_t resultId, const std::vector<CollectedItem>& items) {
  if (_confirmed.emplace(resultId, items).second) return Match(resultId);
  LogError("CollectedItems", "those of result {} are there already", resultId);
  return false;
}

// A sync may have come between: it has taken away those that waited, and may have brought the real ones.
bool CollectedItems::Match(int64_t resultId) {
  if (!_collected.contains(resultId) || !_confirmed.contains(resultId)) return false;
  // The batch leaves the map here, so it is matched only once.
  const std::vector<CollectedItem> batch = _collected.extract(resultId).mapped();
  const std::vector<CollectedItem> confirmed = _confirmed[resultId];
  for (size_t i = 0; i < std::min(batch.size(), confirmed.size()); ++i) {
    // The new item has resultId 0, so the next search finds the next one that still waits: of
    // three, the first pass replaces the first, the second pass the second.
    const CollectedItem item{.bet = batch[i].bet, .user_uuid = batch[i].user_uuid, .id = confirmed[i].id};
    const int waiting = PlaceOf(_items, &CollectedItem::resultId, resultId);
    if (_used.contains(item.id) || PlaceOf(_items, &CollectedItem::id, item.id) >= 0) {
      // The item is in the list already or has been used, so its waiting copy goes and nothing is
      // added.
      if (waiting >= 0) _items.RemoveAt(waiting);
    } else {
      waiting >= 0 ? _items.Replace(waiting, item) : _items.Add(item);
    }
  }
  if (confirmed.size() < batch.size()) return false;
  _confirmed.erase(resultId);
  return true;
}

void CollectedItems::Use(const std::string& id) {
  // Waiting items have an empty id too, and the loop below would remove them all.
  if (id.empty()) return;
  _used.insert(id);
  for (int place; (place = PlaceOf(_items, &CollectedItem::id, id)) >= 0;) _items.RemoveAt(place);
}

void CollectedItems::Sync(const std::vector<CollectedItem>& items) {
  std::vector<CollectedItem> own = items;
  for (CollectedItem& each : own) {
    // An item that names no owner counts as the player's.
    if (each.user_uuid.empty()) each.user_uuid = _user.UuId();
  }
  std::erase_if(own, [this](const CollectedItem& each) { return each.user_uuid != _user.UuId(); });
  if (own == _items.Current()) return;  // he may be dragging one
  _items.Clear();
  for (const CollectedItem& each : own) _items.Add(each);
}

}  // namespace tidewheel::slots
