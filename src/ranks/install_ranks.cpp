/*
 * Tells the container which rank services there are, and the type registry which components the
 * rankings of videos, clubs and awards are made of.
 */
#include "ranks/install_ranks.h"

#include "engine/object/scene_reader.h"
#include "ranks/awards/featured_award_window.h"
#include "ranks/clubs/club_all_rank_views.h"
#include "ranks/clubs/game_rank_entrances.h"
#include "ranks/clubs/set_animation_layer.h"
#include "ranks/videos/rank_window_all.h"

namespace tidewheel::ranks {

void InstallRanks(Container& game) {
  // GameRankView has this manager injected, so the views built on it need this binding.
  game.Bind<ClubRankManager>();
  game.Bind<ClubSimplifiedRankManager>().AtStart();
  game.Bind<FeaturedAwardService>().AtStart();
}

// A class with a pure virtual method, such as GameRankView, can't be made itself, so its
// subclasses are listed instead.
void AddRankTypes(Types& types) {
  types.Add<RankAvatarsView, RankListView, RankListViewItem, RankPersonalView, RankTopAvatarsAll,
            RankWindowAll>();
  types.Add<ClubAllRankTopClubs, ClubAllRankWindow, ClubRankClubMembersInGameWindow, ClubRankEntranceAll,
            ClubRankGameIconCellView, ClubRankListView, ClubRankListViewItem, ClubRankSummaryClubItemView,
            ClubRankSummaryView, ClubRankSummaryViewV1, HeldLevelListView, RankEntranceInGame,
            RankEntranceNodeView, RankListOfLevelViewV2, RankWindowGameV2, SetAnimationLayer>();
  types.Add<AwardListView, FeaturedAwardWindow, FeaturedCategoryListItemView, FeaturedDisplayStage,
            FeaturedRankListItemView, FeaturedRopThreeRankPlayer, HallofFameListView>();
}

}  // namespace tidewheel::ranks
