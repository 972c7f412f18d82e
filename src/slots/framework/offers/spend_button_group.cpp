/*
 * Shows a waiting sign until the prices come, then makes a button for each; a click sends its
 * price to whoever awaits Choose().
 */
#include "slots/framework/offers/spend_button_group.h"

#include "engine/object/world.h"

namespace tidewheel::slots {

Task<> SpendButtonGroup::SetAsync(Task<PriceList> prices) {
  loading->SetActive(true);
  PriceList costs = co_await std::move(prices);
  loading->SetActive(false);
  for (const net::CostInfo& cost : costs) {
    Button& button = World::Get().Copy(*buttonPrefab, group.Get());
    button.GetObject().SetActive(true);
    button.GetObject().GetInChildren<account::AssetsView>()->Set(cost.cost);
    // The handler keeps its own copy of the price, since `costs` is gone when this coroutine ends.
    button.Clicked().Subscribe([this, cost] { _chosen.Send(cost); }).EndWith(button);
    _isOpen.Values().Subscribe([&button](bool isOpen) { button.SetInteractable(isOpen); }).EndWith(button);
  }
}

Task<net::CostInfo> SpendButtonGroup::Choose() { return _chosen.First(); }

}  // namespace tidewheel::slots
