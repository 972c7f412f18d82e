#pragma once

#include <optional>

#include "account/current_user.h"
#include "slots/framework/offers/spend_button_group.h"

namespace tidewheel::slots {

// A window in which the player may buy something. He can close it at any time; it goes by itself when there
// is no price for it.
class OfferWindow : public Component {
 public:
  void SetPrices(Task<PriceList> prices) { ShowPricesAsync(std::move(prices)).Forget(); }
  // The price that he chooses next. Cancelled when the window goes.
  Task<net::CostInfo> ClickOk() { return spendButtonGroup->Choose(); }

 protected:
  Ref<SpendButtonGroup> spendButtonGroup;
  SceneEvent<> OnGetDataSuccessful;  // the prices are there

 private:
  Task<> ShowPricesAsync(Task<PriceList> prices);

  BOOST_DESCRIBE_CLASS(OfferWindow, (Component), (), (spendButtonGroup, OnGetDataSuccessful), ())
};

// Sells. The player chooses a price and pays at once; when the server doesn't sell, he has his money back and
// may choose again, after `refused`. Ends with what he has bought, or without it when he has closed the
// window. A purchase that was under way then still counts. `later` is for a price that the server takes only
// later, and `next` what has to be left for what he buys.
template <class T>
Task<std::optional<T>> SellAsync(Ref<OfferWindow> window, account::CurrentUser* user,
                                 std::function<Task<std::optional<T>>(net::CostInfo price)> buy,
                                 std::function<Task<>()> refused = {}, std::optional<net::Booking> later = {},
                                 net::BalanceData next = {}) {
  while (window) {
    Task<net::CostInfo> choice = window->ClickOk();
    co_await choice.WhenEnded();
    if (choice.Status() != TaskStatus::Done) break;
    net::BalanceData needed = next;
    needed.Add(choice.Value().cost);
    if (!user->Balance.ValidateEnough(needed)) continue;
    std::optional<Task<std::optional<T>>> purchase;
    auto isSold = [](Task<std::optional<T>> sale) -> Task<bool> { co_return (co_await sale).has_value(); };
    auto ask = [&] { return isSold(purchase.emplace(buy(choice.Value()))); };
    if (co_await user->PayForAsync(choice.Value().cost, ask, later)) co_return purchase->Value();
    if (!purchase) continue;  // he has been told what he lacks
    if (refused && window) co_await refused().WhenEnded();
  }
  co_return std::nullopt;
}

}  // namespace tidewheel::slots
