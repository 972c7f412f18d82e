#pragma once

#include <optional>

#include "account/current_user.h"
#include "slots/framework/spend_button_group.h"

namespace tidewheel::slots {

// A window in which the player may buy something. He can close it at any time.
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
// window. A purchase that was under way then still counts.
template <class T>
Task<std::optional<T>> SellAsync(Ref<OfferWindow> window, account::CurrentUser* user,
                                 std::function<Task<std::optional<T>>(net::CostInfo price)> buy,
                                 std::function<Task<>()> refused = {}) {
  while (window) {
    Task<net::CostInfo> choice = window->ClickOk();
    co_await choice.WhenEnded();
    if (choice.Status() != TaskStatus::Done) break;
    account::Restore restore = user->Spend(choice.Value().cost);
    if (!restore) continue;  // he has been told what he lacks
    Task<std::optional<T>> purchase = buy(choice.Value());
    co_await purchase.WhenEnded();
    if (purchase.Status() != TaskStatus::Failed) {
      if (std::optional<T> bought = co_await purchase) co_return bought;
    }
    restore();
    if (refused && window) co_await refused().WhenEnded();
  }
  co_return std::nullopt;
}

}  // namespace tidewheel::slots
