/*
 * Binds the transfer settings and data source, and registers the components that show transfers.
 */
#include "social/transfers/install_transfers.h"

#include "engine/object/scene_reader.h"
#include "social/transfers/transfer_box_entrance.h"
#include "social/transfers/transfer_meta_views.h"
#include "social/transfers/transfer_receive_window.h"

namespace tidewheel::social {

void InstallTransfers(Container& game) {
  game.BindValue(TransferSettings());
  // Made at the start and not when a window first asks for it, while the settings above are bound
  // as a ready value.
  game.Bind<TransferDataSource>().AtStart();
}

void AddTransferTypes(Types& types) {
  types.Add<MemberCardTransferItem, TransferBoxEntrance, TransferBoxWindow, TransferMemberCardView,
            TransferRankView, TransferReceiveWindow, TransferRenderer, TransferSenderView>();
}

}  // namespace tidewheel::social
