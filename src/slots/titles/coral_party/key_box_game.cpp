#include "slots/titles/coral_party/key_box_game.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::coral_party {
namespace {

constexpr int mostKeysAtOnce = 100;

// Of the first whose member has this value; -1.
template <class T, class Value>
int IndexOf(const std::vector<T>& items, Value T::*member, const Value& value) {
  const auto found = std::ranges::find(items, value, member);
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

}  // namespace

KeyBoxGameManager::KeyBoxGameManager(net::EventHandleMethodMap& events, slots::GameDataSource& game,
                                     account::CurrentUserInfo& user, net::GameSyncService& session)
    : _game(game), _user(user), _session(session) {
  events.Register("collect", {*this, [this](const Json& event) { CollectKey(event); }});
  events.Register("sync_box_game", {*this, [this](const SyncData& data) { Sync(data); }});
  events.Register("add_keys", {*this, [this](const AddKeysData& data) { OnAddKeys(data); }});
  events.Register("take_box", {*this, [this](const TakeBoxData& data) { OnTakeBox(data); }});
}

void KeyBoxGameManager::Unlock(const KeyInfo& key, const BoxInfo& box) {
  _session.Perform({.name = "take_box", .parameters = {{"box_id", box.id}, {"key_id", key.id}}});
}

void KeyBoxGameManager::CollectKey(const Json& event) {
  const int64_t resultId = _game.SpinResult().Id();
  const KeyInfo key{.bet = _game.Bet(), .user_uuid = _user.UuId(), .id = {}, .resultId = resultId};
  std::vector<KeyInfo>& batch = _collectedKeys[resultId];
  for (int left = std::min(core::GetInt(event, "item_amount", 0), mostKeysAtOnce); left > 0; --left) {
    batch.push_back(key);
    _keyChain.Add(key);
  }
  legacy::FireAudioEventSafely("collect_keys");
  Match(resultId);
}

void KeyBoxGameManager::OnAddKeys(const AddKeysData& data) {
  if (data.user_uuid != _user.UuId()) return;
  if (!_confirmedKeys.emplace(data.instance_id, data.keys).second)
    return LogError("KeyBoxGameManager", "the keys of result {} are there already", data.instance_id);
  Match(data.instance_id);
}

// A sync may have come between: it has taken away the keys that waited, and may have brought the real ones.
void KeyBoxGameManager::Match(int64_t resultId) {
  if (!_collectedKeys.contains(resultId) || !_confirmedKeys.contains(resultId)) return;
  const std::vector<KeyInfo> batch = _collectedKeys.extract(resultId).mapped();
  const std::vector<KeyInfo> confirmed = _confirmedKeys[resultId];
  for (size_t i = 0; i < std::min(batch.size(), confirmed.size()); ++i) {
    const KeyInfo key{.bet = batch[i].bet, .user_uuid = batch[i].user_uuid, .id = confirmed[i].id};
    const int waiting = IndexOf(_keyChain.Current(), &KeyInfo::resultId, resultId);
    if (_usedKeys.contains(key.id) || IndexOf(_keyChain.Current(), &KeyInfo::id, key.id) >= 0) {
      if (waiting >= 0) _keyChain.RemoveAt(waiting);
    } else {
      waiting >= 0 ? _keyChain.Replace(waiting, key) : _keyChain.Add(key);
    }
  }
  if (confirmed.size() < batch.size()) return;
  _confirmedKeys.erase(resultId);
  legacy::FireAudioEventSafely("keys_ready");
}

void KeyBoxGameManager::OnTakeBox(const TakeBoxData& data) {
  const int place = IndexOf(_boxes.Current(), &BoxInfo::index, data.box.index);
  if (place < 0) return LogError("KeyBoxGameManager", "error box {}", data.box.index);
  _boxes.Replace(place, data.box);
  if (data.user_uuid != _user.UuId() || data.key_id.empty()) return;
  _usedKeys.insert(data.key_id);
  for (int key; (key = IndexOf(_keyChain.Current(), &KeyInfo::id, data.key_id)) >= 0;)
    _keyChain.RemoveAt(key);
}

void KeyBoxGameManager::Sync(const SyncData& data) {
  for (int place = static_cast<int>(_boxes.Current().size()); place-- > 0;) {
    if (IndexOf(data.boxes, &BoxInfo::index, _boxes.Current()[place].index) < 0) _boxes.RemoveAt(place);
  }
  for (const BoxInfo& box : data.boxes) {
    const int place = IndexOf(_boxes.Current(), &BoxInfo::index, box.index);
    if (place < 0) {
      _boxes.Add(box);
    } else if (_boxes.Current()[place] != box) {
      _boxes.Replace(place, box);
    }
  }
  _keyChain.Clear();
  for (const KeyInfo& key : data.keys) {
    if (key.user_uuid == _user.UuId()) _keyChain.Add(key);
  }
}

}  // namespace tidewheel::coral_party
