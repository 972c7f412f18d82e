#include "account/items/inventory_data_source.h"

#include <algorithm>

#include "core/data/amounts.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"
#include "net/playing_list.h"

namespace tidewheel::account {
namespace {

struct ItemData {
  std::string name;
  int64_t amount = 0;
};
BOOST_DESCRIBE_STRUCT(ItemData, (), (name, amount))

struct SyncedItems {
  std::vector<ItemData> items;
};
BOOST_DESCRIBE_STRUCT(SyncedItems, (), (items))

std::shared_ptr<InventoryItem> FindIn(const InventoryDataSource::Items& items, std::string_view name) {
  auto found = std::ranges::find(items, name, &InventoryItem::Name);
  return found == items.end() ? nullptr : *found;
}

std::shared_ptr<InventoryItem> MakeItem(std::string name, int64_t amount) {
  return std::shared_ptr<InventoryItem>(new InventoryItem{std::move(name), Property<int64_t>(amount)});
}

}  // namespace

InventoryDataSource::InventoryDataSource(net::EventHandleMethodMap& events,
                                         net::IEventQueueHttpClient& httpClient,
                                         INotEnoughListener_Item& listener)
    : _httpClient(httpClient), _listener(listener) {
  events.Register("sync_inventory_data",
                  {*this, [this](const SyncedItems& data) {
                     Items items;
                     for (const ItemData& each : data.items) {
                       if (FindIn(items, each.name)) {
                         throw std::runtime_error("there is more than one " + each.name);
                       }
                       items.push_back(MakeItem(each.name, each.amount));
                     }
                     ++_syncs;
                     _lastSync = net::PlayingList();
                     _items.SetAndTell(std::move(items));
                   }});
}

Task<> InventoryDataSource::SyncItems(CancelToken token) {
  auto quietly = net::RunFromServerCallbacks().OverrideErrorHandle([] {});
  while (!co_await _httpClient.RunFromServerAsync({.api = "inventory", .isBusy = false}, quietly, token)) {
    co_await Seconds(5).With(token);
  }
}

Stream<std::string> InventoryItem::AmountStringObservable() const {
  return Amount.Values().Map(
      [](int64_t amount) { return amount < 1 ? std::string() : core::ToFormatNumber(amount); });
}

int64_t InventoryDataSource::GetAmount(std::string_view itemName) const {
  auto item = Find(itemName);
  return item ? item->Amount.Current() : 0;
}

Stream<int64_t> InventoryDataSource::ObserveAmount(std::string itemName) const {
  return _items.Values()
      .Map([itemName = std::move(itemName)](const Items& items) {
        auto item = FindIn(items, itemName);
        return item ? item->Amount.Values() : Single<int64_t>(0);
      })
      .Switch();
}

bool InventoryDataSource::ValidateEnough(int64_t amount, std::string_view itemName) {
  return ValidateEnough(amount, itemName, _listener);
}

bool InventoryDataSource::ValidateEnough(int64_t amount, std::string_view itemName,
                                         INotEnoughListener_Item& listener) const {
  if (GetAmount(itemName) >= amount) return true;
  listener.OnNotEnoughItem(itemName);
  return false;
}

Restore InventoryDataSource::Spend(int64_t amount, const std::string& itemName) {
  if (!ValidateEnough(amount, itemName)) return {};
  auto item = Find(itemName);
  if (!item) return [] {};  // 0 of what he doesn't have
  Change(core::Difference(0, amount), item);
  return Once([=, this, syncs = _syncs] {
    if (syncs == _syncs) Change(amount, item);
  });
}

Task<> InventoryDataSource::GainAsync(int64_t amount, std::string itemName, Task<> show) {
  const bool isTold = net::IsNewerThanPlaying(_lastSync);
  const int syncs = _syncs;
  co_await show.WhenEnded();
  if (!isTold && syncs == _syncs) Change(amount, itemName);
}

void InventoryDataSource::Change(int64_t amount, const std::string& itemName) {
  auto item = Find(itemName);
  Change(amount, item ? item : MakeItem(itemName, 0));
}

// What is put back of an item that has come anew since changes nothing.
void InventoryDataSource::Change(int64_t amount, const std::shared_ptr<InventoryItem>& item) {
  int64_t now = core::Sum(item->Amount.Current(), amount);
  item->Amount.Set(now);
  Items items = _items.Current();
  auto place = std::ranges::find(items, item);
  if (place != items.end() && now <= 0) {
    items.erase(place);
  } else if (place == items.end() && now > 0 && !Find(item->Name)) {
    items.push_back(item);
  } else {
    return;
  }
  _items.SetAndTell(std::move(items));
}

std::shared_ptr<InventoryItem> InventoryDataSource::Find(std::string_view itemName) const {
  return FindIn(_items.Current(), itemName);
}

}  // namespace tidewheel::account
