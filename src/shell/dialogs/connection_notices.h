/*
 * Lets the network client show its connection notices without knowing the windows behind them.
 */
#pragma once

#include "net/channel/action_cable_game_client.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/launcher.h"

namespace tidewheel::shell {

class ConnectionNotices : public net::IConnectionNotices, public Scoped {
 public:
  ConnectionNotices(Catalog& catalog, DialogWindow::Factory& dialogs, Launcher& launcher)
      : _catalog(catalog), _dialogs(dialogs), _launcher(launcher) {}

  // The panel goes when the returned subscription ends, so the caller has to keep it.
  Subscription ShowReconnecting() override;
  void OfferReboot() override;

 private:
  // These are only referred to and must outlive this object.
  Catalog& _catalog;
  DialogWindow::Factory& _dialogs;
  Launcher& _launcher;
};

}  // namespace tidewheel::shell
