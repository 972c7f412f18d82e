#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "server/base/casino.h"

namespace tidewheel::server {

// What the player has of each currency, {"coin": 1000, …}, and of one. They change by Add.
Json BalanceOf(Casino& casino);
int64_t AmountOf(Casino& casino, std::string_view currency);
// Chips buy boxes only for those who know these: one is worth a fortune, and the table gives newcomers chips.
bool CanBuyBoxes(Casino& casino);
// His balance as others reckon it: chips that buy nothing don't count.
Json Belongings(Casino& casino);
// Any other asset is an item, such as "ticket#0".
bool IsCurrency(Casino& casino, std::string_view asset);

// The events that tell him all of his money, and all of his items.
Json BalanceEvent(Casino& casino, std::string_view type = "sync_balance");
Json InventoryEvent(Casino& casino);
// The first, with an answer that needn't have it.
void TellBalance(Casino& casino, const Json& events);
// Adds both to an answer. Who is told something that he may know already gets, behind it, what he has; so
// does who is refused.
Json WithHoldings(Casino& casino, const Json& answer);

// Adds to what the player has of an asset. Kept("totals") sums up what money came and went for each reason:
// {"coin": {"bets": -120000, "wins": 90000}}. Coins that get too many become boxes.
void Add(Casino& casino, const std::string& asset, const std::string& reason, int64_t amount);

// A price is {"gem": 10}. These refuse the call when the player has less.
void CheckCanPay(Casino& casino, const Json& price);
void Pay(Casino& casino, const Json& price);
// Refuses the call when another player would get some of what the house gives everybody to begin with.
void CheckCanGive(Casino& casino, const Json& amounts);
// For who has none of that any more.
void GiveFirstMoneyAgain(Casino& casino, const std::string& currency, int64_t amount);
// For what the player has already got: whatever he has.
void Charge(Casino& casino, const Json& price);
void Refund(Casino& casino, const Json& price);

// Gives {"coin": 1000} for nothing.
void Award(Casino& casino, const Json& assets);
// What a code brings, unless Kept(`used`) has the code already. Gives the answer that tells him either.
Json AwardOnce(Casino& casino, std::string_view used, const std::string& code, const Json& assets);

// A bet brings experience, a level at most, and the level its award.
void AddExperience(Casino& casino, const std::string& currency, int64_t bet);

// What "sync_level_values" tells: where the player stands, and all levels from there.
Json LevelValues(Casino& casino);

}  // namespace tidewheel::server
