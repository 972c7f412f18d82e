#pragma once

#include "account/current_user.h"
#include "core/data/asked.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/resources/game_object_factory.h"
#include "tournaments/tournament_data.h"

namespace tidewheel::tournaments {

// The matches that the server has listed last, with what it has told of them since; and the way into them.
class TournamentDataSource : public shell::ITournaments,
                             private account::INotEnoughListener_Item,
                             public Scoped {
 public:
  TournamentDataSource(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events,
                       account::CurrentUser& user, shell::GameInfoDataSource& games,
                       shell::GameObjectFactory& objects, shell::DialogWindow::Factory& dialogs);

  // In the server's order; none until they have been asked for.
  const std::vector<TournamentGameInfo>& List() const { return _data.Current().matches; }
  core::Asked<TournamentData>& CompetitionData() { return _data; }
  std::vector<Match> Matches() const override;
  Stream<Nothing> Changed() const override;

  // Pays for it, and tells the player when he is in. Who lacks tickets is shown where to get them, and who
  // can't play that game yet is told so. The cost comes back unless the server has signed him up.
  Task<bool> RequestSignUpAsync(TournamentGameInfo match);

 private:
  void OnNotEnoughItem(std::string_view itemName) override;
  void UpdateData(const TournamentData& update);
  int LevelNeeded(const TournamentGameInfo& match) const;
  Task<bool> RegisterAsync(int matchId);

  net::EventQueueHttpClient& _httpClient;
  core::Asked<TournamentData> _data;
  account::CurrentUser& _user;
  shell::GameInfoDataSource& _games;
  shell::GameObjectFactory& _objects;
  shell::DialogWindow::Factory& _dialogs;
};

}  // namespace tidewheel::tournaments
