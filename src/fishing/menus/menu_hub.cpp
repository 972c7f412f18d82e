/*
 * Finds the hub of the menus and looks after the one backdrop they share.
 */
#include "fishing/menus/menu_hub.h"

#include "engine/object/world.h"
#include "engine/web/tcp_probe.h"

namespace tidewheel::fishing {

Moudle_main& Moudle_main::Singlton() {
  static Ref<Moudle_main> hub;
  // Looks again once the former hub is gone, as after a change of scene.
  if (!hub) hub = World::Get().ActiveScene().FindFirst<Moudle_main>();
  return *hub;
}

void Moudle_main::ShowBackdrop(bool isShown) {
  // Hiding a backdrop that was never shown makes none.
  if (isShown && !_backdrop && Prefab_Black) _backdrop = World::Get().Copy(*Prefab_Black, &GetObject());
  if (_backdrop) _backdrop->SetActive(isShown);
}

void Moudle_main::Open(Event<>& window) {
  ShowBackdrop(true);
  window.Raise();
}

void Moudle_main::SocketConnect() const { ProbeTcp(TestAddress, TestPort, "456"); }

}  // namespace tidewheel::fishing
