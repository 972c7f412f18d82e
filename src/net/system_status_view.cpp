/*
 * Ties two objects to the system's busy and dimmer states while the view lives.
 */
#include "net/system_status_view.h"

#include "core/stream_binding.h"

namespace tidewheel::net {

void SystemStatusView::Started() {
  core::SubscribeToActive(_systemStatus->IsBusy(), *busy).EndWith(*this);
  core::SubscribeToActive(_systemStatus->IsDimmer(), *dimmer).EndWith(*this);
}

}  // namespace tidewheel::net
