#include "tournaments/install_tournaments.h"

#include "engine/object/scene_reader.h"
#include "tournaments/info_dialog.h"
#include "tournaments/sign_up_window.h"

namespace tidewheel::tournaments {

void InstallTournaments(Container& game) {
  game.Bind<TournamentDataSource>().As<shell::ITournaments>().AtStart();
}

void AddTournamentTypes(Types& types) {
  types.Add<TournamentAwardsItemView, TournamentAwardsListView, TournamentInfoDetailsBaseView,
            TournamentInfoDialog, TournamentSignUpItemView, TournamentSignUpWindow>();
}

}  // namespace tidewheel::tournaments
