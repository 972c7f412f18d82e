// What a spin looks like on a machine.
#include <algorithm>

#include "core/data/json_fields.h"
#include "core/scene/sequences.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "slots/legacy/machine/slots.h"
#include "slots/legacy/machine/win_parts.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/reels/add_once.h"

namespace tidewheel::legacy {
namespace {

constexpr double idleSpinning = 1.5;  // seconds that the reels turn before they stop

}  // namespace

// The reels get their results but aren't stopped by this; RenderResultAsync does that later.
void Slots::SetSpinData(const Json& spinData) {
  _spinData = spinData;
  GiveResult(ToLayout(spinData["result"]));
}

// The data is set first, since the steps read _spinData and not the argument. The step added last,
// also to a title's own list, drops whatever the StopHelper still has pending; it has nothing to
// render and returns null.
RenderTaskRef Slots::RenderSpinAsync(const Json& spinData) {
  SetSpinData(spinData);
  Steps steps = CreateSpinRenderTasks();
  steps.push_back({*this, [this] {
                     StopHelper.Dispose();
                     return RenderTaskRef();
                   }});
  return std::make_shared<slots::SequenceRenderTask>(std::move(steps));
}

TweenSequence Slots::RenderSpin(const Json& spinData) {
  // The sequence is handed to its own step, which pauses it until the spin has been shown, so that
  // whatever is appended behind it waits.
  TweenSequence sequence = MakeSequence();
  return sequence.Append(
      {*this, [this, spinData, sequence] { return RenderWithoutIdlingAsync(spinData, sequence); }});
}

// Both arguments are copies, as the coroutine goes on after the callback that started it has
// returned. _mayIdle is off only during this rendering, to spare the 1.5 s of idling, and has to
// be set again, or later spins from RenderSpinAsync wouldn't idle either.
Task<> Slots::RenderWithoutIdlingAsync(Json spinData, TweenSequence waiting) {
  waiting.Pause();
  _mayIdle = false;
  auto render = [&]() -> Task<> { co_await RenderSpinAsync(spinData)->Render(); };
  co_await render().WhenEnded();
  _mayIdle = true;
  waiting.Play();
}

Slots::Steps Slots::CreateSpinRenderTasks() {
  return {Step(&Slots::Next_RenderResult),  Step(&Slots::Next_RenderRespin),
          Step(&Slots::Next_RenderReplace), Step(&Slots::Next_RenderCollect),
          Step(&Slots::Next_RenderWin),     Step(&Slots::Next_RenderSpinFinish)};
}

RenderTaskRef Slots::Next_RenderResult() {
  // Hurrying calls Snap, which does nothing until RenderResultAsync has set canSnap.
  return slots::render_task::Create({*this, [this] { return RenderResultAsync(); }}, [this] { Snap(); });
}

Task<> Slots::RenderResultAsync() {
  co_await RenderBeforeResult();
  // With rounds of respins, the first round's offset counts and the spin's own is ignored. Where
  // the chosen one is missing, no reel is offset.
  const Json offset = RoundCount() > 0 ? _spinData["rounds"][0]["offset"] : _spinData["offset"];
  SetOffset(offset.IsNone() ? std::vector<bool>(reels.size()) : FromJson<std::vector<bool>>(offset));

  canSnap = true;
  // Made before Snap or Stop, so that the landing can't be missed.
  Task<> finished = SpinFinishedTask();
  if (AutoSnap) {
    Snap();
  } else {
    if (_mayIdle && !SkipIdleSpinning) {
      auto idle = [](double seconds) -> Task<> { co_await Seconds(seconds); };
      // Index 0 means that all reels landed within the 1.5 s, as when the player hurried them, so
      // there is nothing left to stop. Index 1 means that the idle time is over.
      if (co_await WhenAny({finished, idle(idleSpinning)}) == 0) co_return;
    }
    Stop();
  }
  co_await finished;
}

// Puts all rounds into one sequence: for each, what it collects, its win, the respin, and a pause
// until RenderRespinResult resumes. canHurry is shared because both callbacks outlive this call;
// it stays false until the first round has run RenderRespinResult, and hurrying does nothing
// before that.
RenderTaskRef Slots::Next_RenderRespin() {
  if (RoundCount() == 0) return nullptr;
  TweenSequence sequence = MakeSequence();
  auto canHurry = std::make_shared<bool>(false);
  for (int round = 0; round < RoundCount(); ++round) {
    AppendRenderIfCollect(sequence, _spinData["rounds"][round]);
    sequence.Append(RenderRoundWin(round)).Append(RenderRespin(round)).Wait(0.1);
    core::AppendCallbackAndPause(sequence, {*this, [this, round, canHurry](core::Resume resume) {
                                              RenderRespinResult(round, std::move(resume));
                                              *canHurry = true;
                                              if (AutoSnap) Snap();
                                            }});
  }
  return slots::render_task::Create(sequence, [this, canHurry] {
    if (*canHurry) Snap();
  });
}

RenderTaskRef Slots::Next_RenderReplace() {
  TweenSequence sequence = MakeSequence();
  AppendRenderIfReplace(sequence, _spinData);
  return slots::render_task::CreateSpeedUpByComplete(sequence);
}

RenderTaskRef Slots::Next_RenderCollect() {
  TweenSequence sequence = MakeSequence();
  AppendRenderIfCollect(sequence, _spinData);
  return slots::render_task::CreateSpeedUpByComplete(sequence);
}

RenderTaskRef Slots::Next_RenderWin() {
  TweenSequence sequence = MakeSequence();
  AppendRenderIfWin(sequence);
  return slots::render_task::CreateSpeedUpByComplete(sequence);
}

RenderTaskRef Slots::Next_RenderSpinFinish() {
  return slots::render_task::CreateSpeedUpByComplete(RenderSpinFinish());
}

TweenSequence Slots::RenderRoundWin(int round) {
  TweenSequence sequence = MakeSequence();
  Json data = _spinData["rounds"][round];
  // A round without "win" leaves the meter as it is.
  if (core::ContainsKey(data, "win")) {
    sequence.Append({*this, [this, win = core::ToLong(data["win"])] { AddWin(win); }});
  }
  if (roundIndicator) {
    // A bought re-spin goes on counting: with 3 rounds already played, round 0 is rendered as 3.
    sequence.Append({*this, [this, round] { roundIndicator->Render(lastRounds + round); }});
  }
  RenderRoundWinSymbols(sequence, round);
  return sequence;
}

void Slots::RenderRoundWinSymbols(const TweenSequence& sequence, int round) {
  Json lines = _spinData["rounds"][round]["lines"];
  // The frames last until their tag is completed, so StopWinRendering has to end them after the
  // second.
  sequence.Append({*this, [this, lines] { RenderWinningPositions(PositionsOf(lines)); }})
      .Wait(1)
      .Append({*this, [this] { StopWinRendering(); }});
}

void Slots::AppendRenderIfCollect(const TweenSequence& sequence, const Json& data) {
  sequence.Append(RenderCollect(data["collect"]));
}

// The symbols are looked up when the sequence begins, not when it is built, since the reels may
// have changed by then. The sound is kept as a bare pointer, so it has to be a literal or outlive
// the sequence.
TweenSequence Slots::RenderOnSymbols(const slots::Positions& positions, const char* sound,
                                     void (*render)(Symbol&)) {
  if (positions.empty()) return {};
  auto begin = [=, this] {
    FireAudioEventSafely(sound);
    for (Symbol* each : GetSymbols(positions)) render(*each);
  };
  return MakeSequence().Append({*this, begin}).Wait(2);
}

TweenSequence Slots::RenderCollect(const Json& cells) {
  const slots::Positions positions = core::ToIntVector2List(cells);
  // Without this, onCollected would be raised even where nothing is collected.
  if (positions.empty()) return {};
  auto count = [this, collected = static_cast<int>(positions.size())] {
    onCollected.Raise();
    if (collectionIndicator) collectionIndicator->Render(collected);
  };
  return RenderOnSymbols(positions, "collect", [](Symbol& each) { each.RenderCollect(); })
      .Append({*this, count});
}

void Slots::AppendRenderIfReplace(const TweenSequence& sequence, const Json& data) {
  sequence.Append(RenderReplace(data["replace_with_wild"]));
}

TweenSequence Slots::RenderReplace(const Json& cells) {
  return RenderOnSymbols(core::ToIntVector2List(cells), "replace_wild",
                         [](Symbol& each) { each.RenderEffect("replace"); });
}

// Lines get a second before the win goes on the meter. Either can be missing: a win without lines
// is added with no such wait, and lines without a win are only shown.
void Slots::AppendRenderIfWin(const TweenSequence& sequence) {
  if (Json lines = _spinData["lines"]; lines.Size() > 0) {
    sequence.Append({*this, [this, lines] { RenderWinning(lines); }}).Wait(1);
  }
  int64_t win = core::GetLong(_spinData, "win", 0);
  if (win > 0) sequence.Append({*this, [this, win] { AddWin(win); }});
}

void Slots::AddWin(int64_t win) {
  if (_game) _game->AddWin(win);
}

void Slots::RenderWinning(const Json& lines) {
  ShowWinParts(lines);
  std::vector<core::IntVector2> positions = PositionsOf(lines);
  // BLINKING shows symbols alone, SHINNING shows frames alone and returns before the stage, and
  // BOTH shows the two.
  if (winningRenderType != WinningRenderType::BLINKING) RenderWinningPositions(positions);
  if (winningRenderType == WinningRenderType::SHINNING) return;
  std::vector<Symbol*> symbols = GetSymbols(positions);
  ShowOnStage(symbols, lines);
  for (Symbol* each : symbols) each->RenderWinning(untilCompleted, renderingId);
}

void Slots::ShowWinParts(const Json& lines) {
  for (WinPart* each : GetObject().GetAll<WinPart>()) each->ShowWin(lines);
}

void Slots::ShowOnStage(const std::vector<Symbol*>& symbols, const Json& lines) {
  if (!winStage) return;
  std::vector<std::vector<Vector3>> drawn;
  for (const auto& line : LinesOf(lines)) {
    std::vector<Vector3>& points = drawn.emplace_back();
    for (core::IntVector2 each : line) {
      // A cell without a reel is left out, while its line keeps its other points.
      if (Reel* reel = FindReel(each)) points.push_back(reel->CellCenter(each.y));
    }
  }
  winStage->Show(symbols, std::move(drawn), renderingId);
}

void Slots::RenderWinningPositions(const std::vector<core::IntVector2>& positions) {
  if (positions.empty()) return;
  FireAudioEventSafely("coin_increase");
  for (core::IntVector2 each : positions) {
    if (Reel* reel = FindReel(each)) reel->RenderWinningFrame(each.y, renderingId);
  }
}

void Slots::RenderWinningSymbols(const std::vector<core::IntVector2>& positions) {
  // The list grows until BeforeSpin clears it, so a later call shows the earlier symbols as well.
  for (Symbol* each : GetSymbols(positions)) slots::AddOnce(allWinningSymbols, each);
  RenderAllWinningSymbols();
}

void Slots::RenderAllWinningSymbols() {
  // What already plays is ended first, or symbols from an earlier call would be started again on
  // top of it.
  StopWinRendering();
  FireAudioEventSafely("coin_increase");
  std::vector<Symbol*> symbols;
  for (const Ref<Symbol>& each : allWinningSymbols) {
    if (each) symbols.push_back(each.Get());
  }
  ShowOnStage(symbols);
  for (Symbol* each : symbols) each->RenderWinning(untilCompleted, renderingId);
}

TweenSequence Slots::RenderLineWin(const Json& line) {
  // The symbols go on after these three seconds, until their tag is completed.
  return MakeSequence()
      .Append({*this,
               [this, line] {
                 for (Symbol* each : GetSymbols(core::ToIntVector2List(line)))
                   each->RenderWinning(untilCompleted, renderingId);
               }})
      .Wait(3);
}

TweenSequence Slots::RenderScatter(const Json& positions) {
  return MakeSequence()
      .Append({*this,
               [this, cells = core::ToIntVector2List(positions)] {
                 for (Symbol* each : GetSymbols(cells)) each->RenderScatter(untilCompleted, renderingId);
               }})
      .Wait(3);
}

TweenSequence Slots::RenderSticky(const Json& positions) {
  return MakeSequence()
      .Append({*this,
               [this, cells = core::ToIntVector2List(positions)] {
                 FireAudioEventSafely("sticky");
                 for (core::IntVector2 each : cells) {
                   Reel* reel = FindReel(each);
                   // This is the symbol on the strip, even where a copy already lies over it.
                   Symbol* symbol = reel ? reel->GetSymbol(each.y) : nullptr;
                   if (symbol) reel->PlaceFloatingSymbol(each.y, symbol->Name());
                   slots::AddOnce(allWinningPositions, each);
                 }
                 // Frames the cells of this call only. The frames end after a second, but the
                 // copies stay until ClearHeld.
                 RenderWinningPositions(cells);
               }})
      .Wait(1)
      .Append({*this, [this] { StopWinRendering(); }});
}

void Slots::RenderSymbolEffect(const Json& lines, std::string_view tag) {
  for (Symbol* each : GetSymbols(PositionsOf(lines))) each->RenderEffect(tag, renderingId);
}

void Slots::StopWinRendering() {
  // Completing runs the OnComplete steps, such as the hiding in CellEffect. The first tag is
  // fixed, while the second can be a machine's own.
  Tweens::Complete("spin_rendering");
  Tweens::Complete(renderingId);
  for (WinPart* each : GetObject().GetAll<WinPart>()) each->EndWin();
}

}  // namespace tidewheel::legacy
