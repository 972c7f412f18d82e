#include "club/life/league_widgets.h"

#include "club/widgets/clock_labels.h"
#include "core/text/number_text.h"
#include "widgets/lists/fixed_row.h"

namespace tidewheel::club {

void SeasonCountdownView::Created() { ShowCountdown(_leagues->SeasonDeadline(), *label).EndWith(*this); }

void LeaderboardClubListItemView::SetData(const LeaderboardClubDescription& row) {
  description->Set(row.Club);
  rank->SetText(std::to_string(row.Rank));
  const int64_t places = row.RankChange.value_or(0);
  changeText->SetText(places != 0 ? std::to_string(std::abs(places)) : "");
  changeText->SetColor(places < 0 ? Color{0.85f, 0.12f, 0.02f, 1} : Color{0.1f, 0.98f, 0.16f, 1});
  if (places != 0) return changeImage->SetSprite(places < 0 ? rankDown : rankUp);
  changeImage->SetSprite(row.RankChange ? rankStay : rankNew);
}

void LeagueBandView::Set(const std::string& ranks, int64_t coins) {
  rank->SetText(ranks);
  reward->SetText(core::ToShortNumber(static_cast<double>(coins)));
}

void LeagueRewardsView::Set(const ClubLeaderboard& table) {
  widgets::LayOver(bands, table.Rewards,
                   [](LeagueBandView& view, const std::pair<std::string, int64_t>& band) {
                     view.Set(band.first, band.second);
                   });
  up->SetActive(!table.UpgradeDivisionName.empty());
  down->SetActive(!table.DowngradeDivisionName.empty());
  if (upName) upName->SetText(DivisionText(table.UpgradeDivisionName, ""));
  if (downName) downName->SetText(DivisionText(table.DowngradeDivisionName, ""));
}

void AllRankItem::ShowFor(const std::string& currentDivision) {
  const bool isCurrent = divisionName == currentDivision;
  if (std::exchange(_isCurrent, isCurrent) == isCurrent) return;
  const float by = isCurrent ? 2 : 0.5f;
  for (const Ref<Graphic>& each : graphics) {
    const Color colour = each->GetColor();
    each->SetColor({colour.r * by, colour.g * by, colour.b * by, 1});
  }
  activeName->SetActive(isCurrent);
  plainName->SetActive(!isCurrent);
}

}  // namespace tidewheel::club
