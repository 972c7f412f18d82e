/*
 * Fills a window with one button for each level of a game, showing its range of bets and whether
 * it is locked. A click hands the game's name and the level to GameEntranceManager, for locked
 * levels too.
 */
#include "shell/lobby/game_level_selection_window.h"

#include "core/localize_manager.h"
#include "core/number_text.h"
#include "core/scene_objects.h"
#include "engine/ui/image.h"

namespace tidewheel::shell {

void GameLevelSelectionButton::SetData(const LobbyGameLevelInfo& level, CurrencyType currency,
                                       bool isLocked) {
  auto shortText = [](int64_t bet) { return core::ToShortNumber(static_cast<double>(bet)); };
  std::string bets = core::Localized(
      "bet_from_to", {{"{F}", shortText(level.MinBet())}, {"{T}", shortText(level.MaxBet())}});
  title->SetText(core::Localized(level.title));
  text->SetText(currency == CurrencyType::Gem ? bets + " 💎" : bets);
  lock->SetActive(isLocked);
  button->GetObject().Get<Image>()->SetColor(isLocked ? lockedTint : Color());
}

void GameLevelSelectionWindow::SetName(const std::string& name) {
  // Comes before the lookup, so an unknown game leaves the group empty instead of showing the
  // levels of the one before.
  core::DestroyChildren(*buttonGroup);
  auto game = _games->GetLobbyGameInfo(name);
  if (!game) return;
  for (const LobbyGameLevelInfo& level : game->game_levels) {
    auto& button = World::Get().Copy(*levelButtonPrefab, buttonGroup.Get());
    button.SetData(level, game->BetType(), _manager->IsLevelLock(level));
    // The lambda copies name and level, because both references may be gone by the time of the
    // click.
    button.Clicked().Subscribe(*this, [=, this] { _manager->Enter(name, level); }).EndWith(button);
  }
}

}  // namespace tidewheel::shell
