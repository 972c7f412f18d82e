#pragma once

#include <map>
#include <set>

#include "account/current_user_info.h"
#include "engine/stream/observable_list.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::coral_party {

struct KeyInfo {
  int64_t bet = 0;  // at which it was won
  std::string user_uuid;
  std::string id;        // empty until the server has confirmed it
  int64_t resultId = 0;  // which has won it, while it waits for that

  bool IsReady() const { return !id.empty(); }
};
BOOST_DESCRIBE_STRUCT(KeyInfo, (), (bet, user_uuid, id))

struct BoxInfo {
  int index = 0;
  std::string id;
  std::string user_uuid;  // empty while it is free
  int64_t bet = 0;        // of the key that has opened it

  friend bool operator==(const BoxInfo&, const BoxInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(BoxInfo, (), (index, id, user_uuid, bet))

// The player's keys, and the boxes that all in the room share. Only the server's events change them.
class KeyBoxGameManager : public Scoped {
 public:
  KeyBoxGameManager(net::EventHandleMethodMap& events, slots::GameDataSource& game,
                    account::CurrentUserInfo& user, net::GameSyncService& session);

  // The oldest first. One that gets ready is replaced.
  const ObservableList<KeyInfo>& KeyChain() const { return _keyChain; }
  const ObservableList<BoxInfo>& Boxes() const { return _boxes; }

  // Asks the server for the box. The key stays until that agrees.
  void Unlock(const KeyInfo& key, const BoxInfo& box);

  struct SyncData {
    std::vector<BoxInfo> boxes;
    std::vector<KeyInfo> keys;
  };
  struct AddKeysData {
    std::string user_uuid;
    int64_t instance_id = 0;  // of the result
    std::vector<KeyInfo> keys;
  };
  struct TakeBoxData {
    std::string user_uuid, key_id;
    BoxInfo box;
  };

 private:
  void CollectKey(const Json& event);
  void OnAddKeys(const AddKeysData& data);
  void OnTakeBox(const TakeBoxData& data);
  void Sync(const SyncData& data);
  // Gives the keys of this result their ids, once both they and these are there.
  void Match(int64_t resultId);

  slots::GameDataSource& _game;
  account::CurrentUserInfo& _user;
  net::GameSyncService& _session;
  ObservableList<KeyInfo> _keyChain;
  ObservableList<BoxInfo> _boxes;
  // Each by the id of the result, until they meet.
  std::map<int64_t, std::vector<KeyInfo>> _collectedKeys, _confirmedKeys;
  std::set<std::string> _usedKeys;  // a late confirmation doesn't bring them back
};
BOOST_DESCRIBE_STRUCT(KeyBoxGameManager::SyncData, (), (boxes, keys))
BOOST_DESCRIBE_STRUCT(KeyBoxGameManager::AddKeysData, (), (user_uuid, instance_id, keys))
BOOST_DESCRIBE_STRUCT(KeyBoxGameManager::TakeBoxData, (), (user_uuid, key_id, box))

}  // namespace tidewheel::coral_party
