#pragma once

#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// Plays bets: a spin, what was bought or won after it, one after the other. What the last visit has left
// unfinished goes on when the player comes in.
class GameManager : public IInitializable, public Scoped {
 public:
  GameManager(net::EventHandleMethodMap& events, GameDataSource& game, IFastSpinManager& fastSpin,
              net::IEventQueueRunner& eventRunner, Lazy<IGameListener> listener, Lazy<ISlotsGame> slots,
              ICommonView& common, INetwork& network, const shell::InitializeGameData& data);
  void Initialize() override;

  // False when the bet is refused; the player has been told why. While a bet runs, it does nothing and gives
  // true.
  bool StartBet();
  void SpeedUpCurrentStep() { _fastSpin.SpeedUpCurrentStep(); }
  void OnBonusOrFreeSelected() { _listener->OnBonusOrFreeSelected(); }

  // The reels are ready, the network is there, and the server takes what is played.
  const ReadOnlyProperty<bool>& CanSpin() const { return *_canSpin; }
  // Ends when that is so.
  Task<> CanSpinTask() const;

  const ReadOnlyProperty<bool>& IsBetting() const { return _game.IsBetting(); }
  const Signal& BeforeSpinStart() const { return _beforeSpinStart; }
  // A whole bet has ended, however that came.
  const Signal& BetAllEventRunCompleted() const { return _betAllEventRunCompleted; }

 private:
  GameDataSource& _game;
  IFastSpinManager& _fastSpin;
  Lazy<IGameListener> _listener;
  std::optional<ReadOnlyProperty<bool>> _canSpin;
  Signal _beforeSpinStart, _betAllEventRunCompleted;
};

}  // namespace tidewheel::slots
