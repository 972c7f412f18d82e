#pragma once

#include <map>
#include <string>

#include "engine/inject/container.h"
#include "engine/stream/property.h"
#include "net/current_user_balance.h"
#include "net/events/event_queue_runner.h"
#include "net/session/confirm_info_data_source.h"
#include "net/session/game_remote_api.h"

namespace tidewheel::net {

// The server's side of the game that the player is in. What he plays is confirmed to the server, again and
// again until it has acknowledged it; it lives as long as that game's scene.
//
// The server's event "set_game_session_id" names the session, and "force_leave_machine" has the player leave.
class GameSyncService : public Scoped, public IInitializable {
 public:
  // The game, which gets what the server answers.
  class IListener {
   public:
    virtual ~IListener() = default;
    // The records that this answer acknowledges.
    virtual void OnConfirmSucceeded(const Json& response, const Json& confirmInfos) = 0;
    virtual void OnAddBatch(const Json& batch) = 0;    // further results to play
    virtual void OnResetBatch(const Json& batch) = 0;  // in place of those that it has
    // What goes along with each confirmation.
    virtual std::map<std::string, std::string> ConfirmParameters() = 0;
  };

  GameSyncService(EventHandleMethodMap& events, EventQueueRunner& eventRunner, IGameRemoteApi& api,
                  const SessionLimits& limits, ConfirmInfoDataSource& pending, ICurrentUserBalance& balance);
  void Initialize() override;

  void SetListener(IListener& listener) { _listener = listener; }
  const std::string& GameSessionId() const { return _gameSessionId; }

  // Keeps the record at once, and sends it with all others that are pending: now, or when the request that is
  // under way has ended.
  void Confirm(const Json& record);
  // Of what is won and paid with the record that is confirmed next. A leave settles it, too.
  const Booking& NextBooking() const { return _next; }
  // Ends when nothing is pending any more; fails or is cancelled when the server refuses, its answer can't be
  // read, or the player has given up. The records stay, and go with the next one. Done when nothing is under
  // way.
  Task<> ConfirmingTask() const { return _confirming; }
  // Whether that has ever happened.
  const ReadOnlyProperty<bool>& ConfirmFaulted() const { return _confirmFaulted; }

  // Ends when the events of the answer have run. None, or false, when the server hasn't done it: the player
  // has been told.
  Task<Json> PerformRawAsync(GameAction action);
  Task<bool> PerformAsync(GameAction action);
  void Perform(GameAction action) { PerformAsync(std::move(action)).Forget(); }
  // Asks the server how things stand, unseen; gives whether it has told that. Where it refuses, this ends
  // once the player has read why: as cancelled if there is nothing to ask him then, because another sync has
  // told it or is under way, or the game is over anyway.
  Task<bool> SyncAsync();
  // The last one was refused.
  bool IsOutOfStep() const { return _refusedSync == _syncs; }

  // Runs what may change the game: the events of each answer here, and those that its channel brings. Who
  // counts these lists knows whether an answer has been overtaken.
  Task<> RunAsync(const Json& events, const Booking& booking = Booking::Present());
  int Changes() const { return _changes; }

  // Has a win paid out that the server holds back, and then calls this. The win counts once, however often it
  // is asked for. See GameAction for `isBusy`.
  void CompletePendingWin(std::string pendingWinId, bool isBusy, Handler<void()> onSucceeded = {});

  // Whether the server has let the player go; its events then lead him elsewhere. Nothing is confirmed
  // meanwhile, since the leave has it all. Who asks while somebody else does shares the answer.
  Task<bool> LeaveAsync();
  void Leave() { LeaveAsync().Forget(); }
  // When he stays after all. Where no answer came, the server may still have let him go.
  const Stream<Nothing>& Stays() const { return _stays; }
  // While that is under way, and for good once it has succeeded.
  const ReadOnlyProperty<bool>& Leaving() const { return _leaving; }
  Task<> NotLeavingAsync() const;   // waits until it isn't
  Task<bool> HasLeftAsync() const;  // waits for the answer to one under way
  // Nothing more can be played: he has left, or confirming has faulted.
  bool IsOver() const { return _leaving.Current() || _confirmFaulted.Current(); }

  // Asks the player, when the server can't be reached or the game is out of step with it: true to try again,
  // false when he has left the game. Cancelled when there is nobody to ask him.
  Task<bool> AskRetryOrLeave() const { return _askRetryOrLeave(); }
  void SetAskRetryOrLeave(Handler<bool()> ask) { _askRetryOrLeave = std::move(ask); }
  // Tells the player that he has to leave, in the server's words.
  using TellToLeave = Handler<void(std::string title, std::string content)>;
  void SetForceLeave(TellToLeave tell) { _forceLeave = std::move(tell); }
  // The same where it says no more than that his place is lost.
  void LosePlace() const { _losePlace().Forget(); }
  void SetLosePlace(Handler<void()> tell) { _losePlace = std::move(tell); }
  // For when confirming has ended, and nothing has told him why or what told him has ended: he can't play on.
  // What he has played may still be kept, to go with the leave.
  void SetOfferToLeave(Handler<void(bool isKept)> offer) { _offerToLeave = std::move(offer); }
  // For when he can't leave: the server isn't reached, refuses, or its answer leads nowhere. True to try
  // again.
  using AskToLeaveAgain = Handler<bool(const ServerResponse& answer)>;
  void SetAskToLeaveAgain(AskToLeaveAgain ask) { _askToLeaveAgain = std::move(ask); }

 private:
  Task<> ConfirmPendingAsync();
  Task<> WatchAsync(Completion<> confirming);
  Task<ServerResponse> SendAsync(GameAction action, Booking call);
  Task<> FollowAsync(Json response, Booking call);
  Task<> CompletePendingWinAsync(std::string pendingWinId, bool isBusy, Handler<void()> onSucceeded);
  Task<bool> SendLeaveAsync();
  Task<bool> AskToLeaveAgainAsync(ServerResponse answer);
  Task<> GoAsync(Json events, Json sent, Subscription way);

  EventHandleMethodMap& _events;
  EventQueueRunner& _eventRunner;
  IGameRemoteApi& _api;
  const SessionLimits& _limits;
  ConfirmInfoDataSource& _pending;
  ICurrentUserBalance& _balance;

  Ref<IListener> _listener;
  std::string _gameSessionId;
  std::map<std::string, Booking> _pendingWins;  // by their ids; each has ended once he has it
  Booking _next;
  int _changes = 0;
  int _syncs = 0, _refusedSync = -1;  // each sync counts when it is asked for, and again when it is answered
  Task<> _confirming;
  Task<bool> _leave;
  Task<ServerResponse> _leaveAnswer;
  Property<bool> _confirmFaulted, _leaving;
  Signal _stays;
  Handler<bool()> _askRetryOrLeave;
  AskToLeaveAgain _askToLeaveAgain;
  TellToLeave _forceLeave;
  Handler<void()> _losePlace;
  Handler<void(bool isKept)> _offerToLeave;
  Task<> _explanation;  // of the confirm that was refused
};

}  // namespace tidewheel::net
