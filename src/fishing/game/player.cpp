/*
 * Turns a seat's keys into gun turns, shots, gun score steps and score changes, and swaps the gun
 * when its score reaches another level. The score lives in the machine's settings under Idx, not
 * in the object, so Idx has to be set before any score call. Changes to it pass through
 * ChangeScore, which keeps the lower bound and raises the event. Work that lasts as long as a key
 * is held runs in tasks kept as fields, so that letting go can cancel it.
 */
#include "fishing/game/player.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/game/game_main.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

namespace {

// Coins, not score: at an InsertCoinScoreRatio of 20, the short press is worth 200 and the held
// one 2000.
constexpr int64_t coinsOfScoreKey = 10, coinsOfHeldScoreKey = 100;
constexpr double scoreKeyHold = 1;

}  // namespace

int64_t Player::Score() const { return Game().BSSetting().Dat_PlayersScore[Idx].Val(); }

bool Player::ChangeScore(int64_t change) {
  const int64_t score = Score() + change;
  // With a lowest of 0 and a score of 50, a change of -50 passes and one of -60 is refused whole,
  // without an event.
  if (score < ScoreChangeLowest) return false;
  Game().BSSetting().Dat_PlayersScore[Idx].SetVal(score);
  Game().EvtPlayerScoreChanged.Raise(*this, score, change);
  return true;
}

void Player::WonScore(int64_t won) {
  auto& waiting = Game().BSSetting().Dat_PlayersScoreWon[Idx];
  waiting.Add(won);
  // Listeners get the whole sum that waits, not just what this win added.
  Game().EvtPlayerWonScoreChanged.Raise(*this, waiting.Val());
}

void Player::GainScore(int64_t score) {
  Game().BSSetting().PaysAtOnce() ? WonScore(score) : void(ChangeScore(score));
  Game().EvtPlayerGained.Raise(*this, score);
}

void Player::ScoreUp(bool isMultiTen) {
  BackStageSetting& setting = Game().BSSetting();
  const int64_t coins = isMultiTen ? coinsOfHeldScoreKey : coinsOfScoreKey;
  const int64_t added = coins * setting.InsertCoinScoreRatio.Val();
  // Reaching the maximum is refused too, and nothing is cut to fit: with a maximum of 1000, a
  // score of 900 can't take 100 more.
  if (Score() + added >= Game().NumScoreUpMax) return;
  ChangeScore(added);
  setting.His_CoinUp.Add(coins);
  setting.AddGain(coins);
  setting.SaveThisFrame();
  Game().SoundMgr->PlayOneShot(Game().SoundMgr->snd_AddScore);
}

void Player::ScoreDown(bool isAll) {
  ScoreDownAsync(isAll).Forget();
  Game().SoundMgr->PlayOneShot(Game().SoundMgr->snd_AddScore);
}

Task<> Player::ScoreDownAsync(bool isAll) {
  BackStageSetting& setting = Game().BSSetting();
  // The save must succeed before any score goes. Score and ratio are read only after this wait, as
  // both may have changed meanwhile.
  if (!co_await setting.SaveThisFrameAsync()) co_return;
  const int64_t ratio = setting.InsertCoinScoreRatio.Val();
  // Whole coins only: at a ratio of 10, a free score of 257 gives 25 coins, and 7 stay. The test
  // of the ratio keeps a 0 from the division.
  const int64_t coins = isAll && ratio > 0 ? FreeScore() / ratio : coinsOfScoreKey;
  if (!ChangeScore(-coins * ratio)) co_return;
  setting.His_CoinDown.Add(coins);
  setting.AddGain(-coins);
  setting.SaveThisFrame();
}

Rect Player::BulletArea() const {
  const bool crosses = Game().Layout().isScreenNet && Game().BSSetting().IsBulletCrossWhenScreenNet.Val();
  return crosses ? Game().WorldDimension() : AtScreenArea;
}

void Player::OnKeyDown(YorInputKey key, bool isDown) {
  switch (key) {
    case YorInputKey::Left:
    case YorInputKey::Right:
      (key == YorInputKey::Left ? _isLeftHeld : _isRightHeld) = isDown;
      // With both keys held, or neither, the gun stands. Letting go of one while the other is down
      // turns it the way of the one still held.
      return _isLeftHeld == _isRightHeld ? GunInst->StopRotate() : GunInst->RotateTo(_isLeftHeld);
    case YorInputKey::Fire:
      return isDown ? GunInst->StartFire() : GunInst->StopNormalFire();
    case YorInputKey::Advance:
      // Comes first for both directions: a release ends the stepping, and a second press without a
      // release can't leave two loops running.
      _stepping.Cancel();
      if (isDown) _stepping = StepNeedScoreAsync();
      return;
    case YorInputKey::ScoreUp:
      return OnScoreKey(_scoreUpHold, isDown, &Player::ScoreUp);
    case YorInputKey::ScoreDown:
      return OnScoreKey(_scoreDownHold, isDown, &Player::ScoreDown);
    default:
      return;
  }
}

// Held, it makes the large change; let go before that, the small one.
void Player::OnScoreKey(Task<>& hold, bool isDown, void (Player::*change)(bool)) {
  // Has to be asked before Cancel. Let go after 0.4 s, the task still runs and the small change
  // follows; after 1.5 s it has ended with the large change, and the release does nothing.
  const bool wasShort = hold.IsRunning();
  hold.Cancel();
  if (isDown) {
    hold = HoldScoreKeyAsync(change);
  } else if (wasShort) {
    (this->*change)(false);
  }
}

Task<> Player::HoldScoreKeyAsync(void (Player::*change)(bool)) {
  co_await Seconds(scoreKeyHold);
  (this->*change)(true);
}

Task<> Player::StepNeedScoreAsync() {
  // The first step comes at once, the second after 0.2 s, the others 0.1 s apart. When
  // CanChangeScore turns false the loop ends, and only a new press starts it again.
  for (double pause = 0.2; CanChangeScore; pause = 0.1) {
    const GunLevelType before = GunInst->GetLevelType();
    GunInst->AdvanceNeedScore();
    FitGunTo(before);
    co_await Seconds(pause);
  }
}

void Player::ChangeNeedScore(int64_t score) {
  const GunLevelType before = GunInst->GetLevelType();
  GunInst->SetNeedScore(score);
  FitGunTo(before);
}

void Player::FitGunTo(GunLevelType levelBefore) {
  const GunLevelType level = GunInst->GetLevelType();
  // Within one level the gun stays, so there is no new copy, sound or event. A new level keeps the
  // power type.
  if (level != levelBefore) ChangeGun(level, GunInst->GetPowerType());
}

Gun& Player::MakeGun(GunType type) {
  // Prefab_Guns has to be in the order of GunType; a type beyond its end throws.
  Gun& gun = World::Get().Copy(*Prefab_Guns.at(static_cast<size_t>(type)), &GetObject());
  gun.GunType_ = type;
  return gun;
}

void Player::ChangeGun(GunType type) {
  // From here GunInst is the new gun, while the old one is still there to copy its data from.
  Gun& old = *std::exchange(GunInst, MakeGun(type));
  old.CopyDataTo(*GunInst);
  old.GetObject().SetActive(false);  // or both would fire in this frame
  old.GetObject().Destroy();
  ShowGunChangeAsync(GunInst).Forget();
  Game().SoundMgr->PlayOneShot(GunInst->Snd_Equip);
  Game().EvtPlayerGunChanged.Raise(*this, *GunInst);
}

// Holds its own gun, since a further change can replace GunInst and destroy this one during the
// waits. That is why gun and sparks are tested again before use.
Task<> Player::ShowGunChangeAsync(Ref<Gun> gun) {
  Ref<Object> sparks;
  if (Prefab_ParChangeGun) {
    sparks = World::Get().Copy(*Prefab_ParChangeGun, &gun->GetObject());
    sparks->SetLocalPosition({0, -18.553251f, -10});
  }
  // The pot jumps to one and a half times its own size and shrinks back: 1.25 times at half way,
  // and exactly this size at the end.
  const Vector3 size = gun->AniSpr_GunPot->GetObject().LocalScale();
  co_await OverTime(0.1f, [&](float part) {
    if (gun) gun->AniSpr_GunPot->GetObject().SetLocalScale(size * Lerp(1.5f, 1, part));
  });
  if (!sparks) co_return;
  co_await Seconds(3);
  if (sparks) sparks->Destroy();
}

Player& PlayerCreator::CreatePlayer(Object& parent) const {
  Player& seat = World::Get().Copy(*Game().Prefab_Player, &parent);
  seat.Idx = PlayerId;
  seat.CtrllerIdx = PControllerId;
  Object& object = seat.GetObject();
  object.SetName("Player" + std::to_string(PlayerId));
  // Needed before the loop below, which finds the seat's screen by this position. If no screen
  // contains it, AtScreenArea keeps its default.
  object.SetPosition(GetObject().Position());
  object.SetRotation(GetObject().Rotation());
  for (const Rect& screen : Game().Screens()) {
    if (screen.Contains(object.Position().XY())) seat.AtScreenArea = screen;
  }

  // The index goes round, so with 4 sprites seat 5 gets sprite 1; an empty list must not get to
  // the modulo.
  if (Object* deco = object.FindChild("Ani_WeaponBottomDeco"); deco && !WpDecoSprites.empty())
    deco->GetNeeded<SpriteRenderer>().SetSprite(WpDecoSprites[PlayerId % WpDecoSprites.size()]);
  if (Object* board = object.FindChild("UI_CreditBoard")) board->SetLocalPosition(ScoreBGLocalPos);
  if (seat.Ef_CoinStack) {
    seat.Ef_CoinStack->SetLocalPosition(CoinStacksLocalPos);
    seat.Ef_CoinStack->SetLocalScale({CoinStacksScale, CoinStacksScale, 1});
  }

  const GunLevelType level =
      Gun::GunNeedScoreToLevelType(Game().BSSetting().Dat_PlayersGunScore.at(PlayerId).Val());
  // Made directly, not by ChangeGun, which needs an old gun to copy from and would play the sound
  // and raise the event.
  seat.GunInst = seat.MakeGun(Gun::CombineGunLevelAndPower(level, GunPowerType::Normal));
  return seat;
}

}  // namespace tidewheel::fishing
