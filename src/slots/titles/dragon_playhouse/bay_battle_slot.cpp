/*
 * Lets wilds gather above the reels and fall onto them. A result is played in four steps: the
 * middle reel stops, a row of wilds may drop, the other reels stop, and the wins are shown. A wild
 * waits in _topSymbols under its reel and top row; when it falls it moves to _droppedWilds, under
 * its reel and landing row, where StandIn finds it for the win loop. The next spin destroys the
 * fallen ones and shows newly listed ones.
 */
#include "slots/titles/dragon_playhouse/bay_battle_slot.h"

#include "core/data/json_fields.h"
#include "engine/animate/animator.h"
#include "engine/object/world.h"
#include "engine/particles/particles.h"
#include "engine/task/guard.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/reel_set/reel_stops.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {

void ZuvBayBattleSlot::RenderInitial(const Json& initialData) {
  ActSlots::RenderInitial(initialData);
  _fireWilds = initialData["fire_wilds"];
  ShowFireWilds();
}

Task<> ZuvBayBattleSlot::Spin() {
  _fireWildsEffect->Children()[1]->SetActive(false);
  _fireWildsEffect->SetActive(false);
  // Wilds that fell have left _topSymbols, so a cell they came from is filled again here if the
  // last result still lists it.
  ShowFireWilds();
  for (const auto& [cell, wild] : std::exchange(_droppedWilds, {})) wild->Destroy();
  return ActSlots::Spin();
}

slots::RenderTaskRef ZuvBayBattleSlot::RenderResult(const Json& data) {
  constexpr double afterRest = 0.8;
  SetResult(data);
  auto stopMiddle = [this] {
    return slots::ReelStops().Wait(StoppingDelay()).Stop(Reels()[middleReel]).AsStep(afterRest);
  };
  auto drop = [this, data] {
    return data["drop_wild"].IsNone() ? nullptr
                                      : Dispensable([this, data] { return DropAsync(data["drop_wild"]); });
  };
  auto stopOthers = [this] {
    slots::ReelStops stops;
    for (const Ref<slots::Reel>& reel : Reels()) {
      // The waits put before reels 0 to 4 are 2, 1, 0, 1 and 2 intervals. The middle reel was
      // already told to stop in the first step, and adds no wait.
      stops.Wait(StoppingInterval() * static_cast<float>(std::abs(reel->Index() - middleReel))).Stop(reel);
    }
    return stops.AsStep(afterRest);
  };
  auto win = [this, data] {
    // Must come after the drop, which still looks up its reels in the list of the spin before.
    _fireWilds = data["fire_wilds"];  // seen from the next spin on
    return StartWinLoop(data) ? slots::render_task::CreateSpeedUpByComplete(MakeSequence().Wait(1)) : nullptr;
  };
  return std::make_shared<slots::SequenceRenderTask>(std::vector<slots::SequenceRenderTask::Step>{
      {*this, stopMiddle}, {*this, drop}, {*this, stopOthers}, {*this, win}});
}

Object* ZuvBayBattleSlot::StandIn(int reel, int row) const {
  const auto [first, end] = _droppedWilds.equal_range({reel, row});
  // Several wilds may land on one cell. Equal keys keep the order of insertion, so this is the
  // last one added.
  return first == end ? nullptr : std::prev(end)->second.Get();
}

Task<> ZuvBayBattleSlot::DropAsync(Json drop) {
  const int topRow = core::ToInteger(drop["drop_row"]);
  const std::vector<int> landingRows = core::ToIntegerList(drop["drop_pos"]);
  if (topRow < 0 || topRow > 2) throw std::runtime_error(fmt::format("there is no top row {}", topRow));
  // The tall symbol's row goes down by two for each top row: 0, 1 and 2 give 4, 2 and 0. The check
  // above keeps it within these.
  const Ref<slots::Symbol> big = Reels()[middleReel]->GetSymbol(4 - 2 * topRow);
  _fireWildsEffect->SetPosition(big->GetObject().Position());
  _fireWildsEffect->SetActive(true);
  _fireWildsEffect->Children()[0]->Get<Particles>()->Play();
  FireAudioEventSafely("big_symbol_move_up");
  co_await Seconds(1.5);

  // The reel keeps its symbol. What stretches and fades is a copy above the reels, in the middle
  // cell of the row that falls, and it is destroyed at the end of this task.
  const Ref<Object> copy = &PutOnTop(big->GetObject(), {middleReel, topRow}, 0.5);
  co_await Seconds(0.5);
  Object& stretch = *_fireWildsEffect->Children()[1];
  stretch.SetPosition(copy->Position());
  stretch.SetActive(true);
  stretch.Get<Animator>()->Play("stretch");
  FireAudioEventSafely("stretch_fire");
  TweenSequence fall;
  Guard(*this, [&] { fall = MoveDownWilds(topRow, landingRows); });
  co_await fall;
  co_await TweenAlpha(Ref(copy->Get<AlphaGroup>()), 0.f, 0.5);
  copy->Destroy();
}

// The farther from the middle, the later. A wild that isn't shown, or has no row to land on, is left out.
TweenSequence ZuvBayBattleSlot::MoveDownWilds(int topRow, const std::vector<int>& landingRows) {
  const std::vector<int> reels = core::ToIntegerList(_fireWilds[topRow]);
  TweenSequence all = MakeSequence();
  // Reels and landing rows are paired by index, and what one list has more than the other is
  // ignored. Reels {0, 2, 3} with rows {1, 0, 2} give the cells 0-1, 2-0 and 3-2, and start
  // falling after 2, 0 and 1 s.
  for (size_t i = 0; i < std::min(reels.size(), landingRows.size()); ++i) {
    // Taking the wild out of the map hands it over: from here on _droppedWilds keeps it until the
    // next spin.
    const auto shown = _topSymbols.extract({reels[i], topRow});
    if (!shown) continue;
    const Ref<Object> wild = shown.mapped(), smoke = wild->FindChild("WinningAni/wild-smoke/Particle System");
    _droppedWilds.emplace(Cell(reels[i], landingRows[i]), wild);
    // Rows count upwards from the reel's origin: with a height of 79, row 2 is at 158. The wild
    // hangs under _topArea, not under the reel, so the place goes through world coordinates into
    // that area's own.
    const Vector3 place = Reels()[reels[i]]->GetObject().PointToWorld(
        {0, _symbolHeight * static_cast<float>(landingRows[i]), 0});
    auto leave = [smoke] {
      smoke->SetActive(true);
      FireAudioEventSafely("fire_wild_drop");
    };
    all.Insert(std::abs(reels[i] - middleReel),
               MakeSequence()
                   .Append({*this, leave})
                   .Append(TweenLocalPosition(wild, _topArea->PointToLocal(place), 1))
                   .Join(TweenPunchScale(wild, {{0, 1.5f, 0}, 1}, 1))
                   .Append({*this, [smoke] { smoke->SetActive(false); }})
                   .SetEase(Ease::OutCubic));
  }
  return all;
}

// Those that are there stay, also when the server no longer lists them.
void ZuvBayBattleSlot::ShowFireWilds() {
  for (int topRow = 0; topRow < static_cast<int>(_fireWilds.Size()); ++topRow) {
    for (const Json& reel : _fireWilds[topRow]) {
      // Each entry has a guard of its own, so that one with an unknown cell doesn't keep the
      // others from being shown.
      Guard(*this, [&] {
        const Cell cell(core::ToInteger(reel), topRow);
        if (!_topSymbols.contains(cell)) _topSymbols.emplace(cell, &PutOnTop(*_wildPrefab, cell, 1));
      });
    }
  }
}

Object& ZuvBayBattleSlot::PutOnTop(const Object& original, Cell cell, double fadeSeconds) {
  const std::string key = fmt::format("{}-{}", cell.first, cell.second);
  const Object* anchor = _topArea->FindChild(key);
  // Checked before copying, so that a wrong cell leaves no stray copy behind. The caller has to
  // keep the returned copy and destroy it.
  if (!anchor) throw std::runtime_error("there is no cell " + key + " above the reels");
  Object& copy = World::Get().Copy(original, _topArea.Get());
  copy.SetPosition(anchor->Position());
  AlphaGroup& group = copy.GetOrAdd<AlphaGroup>();
  group.SetAlpha(0);
  TweenAlpha(Ref(&group), 1.f, fadeSeconds);
  return copy;
}

}  // namespace tidewheel::dragon_playhouse
