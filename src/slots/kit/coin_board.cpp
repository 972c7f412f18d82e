/*
 * Shows coins that fly from a treasure box to the cells of a board, bats that follow paths, and a
 * chest with one of several contents. CoinBoardBonus leads the coins: RenderStart opens the box
 * and lets BonusCoins copy one coin for each cell, and each coin then sets its own waypoints and
 * flies by itself until RenderEnd removes them.
 */
#include "slots/kit/coin_board.h"

#include "core/utils.h"
#include "engine/object/world.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"
#include "slots/kit/cell_grid.h"

namespace tidewheel::legacy {
namespace {

constexpr int coinRows = 3, coinColumns = 4;

// Of a board whose cells have a gap between them, in the units of the world.
Vector3 CellOf(int row, int column, int rows, int columns, Vector2 cell, Vector2 gap) {
  constexpr float centerY = -0.94f;
  // Rows and columns count from the middle of the board. With the steps of the coins, 1.3 and
  // 1.04, row 0 and column 0 give x = 1.3 * -1.5 = -1.95 and y = -0.94 + 1.04 = 0.10, so (-195,
  // 10) once scaled.
  const Vector2 step = cell + gap;
  return Vector3(step.x * (static_cast<float>(column) - static_cast<float>(columns - 1) / 2),
                 centerY - step.y * (static_cast<float>(row) - static_cast<float>(rows - 1) / 2)) *
         canvasUnits;
}

}  // namespace

Vector3 CoinBoard::GetMatchCoinPos(int row, int column) {
  return CellOf(row, column, coinRows, coinColumns, {0.9f, 0.9f}, {0.4f, 0.14f});
}

Vector3 CoinBoard::GetSlotSymbolPos(int row, int column) {
  return CellOf(row, column, 3, 5, {1.215f, 1.05f}, {});
}

void BonusCoinFlyOut::FlyOut(int row, int column, const Object& board) {
  _board = &board;
  Object& top = PathToBonus->Waypoint(1);
  const float over = (static_cast<float>(column) - 1.5f) * canvasUnits;
  // The turning point keeps its height as seen from the board and only moves sideways: to -150,
  // -50, 50 or 150 for columns 0 to 3.
  top.SetPosition(board.PointToWorld({over, board.PointToLocal(top.Position()).y}));
  PathToBonus->Waypoint(2).SetPosition(board.PointToWorld(CoinBoard::GetMatchCoinPos(row, column)));
  // The coins leave 0.08 seconds apart, the last of the twelve after 11 * 0.08 = 0.88 seconds.
  FlyAsync((row * coinColumns + column) * 0.08).Forget();
}

Task<> BonusCoinFlyOut::FlyAsync(double delay) {
  co_await Seconds(delay);
  Object& coin = bonuscoin->GetObject();
  coin.SetActive(true);
  bonuscoin->StartMove();
  if (auto* animator = coin.Get<Animator>()) animator->Play("fly");
}

// Waits for the coin to pass 230 units above the board's middle. The order set then is kept on the
// way down, as HasOwnOrder ends the check.
void BonusCoinFlyOut::Update() {
  if (!_board || canvas->HasOwnOrder()) return;
  if (_board->PointToLocal(bonuscoin->GetObject().Position()).y > outHeight * canvasUnits)
    canvas->SetOwnOrder(true);
}

void BonusCoins::RenderBonusCoins() {
  for (int row = 0; row < coinRows; ++row) {
    for (int column = 0; column < coinColumns; ++column) {
      BonusCoinFlyOut& coin = World::Get().Copy(*CoinTemplate, &GetObject());
      coin.GetObject().SetActive(true);
      coin.FlyOut(row, column, *board);
    }
  }
}

void BonusCoins::DestroyCoins() {
  for (BonusCoinFlyOut* each : GetObject().GetAllInChildren<BonusCoinFlyOut>()) each->GetObject().Destroy();
}

TweenSequence CoinBoardBonus::RenderStart() {
  auto open = [this] {
    BonusBg->SetActive(true);
    TreasureBoxAnimator->Play("treasurebox_open");
    core::Utils::AudioManager().PlaySound("wealth_trigger");
  };
  return MakeSequence()
      .Append({*this, open})
      .Wait(1.8)
      .Append({*this, [this] { Coins->RenderBonusCoins(); }})
      .Wait(2);
}

void CoinBoardBonus::RenderEnd() {
  Coins->DestroyCoins();
  BonusBg->SetActive(false);
}

void BianfuFlyer::Created() {
  for (const Ref<WaypointPath>& each : paths) {
    const Vector3 start = each->Waypoint(0).LocalPosition(), bend = each->Waypoint(2).LocalPosition();
    _bends.push_back({bend.x - start.x, bend.y - start.y, 0});
  }
}

TweenSequence BianfuFlyer::Fly() {
  TweenSequence flight = MakeSequence();
  for (size_t i = 0; i < bianfus.size(); ++i) {
    // The lists go by the same index: with fewer paths or Rotations than bats, at() throws while
    // the sequence is still being built.
    const Ref<WaypointPath>& path = paths.at(i);
    path->Waypoint(2).SetLocalPosition(_bends[i]);
    path->Waypoint(3).SetPosition(DestinationPoint->Position());
    PathMover& bat = *bianfus[i];
    bat.SetPath(path);
    bat.SetSeconds(singleflytime);
    bat.GetObject().SetLocalAngles({0, Rotations.at(i) == 0 ? 0.f : 180.f, 0});
    auto start = [bat = bianfus[i]] {
      bat->StartMove();
      if (auto* animator = bat->GetObject().GetInChildren<Animator>()) animator->Play("bianfu-fly");
    };
    flight.Append({bat, start}).Wait(timeinterval);
  }
  // With two bats and the default times, they start at 0 and 0.5 seconds, the second arrives at
  // 2.5, and the sequence ends at 1 + 3 = 4.
  return flight.Wait(3);
}

void FortuneChest::Started() {
  button->GetObject().SetActive(true);
  SetActive(result, false);
  button->Clicked().Subscribe([this] { OnTap.Raise(); }).EndWith(*this);
}

void FortuneChest::RenderOpen(int resultIndex) {
  // IsClosed reads this very state, so hiding the button is what makes the chest count as open.
  button->GetObject().SetActive(false);
  SetActive(result.at(resultIndex), true);
}

}  // namespace tidewheel::legacy
