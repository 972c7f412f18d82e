/*
 * Opens the feed panel or the club window, and keeps the crest and name on the feed up to date.
 */
#include "club/feed/feed_entrances.h"

namespace tidewheel::club {

void ClubQuickEntrance::Open() {
  if (!_clubs->IsInClub().Current()) return ClubEntrance::Open();
  // Further clicks while the panel is still being made are ignored, so it isn't made twice.
  if (!_opening.IsRunning()) _opening = SlideInAsync();
}

Task<> ClubQuickEntrance::SlideInAsync() {
  if (!_feed) _feed = co_await _objects->CreateTaskAsync<widgets::SlidingPanel>("club/feed/panel");
  // If none could be made, _feed stays empty and the next click tries again.
  if (_feed) _feed->SlideIn();
}

void ClubHomeEntrance::Created() {
  _club->Description()
      .Values()
      .Subscribe([this](const std::optional<ClubDescription>& club) {
        clubCrest->Set(club ? club->Crest : std::nullopt);
        clubName->SetText(club ? club->Name : "");
      })
      .EndWith(*this);
  entrance->Clicked()
      .Subscribe([this] {
        feed->SlideOut();
        _objects->ShowOnlyTaskAsync<ClubWindow>().Forget();
      })
      .EndWith(*this);
}

}  // namespace tidewheel::club
