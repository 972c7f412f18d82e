#include "fishing/app/fishing_game_controller.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "fishing/effects/small_effects.h"
#include "fishing/game/bullet.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"
#include "fishing/touch/mobile_interface.h"

namespace tidewheel::fishing {

// Now, since the events of the entry come before the scene's first frame.
void FishingGameController::Created() {
  if (!_gameInfo) return;  // the player is being led back
  ListenToServer();
  ListenToGame();
  _balance->Get(_gameInfo->BetType()).Changes().Subscribe([this] { TakeScoreFromBalance(); }).EndWith(*this);
  _gameSyncService->Leaving()
      .Values()
      .Subscribe([](bool isLeaving) { Game().IsLeaving = isLeaving; })
      .EndWith(*this);
}

void FishingGameController::ListenToServer() {
  for (const char* type : {"initialize_fishing_bet", "set_pay_rate"})
    _eventMap->Register(type, {*this, [this](const Json& event) { SetPayRate(event); }});
  _eventMap->Register("set_bet_unit", {*this, [this](const Json& event) { SetBetUnit(event); }});
  _eventMap->Register("set_boost", {*this, [](const Json& event) { SetBoost(event); }});
}

void FishingGameController::ListenToGame() {
  auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(*this); };
  GameMain& game = Game();
  on(Moudle_main::Singlton().EvtGameStart, [this] {
    ApplyPayRate();  // the start has set that of the machine's difficulty
    TakeScoreFromBalance();
  });
  // Whatever else has raised the score pays for no shot.
  on(game.EvtShotAttempt, [this] { TakeScoreFromBalance(); });
  on(game.EvtSpend, [this](int64_t score) {
    _balance->Spend(net::BalanceData::From(_gameInfo->BetType(), score * Game().BetUnit),
                    _gameSyncService->NextBooking());
  });
  on(game.EvtPlayerGunFired,
     [this](Player&, Gun&, int64_t score) { Confirm("shoot", score * Game().BetUnit); });
  on(game.Evt_PlayerGainScoreFromFish, [this](Player& seat, int64_t score, Fish&, Bullet& bullet) {
    Handle_PlayerGainScoreFromFish(seat, score, bullet);
  });
  on(game.EvtMainProcess_PrepareChangeScene, [this] { Handle_FishPrelude_Start(); });
  on(game.EvtMainProcess_FinishPrelude, [this] { Handle_FishPrelude_End(); });
}

void FishingGameController::SetPayRate(const Json& event) {
  LogInfo("FishingGameController", "set pay rate: {}", event.Write());
  if (!core::ContainsKey(event, "mode")) return;
  _payRate = static_cast<GameDifficult>(std::clamp<int64_t>(core::GetLong(event, "mode", 0), 0, 4));
  ApplyPayRate();
}

void FishingGameController::ApplyPayRate() const {
  if (_payRate) Game().Odds.SetDifficulty(*_payRate);
}

void FishingGameController::SetBetUnit(const Json& event) {
  if (!core::ContainsKey(event, "unit")) throw JsonError("set_bet_unit names no unit");
  const int64_t wanted = core::GetLong(event, "unit", 0);
  constexpr std::pair<int64_t, const char*> units[] = {
      {1, ""}, {1000, "K"}, {1'000'000, "M"}, {1'000'000'000, "B"}};
  // Any other is the largest.
  const auto* unit =
      std::find_if(std::begin(units), std::end(units) - 1, [&](auto& each) { return each.first == wanted; });
  KeepShotPrice(unit->first);
  Game().BetUnit = unit->first;
  Game().UnitString = unit->second;
  TakeScoreFromBalance();
  PlayerRecords::CountScoreAsKnown(MobileInterface::GetPlayerScore());
  if (Player* seat = MobileInterface::GetPlayer()) seat->GunInst->ShowNeedScore();
}

// Also from one visit to the next, and as far as the unit has it: only the player makes his shots dearer, but
// for the cheapest that there is.
void FishingGameController::KeepShotPrice(int64_t unit) {
  BackStageSetting& kept = Game().BSSetting();
  const int64_t before = kept.Dat_BetUnit.Val();
  kept.Dat_BetUnit.SetVal(unit);
  if (before == 0 || unit == before) return;
  PersistentData<int64_t>& price = kept.Dat_ShotPrice;
  const int64_t paid = kept.Dat_PlayersGunScore.front().Val() * before;
  if (price.Val() == 0 || paid < price.Val()) price.SetVal(paid);
  const int64_t score = std::clamp<int64_t>(price.Val() / unit, 1, kept.ScoreMax.Val());
  if (Player* seat = MobileInterface::GetPlayer()) {
    seat->ChangeNeedScore(score);
  } else {
    kept.Dat_PlayersGunScore.front().SetVal(score);
  }
}

void FishingGameController::SetBoost(const Json& event) {
  LogInfo("FishingGameController", "set boost: {}", event.Write());
  GameOdds& odds = Game().Odds;
  odds.Boost = static_cast<float>(core::GetDouble(event, "value", odds.Boost));
  odds.BoostCount = core::GetInt(event, "count", odds.BoostCount);
}

void FishingGameController::TakeScoreFromBalance() const {
  Game().BSSetting().Dat_PlayersScore.front().SetVal(_balance->Get(_gameInfo->BetType()).Current() /
                                                     Game().BetUnit);
}

void FishingGameController::Handle_PlayerGainScoreFromFish(Player& seat, int64_t score,
                                                           const Bullet& bullet) {
  if (score < 1) return;
  const Win win{.bet = bullet.Score * bullet.BetUnit, .amount = score * bullet.BetUnit};
  const net::Booking booking = _gameSyncService->NextBooking();
  Confirm("win", win.amount);
  auto render = [this, object = Ref(seat.GetObject())](const account::RenderBlastMachineData& data) {
    return RenderBlastMachineAsync(object, data.BoxDelta);
  };
  _balance->GainAsync(net::BalanceData::From(_gameInfo->BetType(), win.amount), {}, booking, render).Forget();

  if (!_bestWin || win.amount <= _bestWin->amount) return;
  _bestWin = win;
  _recording->TakeThumbnail();
}

void FishingGameController::Confirm(const char* event, int64_t amount) {
  _gameSyncService->Confirm(
      Json::Object({{"event", event}, {"amount", amount}, {"count", 1}, {"id", _confirmId++}}));
}

Task<> FishingGameController::RenderBlastMachineAsync(Ref<Object> seat, int boxes) {
  LogInfo("FishingGameController", "获得{}皮箱", boxes);
  if (!_boxSign && Prefab_AniScoreMax) _boxSign = MakeSignAbove(*seat, *Prefab_AniScoreMax);
  co_return;
}

void FishingGameController::Handle_FishPrelude_Start() {
  if (!_recording) return;
  _recording->StartRecordingOrResetTimeOutChecking();
  _bestWin = Win();
}

void FishingGameController::Handle_FishPrelude_End() {
  if (!_bestWin) return;
  const Win best = *std::exchange(_bestWin, {});
  const float ratio = best.bet > 0 ? static_cast<float>(best.amount) / static_cast<float>(best.bet) : 0;
  _recording->StopRecordingAsync(best.bet, best.amount, ratio).Forget();
}

}  // namespace tidewheel::fishing
