#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/props/path_mover.h"
#include "engine/tween/sequence.h"
#include "engine/ui/canvas.h"
#include "slots/legacy/scenery/showing.h"

// Pieces of a bonus in which coins come out of a treasure box. Scenes start them; the gallery has a page for
// them.
namespace tidewheel::legacy {

// The middle of a cell, from that of the whole board. Row 0 is the highest.
struct CoinBoard {
  static Vector3 GetMatchCoinPos(int row, int column);   // 3 rows of 4 coins
  static Vector3 GetSlotSymbolPos(int row, int column);  // 3 rows of 5 symbols
};

// It rises out of the box over its own column, and comes down on its cell.
class BonusCoinFlyOut : public Component {
 public:
  void FlyOut(int row, int column, const Object& board);

 private:
  void Update() override;
  Task<> FlyAsync(double delay);

  Ref<PathMover> bonuscoin;  // below it, and hidden at first
  Ref<WaypointPath> PathToBonus;
  Ref<Canvas> canvas;      // of the coin: its own order counts
  float outHeight = 2.3f;  // from so high above the middle of the board on
  Ref<const Object> _board;

  BOOST_DESCRIBE_CLASS(BonusCoinFlyOut, (Component), (), (), (bonuscoin, PathToBonus, canvas, outHeight))
};

// On the mouth of the box.
class BonusCoins : public Component {
 public:
  void RenderBonusCoins();  // one after the other, in the order of reading
  void DestroyCoins();

 private:
  Ref<BonusCoinFlyOut> CoinTemplate;
  Ref<Object> board;

  BOOST_DESCRIBE_CLASS(BonusCoins, (Component), (RenderBonusCoins, DestroyCoins), (), (CoinTemplate, board))
};

class CoinBoardBonus : public Component {
 public:
  TweenSequence RenderStart();
  void RenderEnd();

 private:
  Ref<BonusCoins> Coins;
  Ref<Animator> TreasureBoxAnimator;
  Ref<Object> BonusBg;

  BOOST_DESCRIBE_CLASS(CoinBoardBonus, (Component), (RenderStart, RenderEnd), (),
                       (Coins, TreasureBoxAnimator, BonusBg))
};

// Bats that cross the screen one after the other, each on a way of its own, to the same place.
class BianfuFlyer : public Component {
 public:
  TweenSequence Fly();

 private:
  void Created() override;

  std::vector<Ref<PathMover>> bianfus;
  std::vector<Ref<WaypointPath>> paths;  // for each, with four waypoints
  std::vector<float> Rotations;          // for each: 0, or it looks the other way
  Ref<Object> DestinationPoint;
  float timeinterval = 0.5f, singleflytime = 2;  // seconds: from one to the next, and on the way
  std::vector<Vector3> _bends;                   // the third waypoint of each path

  BOOST_DESCRIBE_CLASS(BianfuFlyer, (Component), (Fly), (),
                       (bianfus, paths, Rotations, DestinationPoint, timeinterval, singleflytime))
};

// Closed, it is a button. What it holds is one of several things.
class FortuneChest : public Component {
 public:
  void RenderOpen(int resultIndex);
  bool IsClosed() const { return button->GetObject().IsActive(); }

  SceneEvent<> OnTap;

 private:
  void Started() override;

  Ref<Button> button;
  Objects result;

  BOOST_DESCRIBE_CLASS(FortuneChest, (Component), (RenderOpen, OnTap), (), (button, result))
};

}  // namespace tidewheel::legacy
