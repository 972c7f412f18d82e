#include "account/items/inventory_data_source.h"

#include <algorithm>

#include "core/data/amounts.h"
#include "core/text/number_text.h"
#include "engine/task/waits.h"
#include "net/calls/server_calls.h"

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

net::Assets ItemsIn(net::Assets assets) {
  std::erase_if(assets, [](const auto& asset) { return CurrencyOf(asset.first).has_value(); });
  return assets;
}

}  // namespace

InventoryDataSource::InventoryDataSource(net::EventHandleMethodMap& events,
                                         net::EventQueueHttpClient& httpClient,
                                         INotEnoughListener_Item& listener)
    : _httpClient(httpClient), _listener(listener) {
  events.Register("sync_inventory_data",
                  {*this, [this](const SyncedItems& data) {
                     net::Assets items;
                     for (const auto& [name, amount] : data.items) {
                       if (std::ranges::count(items, name, &net::Assets::value_type::first) > 0) {
                         throw std::runtime_error("there is more than one " + name);
                       }
                       items.emplace_back(name, amount);
                     }
                     _purse.Tell(std::move(items));
                   }});
}

Task<> InventoryDataSource::SyncItems(CancelToken token) {
  while (true) {
    bool isRefused = false;
    const net::ServerCall call =
        net::RunFromServer(_httpClient, {.api = "inventory", .isBusy = false},
                           net::Quietly().OnFailed([&] { isRefused = true; }), token);
    if (co_await call.played || isRefused) co_return;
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

Purse::Entry InventoryDataSource::Take(net::Assets price, const net::Booking& booking) {
  return _purse.Take(ItemsIn(std::move(price)), booking);
}

Task<> InventoryDataSource::GainAsync(net::Assets gain, Task<> show, net::Booking booking) {
  gain = ItemsIn(std::move(gain));
  for (auto& [name, amount] : gain) amount = std::max(amount, -_purse.Has(name));
  const Purse::Entry items = _purse.Add(std::move(gain), booking);
  co_await show.WhenEnded();
  _purse.Show(items);
}

// What he has none of is listed only where the server does so.
void InventoryDataSource::Update() {
  Items items;
  for (const std::string& name : _purse.Names()) {
    auto item = Find(name);
    if (!item) item.reset(new InventoryItem{name, Property<int64_t>()});
    item->Amount.Set(_purse.Shown(name));
    if (item->Amount.Current() > 0 || std::ranges::count(_purse.Told(), std::pair(name, int64_t{0})) > 0)
      items.push_back(std::move(item));
  }
  if (items != _items.Current()) _items.SetAndTell(std::move(items));
}

std::shared_ptr<InventoryItem> InventoryDataSource::Find(std::string_view itemName) const {
  return FindIn(_items.Current(), itemName);
}

}  // namespace tidewheel::account
