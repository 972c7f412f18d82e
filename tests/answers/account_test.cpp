/*
 * Makes the game send its account calls one by one, so that TryEach can spoil their answers. A row
 * names a piece of the call's path, sometimes more text that the call must hold, and the act that
 * brings it about. Some acts press their way through windows, others go straight to a service.
 * Where the same path stands twice, as with redemptions, the held text tells the two calls apart.
 */
#include "account/people/current_user_block_list_manager.h"
#include "account/people/current_user_redeem_code_info.h"
#include "account/people/user_data_source.h"
#include "account/people/user_profile_window_factory.h"
#include "account/settings/service_menu_window.h"
#include "tests/answers/regular.h"

namespace tidewheel::account {
namespace {

TEST_F(AnswersTest, OfPeople) {
  auto look = [this](int64_t id) { Get<UserProfileWindowFactory>().Create(id); };
  TryEach({
      {.path = "users/42", .act = [&] { look(42); }},
      {.path = "clubs/club_description", .act = [&] { look(felix); }},
      {.path = "brief_info", .act = [&] { Get<UserDataSource>().GetBriefInfoAsync("u1").Forget(); }},
      {.path = "users/1001",
       .holding = "nickname=",
       .act =
           [&] {
             look(me), Press({"Edit", "Save"});
           }},
      {.path = "block",
       .act =
           [&] {
             look(42), Press({"More", "Block!", "Ok"});
           }},
      {.path = "cancel_block",
       .act =
           [&] {
             // Blocked by a call of his own first, whose events As plays in the game, so that the
             // profile opened next offers Unblock.
             As(me, "POST users/42/block"), look(42), Press({"More", "Unblock!"});
           }},
      {.path = "report",
       .act =
           [&] {
             look(42), Press({"More", "Report!", "Spam!", "Next!", "In a game!", "Send!"});
           }},
      {.path = "comments",
       .act =
           [&] {
             look(90), Press({"Stars/5", "Send!"});
           }},
      {.path = "redemptions"},
      {.path = "redemptions",
       .holding = "code=",
       .act =
           [&] {
             // The window is opened, but the code goes straight to GetAward and not through a
             // field.
             Press({"codes/Codes", "Panel/Enter"});
             Get<CurrentUserRedeemCodeInfo>().GetAward("FOX7");
           },
       .needsSignIn = true},
  });
}

TEST_F(AnswersTest, OfTheSettings) {
  auto enterCode = [this](const std::string& window, const char* code) {
    // Show waits for the window and 0.6 seconds more, so the field is there to type into.
    Show("account/settings/" + window);
    Type("Panel/Content/Code", code);
  };
  TryEach({
      {.path = "session", .holding = "session?"},  // the list of servers
      {.path = "users",
       .act =
           [&] {
             Server().Add({.on = "session"});  // the list of servers
             // Set before the reboot, because the game asks for its session as it starts.
             Answer(
                 "session",
                 R"({"type":"sync_resources_data","data":{"Avatars":"shell/avatars"}}, {"type":"render_sign_up"})");
             Reboot();
             Press({"3"});
           }},
      {.path = "customer_services",
       .act =
           [&] { Get<shell::GameObjectFactory>().ShowTaskAsync("account/settings/service_menu").Forget(); }},
      {.path = "get_invite_reward",
       .act = [&] { enterCode("invite_reward", "WELCOME"), Press({"GetReward"}); },
       .needsSignIn = true},
      {.path = "self_code", .act = [&] { Show("account/settings/restore_center"); }},
      {.path = "migration_codes/unlock",
       .act = [&] { Show("account/settings/restore_center"), Press({"Code/Unlock"}); },
       .needsSignIn = true},
      {.path = "render_migration_user",
       .act = [&] { enterCode("migration_apply", "MOON-88"), Press({"Apply"}); }},
      {.path = "active_migrate",
       .act =
           [&] {
             // The row above stops at Apply. Submit goes one call further and needs what Apply
             // brings first.
             enterCode("migration_apply", "MOON-88"), Press({"Apply", "Submit"});
           },
       .needsSignIn = true},
  });
}

}  // namespace
}  // namespace tidewheel::account
