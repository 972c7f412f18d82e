/*
 * Fills the sign-up list from the data source and opens a details dialog for the match that is
 * tapped.
 */
#include "tournaments/sign_up_window.h"

#include "tournaments/info_dialog.h"

namespace tidewheel::tournaments {

void TournamentSignUpItemView::SetData(const TournamentGameInfo& match) {
  // A reused cell may have been switched off for an earlier match, so it starts switched on.
  checkInfo->SetInteractable(true);
  summary->SetData(match, [this] { checkInfo->SetInteractable(false); });
}

void TournamentSignUpWindow::Started() {
  RecyclingListView::Started();
  auto showDetails = [this](const TournamentGameInfo& match) {
    // Holds a copy, as the dialog is filled later.
    auto fill = [match](TournamentInfoDialog& dialog) { dialog.SetData(match); };
    _objects->ShowTaskAsync<TournamentInfoDialog>(fill).Forget();
  };
  Tapped().Subscribe(showDetails).EndWith(*this);
  status->Follow(_dataSource->CompetitionData(), [this](const TournamentData& list) {
    SetItems(list.matches);
    status->ShowCount(ItemCount());
  });
}

}  // namespace tidewheel::tournaments
