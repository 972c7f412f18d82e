/*
 * Runs a spin in three steps: the result, hold and spin if there are rounds, and the wins. Hold
 * and spin puts floating copies of the numbered symbols on the reels and gathers them in
 * _stickySymbols; at the end RenderCollectFree sends them to the collector as multipliers. In the
 * free spins that follow, AppendFreeWin uses up one place of that row for each spin that reports a
 * win, even of 0.
 */
#include "slots/titles/firebird_hall/phoenix_hall_slots.h"

#include <charconv>

#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/text/localize_manager.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::firebird_hall {

using legacy::SetActive;
using legacy::Symbol;

namespace {

// That of "S5" is 5.
int MultiplierOf(const Ref<Symbol>& symbol) {
  const std::string name = symbol ? symbol->Name() : "";
  int multiplier = 0;
  // Skips the first letter and reads digits: "S12" gives 12. If none follow it, or the number is
  // too big for an int, from_chars leaves the 0 as it is.
  if (!name.empty()) std::from_chars(name.data() + 1, name.data() + name.size(), multiplier);
  return multiplier;
}

}  // namespace

PhoenixHallSlots::Steps PhoenixHallSlots::CreateSpinRenderTasks() {
  return {Step(&PhoenixHallSlots::Next_RenderResult), Step(&PhoenixHallSlots::Next_RenderHoldSpin),
          Step(&PhoenixHallSlots::Next_RenderWin)};
}

void PhoenixHallSlots::ClearHeld() {
  for (const Ref<legacy::Reel>& each : reels)
    each->ClearFloating(true);  // those that were collected are hidden
  _stickySymbols.clear();
}

// -- Hold and spin

legacy::RenderTaskRef PhoenixHallSlots::Next_RenderHoldSpin() {
  if (RoundCount() == 0) return nullptr;
  return slots::render_task::Create({*this, [this] { return RenderHoldSpin(); }});
}

// The inner block ends before the collecting starts, so its guard has hidden the panels by then.
Task<> PhoenixHallSlots::RenderHoldSpin() {
  {
    const slots::PutBack after(*this, [this] {
      for (const Ref<Object>& each : {_holdSpinPanel, _holdSpinHintPanel, _collectorPanel})
        SetActive(each, false);
    });
    SetActive(_holdSpinPanel, true);
    co_await slots::TapOrTimeOutAsync({_startRespinBtn}, 2);
    legacy::RaiseBonusOrFreeSelected();
    SetActive(_holdSpinPanel, false);
    SetHoldSpinIndicator(_initHoldSpinRemainsCount);
    SetActive(_holdSpinHintPanel, true);

    Hold(Data()["sticky_symbols"]);
    SetCollected(core::GetIntegerAttr(Data(), "init_collected"));
    SetActive(_collectorPanel, true);
    co_await Seconds(1);
    for (int round = 0; round < RoundCount(); ++round) co_await RenderHoldSpinOnce(round);
  }
  co_await RenderCollectFree();
}

Task<> PhoenixHallSlots::RenderHoldSpinOnce(int round) {
  SetHoldSpinIndicator(core::GetInt(Round(round), "respin_times", 0));
  co_await RenderRespin(round);
  co_await Seconds(0.1);
  // Turns the callback into something to wait for. Hold reads the symbols that have landed, so it
  // mustn't run before the reels have stopped.
  const Completion<> stopped;
  RenderRespinResult(round, [stopped] { stopped.Set(); });
  co_await stopped.GetTask();
  const Json cells = Round(round)["sticky_symbols"];
  // The round lists only its new cells, so they are added: 6 held and 2 new ones make 8.
  SetCollected(_collected + static_cast<int>(cells.Size()));
  Hold(cells);
}

void PhoenixHallSlots::Hold(const Json& cells) {
  if (cells.Size() > 0) legacy::FireAudioEventSafely("sticky");
  for (core::IntVector2 each : core::ToIntVector2List(cells)) {
    const Symbol* symbol = GetSymbol(each.x, each.y);
    if (symbol) _stickySymbols.emplace_back(FindReel(each)->PlaceFloatingSymbol(each.y, symbol->Name()));
  }
}

Task<> PhoenixHallSlots::RenderCollectFree() {
  // The lowest multiplier comes first, so S5, S2, S3 fill the row as 2, 3, 5. Equal ones keep the
  // order in which they were held.
  std::ranges::stable_sort(_stickySymbols, {}, MultiplierOf);
  _freeCollectorPanel->Restore();
  // The list is moved out before the first wait, so ClearHeld can empty the member meanwhile
  // without disturbing this loop.
  for (const Ref<Symbol>& each : std::exchange(_stickySymbols, {})) {
    if (!each) continue;
    each->GetObject().SetActive(false);
    const Vector3 place = reels.at(each->FirstCol)->CellCenter(each->FirstRow);
    // Each flight is awaited before the next is built, as the collector's index moves on only at
    // the end of it.
    co_await _freeCollectorPanel->RenderFlipWithMul(MultiplierOf(each), place);
    co_await Seconds(0.1);
  }
}

void PhoenixHallSlots::SetHoldSpinIndicator(int spins) {
  _holdSpinHintText->SetText(core::Localized("Hall/remaining", {{"{N}", std::to_string(spins)}}));
}

void PhoenixHallSlots::SetCollected(int count) {
  _collected = count;
  _collectorTxt->SetText(std::to_string(count));
}

// -- Wins

void PhoenixHallSlots::AppendRenderIfWin(const TweenSequence& sequence) {
  if (const Json lines = Data()["lines"]; lines.Size() > 0)
    sequence.Append({*this, [this, lines] { RenderWinning(lines); }}).Wait(1);
  // A missing win differs from a win of 0: without the field, a free spin leaves its place in the
  // row untouched.
  if (!core::ContainsKey(Data(), "win")) return;
  const int64_t win = core::GetLong(Data(), "win", 0);
  if (_dataSource->IsInFree().Current()) AppendFreeWin(sequence, win);
  if (win > 0) sequence.Append({*this, [this, win] { AddWin(win); }});
}

void PhoenixHallSlots::AppendFreeWin(const TweenSequence& sequence, int64_t win) {
  if (win < 1) {
    sequence.Append({*this, [this] { _freeCollectorPanel->SetNotWin(); }});
    return;
  }
  // The win already includes the multiplier. For a win of 600 at 3, the label counts to 200, the
  // effect flies to it from the row, and then it shows 600. A multiplier of 0 makes it count to 0
  // instead of dividing by zero.
  const int multiplier = core::GetIntegerAttr(Data(), "multiplier");
  const Ref<Object> label = &_freeWin->GetObject();
  auto begin = [this, label] {
    _freeWin->SetText("0");
    label->SetActive(true);
  };
  auto end = [this, win] { _freeWin->SetText(core::ToThousandFormatString(win)); };
  sequence.Append({*this, begin})
      .Wait(0.1)
      .Append(core::TwThousandNumber(_freeWin, multiplier > 0 ? win / multiplier : 0, 1, 0))
      .Wait(0.5)
      .Append(_freeCollectorPanel->RenderWin(win, {*this, end}))
      .Append(legacy::Hiding(label));
}

}  // namespace tidewheel::firebird_hall
