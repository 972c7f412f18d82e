#include "account/current_user_listener.h"

#include <fmt/core.h>

#include "account/items/assets_view.h"
#include "core/text/localize_manager.h"

namespace tidewheel::account {

using core::Localized;

// As the player reads it, and the window that has what he lacks, if any.
struct Lack {
  std::string title, message;
  void (*open)(IStoreWindows& store) = nullptr;
  std::string ok{};
};

namespace {

template <StoreProductType tab>
void OpenStore(IStoreWindows& store) {
  store.OpenStore(tab);
}

Lack OfCoin() {
  return {Localized("out_of_coins"), Localized("out_of_coins_desc"), OpenStore<StoreProductType::Coin>};
}

Lack OfGem() {
  return {Localized("Dialog/out_of_gems"), Localized("Dialog/out_of_gems_desc"),
          OpenStore<StoreProductType::Gem>};
}

Lack OfChip() {
  return {Localized("Dialog/out_of_chip"), Localized("Dialog/out_of_chip_desc"),
          [](IStoreWindows& store) { store.OpenBoxChip(); }};
}

}  // namespace

CurrentUserListener::CurrentUserListener(net::EventHandleMethodMap& events,
                                         shell::DialogWindow::Factory& dialogs,
                                         shell::GameObjectFactory& objects, const AssetInfoDataSource& assets,
                                         IStoreWindows* store)
    : _dialogs(dialogs), _objects(objects), _assets(assets), _store(store) {
  events.Register("render_no_enough_coin", {*this, [this] { return TellAsync(OfCoin()); }});
  events.Register("render_no_enough_gem", {*this, [this] { return TellAsync(OfGem()); }});
  events.Register("render_no_enough_chip", {*this, [this] { return TellAsync(OfChip()); }});
}

void CurrentUserListener::OnNotEnoughCoin_HasBox() {
  TellAsync({Localized("out_of_coins"), Localized("Dialog/goto_bank_withdraw"),
             [](IStoreWindows& store) { store.OpenBank(); }})
      .Forget();
}

void CurrentUserListener::OnNotEnoughCoin_NoBox() { TellAsync(OfCoin()).Forget(); }

void CurrentUserListener::OnNotEnoughGem() { TellAsync(OfGem()).Forget(); }

void CurrentUserListener::OnNotEnoughChip() { TellAsync(OfChip()).Forget(); }

void CurrentUserListener::OnNotEnoughBox() {
  TellAsync({Localized("Dialog/not_enough_box"), Localized("Dialog/not_enough_box_desc")}).Forget();
}

void CurrentUserListener::OnNotVip() { TellAsync({"", Localized("vip_only")}).Forget(); }

void CurrentUserListener::OnNotReachVip(int vipLevel) {
  std::string level = Localized(fmt::format("v2_vip_{}", vipLevel));
  TellAsync({.title = "",
             .message = Localized("vip_only_lock", {{"{N1}", level}, {"({N2})", ""}}),
             .open = OpenStore<StoreProductType::Coin>,
             .ok = Localized("Dialog/upgrade_vip")})
      .Forget();
}

void CurrentUserListener::OnNotEnoughItem(std::string_view itemName) {
  TellAsync({"", Localized("Asset/not_enough", {{"{N}", _assets.GetName(itemName)}}),
             OpenStore<StoreProductType::Item>})
      .Forget();
}

Task<> CurrentUserListener::ReceiveAssets(ChangeAssetsData data) {
  return _objects.ShowCoveringTaskAsync<AssetsView>(
      data.display, [=](AssetsView& view) { view.Set(data.assets); }, net::SystemStatus::Type::None);
}

Task<> CurrentUserListener::TellAsync(Lack lack) {
  co_await _dialogs.CreateOkAsync(lack.title, lack.message, lack.ok);
  if (lack.open && _store) lack.open(*_store);
}

}  // namespace tidewheel::account
