/*
 * A thin layer between the touch controls and the game. The static calls look up seat 0 anew each
 * time through GetPlayer() and pass the request to its gun, or to the game's settings, sound or
 * fish generator. In the other direction, Started() forwards the game's hit events to the two
 * events of this component.
 */
#include "fishing/touch/mobile_interface.h"

#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/scene_bg_manager.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

void MobileInterface::Started() {
  // StartGame() chooses the background itself, with NewBG().
  Game().SceneBGMgr->IsNewBGWhenStartGame = false;
  auto hit = [this](bool isMiss, Player& seat, Bullet& bullet, Fish& fish) {
    if (!isMiss) EvtBulletHitFish.Raise(seat, bullet, fish);
  };
  auto result = [this](bool isKill, Player& seat, Bullet& bullet, Fish& fish) {
    EvtHitFishResult.Raise(isKill, seat, bullet, fish);
  };
  Game().Hits.Evt_Hit.Subscribe(hit).EndWith(*this);
  Game().Hits.Evt_HitResult.Subscribe(result).EndWith(*this);
}

Player* MobileInterface::GetPlayer() {
  // The shutdown is asked about first, so that Game() isn't touched once it is true.
  return GameMain::IsEditorShutdown() || Game().Players().empty() ? nullptr : Game().Players().front().Get();
}

void MobileInterface::StartGame(int sceneIdx) {
  Game().StartGame();
  Game().SceneBGMgr->NewBG(sceneIdx);
}

void MobileInterface::FishGenerate_StartGen() {
  // In another state the request is dropped, not kept for later.
  if (Game().GetState() == GameMain::State::Normal) Game().FishGenerator->StartFishGenerate();
}

void MobileInterface::FishGenerate_StopGen() {
  if (Game().GetState() == GameMain::State::Normal) Game().FishGenerator->StopFishGenerate();
}

void MobileInterface::TurnSound(bool isOn) { Game().SoundMgr->SetVol(isOn ? 1 : 0); }
void MobileInterface::TurnSound(bool isOn, bool bgmOrEffect) {
  Game().SoundMgr->SetVol(bgmOrEffect, isOn ? 1 : 0);
}

// Comes from the stored settings and not from the seat, so it needs no player, but it does need a
// first entry in the list.
int64_t MobileInterface::GetPlayerScore() { return Game().BSSetting().Dat_PlayersScore.front().Val(); }

void MobileInterface::ChangePlayerScore(int64_t change) {
  if (Player* seat = GetPlayer()) seat->ChangeScore(change);
}

int64_t MobileInterface::GetPlayerFireScore() { return GetPlayer() ? GetPlayer()->GunInst->NeedScore() : 0; }

void MobileInterface::SetPlayerFireScore(int64_t score) {
  Player* seat = GetPlayer();
  // Also stops what the score buttons may send without a seat: they read 0 then, and a step down
  // makes that -1.
  if (!seat || score < 1) return;
  seat->ChangeNeedScore(score);
  // The gun counts in bet units, the setting in score: 20 at a unit of 5 is stored as 100.
  Game().BSSetting().Dat_ShotPrice.SetVal(score * Game().BetUnit);
}

void MobileInterface::Player_Aim(Vector2 worldPosition) {
  if (!GetPlayer()) return;
  Object& turret = *GetPlayer()->GunInst->TsGun;
  // Turns the up side of the gun along the line from its own position to the point.
  turret.SetRotation(UpToRotation(worldPosition - turret.Position().XY()));
}

void MobileInterface::Player_StartFire() {
  if (Player* seat = GetPlayer()) seat->GunInst->StartFire();
}

void MobileInterface::Player_StopFire() {
  if (Player* seat = GetPlayer()) seat->GunInst->StopFire();
}

}  // namespace tidewheel::fishing
