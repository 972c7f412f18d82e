/*
 * Switches between a cup and a number for a place.
 */
#include "widgets/looks/place_view.h"

namespace tidewheel::widgets {

void PlaceView::Set(int64_t place) {
  // With three cups, places 1 to 3 take cupImages[0] to cupImages[2], 4 shows its number, and 0
  // shows neither.
  const bool hasCup = place >= 1 && place <= std::ssize(cupImages);
  imgCup->GetObject().SetActive(hasCup);
  if (hasCup) imgCup->SetSprite(cupImages[static_cast<size_t>(place - 1)]);
  txtRankBg->SetActive(place >= 1 && !hasCup);
  txtRank->SetText(std::to_string(place));
}

}  // namespace tidewheel::widgets
