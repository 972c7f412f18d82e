/*
 * Offers free spins or rounds after a bet. Both managers open a window and hand it to AskAsync,
 * which shows the prices, sells through SellAsync and closes the window. They differ in the cost
 * task, in the purchase call and in the bet that the player must have beside the price.
 */
#include "slots/framework/offers/more_play_offers.h"

#include <algorithm>

#include "core/data/amounts.h"

namespace tidewheel::slots {
namespace {

// Whether the player has bought it. Ends with its window. The server may take the price only with the next
// result.
Task<bool> AskAsync(Ref<OfferWindow> window, account::CurrentUser* user, Task<PriceList> prices,
                    net::Booking later, net::BalanceData bet,
                    std::function<Task<bool>(net::CostInfo price)> buy) {
  if (!window) co_return false;
  window->SetPrices(prices);
  auto bought = co_await SellAsync<bool>(
      window, user,
      [buy](net::CostInfo price) -> Task<std::optional<bool>> {
        // SellAsync takes only an empty optional for a refusal; an optional holding false would
        // count as bought.
        co_return co_await buy(std::move(price)) ? std::optional(true) : std::nullopt;
      },
      {}, later, bet);
  // The player may have closed the window while the prices were still being asked for.
  if (!bought) prices.Cancel();
  if (window) window->GetObject().Destroy();
  co_return bought.has_value();
}

}  // namespace

Task<bool> ReFreeManager::AskReFree(net::BalanceData bet) {
  auto window = co_await _objects.CreateTaskAsync<OfferWindow>("slots/offers/re_free");
  co_return co_await AskAsync(window, &_user, _game.ReFreeCost, _game.NextBooking(), bet,
                              [this](net::CostInfo price) { return _game.ReFreeAsync(std::move(price)); });
}

Task<bool> ReSpinManager::AskReSpin(net::CurrencyType betType) {
  // At least one round is counted. A bet of 200 with 5 rounds needs 1,000 beside the price, and
  // with 0 rounds 200.
  const int64_t bets = core::Product(_game.Bet(), std::max(1, _game.SpinResult().ReSpinRounds()));
  auto window = co_await _objects.CreateTaskAsync<ReSpinWindow>();
  if (window) window->ShowRole(_gameInfo.OldName());
  co_return co_await AskAsync(window, &_user, _game.ReSpinCost, _game.NextBooking(),
                              net::BalanceData::From(betType, bets),
                              [this](net::CostInfo price) { return _game.ReSpinAsync(std::move(price)); });
}

void ReSpinWindow::ShowRole(std::string_view gameName) {
  if (!roleAni) return;
  // If a game is listed twice, its first pair is taken.
  auto found = std::ranges::find(gameRoleAniPairs, gameName, &GameRoleAniPair::gameName);
  roleAni->Play(found == gameRoleAniPairs.end() ? "default" : found->aniName);
}

}  // namespace tidewheel::slots
