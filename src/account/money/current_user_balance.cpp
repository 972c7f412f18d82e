#include "account/money/current_user_balance.h"

#include <algorithm>
#include <cmath>

#include "core/data/amounts.h"

namespace tidewheel::account {
namespace {

constexpr std::pair<CurrencyType, const char*> currencies[] = {{CurrencyType::Coin, "coin"},
                                                               {CurrencyType::Gem, "gem"},
                                                               {CurrencyType::Box, "box"},
                                                               {CurrencyType::Chip, "chip"}};

net::Assets ToAssets(const BalanceData& amounts) {
  net::Assets assets;
  for (auto [type, name] : currencies) assets.emplace_back(name, amounts.Get(type));
  return assets;
}

}  // namespace

std::optional<CurrencyType> CurrencyOf(std::string_view assetName) {
  for (auto [type, name] : currencies) {
    if (assetName == name) return type;
  }
  return std::nullopt;
}

// Halves go to the even neighbour. Compared before it becomes an int, which may be too small for it.
int CurrentUserBalance::Config::BoxesFor(int64_t coins, int64_t gain) const {
  if (box_to_coin_ratio <= 0) return blast_min_box;
  double excess =
      static_cast<double>(coins) + static_cast<double>(gain) - static_cast<double>(blast_after_coin);
  float boxes = std::nearbyint(static_cast<float>(excess) / static_cast<float>(box_to_coin_ratio));
  if (boxes <= static_cast<float>(blast_min_box)) return blast_min_box;
  return boxes < static_cast<float>(blast_max_box) ? static_cast<int>(boxes) : blast_max_box;
}

CurrentUserBalance::CurrentUserBalance(net::EventHandleMethodMap& events,
                                       ICurrentUserBalanceListener& listener)
    : _listener(listener), _purse([this] {
        for (auto [type, name] : currencies) At(type).Set(_purse.Shown(name));
      }) {
  auto sync = [this](const BalanceData& balance) { _purse.Tell(ToAssets(balance)); };
  events.Register("sync_balance_values", {*this, sync});
  events.Register("sync_balance", {*this, sync});
  events.Register("change_balance", {*this, [this](const BalanceData& change) { return GainAsync(change); }});
  events.Register("sync_blast_machine_config", {*this, [this](const Config& config) { _config = config; }});
  events.Register("render_not_enough_coins", {*this, [this] { OnNotEnough(CurrencyType::Coin); }});
  events.Register("render_not_enough_gems", {*this, [this] { OnNotEnough(CurrencyType::Gem); }});
}

const ReadOnlyProperty<int64_t>& CurrentUserBalance::Get(CurrencyType type) const {
  return const_cast<CurrentUserBalance&>(*this).At(type);
}

Property<int64_t>& CurrentUserBalance::At(CurrencyType type) {
  switch (type) {
    case CurrencyType::Coin:
      return _coin;
    case CurrencyType::Gem:
      return _gem;
    case CurrencyType::Box:
      return _box;
    case CurrencyType::Chip:
      return _chip;
  }
  throw std::out_of_range("type: there is no such currency");
}

bool CurrentUserBalance::ValidateEnough(int64_t amount, CurrencyType type,
                                        const std::function<void()>& onNotEnough) {
  if (Get(type).Current() >= amount) return true;
  if (onNotEnough) {
    onNotEnough();
  } else {
    OnNotEnough(type);
  }
  return false;
}

bool CurrentUserBalance::ValidateEnough(const BalanceData& amounts) {
  return std::ranges::all_of(
      currencies, [&](const auto& each) { return ValidateEnough(amounts.Get(each.first), each.first); });
}

Purse::Entry CurrentUserBalance::Spend(const BalanceData& price, const net::Booking& booking) {
  return ValidateEnough(price) ? Charge(price, booking) : Purse::Entry();
}

Purse::Entry CurrentUserBalance::Charge(const BalanceData& price, const net::Booking& booking) {
  return _purse.Take(ToAssets(price), booking);
}

void CurrentUserBalance::OnNotEnough(CurrencyType type, ICurrentUserBalanceListener& listener) {
  switch (type) {
    case CurrencyType::Coin:
      return _box.Current() > 0 ? listener.OnNotEnoughCoin_HasBox() : listener.OnNotEnoughCoin_NoBox();
    case CurrencyType::Gem:
      return listener.OnNotEnoughGem();
    case CurrencyType::Box:
      return listener.OnNotEnoughBox();
    case CurrencyType::Chip:
      return listener.OnNotEnoughChip();
  }
  throw std::out_of_range("type: there is no such currency");
}

Task<> CurrentUserBalance::GainAsync(BalanceData gain, Task<> show, net::Booking booking,
                                     BlastMachineRenderer renderBlastMachine) {
  const Purse::Entry coins = Book({.coin = std::exchange(gain.coin, 0)}, booking);
  const Purse::Entry others = Book(gain, booking);
  co_await show.WhenEnded();
  _purse.Show(others);
  co_await ShowAsync(coins, std::move(renderBlastMachine));
}

// Where it sets off the machine, the entry is what that does: a telling holds all of it or nothing.
Purse::Entry CurrentUserBalance::Book(const BalanceData& gain, const net::Booking& booking) {
  const int64_t before = _purse.Has("coin");
  const Purse::Entry entry = _purse.Add(ToAssets(gain), booking);
  if (gain.coin > 0 && core::Sum(before, gain.coin) >= _config.blast_machine_threshold &&
      _purse.IsOnTop("coin", entry)) {
    entry->amounts = {{"coin", core::Difference(_config.blast_after_coin, before)},
                      {"box", _config.BoxesFor(before, gain.coin)}};
  }
  return entry;
}

Task<> CurrentUserBalance::ShowAsync(Purse::Entry gain, BlastMachineRenderer render) {
  const bool isBlast = gain->amounts.size() > 1;  // nothing else gives two currencies here
  if (isBlast && render && _purse.IsOnTop("box", gain)) {
    const auto boxes = static_cast<int>(gain->amounts.back().second);
    const Task<> show = render({.FromCoin = _coin.Current(),
                                .ToCoin = _config.blast_after_coin,
                                .ToBox = core::Sum(_box.Current(), boxes),
                                .FromBox = _box.Current(),
                                .BoxDelta = boxes});
    co_await show.WhenEnded();
    if (show.Status() == TaskStatus::Failed) co_await show;
  }
  _purse.Show(gain);
}

Purse::Entry CurrentUserBalance::TakeBack(const std::vector<Purse::Entry>& wins, const BalanceData& sum,
                                          const net::Booking& booking) {
  for (const Purse::Entry& win : wins) win->isSeen = true;
  return _purse.Take(ToAssets(sum), booking);
}

}  // namespace tidewheel::account
