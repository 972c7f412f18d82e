#pragma once

#include <map>
#include <set>

#include "account/current_user_info.h"
#include "engine/stream/observable_list.h"
#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// Something that a spin in a room has won for later: a key, a vote.
struct CollectedItem {
  int64_t bet = 0;  // at which it was won
  std::string user_uuid;
  std::string id;        // empty until the server has confirmed it
  int64_t resultId = 0;  // which has won it, while it waits for that

  bool IsReady() const { return !id.empty(); }
  friend bool operator==(const CollectedItem&, const CollectedItem&) = default;
};
BOOST_DESCRIBE_STRUCT(CollectedItem, (), (bet, user_uuid, id))

// A service of a room's scene, whose CollectedItemList shows them.
class ICollectedItems {
 public:
  virtual ~ICollectedItems() = default;
  // The player's own, the oldest first. One that gets ready is replaced.
  virtual const ObservableList<CollectedItem>& Items() const = 0;
};

// Keeps them for whoever takes the room's events. Each is there once, whatever the order in which these come.
class CollectedItems {
 public:
  CollectedItems(GameDataSource& game, account::CurrentUserInfo& user) : _game(game), _user(user) {}

  const ObservableList<CollectedItem>& Items() const { return _items; }

  // As the event "collect" of the present result says. These two say whether all of that result are ready
  // now.
  bool Collect(const Json& event);
  // The server has confirmed those of a result, and given them ids.
  bool Confirm(int64_t resultId, const std::vector<CollectedItem>& items);
  void Use(const std::string& id);
  // Those of others are left out.
  void Sync(const std::vector<CollectedItem>& items);

 private:
  bool Match(int64_t resultId);

  GameDataSource& _game;
  account::CurrentUserInfo& _user;
  ObservableList<CollectedItem> _items;
  // Each by the id of the result, until they meet.
  std::map<int64_t, std::vector<CollectedItem>> _collected, _confirmed;
  std::set<std::string> _used;  // a late confirmation doesn't bring them back
};

}  // namespace tidewheel::slots
