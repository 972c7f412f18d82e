#include "club/rewards/loot_views.h"

#include "shell/lobby/games/played_game.h"
#include "widgets/lists/fixed_row.h"

namespace tidewheel::club {

namespace {

std::string ColouredLevel(const std::string& level) {
  auto coloured = [](const char* colour, const char* term) {
    return fmt::format("<color={}>{}</color>", colour, core::Localized(term));
  };
  if (level == "beginner") return coloured("#30f25a", "beginner_rank");
  if (level == "high") return coloured("#75c4fd", "high_rank");
  if (level == "high_income") return coloured("#e9bdfd", "high_income_rank");
  return coloured("#f9e71a", "legend_rank");
}

std::string Percent(int value) { return fmt::format("{}%", value); }

}  // namespace

void ClubLootListViewItem::SetData(const ClubRankOccupiedGameInfo& territory) {
  frame->Set("rank_level_frame_" + territory.Level);
  level->SetText(ColouredLevel(territory.Level));
  if (rank) rank->SetText(std::to_string(territory.Rank));
  const ClubAmount first =
      ClubAmounts{territory.CofferPrize, territory.ChipPrize, territory.CoinPrize}.FirstFromCoffers();
  prize->Set(first);
  prize->GetObject().SetActive(first.amount != 0);

  const shell::GameAsset* game = _games->Get(shell::PlayedGame(territory.GameName).name);
  gameTitle->SetText(game ? game->title.Current() : "");
  gameIcon->GetObject().SetActive(game);
  if (game) _resources->SetSprite(*gameIcon, game->entranceBgSmall);

  std::vector<ClubRankContributor> best = territory.TopContributors;
  best.resize(std::min(best.size(), topContributors.size()));
  widgets::LayOver(topContributors, best,
                   [](account::UserProfileEntrance& slot, const ClubRankContributor& who) {
                     slot.SetData(who.Avatar, who.UserId);
                   });
}

void ClubLootInfoView::Enabled() {
  Reload();
  status->Follow(_loot->Loots(), [this](const ClubTerritories& held) {
    SetItems(held);
    status->ShowCount(ItemCount());
  });
}

void ClubLootRewardsView::Created() {
  StatusList::Created();
  Follow(_loot->Rewards());
}

void ClubLootMemberListViewItem::SetData(const ClubMember& member) {
  person->Set(member);
  share->SetText(Percent(member.PrizeApportionment));
}

void ClubLootMemberListView::Created() {
  RecyclingListView::Created();
  SetItems(_club->RankedMembers());
}

void ClubPrizeApportionmentEditWindow::Created() {
  slider->SetWhole(true);
  SetInit(0, 100);
  slider->ValueChanged().Subscribe([this] { Show(); }).EndWith(*this);
  confirm->Clicked()
      .Take(1)
      .Subscribe([this] {
        _finished.Send(static_cast<int>(slider->GetValue()));
        GetObject().Destroy();
      })
      .EndWith(*this);
}

void ClubPrizeApportionmentEditWindow::SetInit(int value, int max) {
  slider->SetRange(0, static_cast<float>(max));
  slider->SetSilently(static_cast<float>(value));
  Show();
}

void ClubPrizeApportionmentEditWindow::Show() {
  share->SetText(Percent(static_cast<int>(slider->GetValue())));
  tooltip->SetText(share->GetText());
  remaining->SetText(Percent(static_cast<int>(slider->GetMax() - slider->GetValue())));
}

}  // namespace tidewheel::club
