/*
 * Gives two machines their own way of showing a spin, and offers helpers that look up symbols or
 * play effects by cell. Both machines build a sequence from the spin's data, and what changes
 * their state is a step in it, so it happens when the sequence gets there.
 */
#include "slots/kit/machine_variants.h"

#include "core/data/json_fields.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/ui/show_tweens.h"
#include "slots/kit/cell_grid.h"

namespace tidewheel::legacy {

TweenSequence SlidingReelSlots::RenderBeforeResult() {
  int slideTo = core::GetInt(Data(), "slide_to", slideAt);
  if (slideTo == slideAt) return {};
  float way = static_cast<float>(slideTo) - static_cast<float>(slideAt);
  // From 1 to "slide_to" 3 the way is 2: the board moves 2 * 2.1 * 100 = 420 units in 1.6 seconds.
  // slideAt follows only at the end.
  return MakeSequence()
      .Append([] { core::Utils::AudioManager().PlaySound("anticipate_bonus"); })
      .Append(TweenLocalX(board, By{way * slidingStep * canvasUnits}, std::abs(way) * stepDuration)
                  .SetEase(Ease::Linear))
      .Append({*this, [this, slideTo] { slideAt = slideTo; }});
}

RenderTaskRef TriangleSlots::RenderSpin() {
  TweenSequence show = MakeSequence().SetTag("spin_rendering");
  show.Append({*this, [this] { SetResult(ToLayout(Data()["result"])); }}).Wait(3);
  // With two lines the whole takes 3 + 2.5 + 2 * 2 = 9.5 seconds.
  if (core::ContainsKey(Data(), "lines")) show.Wait(2.5);
  for (const Json& line : Data()["lines"])
    show.Append({*this, [this, line] { RenderLineWin(line); }}).Wait(2);
  return slots::render_task::Create(show, [this] { Snap(); });
}

Vector3 GetPosition(const Slots& machine, int reel, int row) {
  return Ref<Symbol>(machine.GetSymbol(reel, row))->GetObject().Position();
}

std::vector<Vector3> GetPositions(const Slots& machine, const std::vector<Vector2>& cells) {
  std::vector<Vector3> positions;
  // A cell's x is the reel and its y the row; fractions are cut off.
  for (auto [reel, row] : cells)
    positions.push_back(GetPosition(machine, static_cast<int>(reel), static_cast<int>(row)));
  return positions;
}

void RenderCellEffect(const Slots& machine, const Json& positions, std::string_view name, double duration) {
  for (core::IntVector2 each : core::ToIntVector2List(positions)) {
    // Cells for which the machine finds no reel are passed over.
    if (Reel* reel = machine.FindReel(each)) reel->RenderCellEffect(each.y, name, duration);
  }
}

}  // namespace tidewheel::legacy
