/*
 * Plays a spin in four steps, with a shower of wilds as the second. While the reels stop, visible
 * wilds are sent to the collector; the shower later takes cells and names from the spin's data and
 * has the same collector bring wilds to them. The shower is a coroutine that sets the hint, the
 * dimmer and the pauses around the collector's own work.
 */
#include "slots/titles/marzipan_meadow/rizaza_slots.h"

#include "engine/base/random.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::marzipan_meadow {

using legacy::Symbol;
using Wild = RiZaZaWildCollector::Wild;

RiZaZaSlots::Steps RiZaZaSlots::CreateSpinRenderTasks() {
  // The shower stands before the win, so that the new wilds lie in their cells when the win is
  // shown.
  return {Step(&RiZaZaSlots::Next_RenderResult), Step(&RiZaZaSlots::RenderWildShower),
          Step(&RiZaZaSlots::Next_RenderWin), Step(&RiZaZaSlots::Next_RenderSpinFinish)};
}

void RiZaZaSlots::OnReelStop(int reel) {
  for (Symbol* each : reels.at(reel)->GetVisibleSymbols()) {
    // A capital W anywhere in the name makes a symbol count as wild.
    if (each->Name().find('W') != std::string::npos)
      _wildCollector->RenderCollect(each->GetObject().Position());
  }
}

legacy::RenderTaskRef RiZaZaSlots::RenderWildShower() {
  const std::vector<Wild> wilds = ShowerWilds();
  if (wilds.empty()) return nullptr;
  return slots::render_task::Create({*this, [this, wilds] { return ShowerAsync(wilds); }});
}

std::vector<Wild> RiZaZaSlots::ShowerWilds() const {
  const std::vector<core::IntVector2> cells = core::ToIntVector2List(Data()["cover_wild_pos"]);
  const Json names = Data()["replace_symbols"];
  std::vector<Wild> wilds;
  // Cells and names belong together by index, and the shorter list sets the end: of 3 cells with 2
  // names, the third is dropped. So is a cell that no reel has.
  for (size_t i = 0; i < std::min(cells.size(), names.Size()); ++i) {
    if (FindReel(cells[i])) wilds.push_back({cells[i], names[i].Text()});
  }
  return wilds;
}

Task<> RiZaZaSlots::ShowerAsync(std::vector<Wild> wilds) {
  // The dimmer is switched off nowhere else in this coroutine; that is left to the guard.
  const slots::PutBack after(*this, [this] {
    _wildShowerHint->SetActive(false);
    _dimmer->SetActive(false);
  });
  co_await Seconds(0.5);
  _wildShowerHint->SetActive(true);
  legacy::FireAudioEventSafely("wild_shower");
  co_await Seconds(4);
  _wildShowerHint->SetActive(false);
  _dimmer->SetActive(true);
  const bool together = Random::Int(0, 2) == 1;
  co_await (together ? _wildCollector->SpawnWildBatch(this, wilds) : _wildCollector->SpawnWilds(this, wilds));
  co_await Seconds(0.5);
}

void RiZaZaSlots::RenderJackpotSymbolAnim() {
  for (Symbol* each : reels.back()->GetVisibleSymbols()) {
    if (scatters.IsIn({each->Name()})) each->RenderScatter(legacy::untilCompleted, renderingId);
  }
}

}  // namespace tidewheel::marzipan_meadow
