/*
 * Fills one container with the parts of the game by calling the installer of each, and holds no
 * logic of its own. All of them get the same container, so the list below is the one place that
 * says which parts there are and in which order they come. A new part needs its include and its
 * call here.
 */
#include "account/install_account.h"
#include "account/people/install_people.h"
#include "account/settings/install_settings.h"
#include "account/sign_in/install_sign_in.h"
#include "app/app.h"
#include "club/life/install_club_life.h"
#include "club/window/install_club.h"
#include "net/install_net.h"
#include "ranks/install_ranks.h"
#include "shell/bridges/install_bridges.h"
#include "shell/install_shell.h"
#include "shell/lobby/install_lobby.h"
#include "slots/framework/install_slots.h"
#include "slots/kit/bus/install_bus.h"
#include "slots/legacy/install_legacy.h"
#include "social/broadcasts/install_broadcasts.h"
#include "social/center/install_social.h"
#include "social/gifts/install_gifts.h"
#include "social/transfers/install_transfers.h"
#include "store/bank/install_bank.h"
#include "store/bonus/install_bonus.h"
#include "store/install_store.h"
#include "store/shop/install_shop.h"
#include "tasks/install_tasks.h"
#include "tournaments/install_tournaments.h"
#include "video/install_video.h"
#include "video/library/install_library.h"
#include "video/recording/install_recording.h"
#include "video/shorts/install_shorts.h"

namespace tidewheel::app {

// The calls run from top to bottom. If one throws, those after it don't run, and the container
// keeps what the earlier ones have put in.
void InstallAll(Container& game) {
  net::InstallNet(game);
  shell::InstallShell(game);
  shell::InstallLobby(game);
  account::InstallAccount(game);
  account::InstallSignIn(game);
  account::InstallPeople(game);
  slots::InstallSlots(game);
  legacy::InstallLegacy(game);
  legacy::InstallBus(game);
  // A second step for net, apart from the first: it comes after the account and slots installers,
  // while InstallNet comes before them.
  net::InstallActionCable(game);
  shell::InstallBridges(game);
  account::InstallSettings(game);
  video::InstallVideo(game);
  video::InstallRecording(game);
  video::InstallLibrary(game);
  video::InstallShorts(game);
  store::InstallStore(game);
  store::InstallBank(game);
  store::InstallBonus(game);
  store::InstallShop(game);
  tasks::InstallTasks(game);
  tournaments::InstallTournaments(game);
  social::InstallSocial(game);
  social::InstallTransfers(game);
  social::InstallGifts(game);
  social::InstallBroadcasts(game);
  club::InstallClub(game);
  club::InstallClubLife(game);
  ranks::InstallRanks(game);
}

}  // namespace tidewheel::app
