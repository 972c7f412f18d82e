#include "club/life/install_club_life.h"

#include "club/feed/feed_entrances.h"
#include "club/feed/feed_views.h"
#include "club/life/donations.h"
#include "club/life/league_pages.h"
#include "club/life/missions.h"
#include "club/rewards/loot_views.h"
#include "club/rewards/wall_views.h"
#include "engine/object/scene_reader.h"

namespace tidewheel::club {

void InstallClubLife(Container& game) {
  game.Bind<ClubWallRewardsManager>().As<IInClubCountableUnread>().AtStart();
  game.Bind<ClubLootManager>().As<IInClubCountableUnread>().AtStart();
  game.Bind<ClubGroupChatManager>().As<IInClubCountableUnread>().AtStart();
  game.Bind<ClubWallPurchaseManager>().AtStart();
  game.Bind<ClubLogManager>().AtStart();
  game.Bind<ClubMessageManager>().AtStart();
  game.Bind<DonationManager>().AtStart();
  game.Bind<ClubEventsManager>().AtStart();
  game.Bind<ClubLeaderboardManager>().AtStart();
}

void AddClubLifeTypes(Types& types) {
  types.Add<ClubLootInfoView, ClubLootListViewItem, ClubLootMemberListView, ClubLootMemberListViewItem,
            ClubLootRewardsView, ClubPrizeApportionmentEditWindow, ClubWallPurchaseView,
            ClubWallRewardsListViewItem, ClubWallRewardsView>();
  types.Add<ClubChatCell, ClubGroupChatInstaller, ClubHomeEntrance, ClubLogCell, ClubLogListViewItem,
            ClubLogView, ClubMessageView, ClubQuickEntrance, ClubRewardCell>();
  types.Add<AllRankItem, AllRanksView, ClubEventsListViewItem, ClubEventsView, ClubLeaderboardView,
            ClubPageEntrance, DonationPopUpWindow, DonationView, LeaderboardClubListItemView,
            LeaderboardClubListView, LeagueBandView, LeagueRewardsView, SeasonCountdownView>();
}

}  // namespace tidewheel::club
