#pragma once

#include <memory>
#include <string>
#include <vector>

#include "account/money/current_user_balance.h"
#include "net/calls/event_queue_http_client.h"
#include "net/events/renewal.h"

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
  InventoryDataSource(net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient,
                      INotEnoughListener_Item& listener);

  using Items = std::vector<std::shared_ptr<InventoryItem>>;
  // Tells when items come and go; each tells of its amount itself.
  const ReadOnlyProperty<Items>& ItemsObservable() const { return _items; }

  int64_t GetAmount(std::string_view itemName) const;  // 0 of what he doesn't have
  Stream<int64_t> ObserveAmount(std::string itemName) const;

  // Whether he has so many. If not, he is told.
  bool ValidateEnough(int64_t amount, std::string_view itemName);
  bool ValidateEnough(int64_t amount, std::string_view itemName, INotEnoughListener_Item& listener) const;
  // These leave out what is a currency. See CurrentUser::PayAsync and GainAsync.
  Purse::Entry Take(net::Assets price, const net::Booking& booking);
  void Refund(const Purse::Entry& price) { _purse.Drop(price); }
  Task<> GainAsync(net::Assets gain, Task<> show = {}, net::Booking booking = net::Booking::Present());

  // Asks the server for all of them, unseen: every 5 s until it has answered, or the token is cancelled.
  Task<> SyncItems(CancelToken token = {});
  // The same for who keeps something else that comes with that answer, and may have been told an old state.
  const Task<>& AskAgain() { return _renewal.Ask(); }

 private:
  std::shared_ptr<InventoryItem> Find(std::string_view itemName) const;
  void Update();

  net::EventQueueHttpClient& _httpClient;
  INotEnoughListener_Item& _listener;
  Property<Items> _items;
  net::Renewal _renewal{{*this, [this] { return SyncItems(); }}};
  Purse _purse{[this] { Update(); }};
};

}  // namespace tidewheel::account
