#include "fishing/table/cabinet_input.h"

#include "cabinet/control/simulated_control_board.h"
#include "engine/base/log.h"
#include "engine/controls/touch/input.h"
#include "engine/task/waits.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {
namespace {

constexpr int scoreUpsOfFill = 10;

bool HasStarted() { return Game().GetState() != GameMain::State::Idle; }
bool SeatKeysCount() { return HasStarted() && Game().GetState() != GameMain::State::BackStage; }

Player* SeatOfController(int controller) {
  for (const Ref<Player>& seat : Game().Players()) {
    if (seat->CtrllerIdx == controller) return seat.Get();
  }
  return nullptr;
}

// Or else the nearest one, if it can be on the same board.
Player& SeatOfSlot(int controller) {
  constexpr auto boardOf = cabinet::IPelkControlIO::BoardOf;
  auto away = [controller](const Ref<Player>& seat) {
    return std::pair(boardOf(seat->CtrllerIdx) != boardOf(controller),
                     std::abs(seat->CtrllerIdx - controller));
  };
  return *std::ranges::min(Game().Players(), {}, away);
}

cabinet::SimulatedControlBoard* SimulatedBoard() {
  return dynamic_cast<cabinet::SimulatedControlBoard*>(Game().ArcIO.Get());
}

void RaiseBoardKey(std::span<const keys::OfBoard> table, int seat, keys::BoardKey key, bool isDown) {
  auto found = std::ranges::find(table, key, &keys::OfBoard::key);
  if (found != table.end()) Game().EvtInputKey.Raise(seat, found->means, isDown);
}

void RaiseAtAllSeats(YorInputKey key, bool isDown) {
  for (const Ref<Player>& seat : Game().Players()) Game().EvtInputKey.Raise(seat->Idx, key, isDown);
}

}  // namespace

void CabinetInput::Created() {
  GameMain& game = Game();
  auto toSeat = [](int seat, YorInputKey key, bool isDown) {
    if (Player* player = Game().SeatAt(seat)) player->OnKeyDown(key, isDown);
  };
  game.EvtInputKey.Subscribe(toSeat).EndWith(*this);
  if (KeyboardGivesCredit) {
    game.EvtMainProcess_StartGame.Subscribe([this] { GoToSeat(0); }).EndWith(*this);
  } else if (auto* board = SimulatedBoard()) {
    board->KeyboardController.reset();
  }
  if (!game.ArcIO) return;
  game.ArcIO->EvtKey
      .Subscribe([this](int controller, keys::BoardKey key, bool isDown) {
        Handle_ArcKeyEvent(controller, key, isDown);
      })
      .EndWith(*this);
  game.ArcIO->EvtInsertCoin
      .Subscribe([this](uint32_t count, int controller) { Hanlde_ArcInsertCoin(count, controller); })
      .EndWith(*this);
}

void CabinetInput::Handle_ArcKeyEvent(int controller, cabinet::PelkCtrlIO_Key key, bool isDown) {
  if (controller == cabinet::IPelkControlIO::operatorPanel) {
    if (HasStarted()) RaiseBoardKey(keys::ofOperatorPanel, 0, key, isDown);
  } else if (const Player* seat = SeatOfController(controller); seat && (SeatKeysCount() || !isDown)) {
    RaiseBoardKey(keys::ofController, seat->Idx, key, isDown);
  }
}

void CabinetInput::Hanlde_ArcInsertCoin(uint32_t count, int controller) {
  if (!HasStarted()) return InsertAfterStartAsync(count, controller).Forget();
  BackStageSetting& setting = Game().BSSetting();
  Player& seat = SeatOfSlot(controller);
  const int64_t score = int64_t{count} * setting.InsertCoinScoreRatio.Val();
  seat.ChangeScore(score);
  if (seat.CtrllerIdx != controller) {
    LogWarning("CabinetInput", "{} coins came in at controller {}, which has no seat: seat {} has them",
               count, controller, seat.Idx);
    Game().EvtCoinFromOtherSlot.Raise(seat.Idx, score);
  }
  setting.His_CoinInsert.Add(count);
  setting.AddGain(count);
  setting.SaveThisFrame();
}

Task<> CabinetInput::InsertAfterStartAsync(uint32_t count, int controller) {
  co_await Until(HasStarted);
  Hanlde_ArcInsertCoin(count, controller);
}

void CabinetInput::Update() {
  if (!KeyboardGivesCredit) return;
  if (SeatKeysCount()) {
    if (Input::Get().WentDown(keys::autoFire))
      RaiseAtAllSeats(YorInputKey::Fire, _isAutoFiring = !_isAutoFiring);
    ReadKeyboard(keys::ofKeyboardSeat);
  }
  if (HasStarted()) ReadKeyboard(keys::ofKeyboardOperator);
  ReleaseKeys();
}

void CabinetInput::ReadKeyboard(std::span<const keys::OfKeyboard> table) {
  const Input& input = Input::Get();
  auto pressed = std::ranges::find_if(table, [&](const keys::OfKeyboard& each) {
    return input.WentDown(each.key) && (!each.withShift || input.IsHeld(KeyCode::Shift)) &&
           (!each.withControl || input.IsHeld(KeyCode::Control));
  });
  if (pressed != table.end()) {
    Act(*pressed, _keyboardSeat, true);
    if (pressed->does <= keys::Does::HoldAtAllSeats) _held.emplace_back(&*pressed, _keyboardSeat);
  }
}

// Each as it was pressed, whatever has become of the shift key and the keyboard's seat: else a gun would fire
// on.
void CabinetInput::ReleaseKeys() {
  std::erase_if(_held, [this](const auto& held) {
    const auto [key, seat] = held;
    if (Input::Get().IsHeld(key->key)) return false;
    Act(*key, seat, false);
    return true;
  });
}

void CabinetInput::Act(const keys::OfKeyboard& key, int ownSeat, bool isDown) {
  switch (key.does) {
    case keys::Does::HoldAtOwnSeat:
    case keys::Does::PressAtOwnSeat:
      return Game().EvtInputKey.Raise(ownSeat, key.means, isDown);
    case keys::Does::HoldAtAllSeats:
      return RaiseAtAllSeats(key.means, isDown);
    case keys::Does::GoToNextSeat:
      return GoToSeat((_keyboardSeat + 1) % Game().Players().size());
    case keys::Does::FillAllSeats:
      for (const Ref<Player>& seat : Game().Players()) {
        for (int i = 0; i < scoreUpsOfFill; ++i) seat->ScoreUp(true);
      }
  }
}

void CabinetInput::GoToSeat(size_t seat) {
  _keyboardSeat = static_cast<int>(seat);
  if (auto* board = SimulatedBoard()) board->KeyboardController = Game().Players()[seat]->CtrllerIdx;
}

}  // namespace tidewheel::fishing
