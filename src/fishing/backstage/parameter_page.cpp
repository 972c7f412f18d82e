#include "fishing/backstage/parameter_page.h"

#include "engine/object/world.h"
#include "fishing/backstage/backstage_main.h"
#include "fishing/effects/blinking.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

// Both kinds of control, as the table of parameters uses them.
int64_t ValueIn(const Ctrl_OptionText& control) { return control.ViewIdx(); }
int64_t ValueIn(const Ctrl_OptionNum& control) { return control.NumViewing(); }
void PutInto(Ctrl_OptionText& control, auto value) { control.SetViewIdx(static_cast<int>(value)); }
void PutInto(Ctrl_OptionNum& control, int64_t value) { control.SetNumViewing(value); }
void StartSteps(Ctrl_OptionText& choice, int direction) { choice.StartChange(direction > 0); }
void StartSteps(Ctrl_OptionNum& bet, int direction) {
  bet.StartChangeNumViewing([direction](int64_t now) {
    return direction > 0 ? ParameterPage::GetChangeValR(now) : -ParameterPage::GetChangeValL(now);
  });
}

Ef_RendererFlash& FlashOf(const Ctrl_OptionNum& number) {
  return number.GetObject().GetNeeded<Ef_RendererFlash>();
}

}  // namespace

int64_t ParameterPage::GetChangeValR(int64_t bet) {
  return bet < 100 ? 1 : bet < 500 ? 10 : bet < 1000 ? 50 : bet < 10'000 ? 100 : 1;
}

// Visits row, control, stored value and default of each that the page has, in the order of saving.
template <class Visit>
void ParameterPage::ForEachParameter(Visit visit) {
  auto parameter = [&](Row row, auto& control, auto& stored, auto byDefault) {
    if (control) visit(row, *control, stored, byDefault);
  };
  BackStageSetting& kept = Game().BSSetting();
  parameter(Row::Difficulty, Ctrl_GameDifficul, kept.GameDifficult_, kept.Def_GameDifficult);
  parameter(Row::Ratio, Ctrl_CoinTicketRatio_Coin, kept.CoinTicketRatio_Coin, kept.Def_CoinTicketRatio_Coin);
  parameter(Row::Ratio, Ctrl_CoinTicketRatio_Ticket, kept.CoinTicketRatio_Ticket,
            kept.Def_CoinTicketRatio_Ticket);
  parameter(Row::BulletCross, Ctrl_IsBulletCross, kept.IsBulletCrossWhenScreenNet,
            kept.Def_IsBulletCrossWhenScreenNet);
  parameter(Row::BetStep, Ctrl_ScoreChangeVal, kept.ScoreChangeValue, kept.Def_ScoreChangeValue);
  parameter(Row::MaxBet, Ctrl_MaxScore, kept.ScoreMax, kept.Def_ScoreMax);
  parameter(Row::MinBet, Ctrl_MinScore, kept.ScoreMin, kept.Def_ScoreMin);
  parameter(Row::Payout, Ctrl_OutBountyType, kept.OutBountyType_, kept.Def_OutBountyType);
  parameter(Row::Layout, Ctrl_GunLayouType, kept.GunLayoutType_, kept.Def_GunLayoutType);
  parameter(Row::Language, Ctrl_Language, kept.LaguageUsing, kept.DefaultLanguage());
}

void ParameterPage::Shown() {
  ForEachParameter([this](Row, auto& control, auto& stored, auto) {
    _storedAtShowing[&control] = static_cast<int64_t>(stored.Val());
    PutInto(control, stored.Val());
  });
  UpdateTexts();
  NotSaved->SetActive(false);
  const Ref<CursorDimLocation>& languageRow =
      CursorLocals.at(std::ranges::find(_rows, Row::Language) - _rows.begin());
  languageRow->GetObject().SetActive(Game().BSSetting().Dat_GameShowLanguageSetup.Val());
  _row.ShowCursor();
  Ctrl_GunLayouType->EvtAdvanceing.Subscribe([this](bool) { ShowLayoutPicture(); }).EndWith(_whileShown);
  Game().EvtLanguageChange.Subscribe([this](Language) { UpdateTexts(); }).EndWith(_whileShown);
}

void ParameterPage::Update() {
  const int64_t group =
      Ctrl_CoinTicketRatio_Coin->NumViewing() * Game().BSSetting().InsertCoinScoreRatio.Val();
  WorthlessTickets->SetActive(TicketPrice(group, Ctrl_CoinTicketRatio_Ticket->NumViewing(), 0) == 0);
}

void ParameterPage::UpdateTexts() {
  auto count = [](const Ref<Ctrl_OptionNum>& number, const Ref<LanguageItem>& unit) {
    if (number) number->ViewTextFormat = "{0:d}  " + unit->CurrentText();
  };
  count(Ctrl_CoinTicketRatio_Coin, Backstage().Unit_Coin);
  count(Ctrl_CoinTicketRatio_Ticket, Backstage().Unit_Ticket);
  for (const auto& bet : {Ctrl_ScoreChangeVal, Ctrl_MinScore, Ctrl_MaxScore})
    count(bet, Backstage().Unit_Score);
  ForEachParameter([](Row, auto& control, auto&, auto) { control.UpdateText(); });
}

void ParameterPage::ShowLayoutPicture() {
  if (_layoutPicture) _layoutPicture->DestroyNow();
  if (CurrentRow() != Row::Layout) return;
  _layoutPicture =
      World::Get().Copy(*goGunLayoutSprs.at(Ctrl_GunLayouType->ViewIdx()), &*TsLocal_GunLayoutHint);
  _layoutPicture->SetLocalPosition({});
}

// A key that is still held has no effect once another is pressed.
void ParameterPage::Pressed(YorInputKey key) {
  if (!StepDown(key) && !StepRight(key) && key != YorInputKey::BS_Confirm) return;
  StopStepping();
  if (StepDown(key)) {
    MoveSelection(StepDown(key));
  } else if (StepRight(key)) {
    StartStepping(StepRight(key));
  } else {
    Confirm();
  }
}

void ParameterPage::Released(YorInputKey key) {
  if (StepRight(key)) StopStepping();
}

void ParameterPage::MoveSelection(int step) {
  if (_ratioNumber) {
    PlayKeySound();
    const bool isCoin = _ratioNumber == Ctrl_CoinTicketRatio_Coin;
    EditRatioNumber(isCoin ? Ctrl_CoinTicketRatio_Ticket.Get() : Ctrl_CoinTicketRatio_Coin.Get());
  } else {
    _row.Step(step);
    ShowLayoutPicture();
  }
}

void ParameterPage::EditRatioNumber(Ctrl_OptionNum* number) {
  if (_ratioNumber) FlashOf(*_ratioNumber).StopFlash();
  _ratioNumber = number;
  if (number) FlashOf(*number).StartFlash();
}

void ParameterPage::StartStepping(int direction) {
  if (_ratioNumber) {
    FlashOf(*_ratioNumber).StopFlash();
    _ratioNumber->StartChangeNumViewing(direction);
    _stepping = _ratioNumber.Get();
  } else if (CurrentRow() == Row::Ratio) {
    EditRatioNumber(Ctrl_CoinTicketRatio_Coin.Get());
  } else {
    ForEachParameter([&](Row row, auto& control, auto&, auto) {
      if (row != CurrentRow()) return;
      StartSteps(control, direction);
      _stepping = &control;
    });
  }
}

void ParameterPage::StopStepping() {
  if (const Ref<OptionControl> control = std::exchange(_stepping, nullptr)) control->StopChange();
  if (_ratioNumber) FlashOf(*_ratioNumber).StartFlash();
}

void ParameterPage::Confirm() {
  PlayKeySound();
  switch (CurrentRow()) {
    case Row::Ratio:
      return EditRatioNumber(_ratioNumber ? nullptr : Ctrl_CoinTicketRatio_Coin.Get());
    case Row::Defaults:
      return ForEachParameter([](Row, auto& control, auto&, auto byDefault) {
        if (control.GetObject().IsActiveInTree()) PutInto(control, byDefault);
      });
    case Row::Save:
      if (Save()) return Backstage().BackToMainMenu(GetObject());
      return NotSaved->SetActive(true);
    case Row::Leave:
      PlayKeySound();
      return Backstage().BackToMainMenu(GetObject());
    default:
      return;
  }
}

// False, and nothing has changed, when the disk refuses.
bool ParameterPage::Save() {
  std::vector<Row> changed;
  ForEachParameter([&]<class T>(Row row, auto& control, PersistentData<T>& stored, auto) {
    if (ValueIn(control) == _storedAtShowing.at(&control)) return;
    stored.SetVal(static_cast<T>(ValueIn(control)));
    changed.push_back(row);
  });
  if (!Game().BSSetting().Save()) {
    ForEachParameter([&]<class T>(Row, auto& control, PersistentData<T>& stored, auto) {
      stored.SetVal(static_cast<T>(_storedAtShowing.at(&control)));
    });
    return false;
  }
  BackStageSetting& kept = Game().BSSetting();
  for (Row row : changed) {
    Stored(row);
    if (row == Row::Language) Game().EvtLanguageChange.Raise(kept.LaguageUsing.Val());
    if (row == Row::Ratio)
      kept.EndTicketGroups(_storedAtShowing.at(Ctrl_CoinTicketRatio_Coin.Get()),
                           _storedAtShowing.at(Ctrl_CoinTicketRatio_Ticket.Get()));
  }
  kept.SaveThisFrame();
  return true;
}

Bs_0ParamSetting::Bs_0ParamSetting()
    : ParameterPage({Row::Difficulty, Row::Ratio, Row::Payout, Row::Layout, Row::BulletCross, Row::BetStep,
                     Row::MinBet, Row::MaxBet, Row::Language, Row::Defaults, Row::Save, Row::Leave}) {}

void Bs_0ParamSetting::Stored(Row row) {
  if (row != Row::MinBet && row != Row::MaxBet) return;
  BackStageSetting& kept = Game().BSSetting();
  for (auto& gunScore : kept.Dat_PlayersGunScore) gunScore.SetVal(kept.GetScoreMin());
}

Bs_0ParamSettingSin::Bs_0ParamSettingSin()
    : ParameterPage({Row::Difficulty, Row::Ratio, Row::BetStep, Row::MaxBet, Row::Payout, Row::Layout,
                     Row::Language, Row::Defaults, Row::Save, Row::Leave}) {}

void Bs_0ParamSettingSin::Stored(Row row) {
  BackStageSetting& kept = Game().BSSetting();
  if (row == Row::BetStep) kept.ScoreMin.SetVal(kept.ScoreChangeValue.Val());
}

}  // namespace tidewheel::fishing
