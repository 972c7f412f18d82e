/*
 * Brings a fish into the sea and takes it out once, whether it is shot, swims away or goes with
 * its parent. Created counts and announces it; Kill tells the listeners, shows the death and ends
 * in Clear. Clear and Destroyed both go through LeaveSea, where _isInSea lets the count and the
 * event happen a single time.
 */
#include "fishing/game/fish.h"

#include "core/data/collections.h"
#include "fishing/base/plane.h"
#include "fishing/base/pool.h"
#include "fishing/game/bullet.h"
#include "fishing/game/fish_ai.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/game/sound_manager.h"

namespace tidewheel::fishing {

void Fish::Created() {
  static uint32_t lastId = 0;
  // 0 is skipped when the counter wraps round: after 4294967295 comes 1.
  if (++lastId == 0) ++lastId;
  _id = lastId;

  swimmer().EvtSwimOutLiveArea.Subscribe([this] { Clear(); }).EndWith(*this);
  AniSprite();
  _isInSea = true;
  ++Game().NumFishAlive;
  Game().EvtFishInstance.Raise(*this);
}

// One that goes with its shoal was never cleared.
void Fish::Destroyed() {
  if (!GameMain::IsEditorShutdown()) LeaveSea();
}

Swimmer& Fish::swimmer() const { return GetObject().GetNeeded<Swimmer>(); }

SpriteAnimator& Fish::AniSprite() {
  if (!_look) _look = Pool_GameObj::GetObj(*Prefab_GoAniSwim, &GetObject());
  return *Ref(_look->GetInChildren<SpriteAnimator>());
}

void Fish::Kill(Player& killer, Bullet& bullet, float delayVisiableAnimation) {
  if (!Attackable) return;
  EvtFishKilled.Raise(killer, bullet, *this);
  Game().EvtFishKilled.Raise(killer, bullet, *this);
  const float seconds = TimeDieAnimation + delayVisiableAnimation;
  ShowDeath(seconds);
  killer.Ef_FlyCoin->FlyFrom(GetObject().Position(), Odds * bullet.FishOddsMulti, seconds);
  SoundDeath();
  Clear();
}

void Fish::ShowDeath(float seconds) const {
  if (!Prefab_GoAniDead) return;
  // Hung under the generator and not under the fish, which is destroyed at the end of Kill.
  Object& dying = Pool_GameObj::GetObj(*Prefab_GoAniDead, &Game().FishGenerator->GetObject());
  dying.SetPosition(AtDepth(GetObject().Position().XY(), Defines::GlobleDepth_DieFish));
  dying.SetRotation(GetObject().Rotation());
  dying.Add<RecycleDelay>().delay = seconds;
}

void Fish::SoundDeath() const {
  const SoundManager& sounds = *Game().SoundMgr;
  // Odds up to 10 take the first sound, 11 to 24 the second, 25 and more the third.
  if (sounds.snd_Score.size() >= 3) sounds.PlayOneShot(sounds.snd_Score[Odds <= 10 ? 0 : Odds < 25 ? 1 : 2]);
  if (!Snds_Die.empty()) sounds.PlayOneShot(core::RandomItem(Snds_Die));
}

bool Fish::LeaveSea() {
  if (!std::exchange(_isInSea, false)) return false;
  Attackable = false;
  --Game().NumFishAlive;
  Game().EvtFishClear.Raise(*this);
  return true;
}

void Fish::Clear() {
  if (!LeaveSea()) return;
  GetObject().SetActive(false);
  // The look is a child of this object, so it goes back to the pool before the object is
  // destroyed.
  Pool_GameObj::RecycleGO(*std::exchange(_look, nullptr));
  GetObject().Destroy();
}

void Fish::ClearAI() {
  for (IFishAI* behaviour : GetObject().GetAll<IFishAI>()) GetObject().Remove(*behaviour);
}

}  // namespace tidewheel::fishing
