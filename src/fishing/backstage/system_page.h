#pragma once

#include "fishing/backstage/number_entry.h"
#include "fishing/backstage/options.h"
#include "fishing/backstage/passwords.h"
#include "fishing/backstage/selection.h"
#include "fishing/base/persistent_data.h"

namespace tidewheel::fishing {

// What a window of the system settings shows of them; it has none for the rows that it lacks.
class Ui_lineIdTableIdLink : public Component {
 public:
  Ref<Text> Text_LineID, Text_TableID;
  Ref<Ctrl_OptionText> Ctrl_OffersLanguage;  // yes, no

  BOOST_DESCRIBE_CLASS(Ui_lineIdTableIdLink, (Component), (Text_LineID, Text_TableID, Ctrl_OffersLanguage),
                       (), ())
};

// Identifiers and passwords, in a window for each level. What is confirmed is stored at once; where that
// fails, it is logged and the entry stays. The scene has the OperatorPasswords.
class Bs_5SystemSetting : public KeyListener {
 public:
  // Opens the page at the level of this password; false when it is nobody's.
  bool TryEnter(std::span<const int> psw);
  void Enter(UIState state);

 private:
  enum class Row { LineId, TableId, AdminPassword, ArenaPassword, OffersLanguage, Leave };

  void Hidden() override;
  void Pressed(YorInputKey key) override;
  Row CurrentRow() const;
  void Handle_OptionSelectorConfirm();
  void UpdateView() const;
  void SetupId(PersistentData<int>& id, int digits, const LanguageItem& title);
  void SetupPsw(UIState level);
  void OpenEntry(int digits, const LanguageItem& title, std::function<void(uint64_t number)> confirmed);
  void AskAnew(const LanguageItem& title) const;
  void CloseEntry();
  void ViewHint(const LanguageItem& hint);
  Task<> ShowHintAsync();

  Ref<Ctrl_InputNum> Prefab_NumInputer;
  Ref<Object> TsLocal_NumInputer;
  Ref<Text> Text_Hint;
  Ref<Wnd_OptionMoveAble> Prefab_WndOptionMoverAdmin,
      Prefab_WndOptionMoverArena;  // with a Ui_lineIdTableIdLink
  Ref<LanguageItem> LI_SetupLineIdSuccess, LI_SetupPswSucess, LI_EnteredPswNotSame, LI_PswRefused;
  Ref<LanguageItem> LI_PlzEnterNewLineID, LI_PlzEnterNewTableID, LI_PlzEnterNewPsw, LI_EnterPswAgain;

  UIState _level = UIState::Admin;
  Ref<Wnd_OptionMoveAble> _window;
  Ref<Ctrl_InputNum> _entry;
  Task<> _hint;

  BOOST_DESCRIBE_CLASS(Bs_5SystemSetting, (KeyListener), (), (),
                       (Prefab_NumInputer, TsLocal_NumInputer, Text_Hint, Prefab_WndOptionMoverAdmin,
                        Prefab_WndOptionMoverArena, LI_SetupLineIdSuccess, LI_SetupPswSucess,
                        LI_EnteredPswNotSame, LI_PswRefused, LI_PlzEnterNewLineID, LI_PlzEnterNewTableID,
                        LI_PlzEnterNewPsw, LI_EnterPswAgain))
};

}  // namespace tidewheel::fishing
