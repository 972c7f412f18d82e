/*
 * Turns the server's events into two lists that the views observe: the player's keys and the
 * room's boxes. Unlock only sends a request; the lists change when "take_box" comes back. Boxes
 * are matched by their index, not by their id or their place in the list.
 */
#include "slots/titles/coral_party/key_box_game.h"

#include "engine/base/log.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::coral_party {
namespace {

// Of the box with this index; -1.
int PlaceOf(const std::vector<BoxInfo>& boxes, int index) {
  const auto found = std::ranges::find(boxes, index, &BoxInfo::index);
  return found == boxes.end() ? -1 : static_cast<int>(found - boxes.begin());
}

}  // namespace

KeyBoxGameManager::KeyBoxGameManager(net::EventHandleMethodMap& events, slots::GameDataSource& game,
                                     account::CurrentUserInfo& user, net::GameSyncService& session)
    : _user(user), _session(session), _keys(game, user) {
  events.Register("collect", {*this, [this](const Json& event) { CollectKey(event); }});
  events.Register("sync_box_game", {*this, [this](const SyncData& data) { Sync(data); }});
  events.Register("add_keys", {*this, [this](const AddKeysData& data) { OnAddKeys(data); }});
  events.Register("take_box", {*this, [this](const TakeBoxData& data) { OnTakeBox(data); }});
}

void KeyBoxGameManager::Unlock(const KeyInfo& key, const BoxInfo& box) {
  _session.Perform(
      {.name = "take_box", .parameters = {{"box_id", box.id}, {"key_id", key.id}}, .isBusy = true});
}

void KeyBoxGameManager::CollectKey(const Json& event) {
  legacy::FireAudioEventSafely("collect_keys");
  if (_keys.Collect(event)) legacy::FireAudioEventSafely("keys_ready");
}

void KeyBoxGameManager::OnAddKeys(const AddKeysData& data) {
  // Keys of others stop at the first test, so Confirm is never called for them.
  if (data.user_uuid == _user.UuId() && _keys.Confirm(data.instance_id, data.keys))
    legacy::FireAudioEventSafely("keys_ready");
}

// The box changes whoever took it, but a key is used up only if the taker is this player. An
// unknown box ends this before the key is touched.
void KeyBoxGameManager::OnTakeBox(const TakeBoxData& data) {
  const int place = PlaceOf(_boxes.Current(), data.box.index);
  if (place < 0) return LogError("KeyBoxGameManager", "error box {}", data.box.index);
  _boxes.Replace(place, data.box);
  if (data.user_uuid == _user.UuId()) _keys.Use(data.key_id);
}

void KeyBoxGameManager::Sync(const SyncData& data) {
  // From the back, since RemoveAt moves up those behind: of three boxes it visits 2, 1, 0, and of
  // none it visits nothing.
  for (int place = static_cast<int>(_boxes.Current().size()); place-- > 0;) {
    if (PlaceOf(data.boxes, _boxes.Current()[place].index) < 0) _boxes.RemoveAt(place);
  }
  for (const BoxInfo& box : data.boxes) {
    const int place = PlaceOf(_boxes.Current(), box.index);
    if (place < 0) {
      _boxes.Add(box);
    } else if (_boxes.Current()[place] != box) {
      // Only for a box that differs: equal ones raise no change, so their chests aren't bothered.
      // The list is never swapped as a whole, because the chests skip a Reset change.
      _boxes.Replace(place, box);
    }
  }
  _keys.Sync(data.keys);
}

}  // namespace tidewheel::coral_party
