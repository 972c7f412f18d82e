#pragma once

#include "slots/framework/spins/spin_flow.h"
#include "slots/titles/dragon_playhouse/win_shows.h"

namespace tidewheel::dragon_playhouse {

// The title, as bets are played on it: it hands each spin to the present state. It stands before slots/game.
class ZuvSlotsGame : public Component, public Installer, public slots::ISlotsGame {
 public:
  void Install(Container& scene) override;

  void SetFastMode(slots::FastMode) override {}  // the stop nodes follow it
  // Enters the state that this result has left the game in.
  void Initialize(const slots::SpinResult& last) override;
  // Without a state, there is nothing to wait for and nothing to see.
  Task<> StartSpinAsync() override;
  slots::RenderTaskRef RenderSpinAsync(const Json& spinEvent) override;

 private:
  Ref<GameStateRendererManager> _gameStateRendererManager;
  Ref<ZuvSuperWin> _zuvSuperWinPrefab;

  BOOST_DESCRIBE_CLASS(ZuvSlotsGame, (Component), (), (), (_gameStateRendererManager, _zuvSuperWinPrefab))
};

}  // namespace tidewheel::dragon_playhouse
