/*
 * Works out where reels, grid cells and symbols stand. The two slots layouts place their reels
 * once, when they start, through the virtual SetupPosition. RectReelAreaLayout answers questions
 * about cells, and ClasicSlotsAutoScale adjusts its symbol in each frame.
 */
#include "slots/kit/reel_layouts.h"

namespace tidewheel::legacy {
void SlotsLayout::PlaceInRow(std::span<const Ref<Reel>> reels, Vector3 first, float apart) {
  for (const Ref<Reel>& each : reels) {
    each->GetObject().SetLocalPosition(first);
    first.x += apart;
  }
}

void SlotsLayout::Started() { SetupPosition(GetObject().GetNeeded<Slots>()); }

void SlotsLayout::SetupPosition(const Slots& machine) {
  const auto& reels = machine.Reels();
  if (reels.empty()) return;
  const float apart = reelWidth * canvasUnits;
  // The middle of the row falls on 0: five reels begin at -2 times apart and end at +2 times.
  const float x = apart * (1 - static_cast<float>(reels.size())) / 2;
  PlaceInRow(reels, {x, reels[0]->GetObject().LocalPosition().y}, apart);
}

void ColossalSlotsLayout::SetupPosition(const Slots& machine) {
  constexpr size_t bank = 5;
  const auto& reels = machine.Reels();
  if (reels.size() != 2 * bank) return LogError(LogName(), "it needs ten reels, not {}", reels.size());
  for (size_t first : {size_t{0}, bank}) {
    const Vector3 place = reels[first]->GetObject().LocalPosition();
    // The step is read before the bank is moved. Reels at -4 and -2 give 2, so the bank ends at 4.
    PlaceInRow(std::span(reels).subspan(first, bank), {place.x, place.y},
               reels[first + 1]->GetObject().LocalPosition().x - place.x);
  }
}

Vector3 RectReelAreaLayout::GetLocalGridPos(int column, int row) const {
  return CellGrid({_areaWidth, _reelHeight}, {_cellWidth, _cellHeight}, _frameWidth).GetPos(column, row);
}

Vector3 RectReelAreaLayout::GetGridAbsolutePos(int column, int row) const {
  return GetObject().PointToWorld(GetLocalGridPos(column, row) * canvasUnits);
}

std::vector<Vector3> RectReelAreaLayout::GetPositions(const std::vector<Vector2>& cells) const {
  std::vector<Vector3> positions;
  for (auto [column, row] : cells)
    positions.push_back(GetGridAbsolutePos(static_cast<int>(column), static_cast<int>(row)));
  return positions;
}

void ClasicSlotsAutoScale::Created() {
  _symbol = GetObject().GetNeeded<Symbol>();
  _machine = GetObject().GetInParents<Slots>();
  _restingX = symbolImage->LocalPosition().x;
}

void ClasicSlotsAutoScale::Update() {
  if (!_machine) return;
  float y = _machine->GetObject().PointToLocal(GetObject().Position()).y / canvasUnits;
  // With ends at -4 and 2, a y of -1 gives 0 and 0.5 gives 0.5.
  float outwards = std::abs((2 * y - yPosEnd - yPosBegin) / (yPosEnd - yPosBegin));  // 1 at the ends
  // Written as a negation so that NaN, from two equal ends, leaves here too. Past the ends the
  // last scale stays.
  if (!(outwards < 1)) return;
  float scale = Lerp(maximumScale, minimumScale, outwards);
  GetObject().SetLocalScale({scale, scale, 1});

  float side = _symbol->FirstCol == 1 ? 0 : _symbol->FirstCol == 2 ? -1 : 1;
  Vector3 place = symbolImage->LocalPosition();
  // Counted from the resting place, not the current one, or the shift would add up over the
  // frames. At 0.5 outwards, a minimum of 0.85 and a width of 200, it is 7.5.
  place.x = _restingX + side * outwards * (1 - minimumScale) / 2 * GetObject().Size().x;
  symbolImage->SetLocalPosition(place);
}

}  // namespace tidewheel::legacy
