#include "shell/lobby/entering/game_level_selection_window.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::shell {

void GameLevelSelectionButton::SetData(const LobbyGameLevelInfo& level, CurrencyType currency,
                                       bool isLocked) {
  auto shortText = [](int64_t bet) { return core::ToShortNumber(static_cast<double>(bet)); };
  std::string bets = core::Localized(
      "bet_from_to", {{"{F}", shortText(level.MinBet())}, {"{T}", shortText(level.MaxBet())}});
  title->SetText(core::Localized(level.title));
  text->SetText(currency == CurrencyType::Gem ? bets + " 💎" : bets);
  lock->SetActive(isLocked);
  lockedUntil->SetText(core::Localized("level_N", {{"{N}", std::to_string(level.locked_until)}}));
  button->GetObject().GetNeeded<Image>().SetColor(isLocked ? lockedTint : Color());
}

void GameLevelSelectionWindow::SetName(const std::string& name) {
  core::DestroyChildren(*buttonGroup);
  if (rankList) rankList->SetName(name);
  auto game = _games->GetLobbyGameInfo(name);
  heading->SetActive(game && game->game_levels.size() > 1);
  empty->SetActive(!game || game->game_levels.empty());
  if (!game) return;
  for (const LobbyGameLevelInfo& level : game->game_levels) {
    auto& button = World::Get().Copy(*levelButtonPrefab, buttonGroup.Get());
    button.SetData(level, game->BetType(), _manager->IsLevelLock(level));
    button.Clicked().Subscribe(*this, [=, this] { _manager->Enter(name, level); }).EndWith(button);
  }
}

}  // namespace tidewheel::shell
