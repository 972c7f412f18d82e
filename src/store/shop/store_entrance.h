#pragma once

#include "account/store_windows.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "shell/resources/game_object_factory.h"
#include "store/free_coin_manager.h"
#include "store/purchase_data_source.h"

namespace tidewheel::account {
BOOST_DESCRIBE_ENUM(StoreProductType, Coin, Gem, Subscription, Item)
}

// The ways to the store and to its offers.
namespace tidewheel::store {

class StoreEntrance : public Component {
 private:
  void Started() override;

  Ref<Button> button;
  account::StoreProductType product = account::StoreProductType::Coin;
  Injected<account::IStoreWindows> _store;

  BOOST_DESCRIBE_CLASS(StoreEntrance, (Component), (), (), (button, product, _store))
};

// Tells on the way to the store of a sale, and of free coins that wait there.
class StoreEntranceView : public Component {
 private:
  void Started() override;

  Ref<Object> saleHint, dealTitle, shopTitle, giftHint;
  Ref<Text> timeText;
  Injected<PurchaseDataSource> _source;
  Injected<FreeCoinManager> _freeCoins;

  BOOST_DESCRIBE_CLASS(StoreEntranceView, (Component), (), (),
                       (saleHint, dealTitle, shopTitle, giftHint, timeText, _source, _freeCoins))
};

// A button for the offer that floats, while there is one and its time lasts.
class FloatingGiftEntranceView : public Component {
 private:
  void Started() override;
  void SetTimeOutGiftEntrance(const PurchaseDataSource::Gift& gift);

  Ref<Button> timeOutGiftBtn;  // below this
  Ref<Text> giftCountDown;
  Injected<PurchaseDataSource> _source;
  Injected<shell::GameObjectFactory> _objects;

  Subscription _countDown;

  BOOST_DESCRIBE_CLASS(FloatingGiftEntranceView, (Component), (), (),
                       (timeOutGiftBtn, giftCountDown, _source, _objects))
};

}  // namespace tidewheel::store
