#pragma once

#include <memory>
#include <string>
#include <vector>

#include "account/money/current_user_balance.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::account {

class INotEnoughListener_Item {
 public:
  virtual ~INotEnoughListener_Item() = default;
  virtual void OnNotEnoughItem(std::string_view itemName) = 0;
};

struct InventoryItem {
  std::string Name;
  Property<int64_t> Amount;

  // As lists show it, in the device's format: nothing below 1.
  Stream<std::string> AmountStringObservable() const;
};

// What the player owns besides money.
class InventoryDataSource : public Scoped {
 public:
  InventoryDataSource(net::EventHandleMethodMap& events, net::IEventQueueHttpClient& httpClient,
                      INotEnoughListener_Item& listener);

  using Items = std::vector<std::shared_ptr<InventoryItem>>;
  // Tells when items come and go; each tells of its amount itself.
  const ReadOnlyProperty<Items>& ItemsObservable() const { return _items; }

  int64_t GetAmount(std::string_view itemName) const;  // 0 of what he doesn't have
  Stream<int64_t> ObserveAmount(std::string itemName) const;

  // Whether he has so many. If not, he is told.
  bool ValidateEnough(int64_t amount, std::string_view itemName);
  bool ValidateEnough(int64_t amount, std::string_view itemName, INotEnoughListener_Item& listener) const;
  // The same, and takes them at once.
  Restore Spend(int64_t amount, const std::string& itemName);
  void Change(int64_t amount, const std::string& itemName);
  // The same once `show` has ended, unless the server has told all that he owns meanwhile.
  Task<> GainAsync(int64_t amount, std::string itemName, Task<> show);

  // Asks the server for all of them, unseen: every 5 s until it has told, or the token is cancelled.
  Task<> SyncItems(CancelToken token = {});

 private:
  std::shared_ptr<InventoryItem> Find(std::string_view itemName) const;
  void Change(int64_t amount, const std::shared_ptr<InventoryItem>& item);

  net::IEventQueueHttpClient& _httpClient;
  INotEnoughListener_Item& _listener;
  Property<Items> _items;
  int _syncs = 0;
  int64_t _lastSync = 0;  // the list of events that has brought it
};

}  // namespace tidewheel::account
