/*
 * Adds golden columns and merging symbols to a spin. Before the spin, columns to be nudged shine
 * and turn wild; after the result, lucky columns turn their golden reel to gold, then merged
 * symbols slide together under a cover, and the win comes last. Shine serves both golden moments,
 * and its empty sequence for a wrong column is also how BeforeSpin finds out that there is nothing
 * to nudge.
 */
#include "slots/titles/gold_reels/ocean_doors_slots.h"

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"

namespace tidewheel::gold_reels {

using namespace legacy;

namespace {

constexpr double shining = 1.7, untilGolden = 0.5, merging = 0.5;  // seconds

// Entries of some lists are objects with a single member, whose name says nothing.
Json OnlyValue(const Json& entry) {
  // The loop returns on its first pass, and an entry without members gives an empty value.
  for (auto [name, value] : entry.Members()) return value;
  return {};
}

}  // namespace

TweenSequence OceanDoorsSlots::Shine(int column) const {
  if (column < 0 || column >= std::ssize(goldReelEffects)) {
    LogError("OceanDoorsSlots", "there is no column {}", column);
    return {};
  }
  return MakeSequence()
      .Append(Showing(goldReelEffects[column]))
      .Append([] { FireAudioEventSafely("gold_reel_effect"); })
      .Wait(shining)
      .Append(Hiding(goldReelEffects[column]));
}

void OceanDoorsSlots::BeforeSpin() {
  TreasureSlots::BeforeSpin();
  const int columns = static_cast<int>(goldReelEffects.size());
  std::vector<int> nudged;  // they roll by as wilds only
  for (const Json& each : _record->GetAttr("next")["nudging_cols"]) {
    const int column = static_cast<int>(core::ToLong(OnlyValue(each)));
    // Only the last columns, as many as the current boost, can be nudged: with 5 columns and a
    // boost of 2 these are 3 and 4. The test of the boost comes first because calling Shine
    // already starts the show.
    if (column < columns - _game->Boost().Current() || !Shine(column).IsActive()) continue;
    for (int row = 0; row < reels[column]->VisibleRows(); ++row) SwapSymbol(*this, {column, row}, "W", 0.3);
    nudged.push_back(column);
  }
  if (!nudged.empty()) _look->HintOnStrips({{.reels = nudged, .only = "W"}});
}

TweenSequence OceanDoorsSlots::RenderBeforeResult() {
  return core::GetBool(Data(), "luck", false) ? _luckyForecast.Show() : TweenSequence();
}

Slots::Steps OceanDoorsSlots::CreateSpinRenderTasks() {
  return {Step(&OceanDoorsSlots::Next_RenderResult), Step(&OceanDoorsSlots::Next_RenderIfLuckyReel),
          Step(&OceanDoorsSlots::Next_RenderIfMerge), Step(&OceanDoorsSlots::Next_RenderWin)};
}

RenderTaskRef OceanDoorsSlots::Next_RenderIfLuckyReel() {
  const std::vector<int> columns = core::ToIntegerList(Data()["luck_power_reels"]);
  if (columns.empty()) return nullptr;
  TweenSequence steps = MakeSequence();
  // All columns start at time 0 and shine together. Each turns to gold half a second in, while its
  // effect is still up.
  for (int each : columns)
    steps.Insert(0, Shine(each)).Insert(untilGolden, {*this, [this, each] { TurnToGold(each); }});
  return slots::render_task::CreateSpeedUpByComplete(steps.Wait(0.2));
}

void OceanDoorsSlots::TurnToGold(int column) {
  // The golden reels follow the paying ones: with 10 reels, column 1 has its golden reel at 1 + 5
  // = 6.
  const int golden = column + static_cast<int>(reels.size()) / 2;
  for (int row = 0; row < std::ssize(goldBlock); ++row) SwapSymbol(*this, {golden, row}, goldBlock[row], 0);
}

RenderTaskRef OceanDoorsSlots::Next_RenderIfMerge() {
  if (!mergeEffect || Data()["merge_symbols"].Size() == 0) return nullptr;
  TweenSequence steps = MakeSequence();
  // Appended, so one group finishes merging before the next one starts.
  for (const Json& each : Data()["merge_symbols"])
    steps.Append(Merge(core::ToIntVector2List(OnlyValue(each))));
  return slots::render_task::CreateSpeedUpByComplete(steps);
}

// They meet in the middle of their column, and something larger covers them until the next spin.
TweenSequence OceanDoorsSlots::Merge(const slots::Positions& cells) {
  // The first cell decides the reel for the whole group, so the cells must share a column.
  Reel* reel = cells.empty() ? nullptr : FindReel(cells[0]);
  if (!reel) return {};
  TweenSequence steps = MakeSequence();
  // With 3 visible rows the middle is 1: a symbol in row 0 moves up one cell, one in row 2 moves
  // down one, and row 1 stays.
  const float middle = static_cast<float>(reel->VisibleRows() - 1) / 2;
  for (core::IntVector2 each : cells) {
    Symbol* symbol = GetSymbol(each.x, each.y);
    if (!symbol) continue;
    const Ref<Object> object = &symbol->GetObject();
    const Vector3 way{0, (middle - static_cast<float>(each.y)) * reel->LocalCellHeight(), 0};
    // Once they have met, the symbols are set back by the same way, so they stand in their own
    // rows again under the cover. The object is checked because it may be gone by then.
    steps.Insert(0, TweenLocalPosition(object, By{way}, merging)).Insert(merging, [object, way] {
      if (object) object->SetLocalPosition(object->LocalPosition() - way);
    });
  }
  auto cover = [this, over = Ref<Object>(&reel->GetObject())] {
    const Ref<Object> ball = &World::Get().Copy(*mergeEffect, over.Get());
    ball->SetActive(true);
    // The cover lives as long as this wait, which carries renderingId as its tag, and is destroyed
    // on completion.
    MakeSequence().SetTag(renderingId).Wait(untilCompleted).OnComplete([ball] {
      if (ball) ball->Destroy();
    });
  };
  return steps.Append({*this, cover});
}

}  // namespace tidewheel::gold_reels
