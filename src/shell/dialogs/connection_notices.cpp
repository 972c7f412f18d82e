/*
 * Shows a panel while the connection is being restored, and offers a restart in a dialog that
 * outlasts the scene. The panel lives as long as the subscription that its caller holds.
 */
#include "shell/dialogs/connection_notices.h"

#include "core/text/localize_manager.h"

namespace tidewheel::shell {

Subscription ConnectionNotices::ShowReconnecting() {
  std::shared_ptr<Object> original = _catalog.GetTemplate("shell/reconnecting");
  Ref<Object> panel = World::Get().Copy(*original);
  return Subscription::AtEnd([panel] {
    // The panel may have gone before the subscription ends.
    if (panel) panel->Destroy();
  });
}

void ConnectionNotices::OfferReboot() {
  const Scope::Enter own(GetScope());  // it is as true in the next scene
  _dialogs
      .CreateOk(core::Localized("reboot_title"), core::Localized("reboot_description"),
                core::Localized("reboot"), [this] { _launcher.Reboot(); })
      .SetScene(World::Get().Lasting());
}

}  // namespace tidewheel::shell
