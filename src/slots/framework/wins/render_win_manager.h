#pragma once

#include "slots/framework/game_manager.h"
#include "slots/framework/spins/fast_spin_manager.h"
#include "slots/framework/wins/win_shows.h"

namespace tidewheel::slots {

// Celebrates the win of a result, at its event "score": by a sound and a short pause, or by a show.
class RenderWinManager : public IInitializable, public Scoped {
 public:
  RenderWinManager(net::EventHandleMethodMap& events, GameDataSource& game, GameManager& manager,
                   ISuperWinRenderer& superWin, IWinBoostRenderer& winBoost, IFastSpinManager& fastSpin,
                   const GameCommonDataSource& common)
      : _events(events),
        _game(game),
        _manager(manager),
        _superWin(superWin),
        _winBoost(winBoost),
        _fastSpin(fastSpin),
        _common(common) {}
  void Initialize() override;

  // Of the sound, for a win of so many times the bet: from 1 to 6.
  static int GetLevel(double payRatio);

 private:
  Task<> OnRenderWin();
  Task<> PlayWinSound(double payRatio);

  net::EventHandleMethodMap& _events;
  GameDataSource& _game;
  GameManager& _manager;
  ISuperWinRenderer& _superWin;
  IWinBoostRenderer& _winBoost;
  IFastSpinManager& _fastSpin;
  const GameCommonDataSource& _common;
};

}  // namespace tidewheel::slots
