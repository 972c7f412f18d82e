#include "slots/legacy/machine/win_stage.h"

#include <ranges>

namespace tidewheel::legacy {

void WinStage::Show(const std::vector<Symbol*>& symbols, std::vector<std::vector<Vector3>> lines,
                    std::string_view id) {
  _show.Complete();
  GetObject().SetActive(true);
  std::vector<Place> places;
  for (Symbol* each : symbols) {
    Object& object = each->GetObject();
    places.push_back({each, object.Parent(), object.Index()});
    object.SetParent(&GetObject());
  }
  line->GetObject().SetIndex(GetObject().Children().size() - 1);
  TweenSequence show = MakeSequence();
  // As seen from the line itself, which moves with the reels when the screen is turned.
  for (Vector3& each : std::views::join(lines)) each = line->GetObject().PointToLocal(each);
  for (size_t i = 0; i < lines.size(); ++i) {
    Color color = colors.empty() ? line->GetColor() : colors[i % colors.size()];
    auto draw = [this, color, points = lines[i]] {
      line->SetPoints(points);
      line->SetColor(color);
    };
    show.Append({*this, draw}).Wait(secondsForLine);
  }
  if (lines.empty()) show.Wait(secondsForLine);
  show.OnComplete({*this, [this, places] { PutBack(places); }});
  _show = show.SetTag(id).SetLoops(untilCompleted);
}

void WinStage::PutBack(const std::vector<Place>& places) {
  // The last to leave goes back first, so that each finds its neighbours.
  for (auto each = places.rbegin(); each != places.rend(); ++each) {
    if (!each->symbol || !each->parent) continue;
    if (each->symbol->GetObject().Parent() != &GetObject()) continue;  // it was taken away since
    each->symbol->GetObject().SetParent(each->parent.Get());
    each->symbol->GetObject().SetIndex(each->index);
  }
  line->SetPoints({});
  GetObject().SetActive(false);
}

}  // namespace tidewheel::legacy
