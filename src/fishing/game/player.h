#pragma once

#include "fishing/base/defines.h"
#include "fishing/game/flying_coins.h"
#include "fishing/game/gun.h"

namespace tidewheel::fishing {

// A seat: a gun, and the scores that the machine keeps for it.
class Player : public Component {
 public:
  int64_t Score() const;
  int64_t FreeScore() const { return Score() - ScoreChangeLowest; }  // that may go
  // False, and nothing changes, when that would leave less than ScoreChangeLowest.
  bool ChangeScore(int64_t change);
  // Adds to what waits to be paid out.
  void WonScore(int64_t won);
  // A win goes to the one or the other, as the machine pays.
  void GainScore(int64_t score);

  // The operator's keys: the worth of 10 coins, or of 100; and of 10, or of all whole coins, unless the disk
  // refuses to know of it.
  void ScoreUp(bool isMultiTen);
  void ScoreDown(bool isAll);
  // Its screen; or all the world, where screens are joined and the operator lets bullets cross.
  Rect BulletArea() const;

  void OnKeyDown(YorInputKey key, bool isDown);

  // Sets the gun score, and takes the gun of that level.
  void ChangeNeedScore(int64_t score);
  void ChangeGun(GunType type);
  void ChangeGun(GunLevelType level, GunPowerType power) {
    ChangeGun(Gun::CombineGunLevelAndPower(level, power));
  }

  int Idx = 0;
  int CtrllerIdx = 0;  // on the control board
  Ref<Gun> GunInst;
  Rect AtScreenArea;           // of the screen that it stands at
  bool CanChangeScore = true;  // whether its key steps the gun score
  int64_t ScoreChangeLowest = 0;

  Ref<FlyingCoinManager> Ef_FlyCoin;
  Ref<Object> Ef_CoinStack;  // these two may be none
  Ref<Text> Text_Score;

 private:
  friend class PlayerCreator;

  Gun& MakeGun(GunType type);
  void FitGunTo(GunLevelType levelBefore);
  Task<> ShowGunChangeAsync(Ref<Gun> gun);
  Task<> StepNeedScoreAsync();
  void OnScoreKey(Task<>& hold, bool isDown, void (Player::*change)(bool));
  Task<> HoldScoreKeyAsync(void (Player::*change)(bool));
  Task<> ScoreDownAsync(bool isAll);

  std::vector<Ref<Gun>> Prefab_Guns;  // by GunType
  Ref<Object> Prefab_ParChangeGun;    // may be none
  bool _isLeftHeld = false, _isRightHeld = false;
  Task<> _stepping, _scoreUpHold, _scoreDownHold;

  BOOST_DESCRIBE_CLASS(Player, (Component), (Ef_FlyCoin, Ef_CoinStack, Text_Score), (),
                       (Prefab_Guns, Prefab_ParChangeGun))
};

// Marks where a layout has a seat.
class PlayerCreator : public Component {
 public:
  Player& CreatePlayer(Object& parent) const;

 private:
  int PlayerId = 0, PControllerId = 0;
  Vector3 CoinStacksLocalPos{-88.07f, -45.33f, -3.84f};
  float CoinStacksScale = 1;
  Vector3 ScoreBGLocalPos{176.33f, -27.37f, 0};  // of the seat's "UI_CreditBoard"
  std::vector<Sprite> WpDecoSprites;             // for its "Ani_WeaponBottomDeco", by seat

  BOOST_DESCRIBE_CLASS(PlayerCreator, (Component), (), (),
                       (PlayerId, PControllerId, CoinStacksLocalPos, CoinStacksScale, ScoreBGLocalPos,
                        WpDecoSprites))
};

}  // namespace tidewheel::fishing
