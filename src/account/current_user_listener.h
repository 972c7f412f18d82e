#pragma once

#include "account/current_user.h"
#include "account/items/asset_info_data_source.h"
#include "account/store_windows.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::account {

struct Lack;

// Tells the player what he lacks, and leads him to where it is to be had. Shows what he receives.
class CurrentUserListener : public ICurrentUserBalanceListener,
                            public ICurrentUserVipListener,
                            public INotEnoughListener_Item,
                            public ICurrentUserListener,
                            public Scoped {
 public:
  CurrentUserListener(net::EventHandleMethodMap& events, shell::DialogWindow::Factory& dialogs,
                      shell::GameObjectFactory& objects, const AssetInfoDataSource& assets,
                      IStoreWindows* store);

  void OnNotEnoughCoin_HasBox() override;
  void OnNotEnoughCoin_NoBox() override;
  void OnNotEnoughGem() override;
  void OnNotEnoughBox() override;
  void OnNotEnoughChip() override;
  void OnNotVip() override;
  void OnNotReachVip(int vipLevel) override;
  void OnNotEnoughItem(std::string_view itemName) override;
  Task<> ReceiveAssets(ChangeAssetsData data) override;

 private:
  // Ends when he has answered, and the window has been asked for.
  Task<> TellAsync(Lack lack);

  shell::DialogWindow::Factory& _dialogs;
  shell::GameObjectFactory& _objects;
  const AssetInfoDataSource& _assets;
  IStoreWindows* _store;  // none where there is nothing to buy
};

}  // namespace tidewheel::account
