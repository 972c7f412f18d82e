/*
 * Runs the daily wheel from the streak and VIP tables to the claim. Set must come first, with
 * checked data; it fills the tables and wires the buttons. The spin button starts ShowResult,
 * which turns the wheels, flies their numbers together and only then reveals the claim button.
 * Whoever opened the window waits on _clicked, which skipping, claiming, giving up or destruction
 * completes.
 */
#include "store/bonus/daily_wheel_bonus_game.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"
#include "store/vip_level_names.h"

namespace tidewheel::store {
namespace {

// Both tables have one entry for each day of the streak and are indexed by Day(), which stops at
// 6: a streak of 12 days still uses the last entry.
constexpr float dailyIndicatorPos[] = {-436.2f, -289.2f, -142.9f, 0, 148.7f, 295.4f, 436.2f};
constexpr float dailyProgress[] = {0.146f, 0.287f, 0.431f, 0.572f, 0.716f, 0.857f, 1};

std::string DaysText(int days) { return core::Localized("ndays", {{"{N}", std::to_string(days)}}); }

}  // namespace

void DailyWheelBonusGame::Set(DailyWheelBonusData data) {
  _data = std::move(data);
  SetLoginDays();
  SetVipLevel();
  // The number of results tells how many wheels are in play; with one result both masks are on.
  Wheel2Mask->SetActive(_data.results.size() < 2);
  Wheel3Mask->SetActive(_data.results.size() < 3);
  wheels->Initialize(_data);
  spinButton->Clicked().Subscribe([this] { return ShowResult(); }).EndWith(*this);
  for (Button* button : {skipButton.Get(), btnClaim.Get()})
    button->Clicked().Subscribe([this] { Completion(_clicked).Set(true); }).EndWith(*this);
  giveUp->Clicked().Subscribe([this] { return GiveUpAsync(); }).EndWith(*this);
}

Task<bool> DailyWheelBonusGame::ClickSkipOrReceiveTask() {
  // A fresh completion for each wait. The buttons look up the field when clicked, so they always
  // complete the latest one.
  _clicked = {};
  return _clicked.GetTask();
}

Task<> DailyWheelBonusGame::GiveUpAsync() {
  // If he declines, nothing is completed and the wait goes on.
  if (co_await _dialogs->AskToGiveUpAsync(_data.coin)) Completion(_clicked).Set(false);
}

void DailyWheelBonusGame::SetLoginDays() {
  txtWheel2Title->SetText(DaysText(3));
  txtWheel3Title->SetText(DaysText(7));
  for (int day = 0; day < DailyWheelBonusData::streakDays; ++day) {
    // The data's entries are read unchecked, relying on CanBeShown, while at() checks that the
    // window has enough texts.
    txtDayMultiples.at(day)->SetText(_data.days_mul[day]);
    txtDayTexts.at(day)->SetText(DaysText(day + 1));
  }
  // Days count from 0 but are written from 1: a value of 2 highlights the third entry, labelled 3.
  const int today = _data.Day();
  imgProgress->SetFillAmount(dailyProgress[today]);
  daysIndicator->SetLocalPosition({dailyIndicatorPos[today], 0, 0});
  txtDayMultiples[today]->SetColor(activeDaysColor);
  txtDayTexts[today]->SetColor(activeDaysColor);
}

void DailyWheelBonusGame::SetVipLevel() {
  // A level outside the table is moved to its nearest end, so exactly one row is highlighted.
  const int own = std::clamp(_data.vip_level, 0, DailyWheelBonusData::vipLevels - 1);
  for (int level = 0; level < DailyWheelBonusData::vipLevels; ++level) {
    Text& multiple = *txtVIPMultiples.at(level);
    Text& name = *multiple.GetObject().Children().front()->Get<Text>();
    multiple.SetText(_data.vip_mul[level]);
    name.SetText(core::Localized(vipLevelTerms[level]));
    if (level != own) continue;
    multiple.SetColor(activeVIPColor);
    name.SetColor(activeVIPColor);
    levelIndicator->SetLocalPosition({0, multiple.GetObject().LocalPosition().y - 20, 0});
  }
}

Task<> DailyWheelBonusGame::ShowResult() {
  AudioManager& audio = core::Utils::AudioManager();
  const size_t inPlay = _data.results.size();
  // With the spin button hidden, a second click can't start the show again.
  for (Object* each : {&skipButton->GetObject(), &spinButton->GetObject(), guide.Get()})
    each->SetActive(false);
  audio.FireCustomEvent("wheel_bonus_start_rotate");
  for (size_t i = 0; i < inPlay; ++i) (*wheels)[i].Rotate(_data.results[i]);
  // A fixed wait that doesn't ask the wheels whether they have stopped, so it has to suit their
  // rotation.
  co_await Seconds(6);

  audio.FireCustomEvent("wheel_bonus_stop");
  audio.FireCustomEvent("wheel_bonus_cheer");
  for (size_t i = 0; i < inPlay; ++i) WinMasks.at(i)->SetActive(true);
  dailyRoot->SetActive(false);
  resultsRoot->SetActive(true);
  txtDaysMul->SetText(_data.days_mul[_data.Day()]);
  txtVIPMul->SetText(_data.real_vip_mul);
  purchaseMulObj->SetActive(!_data.enable_purchase);
  purchaseMulTxt->SetText(_data.purchase_mul);
  // A frame passes between activating the results and reading resultPos, which gives their layout
  // time to settle.
  co_await NextFrame();

  TweenSequence flights = MakeSequence();
  for (size_t i = 0; i < inPlay; ++i)
    flights.Join((*wheels)[i].MoveNumbers(_data.results[i], resultPos->Position()));
  co_await flights;
  txtDailyBonus->SetText(core::ToThousandFormatString(_data.Bonus()));
  // This total comes from the server as it is; the multipliers shown above are not applied here.
  txtResult->SetText(core::ToThousandFormatString(_data.coin));
  btnClaim->GetObject().SetActive(true);
}

}  // namespace tidewheel::store
