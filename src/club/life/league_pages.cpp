#include "club/life/league_pages.h"

namespace tidewheel::club {

void ClubPageEntrance::Created() {
  button->Clicked()
      .Subscribe(
          [this] { _navigator->Open(page, argument.empty() ? Json() : Json::Array({Json(argument)})); })
      .EndWith(*this);
}

void ClubLeaderboardView::Created() {
  clubs->SetItems(_shown);
  clubs->Tapped()
      .Subscribe([this](const LeaderboardClubDescription& row) {
        ClubDetailWindow::Open(*_objects, row.Club.ClubId);
      })
      .EndWith(*this);
}

void ClubLeaderboardView::Open(const Json& arguments) {
  ClubPage::Open(arguments);
  tooltip->GetObject().SetActive(false);
  const std::string league = arguments[size_t{0}].Text();
  if (league != "current" && league != "master") return;
  if (std::exchange(_league, league) != league) Show({});
  const bool isMaster = league == "master";
  info->SetActive(!isMaster);
  status->Follow(isMaster ? _leagues->MasterLeaderboard() : _leagues->CurrentLeaderboard(),
                 [this](const ClubLeaderboard& table) { Show(table); });
}

void ClubLeaderboardView::ToggleTooltip() {
  tooltip->GetObject().SetActive(!tooltip->GetObject().IsActive());
}

void ClubLeaderboardView::Show(const ClubLeaderboard& table) {
  _shown.Fill(table.Clubs);
  status->ShowCount(static_cast<int>(table.Clubs.size()));
  badge->Set(table.Division);
  divisionName->SetText(DivisionText(table.DivisionName, " "));
  rewards->GetObject().SetActive(!table.Rewards.empty());
  rewards->Set(table);
  tooltip->Set(table);
}

void AllRanksView::Created() {
  _leagues->CurrentLeaderboard().Changes().Subscribe([this] { Show(); }).EndWith(*this);
}

void AllRanksView::Open(const Json& arguments) {
  ClubPage::Open(arguments);
  Show();
}

void AllRanksView::Show() {
  for (const Ref<AllRankItem>& each : items)
    each->ShowFor(_leagues->CurrentLeaderboard().Current().DivisionName);
  masterLeaderboard->SetActive(_leagues->HasMasterLeague());
  masterLeaderboardComingSoon->SetActive(!_leagues->HasMasterLeague());
}

}  // namespace tidewheel::club
