#include "cabinet/service/service_pages.h"

namespace tidewheel::cabinet {

void ServicePages::Panel() {
  PanelUi ui(*this);
  ui.Row([&] {
    for (Object* page : GetObject().Children()) {
      bool isShown = page->IsActive();
      if (!ui.Toggle(isShown, ServiceText(page->Name()))) continue;
      for (Object* each : GetObject().Children()) each->SetActive(each == page);
    }
  });
}

void Tester_DatasOverload::Panel() {
  PanelUi ui(*this);
  _dataBack.ShowRow(ui, 50);
  SwitchButton(ui, "flash_all", _flashes);
}

}  // namespace tidewheel::cabinet
