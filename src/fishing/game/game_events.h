#pragma once

#include "engine/stream/event.h"
#include "fishing/base/defines.h"

namespace tidewheel::fishing {

class Bullet;
class Fish;
class Gun;
class Player;
class Swimmer;

// What the parts of the game tell each other. The GameMain has them, so they end with its scene:
//
//   Game().EvtFishKilled.Subscribe([this](Player& killer, Bullet& bullet, Fish& fish) { … }).EndWith(*this);
struct GameEvents {
  // The main loop, in this order; the last three come with each change of scene.
  Event<> EvtMainProcess_FirstEnterScene, EvtMainProcess_StartGame;
  Event<> EvtMainProcess_PrepareChangeScene, EvtMainProcess_FinishChangeScene, EvtMainProcess_FinishPrelude;
  Event<> EvtStopGenerateFish;

  // A fish is made, and cleared once, however it goes.
  Event<Fish&> EvtFishInstance, EvtFishClear;
  Event<Swimmer&> EvtLeaderInstance;

  // A shot, in this order. One that the seat can't pay ends with EvtSpend.
  Event<Player&> EvtShotAttempt;
  Event<int64_t> EvtSpend;
  Event<Player&, Gun&, int64_t> EvtPlayerGunFired;
  Event<Bullet&> EvtBulletFired, EvtBulletDestroy;

  // Catches, with the killer and the score that he wins.
  Event<Player&, Bullet&, Fish&> EvtFishKilled;
  Event<Player&, int64_t, Bullet&> EvtFishBombKilled, EvtSameTypeBombKiled, EvtSameTypeBombExKiled;
  Event<Player&, int64_t, Fish&, Bullet&> Evt_PlayerGainScoreFromFish;  // with the fish that was hit
  Event<Player&, int64_t> EvtPlayerGained;  // all that it pays a seat: wins, bonuses, what a slayer catches
  Event<Player&> EvtKillLockingFish;
  Event<> EvtFreezeBombActive, EvtFreezeBombDeactive;

  // Seats.
  Event<Player&, int64_t, int64_t> EvtPlayerScoreChanged;  // the new score, and the change
  Event<Player&, int64_t> EvtPlayerWonScoreChanged;
  Event<Player&, Gun&> EvtPlayerGunChanged;
  Event<int, int64_t> EvtBulletScoreStartRecover;  // a seat gets back so much for bullets that never landed
  Event<int, int64_t> EvtCoinFromOtherSlot;        // it gets so much, for the slot's own seat isn't in play

  // The cabinet.
  Event<int, YorInputKey, bool> EvtInputKey;  // of which seat, and whether it went down
  Event<> EvtBackstageCalled;                 // the operator asks for his menus
  Event<float> EvtSoundVolumeChanged;
  Event<> EvtBGClearAllData_Before;
  Event<ArenaType, ArenaType> EvtBGChangeArenaType;  // from, to
  Event<Language> EvtLanguageChange;
};

}  // namespace tidewheel::fishing
