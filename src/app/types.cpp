/*
 * Gathers the component types of the engine, the game's modules and the demo in one registry. The
 * caller passes the registry in, and each helper called here adds its own module's types to it.
 * Nothing is returned or kept here, so the registry is the only thing the calls share. A new
 * module needs both its header above and its call below, or its types do not get in by this way.
 */
#include "account/install_account.h"
#include "account/people/install_people.h"
#include "account/settings/install_settings.h"
#include "account/sign_in/install_sign_in.h"
#include "app/app.h"
#include "app/demo.h"
#include "cabinet/cabinet_types.h"
#include "club/life/install_club_life.h"
#include "club/window/install_club.h"
#include "core/core_types.h"
#include "engine/animate/animate_types.h"
#include "engine/controls/control_types.h"
#include "engine/lists/list_types.h"
#include "engine/panels/panel_skin.h"
#include "engine/particles/particles.h"
#include "engine/physics/physics_types.h"
#include "engine/props/prop_types.h"
#include "engine/ui/graphic_types.h"
#include "engine/video/video_player.h"
#include "fishing/fishing_types.h"
#include "net/install_net.h"
#include "ranks/install_ranks.h"
#include "shell/bridges/install_bridges.h"
#include "shell/install_shell.h"
#include "shell/lobby/install_lobby.h"
#include "slots/framework/install_slots.h"
#include "slots/kit/bonus/bonus_types.h"
#include "slots/kit/gallery/gallery.h"
#include "slots/kit/kit_types.h"
#include "slots/legacy/effects/effect_types.h"
#include "slots/legacy/install_legacy.h"
#include "slots/reel_set/reel_set_types.h"
#include "slots/room/install_room.h"
#include "slots/small_spin/install_small_spin.h"
#include "slots/titles/title_types.h"
#include "social/broadcasts/install_broadcasts.h"
#include "social/center/install_social.h"
#include "social/gifts/install_gifts.h"
#include "social/transfers/install_transfers.h"
#include "store/bank/install_bank.h"
#include "store/bonus/install_bonus.h"
#include "store/install_store.h"
#include "store/shop/install_shop.h"
#include "table/table_types.h"
#include "tasks/install_tasks.h"
#include "tournaments/install_tournaments.h"
#include "video/install_video.h"
#include "video/library/install_library.h"
#include "video/recording/install_recording.h"
#include "video/shorts/install_shorts.h"
#include "widgets/widget_types.h"

namespace tidewheel::app {

// The same reference goes through every call, so what the helpers add piles up in the caller's
// object. Helpers without a namespace in front are found from within app or the namespaces around
// it; the others belong to the module that is named.
void AddAllTypes(Types& types) {
  AddGraphicTypes(types);
  AddAnimateTypes(types);
  AddControlTypes(types);
  AddListTypes(types);
  // Added directly, as a single type with no helper of its own.
  types.Add<PanelSkin>();
  AddParticleTypes(types);
  AddPropTypes(types);
  // Not part of the video module: the four calls with video:: further down are separate functions,
  // and both groups are needed.
  AddVideoTypes(types);
  AddPhysicsTypes(types);
  core::AddCoreTypes(types);
  widgets::AddWidgetTypes(types);
  net::AddNetTypes(types);
  shell::AddShellTypes(types);
  shell::AddLobbyTypes(types);
  shell::AddBridgeTypes(types);
  account::AddAccountTypes(types);
  account::AddSignInTypes(types);
  account::AddPeopleTypes(types);
  account::AddSettingsTypes(types);
  store::AddStoreTypes(types);
  store::AddBankTypes(types);
  // There is another AddBonusTypes in legacy, called below. Only the namespace tells them apart,
  // so keep it in front when moving or copying these lines.
  store::AddBonusTypes(types);
  store::AddShopTypes(types);
  tasks::AddTaskTypes(types);
  tournaments::AddTournamentTypes(types);
  social::AddSocialTypes(types);
  social::AddTransferTypes(types);
  social::AddGiftTypes(types);
  social::AddBroadcastTypes(types);
  club::AddClubTypes(types);
  club::AddClubLifeTypes(types);
  ranks::AddRankTypes(types);
  slots::AddSlotsTypes(types);
  slots::AddReelSetTypes(types);
  slots::AddRoomTypes(types);
  slots::AddSmallSpinTypes(types);
  // The five helpers from here to the gallery are in namespace legacy, not slots, although they
  // stand among the slots calls.
  legacy::AddLegacyTypes(types);
  legacy::AddEffectTypes(types);
  legacy::AddKitTypes(types);
  legacy::AddBonusTypes(types);
  legacy::AddGalleryTypes(types);
  video::AddWatchingTypes(types);
  video::AddRecordingTypes(types);
  video::AddLibraryTypes(types);
  video::AddShortsTypes(types);
  slots::AddTitleTypes(types);
  table::AddTableTypes(types);
  fishing::AddFishingTypes(types);
  cabinet::AddCabinetTypes(types);
  // The demo's types go into the same registry as the game's, whatever the options say, as no
  // condition stands before this call.
  AddDemoTypes(types);
}

}  // namespace tidewheel::app
