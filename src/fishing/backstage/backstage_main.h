#pragma once

#include "engine/ui/cameras/camera.h"
#include "engine/ui/graphics/image.h"
#include "fishing/backstage/key_listener.h"
#include "fishing/table/cursor_location.h"
#include "fishing/table/language_item.h"

namespace tidewheel::fishing {

class Bs_2CheckBill;
class Bs_4Reboot;
class Bs_5SystemSetting;
class Bs_Mainmenu;
class Ctrl_InputNum;

// The frame around what is chosen, with a moving pointer.
class Bs_Cursor : public Component {
 public:
  void SetDimens(Vector2 size);

  Ref<Graphic> Ani_Cursor;

 private:
  Ref<Object> Spr_optionFront;
  Vector2 SprOptionFrontOrginalDimens{1, 1};

  BOOST_DESCRIBE_CLASS(Bs_Cursor, (Component), (Ani_Cursor), (),
                       (Spr_optionFront, SprOptionFrontOrginalDimens))
};

// The operator's menus: one page at a time, the same on each screen, through the camera beside it. They end
// with the restart of the machine.
class BackstageMain : public Component {
 public:
  // Throws GoneError while the menus are not open.
  static BackstageMain& Singleton() { return *_singleton; }

  void UpdateCursor(const CursorDimLocation& dimLocal) const;
  // Hides a page or a dialog, and shows the main menu.
  void BackToMainMenu(Object& from) const;
  Ctrl_InputNum& Ctrl_SystemSettingPswInput() const { return *_passwordEntry; }

  Ref<Bs_Cursor> Cursor;
  Ref<Bs_Mainmenu> WndMainMenu;
  Ref<Object> WndParamSetting;  // with a parameter page of either kind
  Ref<Bs_2CheckBill> WndCheckBill;
  Ref<Bs_4Reboot> WndReboot;
  Ref<Bs_5SystemSetting> WndSystemSetting;
  Ref<LanguageItem> Unit_Score, Unit_Coin, Unit_Ticket;

 private:
  void Created() override;
  void LateUpdate() override;
  void MakeCameras();

  static inline Ref<BackstageMain> _singleton;
  Ref<Ctrl_InputNum> Prefab_CtrlSystemSettingPswInput;
  Ref<Object> TsLocal_CtrlSystemSettingPswInput, MainBG;
  Ref<Ctrl_InputNum> _passwordEntry;
  std::vector<Ref<Camera>> _cameras;

  BOOST_DESCRIBE_CLASS(BackstageMain, (Component),
                       (Cursor, WndMainMenu, WndParamSetting, WndCheckBill, WndReboot, WndSystemSetting,
                        Unit_Score, Unit_Coin, Unit_Ticket),
                       (), (Prefab_CtrlSystemSettingPswInput, TsLocal_CtrlSystemSettingPswInput, MainBG))
};

inline BackstageMain& Backstage() { return BackstageMain::Singleton(); }

// Cancel leads from its object to the main menu.
class CtrlLit_BackToMainMenu : public KeyListener {
 private:
  void Pressed(YorInputKey key) override;

  BOOST_DESCRIBE_CLASS(CtrlLit_BackToMainMenu, (KeyListener), (), (), ())
};

// The cursor is hidden while its object is shown.
class CtrlLit_DisableCursor : public Component {
 private:
  void Enabled() override;
  void Disabled() override;

  Ref<Object> _cursor;

  BOOST_DESCRIBE_CLASS(CtrlLit_DisableCursor, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
