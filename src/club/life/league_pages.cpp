#include "club/life/league_pages.h"

namespace tidewheel::club {

void ClubPageEntrance::Created() {
  button->Clicked()
      .Subscribe(
          [this] { _navigator->Open(page, argument.empty() ? Json() : Json::Array({Json(argument)})); })
      .EndWith(*this);
}

void ClubLeaderboardView::Created() {
  clubs->Tapped()
      .Subscribe([this](const LeaderboardClubDescription& row) { _details->Create(row.Club.ClubId); })
      .EndWith(*this);
  status->Retried().Subscribe([this] { return PullAsync(); }).EndWith(*this);
}

void ClubLeaderboardView::Open(const Json& arguments) {
  ClubPage::Open(arguments);
  const std::string league = arguments[size_t{0}].Text();
  if (league != "current" && league != "master") return;
  _wantsMaster = league == "master";
  PullAsync().Forget();
}

void ClubLeaderboardView::ToggleTooltip() {
  tooltip->GetObject().SetActive(!tooltip->GetObject().IsActive());
}

Task<> ClubLeaderboardView::PullAsync() {
  if (clubs->CellCount() == 0) status->Show(widgets::ListState::Loading);
  if (!co_await _service->PullLeaderboardInfoAsync()) {
    if (clubs->CellCount() == 0) status->Show(widgets::ListState::Failed);
    co_return;
  }
  info->SetActive(!_wantsMaster);
  const auto& table = _wantsMaster ? _leagues->MasterLeaderboard() : _leagues->CurrentLeaderboard();
  _shown = table.Values().Subscribe([this](const ClubLeaderboard& now) { Show(now); });
}

void ClubLeaderboardView::Show(const ClubLeaderboard& table) {
  clubs->SetItems(table.Clubs);
  status->ShowCount(static_cast<int>(table.Clubs.size()));
  badge->Set(table.Division);
  divisionName->SetText(DivisionText(table.DivisionName, " "));
  rewards->GetObject().SetActive(true);
  rewards->Set(table);
  tooltip->Set(table);
}

void AllRanksView::Open(const Json& arguments) {
  ClubPage::Open(arguments);
  for (const Ref<AllRankItem>& each : items)
    each->ShowFor(_leagues->CurrentLeaderboard().Current().DivisionName);
  masterLeaderboard->SetActive(_leagues->HasMasterLeague());
  masterLeaderboardComingSoon->SetActive(!_leagues->HasMasterLeague());
}

}  // namespace tidewheel::club
