/*
 * Lets an operator change identifiers, passwords and the offer of languages, in a window that is
 * made for the level whose password opened the page. A confirmed row opens an entry for a number;
 * what is typed there goes to a handler that stores it and closes the entry, or leaves it open for
 * another try. While an entry is open, the window takes no keys. Hiding the page discards both,
 * and Enter uses that to begin afresh.
 */
#include "fishing/backstage/system_page.h"

#include "cabinet/control/first_in_scenes.h"
#include "engine/task/waits.h"
#include "fishing/backstage/backstage_main.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

const OperatorPasswords& Passwords() {
  if (const auto* passwords = cabinet::FirstInScenes<OperatorPasswords>()) return *passwords;
  throw std::runtime_error("the scene has no OperatorPasswords");
}

// Who chose the password of the other level would lock that out: one opens only one.
UIState OtherThan(UIState level) { return level == UIState::Admin ? UIState::Arena : UIState::Admin; }

// Hidden at once, so that no later key of this frame reaches it.
void Discard(const Component& control) {
  control.GetObject().SetActive(false);
  control.GetObject().Destroy();
}

}  // namespace

bool Bs_5SystemSetting::TryEnter(std::span<const int> psw) {
  const std::optional<UIState> level = Passwords().LevelOpenedBy(Ctrl_InputNum::DigitToInt(psw));
  if (level) Enter(*level);
  return level.has_value();
}

void Bs_5SystemSetting::Enter(UIState state) {
  const Scope::Enter own(GetScope());  // the handlers below are the page's, whoever opens it
  GetObject().SetActive(false);        // which ends what may still be open
  GetObject().SetActive(true);
  _level = state;
  _window = World::Get().Copy(
      state == UIState::Admin ? *Prefab_WndOptionMoverAdmin : *Prefab_WndOptionMoverArena, &GetObject());
  _window->GetObject().SetIndex(0);
  // Ends with the window, so a discarded one can't call the page any more.
  _window->EvtConfirm.Subscribe([this](int) { Handle_OptionSelectorConfirm(); }).EndWith(*_window);
  UpdateView();
}

void Bs_5SystemSetting::Hidden() {
  CloseEntry();
  if (const auto window = std::exchange(_window, nullptr)) Discard(*window);
  // A cancelled hint doesn't get to the line that hides its text, so that is done here.
  _hint.Cancel();
  Text_Hint->GetObject().SetActive(false);
}

Bs_5SystemSetting::Row Bs_5SystemSetting::CurrentRow() const {
  // The arena's window has only these rows, in this order: its row 1 is ArenaPassword, while the
  // admin's row 1 is TableId. The admin's window must list its rows in the order of the enum, as
  // their index is simply cast.
  constexpr std::array ofArena{Row::TableId, Row::ArenaPassword, Row::Leave};
  const int row = _window->SelectedRow();
  return _level == UIState::Admin ? static_cast<Row>(row) : ofArena.at(row);
}

void Bs_5SystemSetting::Pressed(YorInputKey key) {
  if (key == YorInputKey::BS_Cancel && _entry) {
    PlayKeySound();
    // Cancel takes back only the entry; the page and its window stay.
    CloseEntry();
  } else if (StepRight(key) && CurrentRow() == Row::OffersLanguage) {
    PlayKeySound();
    PersistentData<bool>& offers = Game().BSSetting().Dat_GameShowLanguageSetup;
    offers.SetVal(!offers.Val());
    UpdateView();
  }
}

void Bs_5SystemSetting::Handle_OptionSelectorConfirm() {
  BackStageSetting& kept = Game().BSSetting();
  switch (CurrentRow()) {
    case Row::LineId:
      return SetupId(kept.Dat_IdLine, kept.Digit_IdLine, *LI_PlzEnterNewLineID);
    case Row::TableId:
      return SetupId(kept.Dat_IdTable, kept.Digit_IdTable, *LI_PlzEnterNewTableID);
    case Row::AdminPassword:
      return SetupPsw(UIState::Admin);
    case Row::ArenaPassword:
      return SetupPsw(UIState::Arena);
    // Left and Right change this row, in Pressed; there is nothing to confirm.
    case Row::OffersLanguage:
      return;
    case Row::Leave:
      return Backstage().BackToMainMenu(GetObject());
  }
}

void Bs_5SystemSetting::UpdateView() const {
  const BackStageSetting& kept = Game().BSSetting();
  const auto& shown = _window->GetObject().GetNeeded<Ui_lineIdTableIdLink>();
  // The identifier is filled up with zeros to its number of digits: 42 with three digits reads
  // "042".
  if (shown.Text_LineID)
    shown.Text_LineID->SetText(fmt::format("{:0{}}", kept.Dat_IdLine.Val(), kept.Digit_IdLine));
  shown.Text_TableID->SetText(fmt::format("{:0{}}", kept.Dat_IdTable.Val(), kept.Digit_IdTable));
  if (shown.Ctrl_OffersLanguage)
    shown.Ctrl_OffersLanguage->SetViewIdx(kept.Dat_GameShowLanguageSetup.Val() ? 0 : 1);
}

void Bs_5SystemSetting::SetupId(PersistentData<int>& id, int digits, const LanguageItem& title) {
  OpenEntry(digits, title, [this, id](uint64_t number) mutable {
    const int before = id.Val();
    // Eight digits give 99999999 at most, which an int holds; an entry with ten digits could
    // exceed it.
    id.SetVal(static_cast<int>(number));
    // The old value comes back, so that the game doesn't go on with an identifier that the disk
    // refused. The entry stays open.
    if (!Game().BSSetting().Save()) return id.SetVal(before);
    CloseEntry();
    ViewHint(*LI_SetupLineIdSuccess);
    UpdateView();
  });
}

void Bs_5SystemSetting::SetupPsw(UIState level) {
  // The handler runs once for each confirmed number and remembers the first in between. That
  // memory belongs to this entry, so cancelling halfway forgets it.
  auto confirmed = [this, level, first = std::optional<uint64_t>()](uint64_t number) mutable {
    if (!first) {
      first = number;
      return AskAnew(*LI_EnterPswAgain);
    }
    const bool areSame = first == number;
    if (areSame && !Passwords().Opens(OtherThan(level), number)) {
      // If this throws, the entry stays and the first number is still remembered, so the next one
      // is compared with it again.
      Passwords().SetPassword(level, number);
      CloseEntry();
      return ViewHint(*LI_SetupPswSucess);
    }
    // After a mismatch or a refused password, both numbers have to be typed anew.
    first.reset();
    AskAnew(*LI_PlzEnterNewPsw);
    ViewHint(areSame ? *LI_PswRefused : *LI_EnteredPswNotSame);
  };
  OpenEntry(Defines::PswLength, *LI_PlzEnterNewPsw, confirmed);
  _entry->IsSecret = true;
}

void Bs_5SystemSetting::OpenEntry(int digits, const LanguageItem& title,
                                  std::function<void(uint64_t number)> confirmed) {
  // Otherwise the window would act on the keys that are meant for the entry, and a confirmed
  // number would also confirm the row behind it.
  _window->IsControlable = false;
  _entry = World::Get().Copy(*Prefab_NumInputer, &*TsLocal_NumInputer);
  _entry->SetNum(digits);
  AskAnew(title);
  _entry->EvtConfirm
      .Subscribe([confirmed](const Ctrl_InputNum::Digits& all) { confirmed(Ctrl_InputNum::DigitToInt(all)); })
      .EndWith(*_entry);
}

void Bs_5SystemSetting::AskAnew(const LanguageItem& title) const {
  _entry->ResetDigits();
  _entry->Text_Tile->SetText(title.CurrentText());
}

void Bs_5SystemSetting::CloseEntry() {
  if (const auto entry = std::exchange(_entry, nullptr)) Discard(*entry);
  // There is no window yet when Enter hides the page for the first time.
  if (_window) _window->IsControlable = true;
}

void Bs_5SystemSetting::ViewHint(const LanguageItem& hint) {
  Text_Hint->SetText(hint.CurrentText());
  // Without this, the earlier hint's timer would hide the new one too soon: a hint that comes two
  // seconds after another would vanish after one.
  _hint.Cancel();
  _hint = ShowHintAsync();
}

Task<> Bs_5SystemSetting::ShowHintAsync() {
  Text_Hint->GetObject().SetActive(true);
  co_await Seconds(3);
  Text_Hint->GetObject().SetActive(false);
}

}  // namespace tidewheel::fishing
