#include "account/settings/broadcast_settings.h"
#include "account/sign_in/account_data_source.h"
#include "club/membership/join_managers.h"
#include "engine/platform/own_key.h"
#include "fishing/menus/player_records.h"
#include "shell/scenes/scene_loader.h"
#include "slots/titles/common/room/collected_item_list.h"
#include "tests/store/store.h"
#include "video/recording/video_local_manager.h"

namespace tidewheel {
namespace {

// Two people with one device: its own account, and somebody who signs in by his address.
class PlayersTest : public store::StoreTest {
 protected:
  void Begin() {
    SignIn();
    Server().Ask(server::nobody, "POST session",
                 Json::Parse(R"({"device_id":"b","type":"email","email":"m@b.c","password":"secret1"})"));
  }
  // Within the same run of the program.
  void ComesIn(bool isGuest) {
    auto& accounts = Get<account::AccountDataSource>();
    isGuest ? accounts.SetLastUserTypeEmail("m@b.c", "secret1") : accounts.SetLastUserTypeDevice();
    Get<shell::ISceneLoader>().Reboot();
    Pass(1);
    ASSERT_TRUE(Comes("TopBar"));
    Pass(3);
  }
};

TEST_F(PlayersTest, WhatOneHasChosenIsNotTheNextOnes) {
  auto broadcasts = [this]() -> auto& { return Get<account::BroadcastSettings>(); };
  auto invitations = [this]() -> auto& {
    Await(Play(R"({"type":"sync_club_invitations","club_invitations":[{"id":5}]})"));
    return Get<club::ClubInvitationManager>();
  };
  auto vote = [this]() -> auto& {
    return Get<shell::GameObjectFactory>().Create<slots::CollectedItemView>(
        *Get<Catalog>().GetTemplate("games/bunting_square/vote"), Find("TopBar"));
  };
  auto films = [this]() -> auto& { return Get<video::VideoLocalManager>(); };
  auto cup = [] { return fishing::PlayerRecords::Earned(fishing::Achieve::Gold1000000); };
  fishing::PlayersData<int64_t> price("Dat_ShotPrice");
  const auto film = std::make_shared<video::LocalVideoReplay>();
  film->VideoPath = film->ThumbnailPath = "/dev/null";
  struct {
    const char* name;
    std::function<void()> choose;
    std::function<bool()> isChosen;
  } cases[] = {
      {"to pay unasked", [&] { broadcasts().SetNotifyGemCost(false); },
       [&] { return !broadcasts().NotifyGemCost(); }},
      {"invitations seen", [&] { invitations().MarkSeen(); },
       [&] { return invitations().TotalUnreadCount().Current() == 0; }},
      {"a room's hint", [&] { vote().SetKnown(); }, [&] { return vote().IsKnown(); }},
      {"a film", [&] { films().SaveLocalVideoReplay(film); },
       [&] { return !films().Replays().Current().empty(); }},
      {"a cup", [&] { cup().SetVal(true); }, [&] { return cup().Val(); }},
      {"the price of a shot", [&] { price.SetVal(1000); }, [&] { return price.Val() != 0; }},
  };
  Begin();
  for (auto& each : cases) {
    EXPECT_FALSE(each.isChosen()) << each.name;
    each.choose();
  }
  for (const bool isGuest : {true, false}) {
    ComesIn(isGuest);
    for (auto& each : cases) EXPECT_EQ(each.isChosen(), !isGuest) << each.name;
  }
}

}  // namespace
}  // namespace tidewheel
