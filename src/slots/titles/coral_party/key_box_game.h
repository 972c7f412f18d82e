#pragma once

#include "slots/titles/common/room/collected_items.h"

namespace tidewheel::coral_party {

using KeyInfo = slots::CollectedItem;

struct BoxInfo {
  int index = 0;
  std::string id;
  std::string user_uuid;  // empty while it is free
  int64_t bet = 0;        // of the key that has opened it

  friend bool operator==(const BoxInfo&, const BoxInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(BoxInfo, (), (index, id, user_uuid, bet))

// The player's keys, and the boxes that all in the room share. Only the server's events change them.
class KeyBoxGameManager : public Scoped, public slots::ICollectedItems {
 public:
  KeyBoxGameManager(net::EventHandleMethodMap& events, slots::GameDataSource& game,
                    account::CurrentUserInfo& user, net::GameSyncService& session);

  const ObservableList<KeyInfo>& Items() const override { return _keys.Items(); }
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

  account::CurrentUserInfo& _user;
  net::GameSyncService& _session;
  slots::CollectedItems _keys;
  ObservableList<BoxInfo> _boxes;
};
BOOST_DESCRIBE_STRUCT(KeyBoxGameManager::SyncData, (), (boxes, keys))
BOOST_DESCRIBE_STRUCT(KeyBoxGameManager::AddKeysData, (), (user_uuid, instance_id, keys))
BOOST_DESCRIBE_STRUCT(KeyBoxGameManager::TakeBoxData, (), (user_uuid, key_id, box))

}  // namespace tidewheel::coral_party
