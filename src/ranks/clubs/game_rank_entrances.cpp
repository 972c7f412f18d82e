/*
 * Leads from a game's tile, or from the running game, to its ranking window. The tile follows two
 * things in turn: whether its game is only announced, and if not, its ranking. Each new word on
 * the first ends the following of the second and hides the button until a ranking with levels
 * arrives.
 */
#include "ranks/clubs/game_rank_entrances.h"

#include "core/text/number_text.h"

namespace tidewheel::ranks {
namespace {

void OpenGameRanks(shell::GameObjectFactory& objects, const std::string& game, const std::string& oldName,
                   const std::string& level) {
  // Copies the strings, as the window may be filled after this call has returned.
  auto fill = [=](RankWindowGameV2& window) { window.SetGame(game, oldName, level); };
  objects.ShowTaskAsync<RankWindowGameV2>(fill).Forget();
}

}  // namespace

void RankEntranceNodeView::Created() {
  entrance->Clicked()
      .Subscribe([this] { OpenGameRanks(*_objects, _gameName, _gameName, {}); })
      .EndWith(*this);
}

void RankEntranceNodeView::SetName(const std::string& name) {
  _gameName = name;
  // A tile that isn't running only notes the name, and Enabled reads it later.
  if (IsRunning()) Enabled();
}

void RankEntranceNodeView::Enabled() {
  // Ends what still follows the former name, since SetName calls this on a running tile too.
  Disabled();
  entrance->GetObject().SetActive(false);
  if (_gameName.empty()) return;
  _observeComingSoon =
      _gameInfoDataSource->ObserveComingSoon(_gameName).Subscribe(*this, [this](bool isComing) {
        _ranks.End();
        entrance->GetObject().SetActive(false);
        if (isComing) return;
        _ranks = _manager->ObserveGameRank(_gameName).Subscribe([this](const GameRank& rank) {
          if (const ClubRankInfo* level = rank->Recommended()) Show(*level);
        });
      });
}

void RankEntranceNodeView::Disabled() {
  _observeComingSoon.End();
  _ranks.End();
}

void RankEntranceNodeView::Show(const ClubRankInfo& level) {
  entrance->GetObject().SetActive(true);
  prize->SetText(core::ToThousandFormatString(level.RewardCoins));
  const club::ClubInfoInClubRank* champion = level.Champion();
  cup->SetActive(!champion);
  crest->GetObject().SetActive(champion);
  if (champion) crest->Set(champion->ClubCrest);
  players->ShowTopRanks(champion ? level.PlayersOf(champion->ClubId) : level.UserRanks);
}

void RankEntranceInGame::Started() {
  if (!_gameInfo) return entrance->GetObject().SetActive(false);
  entrance->Clicked()
      .Subscribe([this] {
        // Without a level the name is empty, and SetGame then leaves the window's current level
        // alone.
        OpenGameRanks(*_objects, _gameInfo->name, _gameInfo->OldName(),
                      _gameLevelInfo ? _gameLevelInfo->Name : "");
      })
      .EndWith(*this);
}

}  // namespace tidewheel::ranks
