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
  status->Retried().Subscribe([this] { LoadAsync().Forget(); }).EndWith(*this);
  _dataSource->Changed().Subscribe([this] { RefreshData(); }).EndWith(*this);
  LoadAsync().Forget();
}

Task<> TournamentSignUpWindow::LoadAsync() {
  status->Show(widgets::ListState::Loading);
  const bool hasCome = co_await _dataSource->RequestCompetitionDataAsync();
  if (!hasCome && ItemCount() == 0) status->Show(widgets::ListState::Failed);
}

void TournamentSignUpWindow::RefreshData() {
  SetItems(_dataSource->List());
  status->ShowCount(ItemCount());
}

Task<> TournamentSignUpWindow::ShowDetailsAsync(TournamentGameInfo match) {
  Ref<TournamentInfoDialog> dialog = co_await _objects->CreateTaskAsync<TournamentInfoDialog>(
      "tournament_info_details_view", net::SystemStatus::Type::Busy);
  if (dialog) dialog->SetData(match);
}

}  // namespace tidewheel::tournaments
