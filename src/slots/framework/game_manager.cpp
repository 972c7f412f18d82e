#include "slots/framework/game_manager.h"

#include "engine/base/log.h"
#include "engine/stream/combine.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"

namespace tidewheel::slots {
namespace {

constexpr double pauseBeforeBought = 1, pauseBeforeResumed = 2, pauseAfterFailure = 2;  // seconds

// The player can't ask a machine that waits for a result: he is told when none comes. Auto spin may have
// taken the next one before this looks.
Task<> ExpectResultAsync(GameDataSource& game, const Lazy<ISlotsGame>& slots,
                         const Lazy<IGameListener>& listener) {
  const SpinResultRef last = game.SpinResultObservable().Current();
  auto isMissing = [&] { return game.Cache().empty() && game.SpinResultObservable().Current() == last; };
  co_await NextFrame();  // where the last result was broken off because the game closes, nothing more begins
  if (!slots->WaitsForResult() || !isMissing()) co_return;
  co_await game.WaitConfirmCompletedAsync(last->Id());
  co_await NextFrame();  // what came with that is there
  if (isMissing() && !game.Leaving().Current()) co_await listener->OnNoCacheWhenSpin();
}

}  // namespace

void GameManager::Initialize() {
  const Stream<bool> resultIsThere = _slots->WaitsForResult() ? _game.HasCacheObservable() : Single(true);
  _canSpin.emplace(
      CombineLatest(_slots->CanSpinObservable(), resultIsThere, _status.HasNetworkObservable(),
                    _game.Leaving().Values(), _game.ConfirmFaulted().Values())
          .Map([](bool isReady, bool hasResult, bool hasNetwork, bool isLeaving, bool hasFaulted) {
            return isReady && hasResult && hasNetwork && !isLeaving && !hasFaulted;
          }));

  auto on = [this](const char* type, auto show) { _events.Register(type, {*this, std::move(show)}); };
  on("spin", [this](const Json& event) -> Task<> {
    if (IsBetting().Current() && std::exchange(_hasSpun, true)) co_return;
    co_await _fastSpin.RunAsync(_slots->RenderSpinAsync(event));
    if (!_game.IsInFree().Current()) co_await _listener->OnBetFirstSpinStopped();
  });
  on("bet_finish", [this]() -> Task<> {
    if (!std::exchange(_hasFinished, true)) co_await _listener->OnBetFinish();
  });
  _events.AddOnStart("load_scene", {*this, [this] { _listener->OnLeave(); }});
  // A title's own handler counts, whether it comes before these or after them.
  for (auto [type, render] : {std::pair("freespin_begin", &ICommonView::RenderFreeSpinBegin),
                              {"free_respin", &ICommonView::RenderMoreFreeSpin},
                              {"more_freespin", &ICommonView::RenderMoreFreeSpin},
                              {"freespin_end", &ICommonView::RenderFreeSpinEnd},
                              {"bonus_game", &ICommonView::RenderBonusGame}}) {
    if (_events.IsRegistered(type)) continue;
    on(type, [this, show = render](const Json& event) { return (*_common.*show)(event); });
  }

  _game.Initialize(_data);
  _fastSpin.FastModeObservable()
      .Subscribe(*this, [this](FastMode mode) { _slots->SetFastMode(mode); })
      .EndWith(*this);
  BeginAsync().Forget();
}

Task<> GameManager::BeginAsync() {
  co_await EndOfFrame();
  Guard(*this, [this] { _slots->Initialize(_game.SpinResult()); });

  // What is won again in the midst of free spins may also have to be chosen before any more are dealt.
  Json choice = _game.SpinResult().SetFreeModeEvent();
  if (choice.IsNone() && _game.Cache().empty()) choice = _game.SpinResult().FindEvent("free_respin");
  if (!choice.IsNone()) {
    co_await _eventRunner.RunAsync(Json::Array({choice}));
    _game.UpdateFreeFromSpinResult();
  } else if (_game.IsInFree().Current()) {
    LogInfo("GameManager", "free spin resume {}", _game.FreeLeft());
    co_await Seconds(pauseBeforeResumed);
  }
  co_await PlayDueAsync(true);
}

Task<> GameManager::CanSpinTask() const {
  while (true) {
    co_await _canSpin->Values().First([](bool canSpin) { return canSpin; });
    if (!co_await _status.IsCovered().First()) co_return;
    co_await _status.IsCovered().First([](bool isCovered) { return !isCovered; });
    co_await Frames(2);  // what comes next over the game may be a window, and that takes a frame to open
  }
}

bool GameManager::StartBet() {
  if (IsBetting().Current()) return true;
  if (!_listener->CanStartBet()) {
    _listener->OnStartBetFailed();
    return false;
  }
  _listener->OnStartBet();
  PlayBetAsync().Forget();
  return true;
}

Task<> GameManager::PlayBetAsync() {
  _game.OnBetStart();
  _hasPlayed = co_await SpinPaidAsync();
  co_await PlayDueAsync();
  _betAllEventRunCompleted.Send();
}

Task<> GameManager::PlayDueAsync(bool hasBeenAway) {
  while (_game.SpinResult().IsPaidReSpin() || _game.IsInFree().Current() ||
         _game.SpinResult().IsPaidReFree()) {
    if (co_await PlayNextDueAsync(std::exchange(hasBeenAway, false))) continue;
    _game.UpdateFreeFromSpinResult();  // that one is still to come
    co_await Seconds(pauseAfterFailure);
  }
  _game.OnBetFinished();
  ExpectResultAsync(_game, _slots, _listener).Forget();
}

Task<bool> GameManager::PlayNextDueAsync(bool hasBeenAway) {
  co_await ExpectResultAsync(_game, _slots, _listener);
  bool isReSpin = _game.SpinResult().IsPaidReSpin();
  if (!isReSpin && _game.IsInFree().Current()) {
    co_await CanSpinTask();
    _game.OnFreeSpinStart();
    co_return co_await SpinAsync();
  }
  LogInfo("GameManager", "{}", isReSpin ? "re spin" : "re free");
  co_await Seconds(pauseBeforeBought);
  if (hasBeenAway) co_await _listener->AffordAsync();
  co_await CanSpinTask();
  _listener->OnStartBet();
  co_return co_await SpinPaidAsync();
}

Task<bool> GameManager::SpinPaidAsync() {
  bool isPlayed = co_await SpinAsync();
  if (!isPlayed) _listener->OnBetNotPlayed();
  co_return isPlayed;
}

Task<bool> GameManager::SpinAsync() {
  SpinResultRef before = _game.SpinResultObservable().Current();
  const Ref<ISlotsGame> slots = &*_slots;
  _hasSpun = _hasFinished = false;
  co_await PlayResultAsync().WhenEnded();
  if (slots) co_await slots->LandAsync().WhenEnded();
  if (_game.SpinResultObservable().Current() == before) co_return false;
  // Something has broken off its events; the player has his win all the same. When he leaves the game,
  // OnLeave sees to that.
  if (!_hasFinished && _game.SpinResult().ContainsEvent("bet_finish")) {
    co_await _game.Leaving().Values().First([](bool isLeaving) { return !isLeaving; });
    co_await _listener->OnBetFinish().WhenEnded();
  }
  co_return true;
}

Task<> GameManager::PlayResultAsync() {
  _listener->OnSpinStart();
  _beforeSpinStart.Send();
  // Who has seen anything of a result can't take his bet back.
  if (_slots->WaitsForResult())
    co_return co_await _game.SpinAsync({*this, [this] { return _slots->StartSpinAsync(); }});
  co_await _slots->StartSpinAsync();
  co_await _game.SpinAsync();
}

}  // namespace tidewheel::slots
