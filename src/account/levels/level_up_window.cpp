#include "account/levels/level_up_window.h"

#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"

namespace tidewheel::account {

using core::ToThousandFormatString;

void LevelUpWindow::Created() {
  rewardButton->Clicked().Subscribe([this] { Close(); }).EndWith(*this);
  skipButton->Clicked().Subscribe([this] { Skip(); }).EndWith(*this);
}

TweenSequence LevelUpWindow::Render(const RenderLevelUpData& data) {
  _data = data;
  SetUpUI();
  _showing = MakeSequence().SetTag("renderer_level_up").Wait(3);
  RenderLevelUp(_showing);
  return _showing.OnComplete({*this, [this] { ShowResult(); }});
}

void LevelUpWindow::SetUpUI() {
  rewardButton->GetObject().SetActive(false);
  levelText->SetText(std::to_string(_data.FromLevel));
  coinAward->SetText("0");
  gemAward->SetText("0");
  maxBet->SetText(ToThousandFormatString(_data.FromMaxBet));
}

void LevelUpWindow::RenderLevelUp(const TweenSequence& sequence) {
  constexpr double roll = 1, rest = 4;
  sequence.Append({*this, [this] { levelUpAnimator->SetTrigger("knock"); }})
      .Join(core::TwNumber(levelText, _data.ToLevel, roll))
      .Join(core::TwThousandNumber(coinAward, _data.CoinAward, roll))
      .Join(core::TwThousandNumber(gemAward, _data.GemAward, roll))
      .Join(core::TwThousandNumber(maxBet, _data.ToMaxBet, roll))
      .Wait(rest);
}

void LevelUpWindow::ShowResult() {
  skipButton->GetObject().SetActive(false);
  rewardButton->GetObject().SetActive(true);
  levelText->SetText(std::to_string(_data.ToLevel));
  coinAward->SetText(ToThousandFormatString(_data.CoinAward));
  gemAward->SetText(ToThousandFormatString(_data.GemAward));
  maxBet->SetText(ToThousandFormatString(_data.ToMaxBet));
  CloseLaterAsync().Forget();
}

Task<> LevelUpWindow::CloseLaterAsync() {
  co_await Seconds(autoReceive);
  Close();
}

void LevelUpWindow::Skip() {
  for (const std::string& sound : sounds) core::Utils::AudioManager().StopPlay(sound);
  _showing.Complete();
  levelUpAnimator->SetSpeed(100);
}

}  // namespace tidewheel::account
