#include "fishing/backstage/main_menu.h"

#include "fishing/backstage/accounts.h"
#include "fishing/backstage/backstage_main.h"
#include "fishing/backstage/reboot.h"
#include "fishing/backstage/system_page.h"

namespace tidewheel::fishing {

void Bs_Mainmenu::Created() {
  auto confirmed = [this](const Ctrl_InputNum::Digits& digits) {
    Handle_SystemSettingPswInputterConfirm(digits);
  };
  Backstage().Ctrl_SystemSettingPswInput().EvtConfirm.Subscribe(confirmed).EndWith(*this);
}

void Bs_Mainmenu::Shown() { ShowEntry(); }

void Bs_Mainmenu::SetCurrentCursorIdx(int entry) {
  if (_entry.SetIndex(entry)) ShowEntry();
}

void Bs_Mainmenu::ShowEntry() {
  _entry.ShowCursor();
  Text_OptionInfo->SetText(OptionInfosStr.at(_entry.Index())->CurrentText());
}

void Bs_Mainmenu::Pressed(YorInputKey key) {
  if (Backstage().Ctrl_SystemSettingPswInput().IsRunning()) return;
  if (const int step = StepDown(key)) {
    _entry.Step(step);
    ShowEntry();
  } else if (key == YorInputKey::BS_Confirm) {
    PlayKeySound();
    Open(static_cast<Entry>(_entry.Index()));
  }
}

void Bs_Mainmenu::Open(Entry entry) {
  auto turnTo = [this](Object& page) {
    GetObject().SetActive(false);
    page.SetActive(true);
  };
  switch (entry) {
    case Entry::Parameters:
      return turnTo(*Backstage().WndParamSetting);
    case Entry::Accounts:
      return turnTo(Backstage().WndCheckBill->GetObject());
    case Entry::SystemSettings:
      return Backstage().Ctrl_SystemSettingPswInput().GetObject().SetActive(true);
    case Entry::Reboot:
      return turnTo(Backstage().WndReboot->GetObject());
  }
}

// A wrong one stays in the entry, to be corrected.
void Bs_Mainmenu::Handle_SystemSettingPswInputterConfirm(const Ctrl_InputNum::Digits& digits) {
  if (!Backstage().WndSystemSetting->TryEnter(digits)) return;
  GetObject().SetActive(false);
  Backstage().Ctrl_SystemSettingPswInput().GetObject().SetActive(false);
}

}  // namespace tidewheel::fishing
