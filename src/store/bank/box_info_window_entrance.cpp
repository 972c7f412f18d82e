/*
 * Opens the configured window at a click and, before it is used, shows or hides the first entrance
 * found in it.
 */
#include "store/bank/box_info_window_entrance.h"

namespace tidewheel::store {

void BoxInfoWindowEntrance::Started() {
  // Takes the setting by value, so preparing the window doesn't reach back into this component.
  auto prepare = [showsBank = showEnterBankBtn](Component& opened) {
    auto* bank = opened.GetObject().GetInChildren<shell::GameObjectEntrance>(true);
    if (bank) bank->GetObject().SetActive(showsBank);
  };
  button->Clicked()
      .Subscribe([=, this] { _objects->ShowTaskAsync<Component>(window, prepare, status).Forget(); })
      .EndWith(*this);
}

}  // namespace tidewheel::store
