/*
 * Makes this folder known to the game in two separate steps: services are bound in the container,
 * and components are added to the types that scenes can name. A new service belongs in the first
 * function, a new component in the second.
 */
#include "account/people/install_people.h"

#include "account/people/current_user_editor_window.h"
#include "account/people/current_user_profile_entrance.h"
#include "account/people/current_user_profile_window.h"
#include "account/people/current_user_redeem_code_info.h"
#include "account/people/report_window.h"
#include "account/people/user_club_info_widget.h"
#include "account/people/user_finder_view.h"
#include "account/people/user_profile_entrance.h"
#include "account/people/user_profile_more_operation_panel.h"
#include "account/people/user_profile_window.h"

namespace tidewheel::account {

void InstallPeople(Container& game) {
  // The constructors of UserDataSource and CurrentUserRedeemCodeInfo register handlers for server
  // events. Made only on first use, they would miss what the server sent before.
  game.Bind<UserDataSource>().AtStart();
  game.Bind<CurrentUserBlockListManager>().AtStart();
  game.Bind<CurrentUserRedeemCodeInfo>().AtStart();
  game.Bind<UserProfileWindowFactory>();
}

void AddPeopleTypes(Types& types) {
  types.Add<CurrentUserEditorWindow, CurrentUserProfileEntrance, CurrentUserProfileWindow, ProfileHeader,
            ReportWindow, UserClubInfoWidget, UserFinderView, UserProfileEntrance,
            UserProfileMoreOperationPanel, UserProfilePanel_CustomerService, UserProfilePanel_Player,
            UserProfileWindow, UserReplaysView, UserVipController>();
}

}  // namespace tidewheel::account
