#include "fishing/app/fishing_entrance.h"

#include "engine/base/log.h"
#include "shell/lobby/games/game_info_data_source.h"

namespace tidewheel::fishing {

namespace {

constexpr const char* gameName = "fishing";

}  // namespace

void FishingEntrance::Created() {
  _Button->Clicked().Subscribe([this] { OnClick(); }).EndWith(*this);
}

// The view has been created by now.
void FishingEntrance::Started() { _DownloadView->SetScene(gameName); }

void FishingEntrance::OnClick() {
  if (_DownloadView->HandleClick()) return;
  const auto game = _games->GetLobbyGameInfo(gameName);
  if (!game || game->game_levels.empty())
    return LogError("FishingEntrance", "the server offers no level of {}", gameName);
  _entrance->Enter(gameName, game->game_levels.front());
}

}  // namespace tidewheel::fishing
