#include "net/system_status_view.h"

namespace tidewheel::net {

void SystemStatusView::Started() {
  _systemStatus->IsBusy().Subscribe(*this, [this](bool is) { busy->SetActive(is); }).EndWith(*this);
  _systemStatus->IsDimmer().Subscribe(*this, [this](bool is) { dimmer->SetActive(is); }).EndWith(*this);
}

}  // namespace tidewheel::net
