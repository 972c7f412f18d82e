/*
 * Drives a machine whose last reel is fed from fields of its own. The spin's data is rewritten so
 * that the base class can turn that reel like the others. As reels stop, scatters in an unbroken
 * row from the first are counted and sounded, and the last reel decides about the effects. Sticky
 * symbols become floating copies over their cells, which are kept from spin to spin during free
 * spins.
 */
#include "slots/titles/midnight_lap/ride_dorez_slots.h"

#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::midnight_lap {

using legacy::Reel;
using legacy::Symbol;

legacy::RenderTaskRef RideDorezSlots::RenderSpinAsync(const Json& spinData) {
  // Works on a copy, so that setting the two fields below leaves the caller's data as it was.
  const Json all = spinData.Copy();
  const Json result = Json::Array(), offset = Json::Array();
  // With 6 reels, `result` takes entries 0 to 4 and then "fast_cash"; `offset` takes five times
  // false, and then true only for the exact text "True".
  for (size_t i = 0; i < CashReel(); ++i) {
    result.Append(spinData["result"][i]);
    offset.Append(false);
  }
  result.Append(spinData["fast_cash"]);
  offset.Append(spinData["fast_cash_offset"].Text() == "True");
  all.Set("result", result);
  all.Set("offset", offset);
  return Slots::RenderSpinAsync(all);
}

void RideDorezSlots::RenderInitial(const legacy::Layout& layout) {
  legacy::Layout all = layout;
  // Gives the layout one entry for each reel, whatever its length was, so that the last entry is
  // the one for the plates.
  all.resize(reels.size());
  all.back() = {"MINI", "MINOR", "MAJOR"};
  Slots::RenderInitial(all);
}

RideDorezSlots::Steps RideDorezSlots::CreateSpinRenderTasks() {
  return {Step(&RideDorezSlots::Next_RenderResult), Step(&RideDorezSlots::Next_RenderSticky),
          Step(&RideDorezSlots::Next_RenderWin)};
}

void RideDorezSlots::BeforeSpin() {
  _stoppedScatter = 0;
  legacy::SetActive(_effects, false);
  Slots::BeforeSpin();
}

void RideDorezSlots::ClearHeld() {
  // The base's clearing is held back during free spins; outside them the copies go as usual.
  if (!DataSource->IsInFree().Current()) Slots::ClearHeld();
}

void RideDorezSlots::OnReelStop(int index) {
  const Reel& reel = *reels[index];
  // The last reel lights the effects unless it rests between two plates, and it takes no part in
  // the count of scatters.
  if (index == static_cast<int>(CashReel())) return legacy::SetActive(_effects, !reel.halfGridMore);
  const auto scatter = std::ranges::find(reel.Result(), "S");
  // The counter is also the index of the next reel that may count. Scatters on reels 0, 1 and 3
  // play sounds 1 and 2; reel 3 stays silent, as the counter still stands at 2.
  if (index != _stoppedScatter || scatter == reel.Result().end()) return;
  ++_stoppedScatter;
  core::Utils::AudioManager().PlaySound("Scatter_stop_" + std::to_string(_stoppedScatter));
  if (Symbol* symbol = GetSymbol(index, static_cast<int>(scatter - reel.Result().begin())))
    symbol->RenderEffect("scatter", renderingId);
}

legacy::RenderTaskRef RideDorezSlots::Next_RenderSticky() {
  const Json cells = Data()["sticky_symbols"];
  if (cells.Size() == 0) return nullptr;
  return slots::render_task::CreateSpeedUpByComplete(
      MakeSequence().Append({*this, [this, cells] { Hold(cells); }}).Wait(1));
}

void RideDorezSlots::Hold(const Json& cells, const std::string& symbol) {
  if (cells.Size() > 0) legacy::FireAudioEventSafely("sticky");
  for (core::IntVector2 each : core::ToIntVector2List(cells)) {
    Reel* reel = FindReel(each);
    const Symbol* beneath = reel ? reel->GetSymbol(each.y) : nullptr;
    // The test for a held symbol lets a list that repeats earlier cells be passed without harm to
    // the copies there.
    if (beneath && !reel->HeldSymbol(each.y))
      reel->PlaceFloatingSymbol(each.y, symbol.empty() ? beneath->Name() : symbol);
  }
}

}  // namespace tidewheel::midnight_lap
