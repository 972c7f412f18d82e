#pragma once

#include "account/items/assets_view.h"
#include "engine/controls/button.h"
#include "slots/framework/offers/cost_query.h"

namespace tidewheel::slots {

// A button for each price that an offer can be had for.
class SpendButtonGroup : public Component {
 public:
  // Ends when the buttons are there. Until the prices come, the player sees that he has to wait.
  Task<> SetAsync(Task<PriceList> prices);
  // The price whose button is pressed next; who asks before the buttons are there waits for them.
  Task<net::CostInfo> Choose();
  void DisableButtons() { _isOpen.Set(false); }

 private:
  Ref<Object> loading;
  Ref<Object> group;         // holds the buttons
  Ref<Button> buttonPrefab;  // has an AssetsView for the price
  Subject<net::CostInfo> _chosen;
  Property<bool> _isOpen{true};

  BOOST_DESCRIBE_CLASS(SpendButtonGroup, (Component), (), (), (loading, group, buttonPrefab))
};

}  // namespace tidewheel::slots
