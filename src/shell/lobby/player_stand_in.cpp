/*
 * Keeps the profile, the level and the balance in three properties, and answers from their current
 * values. The sync events replace a value whole, while "change_balance" and SpendGem add to the
 * balance through ChangeBalanceAsync. What can't be paid or entered is told in a dialog.
 */
#include "shell/lobby/player_stand_in.h"

#include "core/localize_manager.h"
#include "core/number_text.h"

namespace tidewheel::shell {
namespace {

struct LevelData {
  int level = 0;
};
BOOST_DESCRIBE_STRUCT(LevelData, (), (level))

struct Currency {
  int64_t net::BalanceData::*amount;
  const char* sign;
};
// ValidateEnough picks an entry by the number of its CurrencyType, so the order here has to be
// that of the enum. ChangeBalanceAsync adds up just the amounts listed here.
constexpr Currency currencies[] = {{&net::BalanceData::coin, " 🪙"},
                                   {&net::BalanceData::gem, " 💎"},
                                   {&net::BalanceData::box, " 🧰"},
                                   {&net::BalanceData::chip, " 🔵"}};

}  // namespace

PlayerStandIn::PlayerStandIn(net::EventHandleMethodMap& events, DialogWindow::Factory& dialogs)
    : _dialogs(dialogs) {
  events.Register("sync_self_profile", {*this, [this](const net::UserInfo& info) { Info.Set(info); }});
  events.Register("sync_level_values",
                  {*this, [this](const LevelData& data) { PlayerLevel.Set(data.level); }});
  events.Register("sync_balance_values",
                  {*this, [this](const net::BalanceData& balance) { Balance.Set(balance); }});
  events.Register("change_balance",
                  {*this, [this](const net::BalanceData& change) { return ChangeBalanceAsync(change); }});
}

Stream<bool> PlayerStandIn::HasVipLevel(int level) const {
  return Info.Values().Map([level](const net::UserInfo& info) { return info.vip_level >= level; });
}

bool PlayerStandIn::ValidateEnough(int64_t amount, CurrencyType currency) {
  const Currency& asked = currencies[static_cast<int>(currency)];
  if (Balance.Current().*asked.amount >= amount) return true;
  std::string needed = core::ToThousandFormatString(amount) + asked.sign;
  _dialogs.CreateOk(core::Localized("not_enough"), core::Localized("not_enough_N", {{"{N}", needed}}), {});
  return false;
}

std::function<void()> PlayerStandIn::SpendGem(int64_t amount) {
  // An empty function means that he has too little, and the dialog has told him so already.
  // Otherwise the result gives the gems back: of 50, spending 20 leaves 30, and calling it makes
  // 50 again. It adds to the balance of that moment, and does so at each call.
  if (!ValidateEnough(amount, CurrencyType::Gem)) return {};
  ChangeBalanceAsync({.gem = -amount}).Forget();
  return [this, amount] { ChangeBalanceAsync({.gem = amount}).Forget(); };
}

void PlayerStandIn::RequireVipLevel(int level) {
  _dialogs.CreateOk(core::Localized("locked"),
                    core::Localized("locked_until_vip_N", {{"{N}", std::to_string(level)}}), {});
}

Task<> PlayerStandIn::ChangeBalanceAsync(net::BalanceData change) {
  // Works on a copy and sets it once, so that followers see one change and no balance that is half
  // added up.
  net::BalanceData balance = Balance.Current();
  for (const Currency& each : currencies) balance.*each.amount += change.*each.amount;
  Balance.Set(balance);
  co_return;
}

}  // namespace tidewheel::shell
