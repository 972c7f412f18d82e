#pragma once

#include "fishing/backstage/number_entry.h"
#include "fishing/backstage/selection.h"
#include "fishing/table/language_item.h"

namespace tidewheel::fishing {

// Leads to the pages; to the system settings through the password entry.
class Bs_Mainmenu : public KeyListener {
 public:
  // Ignored where there is no such entry.
  void SetCurrentCursorIdx(int entry);

 private:
  enum class Entry { Parameters, Accounts, SystemSettings, Reboot };

  void Created() override;
  void Shown() override;
  void Pressed(YorInputKey key) override;
  void ShowEntry();
  void Open(Entry entry);
  void Handle_SystemSettingPswInputterConfirm(const Ctrl_InputNum::Digits& digits);

  // By Entry.
  Selection::Places CursorLocals;
  std::vector<Ref<LanguageItem>> OptionInfosStr;

  Ref<Text> Text_OptionInfo;
  Selection _entry{CursorLocals};

  BOOST_DESCRIBE_CLASS(Bs_Mainmenu, (KeyListener), (), (), (CursorLocals, OptionInfosStr, Text_OptionInfo))
};

}  // namespace tidewheel::fishing
