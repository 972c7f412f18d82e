#pragma once

#include "account/items/assets_view.h"
#include "engine/controls/button.h"
#include "social/transfers/transfer_data_source.h"
#include "widgets/looks/value_views.h"

namespace tidewheel::social {

// Shows a package, and goes when the player has taken it. All but its button may be missing.
class TransferReceiveWindow : public Component {
 public:
  void SetData(const TransferData& package);

 private:
  void Started() override;
  Task<> ReceiveAsync();

  Ref<Button> receive;
  Ref<Text> coin, gem, box, chip, description;
  Ref<account::AssetsView> assets;
  Ref<widgets::MetaDataView> metaData;
  Injected<TransferDataSource> _source;
  TransferData _package;
  Task<> _receiving;

  BOOST_DESCRIBE_CLASS(TransferReceiveWindow, (Component), (), (),
                       (receive, coin, gem, box, chip, description, assets, metaData, _source))
};

}  // namespace tidewheel::social
