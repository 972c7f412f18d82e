/*
 * Registers the club feature with the engine in two independent steps: its services in the game's
 * container, and its view classes in the type registry. The managers are marked to start with the
 * game rather than on first use. Views only need their type listed here, because scenes refer to
 * them by class.
 */
#include "club/window/install_club.h"

#include "club/bank/bank_views.h"
#include "club/bank/bank_windows.h"
#include "club/membership/join_views.h"
#include "club/membership/request_views.h"
#include "club/widgets/rank_widgets.h"
#include "club/window/club_life_cycle.h"
#include "club/window/club_panels.h"
#include "engine/object/scene_reader.h"

namespace tidewheel::club {

void InstallClub(Container& game) {
  // Bound under the account module's interface, so code there can use clubs without naming this
  // class. Unlike the bindings below, it has no AtStart.
  game.Bind<ClubService>().As<account::IClubService>();
  game.Bind<ClubManager>().AtStart();
  game.Bind<MyClubManager>().AtStart();
  game.Bind<CreateClubManager>().AtStart();
  game.Bind<JoinClubManager>().AtStart();
  // Requests and invitations are bound under separate interfaces, one for players in a club and
  // one for those outside, so a count of unread items can ask for either side alone.
  game.Bind<ClubRequestManager>().As<IInClubCountableUnread>().AtStart();
  game.Bind<ClubInvitationManager>().As<INotInClubCountableUnread>().AtStart();
  game.Bind<ClubBankManager>().AtStart();
  game.Bind<ClubBankMemberTransactionManager>().AtStart();
}

void AddClubTypes(Types& types) {
  // One call for each folder: widgets, bank, membership, window. A new component goes into the
  // call of its folder.
  types.Add<AmountSlider, ChampionCrest, ClubAccessibilitySpinner, ClubAmountsView, ClubCrestSelectView,
            ClubCrestView, ClubDescriptionView, ClubGuardSpinner, ClubPersonView, ClubSpriteImage, ColorBar,
            CurrencyAmountView, MaskedColorBar, OptionsSpinner, SpriteOptionsSpinner>();
  types.Add<ClubBankDepositWindow, ClubBankMemberTransactionListItem, ClubBankMemberTransactionView,
            ClubBankSetWithdrawLimitWindow, ClubBankView, ClubBankWithdrawWindow, ClubMemberTotalsView,
            MyClubBankWithdrawView>();
  types.Add<ClubDetailEntrance, ClubDetailWindow, ClubInvitationView, ClubListItemView, ClubListView,
            ClubMemberDetailWindow, ClubMemberListView, ClubMemberListViewItem, ClubMemberRange,
            ClubMembersView, ClubMyselfView, ClubRequestEntrance, ClubRequestListViewItem, ClubRequestView,
            JoinClubAdvancedSearchView, JoinClubView, MyClubMemberListViewItem>();
  types.Add<ClubActionsView, ClubEntrance, ClubPage, ClubSettingPanel, ClubSettingsForm, ClubTabsPanel,
            ClubTitleView, ClubUpgradeView, ClubWindow, CreateClubView, EditClubView, InClubPanel>();
}

}  // namespace tidewheel::club
