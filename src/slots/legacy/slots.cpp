/*
 * Turns and stops the reels, and plays a spin's data as a row of render steps. RenderSpinAsync
 * stores the data in _spinData before it builds the steps, which read it from there: first the
 * result, then respins, replacements, collecting, the win and the finish. Reels that start raise
 * _reelsToStop, and those that stop lower it; at zero _finished is sent, which is what
 * OnceSpinFinished and so the result step wait for. Wins are added to the game's win as their
 * steps run.
 */
#include "slots/legacy/slots.h"

#include <algorithm>

#include "core/audio_manager.h"
#include "core/json_fields.h"
#include "core/running_number.h"
#include "core/sequences.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"

namespace tidewheel::legacy {
namespace {

constexpr double idleSpinning = 1.5;  // seconds that the reels turn before they stop
constexpr int untilStopped = 999;     // rounds of a look that somebody ends

}  // namespace

Layout ToLayout(const Json& reels) {
  Layout layout;
  for (const Json& reel : reels) layout.push_back(core::ToStringList(reel));
  return layout;
}

void Slots::Created() {
  for (size_t i = 0; i < reels.size(); ++i) {
    reels[i]->onSpinFinished.Subscribe(*this, [this, i] { CountStop(static_cast<int>(i)); }).EndWith(*this);
  }
}

// -- The reels

void Slots::StartSpin() {
  // Ends the looks of the last win before the reels turn away the symbols they belong to.
  StopWinRendering();
  Spin();
  Tweens::Complete(core::numberRendering);
}

void Slots::Spin() {
  BeforeSpin();
  for (const Ref<Reel>& each : reels) StartReel(*each);
}

// Has to run before StartReel, since it sets the count of turning reels to 0. It also kills the
// delayed stops of the spin before, which could otherwise stop a reel of the new one too early.
void Slots::BeforeSpin() {
  FireAudioEvent("spin_started");
  canSnap = showScatterEffect = false;
  SetDimmersActive(false);
  _reelsToStop = 0;
  for (const Tween& each : std::exchange(_stops, {})) each.Kill();
  if (roundIndicator && lastRounds == 0) roundIndicator->Reset();
  if (collectionIndicator) collectionIndicator->Reset();
  for (const Ref<Reel>& each : reels) each->ClearFloating();
  onSpinStart.Raise();
}

void Slots::Respin(const Layout& result) {
  FireAudioEvent("respin_started");
  canSnap = showScatterEffect = false;
  SetDimmersActive(true);
  _reelsToStop = 0;
  for (const Tween& each : std::exchange(_stops, {})) each.Kill();
  for (size_t i = 0; i < std::min(reels.size(), result.size()); ++i) {
    // An empty column means that its reel holds still: {{}, {"A"}, {}} turns the middle one and
    // waits for one stop. At least one column must be filled, or no stop comes to raise the finish
    // events.
    if (!result[i].empty()) StartReel(*reels[i]);
  }
  onRespinStarted.Raise();
}

void Slots::StartReel(Reel& reel) {
  reel.Spin();
  ++_reelsToStop;
}

void Slots::CountStop(int reel) {
  OnReelStop(reel);
  onReelStopped.Raise();
  // The last reel to stop ends the spin, whichever it is. Spins and respins share this count, so
  // the finish events of both are raised. _finished comes last, after the listeners of those
  // events have been called.
  if (--_reelsToStop != 0) return;
  onSpinFinished.Raise();
  onRespinFinished.Raise();
  FireAudioEvent("spin_finished");
  _finished.Send();
}

// Serves one finish and then lets go. The callback comes 0.1 seconds after the signal.
void Slots::OnceSpinFinished(Handler<void()> callback) {
  _finished.Take(1)
      .Subscribe([callback = std::move(callback)] { core::Delay(0.1, callback); })
      .EndWith(*this);
}

void Slots::SetResult(const Layout& result) {
  for (size_t i = 0; i < reels.size(); ++i) {
    // A reel without a column in the result gets an empty one, so it doesn't keep the result of an
    // earlier spin.
    reels[i]->SetResult(i < result.size() ? result[i] : std::vector<std::string>());
  }
  Stop();
  canSnap = true;
}

std::vector<Slots::ReelStop> Slots::PlanStops() const {
  std::vector<ReelStop> stops;
  double seconds = 0;
  for (size_t i = 0; i < reels.size(); ++i) {
    // Neighbours that share a locker stop at the same moment; two reels without one don't count as
    // sharing. At an interval of 0.3, with reels 1 and 2 sharing, five reels stop after 0, 0.3,
    // 0.3, 0.6 and 0.9 seconds.
    bool isWithLast = i > 0 && reels[i]->Locker() && reels[i]->Locker() == reels[i - 1]->Locker();
    if (i > 0 && !isWithLast) seconds += stoppingInterval;
    stops.push_back({static_cast<int>(i), seconds});
  }
  return stops;
}

void Slots::Stop() {
  for (const ReelStop& stop : PlanStops()) {
    Ref<Reel> reel = reels[stop.reel];
    reel->StopSound = stop.sound;
    // The stops are kept so that the next spin can kill them. The reel is held by a Ref, as it may
    // be gone when its time comes.
    _stops.push_back(MakeSequence().Wait(stop.seconds).Append([reel] {
      if (reel) reel->Stop();
    }));
  }
}

void Slots::Snap() {
  // BeforeSpin and Respin clear canSnap, and it is set again once there is a result to stop at.
  // Until then a hurry does nothing.
  if (!canSnap || showScatterEffect) return;
  for (const Ref<Reel>& each : reels) each->Snap();
}

void Slots::AbortSpin() {
  // Stops on the initial layout, or on the symbols that the reels report if there is none, so the
  // reels end by the usual way of a result.
  SetResult(InitialData.empty() ? ShownLayout() : InitialData);
  OnAbortSpin.Raise();
}

void Slots::SetOffset(const std::vector<bool>& halfCells) {
  for (size_t i = 0; i < std::min(reels.size(), halfCells.size()); ++i) reels[i]->halfGridMore = halfCells[i];
}

void Slots::RenderInitial(const Layout& layout) {
  SetDimmersActive(false);
  const Layout& shown = layout.empty() ? InitialData : layout;
  // Both groups read the layout from column 0 on: the first extra reel gets the same column as the
  // first reel.
  for (const auto* group : {&reels, &extraReels}) {
    for (const Ref<Reel>& each : *group) each->Clear();  // all, before any gets a symbol that covers several
    for (size_t i = 0; i < group->size(); ++i) {
      (*group)[i]->RenderInitial(i < shown.size() ? shown[i] : std::vector<std::string>());
    }
  }
}

Layout Slots::ShownLayout() const {
  Layout shown;
  for (const Ref<Reel>& each : reels) shown.push_back(each->GetInitialData());
  return shown;
}

void Slots::DestroyAllSymbols() {
  for (const Ref<Reel>& each : reels) each->Clear();
}

void Slots::SetDimmersActive(bool active) {
  for (const Ref<Object>& each : dimmers) each->SetActive(active);
}

Symbol* Slots::GetSymbol(int column, int row) const {
  const auto& group = column < 0 ? extraReels : reels;
  // Negative columns mean the extra reels: -1 is extraReels[0] and -2 is extraReels[1].
  size_t index = column < 0 ? -column - 1 : column;
  if (index >= group.size()) {
    LogError("Slots", "there is no reel {}", column);
    return nullptr;
  }
  return group[index]->GetSymbol(row);
}

std::vector<Symbol*> Slots::GetSymbols(const std::vector<core::IntVector2>& positions) const {
  std::vector<Symbol*> found;
  for (core::IntVector2 each : positions) {
    Symbol* symbol = GetSymbol(each.x, each.y);
    // A symbol that covers several cells is found at more than one position, but must be animated
    // once. The order of first finds is kept, and positions without a symbol are left out.
    if (symbol && std::ranges::find(found, symbol) == found.end()) found.push_back(symbol);
  }
  return found;
}

// Reads the lines both as a list and as named members. A cell where lines cross is kept once, so
// it doesn't get its frame twice.
std::vector<core::IntVector2> Slots::PositionsOf(const Json& lines) {
  std::vector<core::IntVector2> positions;
  auto add = [&](const Json& line) {
    for (core::IntVector2 each : core::ToIntVector2List(line)) {
      if (std::ranges::find(positions, each) == positions.end()) positions.push_back(each);
    }
  };
  for (const Json& line : lines) add(line);
  for (auto [number, line] : lines.Members()) add(line);
  return positions;
}

// -- What a spin looks like

void Slots::SetSpinData(const Json& spinData) {
  // Unlike SetResult, this gives the reels their symbols without stopping them; the result step
  // does that later.
  _spinData = spinData;
  Layout result = ToLayout(spinData["result"]);
  for (size_t i = 0; i < reels.size(); ++i) {
    reels[i]->SetResult(i < result.size() ? result[i] : std::vector<std::string>());
  }
}

RenderTaskRef Slots::RenderSpinAsync(const Json& spinData) {
  SetSpinData(spinData);
  return std::make_shared<slots::SequenceRenderTask>(CreateSpinRenderTasks());
}

Slots::Steps Slots::CreateSpinRenderTasks() {
  return {Step(&Slots::Next_RenderResult),  Step(&Slots::Next_RenderRespin),
          Step(&Slots::Next_RenderReplace), Step(&Slots::Next_RenderCollect),
          Step(&Slots::Next_RenderWin),     Step(&Slots::Next_RenderSpinFinish)};
}

RenderTaskRef Slots::Next_RenderResult() {
  return slots::render_task::Create({*this, [this] { return RenderResultAsync(); }}, [this] { Snap(); });
}

Task<> Slots::RenderResultAsync() {
  co_await RenderBeforeResult();
  // With rounds, the first stop shows the start of round 0, so its offset applies in place of the
  // spin's own.
  Json offset = RoundCount() > 0 ? _spinData["rounds"][0]["offset"] : _spinData["offset"];
  if (!offset.IsNone()) SetOffset(FromJson<std::vector<bool>>(offset));

  canSnap = true;
  Completion<> finished;
  // Registered before Snap or Stop, so that a finish which they bring about is caught.
  OnceSpinFinished([finished] { finished.Set(); });
  if (AutoSnap) {
    Snap();
  } else {
    if (!SkipIdleSpinning) {
      auto idle = [](double seconds) -> Task<> { co_await Seconds(seconds); };
      // Index 0 means that the spin ended within the 1.5 idle seconds, as when the player snapped
      // the reels. They stand already then, and Stop must not be planned for them.
      if (co_await WhenAny({finished.GetTask(), idle(idleSpinning)}) == 0) co_return;
    }
    Stop();
  }
  co_await finished.GetTask();
}

RenderTaskRef Slots::Next_RenderRespin() {
  if (RoundCount() == 0) return nullptr;
  TweenSequence sequence = MakeSequence();
  // Shared by the sequence and the hurry handler, which outlive this call. It stays false until
  // the first respin has its result; after that Snap's own checks decide.
  auto canHurry = std::make_shared<bool>(false);
  // The collecting and win of a round come before its respin. Two rounds play as collect 0, win 0,
  // respin 0, collect 1, win 1, respin 1; what the last respin brings is then shown by the later
  // steps from the spin's own data.
  for (int round = 0; round < RoundCount(); ++round) {
    AppendRenderIfCollect(sequence, _spinData["rounds"][round]);
    sequence.Append(RenderRoundWin(round)).Append(RenderRespin(round)).Wait(0.1);
    // The sequence pauses here while the reels stop. RenderRespinResult is given the sequence for
    // that reason: it must be played on for the next round to come.
    core::AppendCallbackAndPause(sequence, {*this, [this, round, sequence, canHurry] {
                                              RenderRespinResult(round, sequence);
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
  if (core::ContainsKey(data, "win")) {
    sequence.Append({*this, [this, win = core::ToLong(data["win"])] { AddWin(win); }});
  }
  if (roundIndicator) {
    // Rounds count on from those before this spin: with lastRounds at 3, round 0 is rendered as 3.
    sequence.Append({*this, [this, round] { roundIndicator->Render(lastRounds + round); }});
  }
  RenderRoundWinSymbols(sequence, round);
  return sequence;
}

void Slots::RenderRoundWinSymbols(const TweenSequence& sequence, int round) {
  Json lines = _spinData["rounds"][round]["lines"];
  sequence.Append({*this, [this, lines] { RenderWinningPositions(PositionsOf(lines)); }})
      .Wait(1)
      .Append({*this, [this] { StopWinRendering(); }});
}

void Slots::AppendRenderIfCollect(const TweenSequence& sequence, const Json& data) {
  std::vector<core::IntVector2> positions = core::ToIntVector2List(data["collect"]);
  // Leaves the sequence as it is, so that a spin without collecting doesn't wait 2 seconds for
  // nothing.
  if (positions.empty()) return;
  sequence
      .Append({*this,
               [this, positions] {
                 FireAudioEvent("collect");
                 for (Symbol* each : GetSymbols(positions)) each->RenderCollect();
               }})
      .Wait(2)
      .Append({*this, [this, count = static_cast<int>(positions.size())] {
                 onCollected.Raise();
                 if (collectionIndicator) collectionIndicator->Render(count);
               }});
}

void Slots::AppendRenderIfReplace(const TweenSequence& sequence, const Json& data) {
  std::vector<core::IntVector2> positions = core::ToIntVector2List(data["replace_with_wild"]);
  if (positions.empty()) return;
  sequence
      .Append({*this,
               [this, positions] {
                 FireAudioEvent("replace_wild");
                 for (Symbol* each : GetSymbols(positions)) each->RenderEffect("replace");
               }})
      .Wait(2);
}

void Slots::AppendRenderIfWin(const TweenSequence& sequence) {
  if (Json lines = _spinData["lines"]; lines.Size() > 0) {
    sequence.Append({*this, [this, lines] { RenderWinning(lines); }}).Wait(1);
  }
  // Asked for apart from the lines, so a win without lines is added too.
  int64_t win = core::GetLong(_spinData, "win", 0);
  if (win > 0) sequence.Append({*this, [this, win] { AddWin(win); }});
}

void Slots::AddWin(int64_t win) {
  // Adds to what is there: from 0, rounds of 20 and 30 and a spin win of 50 make 100.
  if (_game) _game->SetWin(_game->Win() + win);
}

void Slots::RenderWinning(const Json& lines) {
  std::vector<core::IntVector2> positions = PositionsOf(lines);
  if (winningRenderType == WinningRenderType::SHINNING) return RenderWinningPositions(positions);
  // The number of rounds is just a high one; StopWinRendering is what ends the look.
  for (Symbol* each : GetSymbols(positions)) each->RenderWinning(untilStopped);
}

void Slots::RenderWinningPositions(const std::vector<core::IntVector2>& positions) {
  if (positions.empty()) return;
  FireAudioEvent("coin_increase");
  // Takes columns of the main reels alone: a negative one, which GetSymbol would accept, is out of
  // range for at().
  for (core::IntVector2 each : positions) reels.at(each.x)->RenderWinningFrame(each.y);
}

// The 3 seconds are time to watch. Nothing in the sequence ends the look after them, unlike in
// RenderSticky.
TweenSequence Slots::RenderLineWin(const Json& line) {
  return MakeSequence()
      .Append({*this,
               [this, line] {
                 for (Symbol* each : GetSymbols(core::ToIntVector2List(line)))
                   each->RenderWinning(untilStopped);
               }})
      .Wait(3);
}

TweenSequence Slots::RenderScatter(const Json& positions) {
  return MakeSequence()
      .Append({*this,
               [this, positions] {
                 for (Symbol* each : GetSymbols(core::ToIntVector2List(positions))) {
                   each->RenderScatter(untilStopped);
                 }
               }})
      .Wait(3);
}

TweenSequence Slots::RenderSticky(const Json& positions) {
  return MakeSequence()
      .Append({*this,
               [this, cells = core::ToIntVector2List(positions)] {
                 FireAudioEvent("sticky");
                 for (core::IntVector2 each : cells) {
                   Symbol* symbol = GetSymbol(each.x, each.y);
                   // Puts a floating symbol of the same name over the cell. Respin leaves those in
                   // place, while BeforeSpin clears them, so they last through the respins of one
                   // spin.
                   if (symbol) reels.at(each.x)->PlaceFloatingSymbol(each.y, symbol->Name());
                 }
                 RenderWinningPositions(cells);
               }})
      .Wait(1)
      .Append({*this, [this] { StopWinRendering(); }});
}

void Slots::RenderSymbolEffect(const Json& lines, std::string_view tag) {
  for (Symbol* each : GetSymbols(PositionsOf(lines))) each->RenderEffect(tag);
}

void Slots::StopWinRendering() {
  // Completes the tweens rather than killing them, so they end in their final state and not
  // halfway.
  Tweens::Complete("spin_rendering");
  Tweens::Complete(symbolRendering);
}

void Slots::FireAudioEvent(std::string_view name) const { core::Utils::AudioManager().FireCustomEvent(name); }

}  // namespace tidewheel::legacy
