#include "tournaments/sign_up_window.h"

#include "tournaments/info_dialog.h"

namespace tidewheel::tournaments {

void TournamentSignUpItemView::SetData(const TournamentGameInfo& match) {
  checkInfo->SetInteractable(true);
  summary->SetData(match, [this] { checkInfo->SetInteractable(false); });
}

void TournamentSignUpWindow::Started() {
  RecyclingListView::Started();
  Tapped()
      .Subscribe([this](const TournamentGameInfo& match) { ShowDetailsAsync(match).Forget(); })
      .EndWith(*this);
  status->Follow(_dataSource->CompetitionData(), [this](const TournamentData& list) {
    SetItems(list.matches);
    status->ShowCount(ItemCount());
  });
}

Task<> TournamentSignUpWindow::ShowDetailsAsync(TournamentGameInfo match) {
  Ref<TournamentInfoDialog> dialog = co_await _objects->CreateTaskAsync<TournamentInfoDialog>(
      "tournament_info_details_view", net::SystemStatus::Type::Busy);
  if (dialog) dialog->SetData(match);
}

}  // namespace tidewheel::tournaments
