#pragma once

#include "core/data/int_vector2.h"
#include "core/scene/sequences.h"
#include "engine/inject/injected.h"
#include "slots/framework/game_data_source.h"
#include "slots/legacy/machine/stop_plan.h"
#include "slots/legacy/machine/win_stage.h"
#include "slots/legacy/scenery/progress_indicators.h"
#include "slots/reels/win_positions.h"

namespace tidewheel::legacy {

using slots::Layout;
using slots::LinesOf;
using slots::RenderTaskRef;
using slots::ToLayout;

enum class WinningRenderType { BLINKING, SHINNING, BOTH };  // the symbols, frames about them, or both
BOOST_DESCRIBE_ENUM(WinningRenderType, BLINKING, SHINNING, BOTH)

// A slot machine: its reels, and what a spin looks like on them. Titles derive from it and replace steps.
//
// Positions are [reel, row] pairs, row 0 the lowest that is seen. A negative reel is an extra one: -1 the
// first.
class Slots : public Component {
 public:
  // The reels turn, until a result stops them.
  void StartSpin();
  // What the data of an event "spin" looks like, from the turning reels on.
  virtual RenderTaskRef RenderSpinAsync(const Json& spinData);
  // The same as a step for a title's own sequence: the reels stop without idling first, and can't be hurried.
  TweenSequence RenderSpin(const Json& spinData);
  // Lands on the initial layout; without one, on what was shown last.
  void AbortSpin();
  // Lands whatever still turns: on its result, or on what it has shown before. Ends when all stand, but for
  // hidden ones, which land when they are shown.
  Task<> LandAsync();

  virtual void Spin();
  // The reels stop on this, one after the other.
  virtual void SetResult(const Layout& result);
  virtual void Snap();  // all jump to their results, when that is allowed
  // Each reel whose entry isn't empty spins once more. Who calls this stops them.
  void Respin(const Layout& result);
  // Once, 0.1 s after the last reel has landed next.
  void OnceSpinFinished(Handler<void()> callback);
  Task<> SpinFinishedTask();  // ends then
  void SetOffset(const std::vector<bool>& halfCells);

  // At rest. An empty layout stands for the machine's own.
  virtual void RenderInitial(const Layout& layout);
  void DestroyAllSymbols();

  const std::vector<Ref<Reel>>& Reels() const { return reels; }
  const std::vector<Ref<Reel>>& ExtraReels() const { return extraReels; }
  Reel* FindReel(core::IntVector2 position) const;  // none, and logged, where there is no such reel
  Symbol* GetSymbol(int column, int row) const;
  // The copy over a cell, or what lies there.
  Symbol* SeenSymbol(core::IntVector2 cell) const;
  // What is seen of these cells, each once.
  std::vector<Symbol*> GetSymbols(const std::vector<core::IntVector2>& positions) const;
  // Those of all lines, which are lists, or an object of them.
  static std::vector<core::IntVector2> PositionsOf(const Json& lines) {
    return slots::GetUniquePositions(lines);
  }

  virtual TweenSequence RenderScatter(const Json& positions);
  // Ends whatever shows the last win.
  virtual void StopWinRendering();

  bool SkipIdleSpinning = false;  // stop as soon as the result is there
  bool AutoSnap = false;          // jump to it
  int lastRounds = 0;             // of a bought re-spin: those already played

  SceneEvent<> OnAbortSpin, onCollected, onReelStopped, onRespinStarted, onRespinFinished, onSpinStart,
      onSpinFinished;

 protected:
  void Created() override;

  // The steps of a spin, in their order. Titles leave out some and put in their own:
  //
  //   return {Step(&Title::Next_RenderResult), Step(&Title::RenderFlight), Step(&Title::Next_RenderWin)};
  using Steps = std::vector<slots::SequenceRenderTask::Step>;
  virtual Steps CreateSpinRenderTasks();
  template <class Self>
  slots::SequenceRenderTask::Step Step(RenderTaskRef (Self::*make)()) {
    return {*this, [this, make] { return (static_cast<Self*>(this)->*make)(); }};
  }
  RenderTaskRef Next_RenderResult();
  RenderTaskRef Next_RenderRespin();
  RenderTaskRef Next_RenderReplace();
  RenderTaskRef Next_RenderCollect();
  RenderTaskRef Next_RenderWin();
  RenderTaskRef Next_RenderSpinFinish();

  // What comes before the reels turn, before they stop, when one has landed, and at the end.
  virtual void BeforeSpin();
  virtual void ClearHeld();  // the copies over the reels; one of its steps
  virtual TweenSequence RenderBeforeResult() { return {}; }
  virtual void OnReelStop(int reel) {}
  // While the player holds his breath for a reel, as planned: when all before it stand, until it lands.
  virtual void OnExpectationBegin() {}
  virtual void OnExpectationEnd() {}
  virtual TweenSequence RenderSpinFinish() { return {}; }

  // Stops each reel as planned. A title that does more replaces it, and leaves to the StopHelper what comes
  // later: so nothing of that reaches the next spin.
  virtual void Stop();
  virtual StopPlan PlanStops() const;  // evenly, unless a title knows better
  StopTimes Times() const {
    return {stoppingInterval, stoppingDelayAfterScatter, stoppingDelayWatingLastScatter};
  }
  const StopPlan& Plan() const { return _plan; }  // of the reels that turn; empty until they are told to stop
  StopHelperClass StopHelper;

  // Of a round of respins: what starts its reels; what lands them, and resumes when they stand; and
  // what it has won.
  virtual TweenSequence RenderRespin(int round) { return {}; }
  virtual void RenderRespinResult(int round, core::Resume resume) { resume(); }
  virtual void RenderRoundWinSymbols(const TweenSequence& sequence, int round);
  TweenSequence RenderRoundWin(int round);

  // What has won shows that until StopWinRendering: the symbols of the lines, or frames about cells.
  virtual void RenderWinning(const Json& lines);
  virtual void RenderWinningPositions(const std::vector<core::IntVector2>& positions);
  virtual TweenSequence RenderLineWin(const Json& line);
  virtual TweenSequence RenderSticky(const Json& positions);
  void RenderSymbolEffect(const Json& lines, std::string_view tag);
  // The same of all that this, or RenderSticky, was called with since the spin began.
  void RenderWinningSymbols(const std::vector<core::IntVector2>& positions);
  virtual void RenderAllWinningSymbols();
  virtual void RenderAllWinningPositions() { RenderWinningPositions(allWinningPositions); }

  // None without positions.
  TweenSequence RenderCollect(const Json& positions);
  TweenSequence RenderReplace(const Json& positions);
  void AppendRenderIfCollect(const TweenSequence& sequence, const Json& data);
  virtual void AppendRenderIfReplace(const TweenSequence& sequence, const Json& data);
  virtual void AppendRenderIfWin(const TweenSequence& sequence);
  void ShowWinParts(const Json& lines);                                           // see win_parts.h
  void ShowOnStage(const std::vector<Symbol*>& symbols, const Json& lines = {});  // if there is one
  void AddWin(int64_t win);                                                       // on the meter
  void SetDimmersActive(bool active);

  // Of the spin that is shown. To set it hands the reels their results.
  void SetSpinData(const Json& spinData);
  const Json& Data() const { return _spinData; }
  int RoundCount() const { return static_cast<int>(_spinData["rounds"].Size()); }

  std::vector<Ref<Reel>> reels, extraReels;  // without reels: all below, from left to right
  std::vector<Ref<Object>> dimmers;          // seen during respins
  float stoppingInterval = 0.35f;
  float stoppingDelayAfterScatter = 1, stoppingDelayWatingLastScatter = 3;  // see StopTimes
  WinningRenderType winningRenderType = WinningRenderType::BLINKING;
  Ref<RoundIndicator> roundIndicator;
  Ref<CollectionIndicator> collectionIndicator;
  Ref<WinStage> winStage;
  // The tag of all that its symbols play. A second machine of a scene has its own.
  std::string renderingId = symbolRendering;
  bool canSnap = false;
  bool showScatterEffect = false;  // holds snapping off
  Layout InitialData;
  std::vector<core::IntVector2> allWinningPositions;
  std::vector<Ref<Symbol>> allWinningSymbols;

 private:
  Task<> RenderWithoutIdlingAsync(Json spinData, TweenSequence waiting);
  Task<> RenderResultAsync();
  TweenSequence RenderOnSymbols(const slots::Positions& positions, const char* sound,
                                void (*render)(Symbol&));
  void GiveResult(const Layout& result);  // to the reels
  void ReelHasStopped(int reel);
  void ExpectNextReel();
  void EndExpectation();
  void ForgetLastSpin();

  InjectedIfBound<slots::GameDataSource> _game;
  Json _spinData = Json::Object();
  Signal _finished;
  Layout _shownLast;  // before the reels turned
  StopPlan _plan;
  Ref<Reel> _expected;  // now
  bool _mayIdle = true;

  BOOST_DESCRIBE_CLASS(Slots, (Component), (),
                       (reels, extraReels, dimmers, stoppingInterval, winStage, stoppingDelayAfterScatter,
                        stoppingDelayWatingLastScatter, winningRenderType, roundIndicator,
                        collectionIndicator, renderingId, InitialData, OnAbortSpin, onCollected,
                        onReelStopped, onRespinStarted, onRespinFinished, onSpinStart, onSpinFinished),
                       (_game))
};

}  // namespace tidewheel::legacy
