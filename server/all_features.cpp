#include "server/base/features.h"

// Calls void Add(Features&), which needs no header for that.
#define FEATURE(Add)   \
  void Add(Features&); \
  Add(features)

namespace tidewheel::server {

Features AllFeatures() {
  Features features;
  FEATURE(AddSignIn);
  FEATURE(AddLogins);
  FEATURE(AddPeople);
  FEATURE(AddSettings);
  FEATURE(AddFreeBonus);

  FEATURE(AddFriends);
  FEATURE(AddChat);
  FEATURE(AddHousePlayers);
  FEATURE(AddClubs);
  FEATURE(AddClubMembership);
  FEATURE(AddClubBank);
  FEATURE(AddClubLife);
  FEATURE(AddClubRewards);
  FEATURE(AddClubMissions);
  FEATURE(AddClubLeague);

  FEATURE(AddLobby);
  FEATURE(AddGameSessions);
  FEATURE(AddRooms);
  FEATURE(AddRoomGames);

  FEATURE(AddBaccarat);
  FEATURE(AddSlots);
  FEATURE(AddOffers);
  FEATURE(AddDice);
  FEATURE(AddSmallSpin);
  FEATURE(AddPayTablePage);
  FEATURE(AddStore);
  FEATURE(AddMemberCard);
  FEATURE(AddFreeCoins);
  FEATURE(AddBank);
  FEATURE(AddDailyWheel);
  FEATURE(AddFishing);
  FEATURE(AddObjectStorage);
  FEATURE(AddVideoLibrary);
  FEATURE(AddVideoRankings);
  FEATURE(AddClubRankings);
  FEATURE(AddFeaturedAwards);
  FEATURE(AddGifts);
  FEATURE(AddDailyTasks);
  FEATURE(AddTournaments);
  FEATURE(AddAnnouncements);
  FEATURE(AddListening);
  FEATURE(AddMidnight);
  FEATURE(AddPackages);  // last: the events behind a package wait until it is taken
  return features;
}

}  // namespace tidewheel::server
