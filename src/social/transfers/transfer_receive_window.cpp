/*
 * Fills the window of one package and takes the package on a click. SetData keeps a copy, which
 * ReceiveAsync hands to the data source, so it has to be called before the button is of use. On
 * true the window closes; on false it stays open.
 */
#include "social/transfers/transfer_receive_window.h"

#include "core/scene/scene_objects.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::social {

void TransferReceiveWindow::SetData(const TransferData& package) {
  _package = package;
  if (assets) assets->Set(package.assets);
  for (auto [label, amount] :
       {std::pair(coin, package.coin), {gem, package.gem}, {box, package.box}, {chip, package.chip}}) {
    if (label) core::SetThousandFormatLongAndVisible(*label, amount);
  }
  if (description) core::SetTextAndVisible(*description, package.content);
  if (metaData) metaData->SetData(package.metadata);
}

void TransferReceiveWindow::Started() {
  receive->Clicked()
      .Subscribe([this] {
        // Clicks during a running request do nothing; after a failed one, the next click tries
        // again.
        if (!_receiving.IsRunning()) _receiving = ReceiveAsync();
      })
      .EndWith(*this);
}

Task<> TransferReceiveWindow::ReceiveAsync() {
  if (co_await _source->ReceiveAsync(_package)) GetObject().GetNeeded<widgets::CloseAble>().Close();
}

}  // namespace tidewheel::social
