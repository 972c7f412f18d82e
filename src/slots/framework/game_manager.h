#pragma once

#include <optional>

#include "slots/framework/game_data_source.h"

namespace tidewheel::slots {

// Plays bets: a spin, then all that was won or bought with it. What the last visit has left unfinished goes
// on when the player comes in.
class GameManager : public IInitializable, public Scoped {
 public:
  GameManager(net::EventHandleMethodMap& events, GameDataSource& game, IFastSpinManager& fastSpin,
              net::EventQueueRunner& eventRunner, Lazy<IGameListener> listener, Lazy<ISlotsGame> slots,
              Lazy<ICommonView> common, net::SystemStatus& status, const shell::InitializeGameData& data)
      : _events(events),
        _game(game),
        _fastSpin(fastSpin),
        _eventRunner(eventRunner),
        _listener(listener),
        _slots(slots),
        _common(common),
        _status(status),
        _data(data) {}
  void Initialize() override;

  // False when the bet is refused; the player has been told why. While a bet runs, it does nothing and gives
  // true.
  bool StartBet();
  void SpeedUpCurrentStep() { _fastSpin.SpeedUpCurrentStep(); }
  void OnBonusOrFreeSelected() { _listener->OnBonusOrFreeSelected(); }

  // The reels are ready, the network is there, and the server takes what is played.
  Stream<bool> CanSpinObservable() const { return _canSpin->Values(); }
  // For what begins by itself: ends when that is so, and the player could stop it.
  Task<> CanSpinTask() const;

  const ReadOnlyProperty<bool>& IsBetting() const { return _game.IsBetting(); }
  const Signal& BeforeSpinStart() const { return _beforeSpinStart; }
  // A whole bet has ended, however that came.
  const Signal& BetAllEventRunCompleted() const { return _betAllEventRunCompleted; }
  // Whether it was played. If no result has come, the player has his bet back.
  bool HasPlayed() const { return _hasPlayed; }

 private:
  Task<> BeginAsync();
  Task<> PlayBetAsync();
  // All free spins, re-frees and re-spins that are due, until there are none. What can't be played is tried
  // again. Who comes back to what he has bought may have spent its bet meanwhile: he is told.
  Task<> PlayDueAsync(bool hasBeenAway = false);
  // These are false when no result could be played.
  Task<bool> PlayNextDueAsync(bool hasBeenAway);
  Task<bool> SpinPaidAsync();
  // What fails is logged.
  Task<bool> SpinAsync();
  Task<> PlayResultAsync();

  net::EventHandleMethodMap& _events;
  GameDataSource& _game;
  IFastSpinManager& _fastSpin;
  net::EventQueueRunner& _eventRunner;
  Lazy<IGameListener> _listener;
  Lazy<ISlotsGame> _slots;
  Lazy<ICommonView> _common;
  net::SystemStatus& _status;
  const shell::InitializeGameData& _data;

  std::optional<ReadOnlyProperty<bool>> _canSpin;
  bool _hasPlayed = false;
  bool _hasSpun = false, _hasFinished = false;  // by the result's events: a second of the kind is passed over
  Signal _beforeSpinStart, _betAllEventRunCompleted;
};

}  // namespace tidewheel::slots
