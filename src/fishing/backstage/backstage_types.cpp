#include "fishing/backstage/backstage_types.h"

#include "fishing/backstage/accounts.h"
#include "fishing/backstage/backstage_main.h"
#include "fishing/backstage/main_menu.h"
#include "fishing/backstage/parameter_page.h"
#include "fishing/backstage/reboot.h"
#include "fishing/backstage/system_page.h"

namespace tidewheel::fishing {

void AddBackstageTypes(Types& types) {
  types.Add<BackstageMain, Bs_Cursor, CtrlLit_BackToMainMenu, CtrlLit_DisableCursor>();
  types.Add<Ctrl_InputNum, Ctrl_MsgBox, Ctrl_OptionNum, Ctrl_OptionText, Wnd_OptionMoveAble>();
  types.Add<Bs_Mainmenu, Bs_0ParamSetting, Bs_0ParamSettingSin, Bs_2CheckBill, Bs_4Reboot,
            Bs_5SystemSetting>();
  types.Add<CabinetRestart, GameDataViewer, OperatorPasswords, Ui_lineIdTableIdLink>();
}

}  // namespace tidewheel::fishing
