/*
 * Raises the pile of coins in a chest as spins collect, and empties it after the bonus. ChestGame
 * counts the level, and JackpotController turns it into a height. RenderBonusGame opens the chest,
 * waits for the pick to end, and then sets count and chest back to 0.
 */
#include "slots/titles/common/bonus/chest_game.h"

#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/common_view.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

void JackpotController::ShowCoinsStaus(int level) {
  // Level 30 is half of 60, so between -38 and 0 the pile stands at -19. Only the height is
  // clamped: OnLevel gets the level as it came.
  float height = Lerp(minCoinPos, maxCoinPos, static_cast<float>(std::clamp(level, 0, topLevel)) / topLevel);
  // The tween before it is killed, so that two don't pull at the pile.
  std::exchange(_rising, TweenLocalY(CoinsTransform, height, riseTime)).Kill();
  if (riseTime <= 0) _rising.Complete();
  OnLevel.Raise(level);
}

void JackpotController::ShowAnimation() {
  tresureboxAnimator->SetOn(true);
  tresureboxAnimator->SetTrigger("idle");
  if (sinkDelay >= 0) _sinking = SinkAsync();
}

Task<> JackpotController::SinkAsync() {
  co_await Seconds(sinkDelay);
  SetActive(goldEffets, true);
  core::Utils::AudioManager().PlaySound("coindrop");
  std::exchange(_rising, TweenLocalY(CoinsTransform, minCoinPos, sinkTime)).Kill();
}

void JackpotController::Reset() {
  // Comes first, because a sinking that still waits would light the gold after it was put out
  // below.
  _sinking.Cancel();
  tresureboxAnimator->PutBack();
  tresureboxAnimator->SetOn(false);
  SetActive(coinHighlight, true);
  SetActive(goldEffets, false);
  ShowCoinsStaus(0);
}

void ChestGame::Started() {
  _events->Register("bonus_game", {*this, [this](const Json& event) { return RenderBonusGame(event); }});
  _events->Register("freespin_begin",
                    {*this, [this](const Json& event) { return look->RenderFreeSpinBegin(event); }});
  _events->Register("freespin_end",
                    {*this, [this](const Json& event) { return look->RenderFreeSpinEnd(event); }});
  slots->onCollected.Subscribe([this] { AdjustJackpotStatus(); }).EndWith(*this);
  AdjustJackpotStatus();
}

void ChestGame::AdjustJackpotStatus() {
  // Adds one before showing, so the call in Started already gives level 1. At 60 it stays.
  _wildCollected = std::min(_wildCollected + 1, JackpotController::topLevel);
  _jackpotController->ShowCoinsStaus(_wildCollected);
}

Task<> ChestGame::RenderBonusGame(Json event) {
  FireAudioEventSafely("bonus_game_start");
  co_await AnnounceBonusAsync(*_factory);
  _jackpotController->ShowAnimation();
  co_await Seconds(DelayAfterAnimation);
  co_await _treasureBonusGame->RenderAsync(event).WhenEnded();
  co_await Seconds(0.3);
  _wildCollected = 0;
  _jackpotController->Reset();
  FireAudioEventSafely(soundAfterBonus);
}

}  // namespace tidewheel::legacy
