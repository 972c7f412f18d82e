#pragma once

#include "engine/object/object.h"
#include "fishing/game/game_events.h"

namespace tidewheel::fishing {

// How a phone plays the game: alone, on seat 0. Before there is a seat, what concerns it does nothing.
class MobileInterface : public Component {
 public:
  // None before the game has started.
  static Player* GetPlayer();

  // With that background.
  static void StartGame(int sceneIdx);
  // In a normal period only.
  static void FishGenerate_StartGen();
  static void FishGenerate_StopGen();

  static void TurnSound(bool isOn);
  static void TurnSound(bool isOn, bool bgmOrEffect);

  static int64_t GetPlayerScore();
  static void ChangePlayerScore(int64_t change);
  // What a shot costs. It is never set below 1.
  static int64_t GetPlayerFireScore();
  static void SetPlayerFireScore(int64_t score);

  static void Player_Aim(Vector2 worldPosition);
  static void Player_StartFire();
  static void Player_StopFire();

  Event<Player&, Bullet&, Fish&> EvtBulletHitFish;        // each hit that is no miss
  Event<bool, Player&, Bullet&, Fish&> EvtHitFishResult;  // whether it has killed

 private:
  void Started() override;

  BOOST_DESCRIBE_CLASS(MobileInterface, (Component), (), (), ())
};

}  // namespace tidewheel::fishing
