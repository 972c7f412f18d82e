#include "store/shop/store_window.h"

#include <array>

#include "core/scene/stream_binding.h"
#include "core/screen/layer_sorter.h"
#include "core/screen/screen_manager.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/task/waits.h"
#include "widgets/time/time_left.h"

namespace tidewheel::store {
namespace {

const char* TermOf(StoreProductType type) {
  switch (type) {
    case StoreProductType::Coin:
      return "Asset/name_coin";
    case StoreProductType::Gem:
      return "Asset/name_gem";
    case StoreProductType::Item:
      return "store_items";
    case StoreProductType::Subscription:
      return "store_subscriptions";
  }
  throw std::invalid_argument("there is no such kind of product");
}

Tab TabOf(StoreProductType type, const Component& list) {
  return {TermOf(type), list.GetObject(), core::Localized(TermOf(type))};
}

}  // namespace

void StoreWindow::Factory::Create(StoreProductType product) {
  const bool isStanding = WantsStanding();
  auto prepare = [=, this](StoreWindow& window) {
    window.Set(product);
    ReplaceWhenTurnedAsync(window, isStanding).Forget();
  };
  _objects.ShowTaskAsync<StoreWindow>(isStanding ? "store/window_v" : "store/window", prepare).Forget();
}

bool StoreWindow::Factory::WantsStanding() const {
  return _settings.useStoreWindowV && core::Utils::ScreenManager().IsPortrait();
}

// The new one comes on top, so it waits for the windows that have opened over the old one.
Task<> StoreWindow::Factory::ReplaceWhenTurnedAsync(Ref<StoreWindow> window, bool isStanding) {
  const core::LayerSorter& windows = core::Utils::LayerSorter();
  const int upToIt = windows.CanvasCount();
  co_await Until(
      [&] { return !window || (WantsStanding() != isStanding && windows.CanvasCount() <= upToIt); });
  if (!window) co_return;
  Create(window->CurrentTab());
  window->GetObject().Destroy();
}

void StoreWindow::Set(StoreProductType defaultTab) {
  std::vector<Tab> all{TabOf(StoreProductType::Coin, *coinList), TabOf(StoreProductType::Gem, *gemList),
                       TabOf(StoreProductType::Item, *itemList)};
  if (_purchaseManager->OpenSubscription())
    all.push_back(TabOf(StoreProductType::Subscription, *subscriptionCardList));
  tabs->SetDefault(TermOf(defaultTab));
  tabs->SetTabs(std::move(all));
}

StoreProductType StoreWindow::CurrentTab() const {
  using enum StoreProductType;
  return std::array{Coin, Gem, Item, Subscription}.at(tabs->Selected());
}

void StoreWindow::Started() {
  core::SubscribeToActive(_source->HasBankruptGift(), *bankruptEntrance).EndWith(*this);
  _source->IsStorePromotion().Subscribe([this](bool runs) { ShowPromotion(runs); }).EndWith(*this);
  widgets::ShowTimeLeft(_source->StorePromotionTimeLeft(), promotionTimeLeft).EndWith(*this);

  tabs->TabSelected().Subscribe([this](int index) { SelectTab(index); }).EndWith(*this);
  SelectTab(tabs->Selected());
}

void StoreWindow::SelectTab(int index) {
  emptyHint->SetActive(true);
  auto follow = [this](const auto& lists, auto view) {
    _currentTab = lists.Subscribe([this, view](const auto& products) {
      emptyHint->SetActive(products.empty());
      view->SetItems(products);
    });
  };
  switch (index) {
    case 0:
      return follow(_source->Coins(), coinList);
    case 1:
      return follow(_source->Gems(), gemList);
    case 2:
      return follow(_source->Items(), itemList);
    default:
      return follow(_source->Subscriptions(), subscriptionCardList);
  }
}

void StoreWindow::ShowPromotion(bool isPromotion) {
  title->SetText(isPromotion ? core::Localized("up_to", {{"{N}", _source->StorePromotionSales()}})
                             : core::Localized("store"));
  promotionTimeLeft->GetObject().Parent()->SetActive(isPromotion);
}

}  // namespace tidewheel::store
