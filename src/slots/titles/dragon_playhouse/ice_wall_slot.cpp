/*
 * Shows a wall of ice that opens row by row, and an elevator that acts as a wild. Each result
 * starts the elevator, cracks the ice along its new edge, stops the reels, and shows the wins once
 * the elevator has arrived. _iceLine holds the height of the edge in each column; the cracks, the
 * places of the ice and the zoom are all worked out from it. The falling ice runs on by itself
 * while the reels stop.
 */
#include "slots/titles/dragon_playhouse/ice_wall_slot.h"

#include "core/data/json_fields.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/reel_set/reel_stops.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {

void Elevator::Set(int row, int multiplier) {
  GetObject().SetAnchoredPosition(
      {GetObject().AnchoredPosition().x, _symbolHeight * static_cast<float>(row)});
  _currentRow = row;
  ShowMultiplier(multiplier);
}

TweenSequence Elevator::Lift(int row, int multiplier) {
  // The new row is stored at once, so Row and IsInPosition already answer with it during the ride.
  // The distance is also the duration: from row 2 to row 5 takes 3 s.
  const int way = std::abs(row - std::exchange(_currentRow, row));
  FireAudioEventSafely("elevator_move");
  return MakeSequence()
      .Append(TweenAnchoredY(&GetObject(), _symbolHeight * static_cast<float>(row), way))
      .Append({*this, [this, multiplier] { ShowMultiplier(multiplier); }});
}

void Elevator::ShowMultiplier(int multiplier) {
  const Sprite* sprite = _wildMultiplierSprites->Find(std::to_string(multiplier));
  // A multiplier without a sprite of its name hides the picture.
  _wildMultiplier->GetObject().SetActive(sprite);
  if (sprite) _wildMultiplier->SetSprite(*sprite);
}

void ZuvIceWallSlot::RenderInitial(const Json& initialData) {
  ActSlots::RenderInitial(initialData);
  if (initialData.IsNone()) return;
  _elevator->Set(ElevatorRow(initialData), core::GetInt(initialData, "wild_multiplier", 0));
  SetIceLine(ReadIceLine(initialData));
  _slot->SetLocalScale(ZoomFor(_iceLine));
}

slots::RenderTaskRef ZuvIceWallSlot::RenderResult(const Json& data) {
  namespace render_task = slots::render_task;
  SetResult(data);
  auto breakIce = [this, data] {
    _lift = _elevator->Lift(ElevatorRow(data), core::GetInt(data, "wild_multiplier", 0));
    return RenderIceLine(ReadIceLine(data));
  };
  auto stop = [this] {
    slots::ReelStops stops;
    for (const Ref<slots::Reel>& reel : Reels()) stops.Wait(StoppingInterval()).Stop(reel);
    return stops.AsStep(0);
  };
  auto win = [this, data]() -> Task<> {
    // The lift was started two steps earlier and not waited for there. Winning has to wait for it,
    // since the elevator may be among the winners.
    co_await _lift;
    if (StartWinLoop(data)) co_await Seconds(1);
  };
  return std::make_shared<slots::SequenceRenderTask>(std::vector<slots::SequenceRenderTask::Step>{
      {*this, [this] { return render_task::Delay(StoppingDelay()); }},
      {*this, [breakIce] { return Dispensable(breakIce); }},
      {*this, stop},
      {*this, [win] { return render_task::Create(win); }}});
}

Object* ZuvIceWallSlot::StandIn(int reel, int row) const {
  return _elevator->IsInPosition(reel, row) ? &_elevator->GetObject() : nullptr;
}

int ZuvIceWallSlot::ElevatorRow(const Json& data) const {
  // Without "elevator_pos" it stays on its row.
  return std::clamp(core::GetInt(data, "elevator_pos", _elevator->Row()), 0, rows);
}

ZuvIceWallSlot::IceLine ZuvIceWallSlot::ReadIceLine(const Json& data) {
  const Json sent = data["ice_line"];
  // A line of the wrong length is refused, since each column needs its height; heights out of
  // range are merely clamped.
  if (sent.Size() != columns) throw std::runtime_error("this is no ice line: " + sent.Write());
  IceLine line;
  for (int i = 0; i < columns; ++i) line[i] = std::clamp(core::ToInteger(sent[i]), 0, 2 * rows);
  return line;
}

Task<> ZuvIceWallSlot::RenderIceLine(IceLine line) {
  if (line == _iceLine) co_return;
  // The ice of the last change may still be falling. It is ended without its callbacks, since its
  // effect is used again below.
  _fall.Complete(Callbacks::Skip);
  TweenScale(_slot, ZoomFor(line), 3).SetEase(Ease::InOutSine);
  FireAudioEventSafely("ice_crack");
  for (int column = 0; column < columns; ++column) {
    // The cracks follow the new edge from left to right: a level one where a column has risen,
    // then upright ones up or down to the next column. If the first two go from 2 and 2 to 3 and
    // 5, they appear at (0.5, 3), (1, 3.5), (1, 4.5) and (1.5, 5), one after the other.
    if (line[column] > _iceLine[column]) co_await CrackAsync(_crackH, Vector2(column + 0.5f, line[column]));
    if (column + 1 == columns) break;
    for (int row = std::min(line[column], line[column + 1]); row < std::max(line[column], line[column + 1]);
         ++row) {
      co_await CrackAsync(_crackV, Vector2(column + 1, row + 0.5f));
    }
  }
  for (Ref<Object> effect : {_crackAllEffect, _iceDropEffect}) {
    effect->SetAnchoredPosition({0, PlaceOf(Vector2(0, std::ranges::max(line) + 0.5f)).y});
    effect->SetActive(true);
    co_await Seconds(1);
  }
  _crackAllEffect->SetActive(false);
  // Not waited for: 0.2 s into the fall, the cracks are removed and the ice takes its new places.
  LetIceFall();
  co_await Seconds(0.2);
  for (const Ref<Object>& each : std::exchange(_cracks, {})) each->Destroy();
  SetIceLine(line);
}

Task<> ZuvIceWallSlot::CrackAsync(Ref<Image> original, Vector2 cell) {
  Image& crack = World::Get().Copy(*original, _iceGroup.Get());
  _cracks.emplace_back(&crack.GetObject())->SetAnchoredPosition(PlaceOf(cell));
  // Hangs under the crack, so that it goes when the crack is destroyed.
  World::Get().Copy(*_crackEffect, &crack.GetObject());
  crack.SetAlpha(0);
  co_await TweenAlpha(Ref<Graphic>(&crack), 1.f, 0.3);
}

// It bounces on the ground, and sinks in.
void ZuvIceWallSlot::LetIceFall() {
  // The fall takes 2.5 s, the four bounces 0.8 s and the sinking 1 s, which makes 4.3 s. The
  // shaking starts at 3 s and lasts 2 s, so the effect is hidden after 5 s.
  _fall = MakeSequence().Append(TweenAnchoredY(_iceDropEffect, -380.f, 2.5).SetEase(Ease::InSine));
  for (float height : {-360.f, -380.f, -370.f, -380.f})
    _fall.Append(TweenAnchoredY(_iceDropEffect, height, 0.2));
  _fall.Append(TweenAnchoredY(_iceDropEffect, -450.f, 1))
      .Insert(2, [] { FireAudioEventSafely("screen_shake"); })
      .Insert(3, TweenShakePosition(_slot, {{10, 15, 0}, 15}, 2))
      .OnComplete({*this, [this] { _iceDropEffect->SetActive(false); }});
}

void ZuvIceWallSlot::SetIceLine(const IceLine& line) {
  _iceLine = line;
  for (int i = 0; i < columns; ++i) _ices.at(i)->SetAnchoredPosition(PlaceOf(Vector2(i + 0.5f, line[i])));
}

Vector2 ZuvIceWallSlot::PlaceOf(Vector2 cell) const {
  const Vector2 size = _iceGroup->Size();
  // Turns columns and rows, fractions included, into a place in the ice group. Heights count from
  // middleRow, which lies at 0; a row above it is one row height up.
  return {size.x / columns * cell.x, size.y / rows * (cell.y - middleRow)};
}

// One row more than is open fills the view.
Vector3 ZuvIceWallSlot::ZoomFor(const IceLine& line) {
  // The zoom stays at 2 while the highest column is at most 7, as 16 / 8 is 2. At 9 it is 1.6, and
  // at 15 it is 1.
  const float scale = std::min(2.f, 16.f / static_cast<float>(std::ranges::max(line) + 1));
  return {scale, scale, 1};
}

}  // namespace tidewheel::dragon_playhouse
