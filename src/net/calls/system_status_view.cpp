#include "net/calls/system_status_view.h"

#include "core/scene/stream_binding.h"

namespace tidewheel::net {

void SystemStatusView::Started() {
  core::SubscribeToActive(_systemStatus->IsBusy(), *busy).EndWith(*this);
  core::SubscribeToActive(_systemStatus->IsDimmer(), *dimmer).EndWith(*this);
}

}  // namespace tidewheel::net
