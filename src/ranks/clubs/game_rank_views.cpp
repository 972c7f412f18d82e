/*
 * Shows one game's ranking, level by level or for the members of one club. Follow clears the view
 * and hands the rankings that come to Show, which picks the level. In the window with tabs, Show
 * sets these up, and the handler in Created brings the level of the selected tab into view.
 */
#include "ranks/clubs/game_rank_views.h"

#include "core/scene/scene_objects.h"
#include "ranks/clubs/set_animation_layer.h"

namespace tidewheel::ranks {

void GameRankView::Follow(const std::string& game, bool busy) {
  ShowLevel(nullptr);
  status->Follow(_manager->GetGameRank(game, busy), [this](const GameRank& rank) { Show(rank); });
}

void GameRankView::ShowLevel(const ClubRankInfo* level) {
  ShowPlayers(level ? level->UserRanks : std::vector<RankInfo>());
  if (!summary) return;
  summary->GetObject().SetActive(level);
  if (!level) return;
  summary->SetRankInfo(*level);
  if (levelTitle) levelTitle->SetText(LevelTitle(level->Level));
}

void GameRankView::ShowPlayers(const std::vector<RankInfo>& players) {
  status->ShowCount(static_cast<int>(players.size()));
  rankList->SetItems(players);
}

void RankWindowGameV2::Created() {
  tabs->TabSelected()
      .Subscribe([this](int index) {
        // The tabs are made in the order of Ranks, so the index fits both. The level's name is
        // kept so that Show can return to it in a newer ranking.
        const ClubRankInfo& level = _currentRankInfo->Ranks[static_cast<size_t>(index)];
        _currentLevel = level.Level;
        ShowLevel(&level);
      })
      .EndWith(*this);
}

void RankWindowGameV2::SetGame(const std::string& gameName, const std::string& oldGameName,
                               const std::string& levelName) {
  if (!levelName.empty()) _currentLevel = levelName;
  // Before Follow, or this would wipe the tabs of a ranking that is shown at once. The level is
  // set earlier too, since Show reads it.
  tabs->SetTabs({});
  Follow(gameName, true);

  // Cancelled before the children go, or a load still under way could add the former game's effect
  // afterwards.
  _effect.Cancel();
  core::DestroyChildren(*gameCharacteristicEffectParent);
  // A title may have an old name only for the way in which its results are read.
  const std::string& looks = _gameAssetProvider->Find(oldGameName) ? oldGameName : gameName;
  const shell::GameAsset* assets = _gameAssetProvider->Find(looks);
  title->GetObject().SetActive(assets);
  if (!assets) return;
  title->SetName(looks);
  if (!assets->rankFrontEffect.empty()) _effect = ShowEffectAsync(assets->rankFrontEffect);
}

void RankWindowGameV2::Show(const GameRank& rank) {
  // Set before the tabs, as their handler reads it.
  _currentRankInfo = rank;
  std::vector<Tab> levels;
  for (const ClubRankInfo& each : rank->Ranks) levels.push_back({each.Level, {}, LevelTitle(each.Level)});
  if (levels.empty()) {
    // Without tabs none can be selected, so the view is emptied here.
    ShowLevel(nullptr);
  } else {
    // Recommended() can't be null here, as there is at least one level to fall back on.
    tabs->SetDefault(rank->Find(_currentLevel) ? _currentLevel : rank->Recommended()->Level);
  }
  tabs->SetTabs(std::move(levels));
}

Task<> RankWindowGameV2::ShowEffectAsync(std::string key) {
  const std::shared_ptr<Object> effect = co_await _resManager->LoadTemplateAsync(std::move(key));
  if (!effect) co_return;
  World::Get().Copy(*effect, gameCharacteristicEffectParent.Get());
  GetObject().GetNeeded<SetAnimationLayer>().SetLayer();
}

void ClubRankClubMembersInGameWindow::Set(const std::string& game, const club::ClubInfoInClubRank& club,
                                          const std::string& defaultCategory) {
  // Club and level are set before SetName, as Show needs both.
  _clubId = club.ClubId;
  _level = defaultCategory;
  clubName->SetText(club.ClubName);
  SetName(game);
}

void ClubRankClubMembersInGameWindow::Show(const GameRank& rank) {
  const ClubRankInfo* level = rank->FindOrLast(_level);
  levelName->SetText(level ? LevelTitle(level->Level) : "");
  ShowPlayers(level ? level->PlayersOf(_clubId) : std::vector<RankInfo>());
}

}  // namespace tidewheel::ranks
