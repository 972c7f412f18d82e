/*
 * Plays the features that come while the main reels still turn: copied wilds, a fire-breathing
 * dragon and a battle of the two machines. FeatureRenderNode wraps a node's RenderAsync in one
 * task, and the co_awaits in that coroutine set its pace. Wilds reach the reels through
 * PlaceFloatingSymbol, where group 0 is the lower machine and group 1 the upper. The battle also
 * sets Expanded on the slots, and the next spin has to undo that.
 */
#include "slots/titles/dragon_playhouse/main_features.h"

#include "core/data/json_fields.h"
#include "core/scene/sequences.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/reel_set/reel_stops.h"
#include "slots/reel_set/symbol_effects.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {
namespace {

// On the row as the player counts it on that machine.
slots::Symbol* PlaceWild(const ZUVMainSlots& main, int group, core::IntVector2 cell, std::string_view name) {
  // For the upper machine, cell.y 0 is row 2 of its reel and cell.y 1 is row 3; on the lower one
  // the number stays as it is.
  return main.ReelAt(group, cell.x)->PlaceFloatingSymbol(cell.y + group * ZUVMainSlots::upperRow, name);
}

}  // namespace

slots::RenderTaskRef FeatureRenderNode::Render(slots::SingleSlots& slots, const Json& feature) {
  const Ref main(&dynamic_cast<ZUVMainSlots&>(slots));
  // The task holds the slots by Ref and the feature by value, so neither depends on this call's
  // arguments once it has returned.
  return slots::render_task::Create({*this, [this, main, feature] { return RenderAsync(main, feature); }});
}

Task<> ZUVMainSlotsCopyWildRenderNode::RenderAsync(Ref<ZUVMainSlots> main, Json feature) {
  const int from = ZUVMainSlots::GroupOf(feature["from"]), to = 1 - from;
  const slots::Positions cells = core::ToIntVector2List(feature["add_wild"]);
  std::vector<Ref<slots::Symbol>> sources, copies;
  for (core::IntVector2 cell : cells) sources.emplace_back(PlaceWild(*main, from, cell, "W3"));

  slots::SymbolPool& pool = main->Reels()[0]->Pool();
  // The moves are joined, so the copies travel side by side however many there are.
  TweenSequence slide = MakeSequence().Wait(1.5).Append([] { FireAudioEventSafely("copy_wild_move"); });
  for (size_t i = 0; i < cells.size(); ++i) {
    Object& copy = copies.emplace_back(pool.GetSymbolObject("W3"))->GetObject();
    copy.SetParent(lanes.at(cells[i].x).Get(), Object::Keep::LocalPlace);
    // This must follow SetParent, which keeps the local place and so would shift the copy. Now it
    // starts exactly over its source, though it hangs in its lane.
    copy.SetPosition(sources[i]->GetObject().Position());
    // Heights count from the foot of the lower machine: cell.y 1 goes to 1 cell on the lower
    // machine, but to 1 + 3 = 4 on the upper.
    slide.Join(TweenLocalY(
        &copy, main->CellHeight() * static_cast<float>(cells[i].y + to * ZUVMainSlots::rows), 0.5));
  }
  FireAudioEventSafely("copy_wild_appear");
  co_await slide;

  float shaking = 0;
  for (size_t i = 0; i < cells.size(); ++i) {
    // Nothing is awaited between returning the copy and placing the real wild, so one replaces the
    // other in a single step.
    pool.RetakeSymbol(*copies[i]);
    slots::Symbol& target = *PlaceWild(*main, to, cells[i], "W3");
    target.RenderEffect("shake_position");
    // The shakes begin together, so the last duration read is the one waited for. Without cells it
    // stays 0 and there is no wait.
    shaking = target.GetObject().Get<slots::ShakePositionEffect>()->Duration();
  }
  if (shaking > 0) co_await Seconds(shaking);
}

void Fire::LightUp(Direction direction) {
  Look(direction).SetActive(true);
  FireAudioEventSafely("play_dragon_fire_burning");
}

Task<> BreathFireDragon::ShowUp() {
  showUpDragon->SetActive(true);
  // The dragon stays a second longer than the task, so it is still in view when the caller goes
  // on.
  core::Delay(showTime + 1, {*this, [this] { showUpDragon->SetActive(false); }});
  FireAudioEventSafely("play_dragon_roar");
  co_await Seconds(showTime);
}

Task<> BreathFireDragon::BreathFire(int slotIndex, Direction direction) {
  const Ref<Fire> fire = fires.at(slotIndex);
  const bool isDown = direction == Direction::TopToBottom;
  const Ref<Object> flying = isDown ? topToBottomDragon : bottomToTopDragon;
  // Column 2 is the middle: column 0 puts the pivot two widths to the left, column 4 two to the
  // right.
  dragonPivot->SetLocalPosition({slotWidth * static_cast<float>(slotIndex - 2), 0, 0});
  flying->SetActive(true);
  co_await Seconds(isDown ? topToBottomDelay : bottomToTopDelay);
  FireAudioEventSafely("play_dragon_breath_fire");
  fire->LightUp(direction);
  // It runs after this coroutine has ended, by default 2 s later (6 against 4), so it holds its
  // own references.
  auto end = [fire, direction, flying] {
    fire->PutOut(direction);
    flying->SetActive(false);
  };
  core::Delay(duration, {*this, end});
  co_await Seconds(addWildDelay);
}

Task<> ZUVMainSlotsDragonFireRenderNode::RenderAsync(Ref<ZUVMainSlots> main, Json feature) {
  co_await dragon->ShowUp();
  bool isUp = true;
  for (Json round : feature["add_wild"]) {
    // The whole round burns one column, taken from the first cell of the lower machine's list.
    // From the other cells only the row is used.
    const int column = core::ToInteger(round[0][0][0]);
    co_await dragon->BreathFire(column, isUp ? Direction::BottomToTop : Direction::TopToBottom);
    for (int group : {0, 1}) {
      for (core::IntVector2 cell : core::ToIntVector2List(round[group]))
        PlaceWild(*main, group, {column, cell.y}, "W2");
    }
    // By default the next flight starts 5 s after the last, whose fire goes out at 6 s. As
    // directions alternate, that late switching off hits the other dragon, not the one now flying.
    isUp = !isUp;
    co_await Seconds(1);
  }
}

Task<> ZUVMainSlotsReelsBattleRenderNode::RenderAsync(Ref<ZUVMainSlots> main, Json feature) {
  const int victor = ZUVMainSlots::GroupOf(feature["victor"]);
  slots::ReelStops others;
  // The loser and the third group stop; the victor's reels are left turning.
  for (int group : {1 - victor, 2}) {
    for (int column = 0; column < ZUVMainSlots::columns; ++column) {
      others.Stop(main->ReelAt(group, column)).Wait(main->StoppingInterval());
    }
  }
  co_await others.AtRestAsync();

  std::array<int, ZUVMainSlots::columns> cells;
  for (size_t i = 0; i < cells.size(); ++i) {
    // ResizeWindows counts what the lower machine gains, so 2 cells won by the upper one become
    // -2. The clamp to 3 either way keeps each window between 0 and 6 cells high.
    cells[i] = std::clamp(core::ToInteger(feature["extends"][i]), -ZUVMainSlots::rows, ZUVMainSlots::rows) *
               (victor == 0 ? 1 : -1);
  }
  for (auto [column, row] : core::ToIntVector2List(feature["add_wild"])) {
    // These rows go to the reel as they are, without the offset that PlaceWild adds for the upper
    // machine.
    main->ReelAt(victor, column)->PlaceFloatingSymbol(row, "W1");
  }
  FireAudioEventSafely("war_cry");
  co_await main->ResizeWindows(cells);
  main->Expanded = true;
}

}  // namespace tidewheel::dragon_playhouse
