/*
 * Shows the ranking of clubs over all games in a window and as a row of leading crests, behind an
 * entrance. Window and crests both follow the manager's data and order it with RankClubs; the
 * entrance requests it on creation and opens only when it is ready.
 */
#include "ranks/clubs/club_all_rank_views.h"

#include "core/text/localize_manager.h"

namespace tidewheel::ranks {
namespace {

using AllGames = ClubSimplifiedRankManager::AllGames;

}  // namespace

void ClubRankGameIconCellView::SetData(const HeldLevel& level) {
  // A gap has no level, and the cell that shows it has no territory view.
  if (level) territory->SetData(*level);
}

float ClubRankListViewItem::HeightFor(const ClubRankGameOccupationInfo& item, float width) const {
  const float whole = ListCell::HeightFor(item, width);
  // Takes off the list that SetData hides: 300 high with a list of 120 leaves 180.
  return item.ClassifiedGameInfos.empty() ? whole - levels->GetObject().GetBox().size.y : whole;
}

void ClubRankListViewItem::SetData(const ClubRankGameOccupationInfo& item) {
  const club::ClubInfoInClubRank& info = item.Club;
  // Rank counts from 0: the leader's 0 becomes place 1.
  place->Set(item.Rank + 1);
  clubDetailEntrance->Set(info.ClubId, info.ClubCrest, info.ClubName);
  memberCount->SetText(fmt::format("{}/{}", info.MemberCount, info.MaxMember));
  club::ShowAsOne(*totalMemberAssets, {info.TotalCoffer, info.TotalChip, info.TotalCoin});
  club::ShowAsOne(*totalPrize, item.TotalPrize());
  for (size_t i = 0; i < placeCounts.size(); ++i)
    placeCounts[i]->SetText(std::to_string(item.PlaceCounts.at(i)));

  levels->GetObject().SetActive(!item.ClassifiedGameInfos.empty());
  levels->SetItems(item.ClassifiedGameInfos);
  // Replaces the subscription for the club that this recycled cell showed before, so that a tap
  // opens only the present one. info is captured as a copy, since the handler outlives this call.
  _taps = levels->Tapped().Subscribe([this, info](const HeldLevel& held) {
    auto fill = [=](ClubRankClubMembersInGameWindow& window) {
      window.Set(held->GameName, info, held->Level);
    };
    _objects->ShowTaskAsync<ClubRankClubMembersInGameWindow>(fill).Forget();
  });
}

void ClubAllRankWindow::Started() {
  status->Follow(_manager->GetAllGameRanks(), [this](const AllGames& all) {
    const std::vector clubs = RankClubs(all.rankings, all.rank_level_order);
    // New rankings also turn the page: rules that the player has opened close if there are clubs.
    Switch(clubs.empty());
    status->ShowCount(static_cast<int>(clubs.size()));
    clubsListView->SetItems(clubs);
  });
}

void ClubAllRankWindow::Switch(bool showsRules) {
  rules->SetActive(showsRules);
  content->SetActive(!showsRules);
  infoButton->SetActive(!showsRules);
}

void ClubAllRankTopClubs::Started() {
  // Clears the crests until rankings come.
  Show({});
  _manager->GetAllGameRanks()
      .Values()
      .Subscribe([this](const AllGames& all) { Show(RankClubs(all.rankings, all.rank_level_order)); })
      .EndWith(*this);
}

void ClubAllRankTopClubs::Show(const std::vector<ClubRankGameOccupationInfo>& clubs) {
  for (size_t i = 0; i < topCrests.size(); ++i)
    topCrests[i]->Set(i < clubs.size() ? clubs[i].Club.ClubCrest : std::nullopt);
}

void ClubRankEntranceAll::Created() { _manager->GetAllGameRanks().GetDataReadyAsync().Forget(); }

void ClubRankEntranceAll::Open() {
  if (_manager->GetAllGameRanks().IsDataReady().Current()) return GameObjectEntrance::Open();
  _dialogs->CreateOk(core::Localized("refused"));
}

}  // namespace tidewheel::ranks
