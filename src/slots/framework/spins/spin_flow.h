#pragma once

#include "engine/stream/property.h"
#include "slots/framework/spins/render_task.h"
#include "slots/framework/spins/spin_result.h"

// Where the parts of a spin meet.
namespace tidewheel::slots {

// 0: as it is. 1: the reels stop as soon as the result is there. 2: they also jump to it.
using FastMode = int;

// The reels of a title.
class ISlotsGame {
 public:
  virtual ~ISlotsGame() = default;
  virtual void SetFastMode(FastMode mode) = 0;
  // Whether it can take a new spin: now, then at each change.
  virtual Stream<bool> CanSpinObservable() const { return Single(true); }
  // Whether it also needs the spin's result for that. The player can't ask for one then, and it is the game's
  // SpinResult when the reels start.
  virtual bool WaitsForResult() const { return false; }
  // Shows the reels as the last result has left them.
  virtual void Initialize(const SpinResult& lastRunSpinResult) = 0;
  // Ends when the reels turn. Nobody knows the result yet, unless it waits for that.
  virtual Task<> StartSpinAsync() = 0;
  // What an event "spin" looks like: the reels stop, and what follows.
  virtual RenderTaskRef RenderSpinAsync(const Json& spinEvent) = 0;
  // A result's events are over, whatever has become of them. Ends when nothing turns any more.
  virtual Task<> LandAsync() { co_return; }
};

// What happens around a bet.
class IGameListener {
 public:
  virtual ~IGameListener() = default;
  virtual bool CanStartBet() = 0;
  // Ends when he has what the bet costs. If he lacks some of it, he is told.
  virtual Task<> AffordAsync() { co_return; }
  virtual void OnStartBet() = 0;  // also of each bought re-spin and re-free
  virtual void OnStartBetFailed() = 0;
  virtual void OnBetNotPlayed() = 0;  // it was started, but no result has come
  virtual void OnSpinStart() = 0;
  // The result that is played now is about to show.
  virtual void OnStartRunSpinResultEvents() = 0;
  // The reels stand; not of free spins.
  virtual Task<> OnBetFirstSpinStopped() = 0;
  virtual void OnBonusOrFreeSelected() = 0;
  virtual Task<> OnBetFinish() = 0;
  virtual void OnLeave() {}  // the next scene is on its way
  // There is no result to play.
  virtual Task<> OnNoCacheWhenSpin() = 0;
};

// The bet that a title really plays at, when the player has chosen one.
class ICacheModeManager {
 public:
  virtual ~ICacheModeManager() = default;
  virtual int64_t GetModeBet(int64_t originBet) const = 0;
  virtual Stream<int64_t> GetBetObservable(Stream<int64_t> originBet) const = 0;
  // Whether the queued results were made for another mode, and what the server has to know of the new one.
  virtual bool IsNeedUpdateCache() const = 0;
  virtual std::string UpdateCacheOptionsJson() const = 0;
};

// Lets a title add to what is confirmed of each result.
class IConfirmInfoSetter {
 public:
  virtual ~IConfirmInfoSetter() = default;
  virtual void Set(Json& confirmInfo, const SpinResult& spinResult) = 0;
};

// How fast the player wants it.
class IFastSpinManager {
 public:
  virtual ~IFastSpinManager() = default;
  virtual Stream<FastMode> FastModeObservable() const = 0;
  virtual void ChangeFastMode() = 0;
  // Shows a step; until it has ended, it is the one that is sped up.
  virtual Task<> RunAsync(RenderTaskRef task) = 0;
  virtual void SpeedUpCurrentStep() = 0;
};

// What titles of the older kind show for events that all games have. Each ends when the player has seen it.
class ICommonView {
 public:
  virtual ~ICommonView() = default;
  virtual Task<> RenderFreeSpinBegin(Json event) = 0;
  virtual Task<> RenderMoreFreeSpin(Json event) = 0;
  virtual Task<> RenderFreeSpinEnd(Json event) = 0;
  virtual Task<> RenderBonusGame(Json event) = 0;
};

}  // namespace tidewheel::slots
