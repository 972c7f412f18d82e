#pragma once

#include <functional>
#include <optional>

#include "account/money/purse.h"
#include "engine/stream/property.h"
#include "net/current_user_balance.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::account {

using net::BalanceData;
using net::CurrencyType;

// None for the name of an item.
std::optional<CurrencyType> CurrencyOf(std::string_view assetName);

// What happens when the player hasn't enough. He may have boxes in the bank that he can turn into coins.
class ICurrentUserBalanceListener {
 public:
  virtual ~ICurrentUserBalanceListener() = default;
  virtual void OnNotEnoughCoin_HasBox() = 0;
  virtual void OnNotEnoughCoin_NoBox() = 0;
  virtual void OnNotEnoughGem() = 0;
  virtual void OnNotEnoughBox() = 0;
  virtual void OnNotEnoughChip() = 0;
};

// What the player sees when his coins get too many, and some of them become boxes.
struct RenderBlastMachineData {
  int64_t FromCoin, ToCoin;
  int64_t ToBox, FromBox;
  int BoxDelta;
};

// The player's money. See Purse for what counts, and when.
class CurrentUserBalance : public net::ICurrentUserBalance, public Scoped {
 public:
  CurrentUserBalance(net::EventHandleMethodMap& events, ICurrentUserBalanceListener& listener);

  const ReadOnlyProperty<int64_t>& Coin() const { return _coin; }
  const ReadOnlyProperty<int64_t>& Gem() const { return _gem; }
  const ReadOnlyProperty<int64_t>& Box() const { return _box; }
  const ReadOnlyProperty<int64_t>& Chip() const { return _chip; }
  const ReadOnlyProperty<int64_t>& Get(CurrencyType type) const;

  // Whether he has so much. If not, he is told where to get more, or `onNotEnough` runs.
  bool ValidateEnough(int64_t amount, CurrencyType type, const std::function<void()>& onNotEnough = {});
  bool ValidateEnough(const BalanceData& amounts);  // all of them; he is told of the first that he lacks
  // Takes it at once, all or nothing: where he lacks something he is told, and there is no entry. As a rule,
  // CurrentUser::PayAsync does it.
  Purse::Entry Spend(const BalanceData& price, const net::Booking& booking);
  // The same for what is already agreed on: it is taken whether he has it or not.
  Purse::Entry Charge(const BalanceData& price, const net::Booking& booking);
  // What the server hasn't taken.
  void Refund(const Purse::Entry& price) { _purse.Drop(price); }
  // The same for all that has come and gone with it, and will.
  void Refuse(const net::Booking& booking) { _purse.Refuse(booking); }
  void OnNotEnough(CurrencyType type) { OnNotEnough(type, _listener); }
  void OnNotEnough(CurrencyType type, ICurrentUserBalanceListener& listener);

  // Coins that a gain brings to the machine's threshold set it off: it leaves a fixed number of them, and
  // gives boxes for the rest. The gain's task ends when that has been shown.
  using BlastMachineRenderer = std::function<Task<>(RenderBlastMachineData data)>;
  BlastMachineRenderer RenderBlastMachine;  // none: it works unseen

  Task<> GainAsync(BalanceData gain, Task<> show = {},
                   net::Booking booking = net::Booking::Present()) override {
    return GainAsync(gain, std::move(show), std::move(booking), RenderBlastMachine);
  }
  Task<> GainAsync(BalanceData gain, Task<> show, net::Booking booking,
                   BlastMachineRenderer renderBlastMachine);
  // The same in two steps, for one currency: it is there, but he sees it only with the second.
  Purse::Entry Book(const BalanceData& gain, const net::Booking& booking);
  Task<> ShowAsync(Purse::Entry gain) { return ShowAsync(std::move(gain), RenderBlastMachine); }
  // For wins that he doesn't see, since the server takes them back and pays them later with more. Gives what
  // takes them back.
  Purse::Entry TakeBack(const std::vector<Purse::Entry>& wins, const BalanceData& sum,
                        const net::Booking& booking);

  // Boxes are no longer to be had for coins.
  bool IsTooManyCoinToWithdrawBox() const { return _coin.Current() >= _config.withdraw_threshold_coin; }
  int64_t BoxToCoinRatio() const { return _config.box_to_coin_ratio; }

 private:
  struct Config {
    int64_t blast_machine_threshold = 888'888'888'888'888;
    int64_t blast_after_coin = 88'888'888'888'888;
    int64_t withdraw_threshold_coin = 50'000'000'000'000;
    int64_t box_to_coin_ratio = 100'000'000'000'000;
    int blast_min_box = 10, blast_max_box = 30;

    int BoxesFor(int64_t coins, int64_t gain) const;

    BOOST_DESCRIBE_CLASS(Config, (),
                         (blast_machine_threshold, blast_after_coin, withdraw_threshold_coin,
                          box_to_coin_ratio, blast_min_box, blast_max_box),
                         (), ())
  };

  Property<int64_t>& At(CurrencyType type);
  Task<> ShowAsync(Purse::Entry gain, BlastMachineRenderer render);

  ICurrentUserBalanceListener& _listener;
  Property<int64_t> _coin, _gem, _box, _chip;
  Config _config;
  Purse _purse;
};

}  // namespace tidewheel::account
