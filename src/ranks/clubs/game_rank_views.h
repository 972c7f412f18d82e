#pragma once

#include "engine/controls/tab_bar.h"
#include "ranks/clubs/club_banners.h"
#include "ranks/clubs/club_rank_managers.h"
#include "ranks/videos/rank_list_view.h"
#include "shell/lobby/games/game_asset_provider.h"
#include "shell/lobby/nodes/node_view.h"
#include "widgets/lists/list_status.h"

// What shows the ranking of one game.
namespace tidewheel::ranks {

// Fetches it, says so while it has none, and shows each later answer too.
class GameRankView : public shell::NodeView {
 protected:
  // In place of the game before.
  void Follow(const std::string& game, bool busy);
  virtual void Show(const GameRank& rank) = 0;
  // With its banner, where there is one. None empties both.
  void ShowLevel(const ClubRankInfo* level);
  void ShowPlayers(const std::vector<RankInfo>& players);

 private:
  Ref<RankListView> rankList;
  Ref<ClubBanner> summary;  // may be missing
  Ref<Text> levelTitle;     // may be missing
  Ref<widgets::ListStatus> status;
  Injected<ClubRankManager> _manager;

  BOOST_DESCRIBE_CLASS(GameRankView, (shell::NodeView), (), (),
                       (rankList, summary, levelTitle, status, _manager))
};

// Its recommended level, beside the levels that the player chooses from.
class RankListOfLevelViewV2 : public GameRankView {
 public:
  void SetName(const std::string& game) override { Follow(game, false); }

 private:
  void Show(const GameRank& rank) override { ShowLevel(rank->Recommended()); }

  BOOST_DESCRIBE_CLASS(RankListOfLevelViewV2, (GameRankView), (), (), ())
};

// A tab for each of its levels.
class RankWindowGameV2 : public GameRankView {
 public:
  static constexpr const char* prefab = "ranks/game_window";

  // `oldGameName` is that of its pictures. Where it has no such level, the recommended one shows.
  void SetGame(const std::string& gameName, const std::string& oldGameName, const std::string& levelName);
  void SetName(const std::string& game) override { SetGame(game, game, {}); }

 private:
  void Created() override;
  void Show(const GameRank& rank) override;
  Task<> ShowEffectAsync(std::string key);

  Ref<TabBar> tabs;
  Ref<shell::NodeView> title;
  Ref<Object> gameCharacteristicEffectParent;
  Injected<shell::GameAssetProvider> _gameAssetProvider;
  Injected<shell::ResManager> _resManager;
  GameRank _currentRankInfo;
  std::string _currentLevel;  // in view, or wanted
  Task<> _effect;

  BOOST_DESCRIBE_CLASS(RankWindowGameV2, (GameRankView), (), (),
                       (tabs, title, gameCharacteristicEffectParent, _gameAssetProvider, _resManager))
};

// The players of one club in one of its levels.
class ClubRankClubMembersInGameWindow : public GameRankView {
 public:
  static constexpr const char* prefab = "ranks/clubs/members";

  // Where it has no such level, its last.
  void Set(const std::string& game, const club::ClubInfoInClubRank& club, const std::string& defaultCategory);
  void SetName(const std::string& game) override { Follow(game, true); }

 private:
  void Show(const GameRank& rank) override;

  Ref<Text> clubName, levelName;
  int64_t _clubId = 0;
  std::string _level;

  BOOST_DESCRIBE_CLASS(ClubRankClubMembersInGameWindow, (GameRankView), (), (), (clubName, levelName))
};

}  // namespace tidewheel::ranks
