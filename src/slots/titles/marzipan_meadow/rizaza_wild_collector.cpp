/*
 * Flies wilds to the collector and back to the reels. Collecting is a sequence that runs on its
 * own, while the two showers are coroutines that the caller awaits. Both showers swap a cell's
 * symbol only after the flight to it has ended, and both leave it to a guard to set the animators
 * idle again.
 */
#include "slots/titles/marzipan_meadow/rizaza_wild_collector.h"

#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::marzipan_meadow {

namespace {

void Cover(const Ref<legacy::Slots>& machine, const RiZaZaWildCollector::Wild& wild) {
  if (machine) legacy::SwapSymbol(*machine, wild.cell, wild.name, 0);
}

// The cell must lie on a reel, as the result of FindReel is used at once; ShowerWilds leaves other
// cells out.
Vector3 PlaceOf(const legacy::Slots& machine, core::IntVector2 cell) {
  return machine.FindReel(cell)->CellCenter(cell.y);
}

}  // namespace

void RiZaZaWildCollector::RenderCollect(Vector3 startPos) {
  // Nobody waits for this sequence, so several wilds of one reel can be in the air together.
  MakeSequence()
      .Wait(0.3)
      .Append(collecting.Fly(_flier, startPos, _collectorPoint->Position()))
      .Append({*this, [this] { _collectorAnim->Play("render"); }});
}

Task<> RiZaZaWildCollector::SpawnWildBatch(Ref<legacy::Slots> machine, std::vector<Wild> wilds) {
  const slots::PutBack after(*this, [this] {
    _collectorAnim->Play("idle");
    _rainBowAnim->Play("idle");
  });
  _collectorAnim->Play("pour");
  _rainBowAnim->Play("render");
  co_await Seconds(0.5);
  legacy::FireAudioEventSafely("rainbow");
  co_await Seconds(1.5);
  TweenSequence shower = MakeSequence().Wait(0.8);
  for (const Wild& each : wilds) {
    // Inserted at 0, the flights run beside the wait and not behind it: the shower takes as long
    // as its longest flight, but at least 0.8 seconds.
    shower.Insert(0, falling.Fly(_wild, _spawnPoint->Position(), PlaceOf(*machine, each.cell)));
  }
  co_await shower;
  for (const Wild& each : wilds) Cover(machine, each);
}

Task<> RiZaZaWildCollector::SpawnWilds(Ref<legacy::Slots> machine, std::vector<Wild> wilds) {
  const slots::PutBack after(*this, [this] {
    _collectorAnim->Play("idle");
    _thrown->GetObject().SetActive(false);
  });
  _collectorAnim->Play("pour");
  _path->Waypoint(0).SetPosition(_collectorPoint->Position());
  for (const Wild& each : wilds) {
    legacy::FireAudioEventSafely("spawn_wild");
    // The one path serves all wilds in turn. Its start is set once, and its last point moves to
    // the next cell before the throw.
    _path->Waypoint(_path->Count() - 1).SetPosition(PlaceOf(*machine, each.cell));
    _thrown->GetObject().SetActive(true);
    auto land = [this, machine, each] {
      _thrown->GetObject().SetActive(false);
      Cover(machine, each);
    };
    co_await MakeSequence()
        .Append(_thrown->StartMove())
        .Append({*this, land})
        .Insert(0, MakeSequence().Wait(1));
  }
}

}  // namespace tidewheel::marzipan_meadow
