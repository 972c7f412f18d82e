/*
 * Ties the guns to the fish lockers: the key makes a locker choose, _targets holds the fish for
 * each seat, and Update turns the gun towards it. A locker that goes on or unlocks by itself
 * reports that by event, so the gun follows the marker's choice. Each attempt to shoot sets
 * Fireable, and the firing that follows reads it to decide whether a homing bullet goes out here.
 */
#include "fishing/hunts/gun_locker.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"
#include "fishing/hunts/fish_locker.h"

namespace tidewheel::fishing {

void Module_GunLocker::Started() {
  if (!ModuleBullet) ModuleBullet = GetObject().GetScene()->FindFirst<Module_Bullet>();
  auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(*this); };
  GameMain& game = Game();
  on(game.EvtMainProcess_StartGame, [this] { Handle_StartGame(); });
  on(game.EvtInputKey,
     [this](int seat, YorInputKey key, bool isDown) { Handle_InputKey(seat, key, isDown); });
  // Decided once for each shot: so none becomes both kinds, and none nothing when its fish has just died.
  on(game.EvtShotAttempt,
     [this](Player& seat) { ModuleBullet->Fireable[seat.Idx] = !IsPlayerLockingFish(seat.Idx); });
  on(game.EvtPlayerGunFired,
     [this](Player& seat, Gun& gun, int64_t score) { Handle_GunFire(seat, gun, score); });
  on(game.Hits.Evt_Hit, [](bool isMiss, Player&, Bullet& bullet, Fish&) {
    if (isMiss) bullet.IsLockingFish = false;
  });
}

void Module_GunLocker::Handle_StartGame() {
  for (const Ref<Player>& each : Game().Players()) {
    auto* locker = each->GetObject().Get<Player_FishLocker>();
    if (!locker) continue;
    locker->EvtRelock.Subscribe([this](Fish& fish, Player& seat) { LockAt(seat, fish); }).EndWith(*this);
    locker->EvtUnlock.Subscribe([this](Player& seat) { UnLock(seat); }).EndWith(*this);
  }
}

void Module_GunLocker::Handle_InputKey(int seat, YorInputKey key, bool isDown) {
  Player* player = Game().SeatAt(seat);
  auto* locker = player ? player->GetObject().Get<Player_FishLocker>() : nullptr;
  if (key != YorInputKey::Down || !locker) return;
  if (!isDown) {
    locker->UnLock();
    // The locker raises EvtUnlock only while it is lockable, so the gun is freed here too; doing
    // it twice changes nothing.
    UnLock(*player);
  } else if (Fish* fish = locker->Lock()) {
    LockAt(*player, *fish);
  }
}

void Module_GunLocker::LockAt(Player& seat, Fish& fish) {
  _targets.at(seat.Idx) = fish;
  seat.GunInst->Rotatable = false;
}

void Module_GunLocker::UnLock(Player& seat) {
  _targets.at(seat.Idx) = nullptr;
  seat.GunInst->Rotatable = true;
}

void Module_GunLocker::Update() {
  for (const Ref<Player>& seat : Game().Players()) {
    if (IsPlayerLockingFish(seat->Idx)) Aim(*seat->GunInst->TsGun, *_targets[seat->Idx]);
  }
}

void Module_GunLocker::Aim(Object& turret, const Fish& fish) const {
  constexpr float partOfTurnASecond = 10;
  const float wanted = AngleOf(LockPointOf(fish) - turret.Position().XY());
  // Takes the shorter way round: from -170 to 170 the difference of 340 becomes -20.
  const float turn = std::remainder(wanted - AngleOf(turret.Up().XY()), 360.f);
  // A frame of 0.02 seconds covers a fifth of the turn; the cap keeps a frame longer than 0.1 from
  // overshooting.
  const float angle = turret.LocalAngles().z + turn * std::min(partOfTurnASecond * FrameTime(), 1.f);
  // Brought to within 180 degrees first: 350 becomes -10, where a bare clamp to the default range
  // would give 90.
  turret.SetLocalRotation(
      AboutZ(std::clamp(std::remainder(angle, 360.f), -RotateRange / 2, RotateRange / 2)));
}

void Module_GunLocker::Handle_GunFire(Player& seat, Gun& gun, int64_t score) {
  const Bullet* prefab = ModuleBullet->Get_PrefabBullet_Used(gun);
  // Asking for the target again could give another answer than at the attempt.
  if (!prefab || ModuleBullet->Fireable[seat.Idx]) return;
  Module_Bullet::Load(*prefab, gun, score).Fire(seat, _targets[seat.Idx].Get(), gun.TsGun->Rotation());
}

}  // namespace tidewheel::fishing
