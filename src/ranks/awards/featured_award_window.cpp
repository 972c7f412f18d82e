/*
 * Passes a choice from the award list to the ranking list and on to the stage. Choosing an award
 * fills the ranking, whose first row is chosen in turn and shown. _current carries the choice to
 * ShowStage, which Switch also calls when the page changes.
 */
#include "ranks/awards/featured_award_window.h"

#include "core/utils.h"
#include "engine/platform/audio_manager.h"

namespace tidewheel::ranks {

void FeaturedAwardWindow::Started() {
  _categoryListView->Chosen()
      .Subscribe([this](const AwardRow& row) {
        _current = {0, row.category};
        // Without entries the ranking list chooses no row, so the handler below wouldn't reach the
        // stage; with entries it does.
        if (row.category->RankItems.empty()) ShowStage();
        _rankListView->ShowEntries(row.category);
      })
      .EndWith(*this);
  _rankListView->Chosen()
      .Subscribe([this](const AwardRow& row) {
        _current = row;
        ShowStage();
      })
      .EndWith(*this);
  _service->OnRefresh.Subscribe([this] { Initialize(); }).EndWith(*this);
  // Comes after the subscriptions, since filling the list already chooses its first row.
  Initialize();
  status->Follow(*_service);
}

void FeaturedAwardWindow::Destroyed() { core::Utils::AudioManager().FireCustomEvent("bgm_fade_in"); }

void FeaturedAwardWindow::Initialize() {
  const std::vector<FeaturedCategory>& categories = _service->FeaturedCategories();
  if (!categories.empty()) {  // else those that are shown stay
    status->ShowCount(static_cast<int>(categories.size()));
    _categoryListView->ShowCategories(categories);
  }
  const std::vector<FeaturedCategory>& hall = _service->HallOfFameDatas();
  // With three views and two rankings, the third gets an empty category.
  for (size_t i = 0; i < _hallofFameListViews.size(); ++i)
    _hallofFameListViews[i]->SetCurrentRank(i < hall.size() ? hall[i] : FeaturedCategory());
}

void FeaturedAwardWindow::Switch(bool isHallOfFame) {
  for (const Ref<Object>& each : {_hallOfFamePanel, _featuredVideoBtn}) each->SetActive(isHallOfFame);
  for (const Ref<Object>& each : {featuredPage, _hallOfFameBtn}) each->SetActive(!isHallOfFame);
  ShowStage();
}

// No film begins behind the hall of fame.
void FeaturedAwardWindow::ShowStage() {
  if (!_current.category || !featuredPage->IsActive()) return;
  // Must precede Entry(), which would read RankItems[0] of an empty ranking.
  if (_current.category->RankItems.empty()) return _displayStage->ShowComingSoon();
  if (_current.category->CanReplay) return _displayStage->ChangeVedio(_current.Entry());
  _displayStage->ShowTopThreeInfo(*_current.category);
}

}  // namespace tidewheel::ranks
