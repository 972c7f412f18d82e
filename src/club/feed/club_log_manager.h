#pragma once

#include "club/club_manager.h"
#include "club/my_club_manager.h"

namespace tidewheel::club {

// What has happened in the player's club. It is fetched page by page, from the newest back; each club begins
// with its first page.
class ClubLogManager : public Scoped {
 public:
  ClubLogManager(ClubService& service, ClubManager& clubs, MyClubManager& club,
                 net::EventHandleMethodMap& events);

  // By their ids.
  const ObservableList<ClubLog>& Logs() const { return _logs; }
  // Asks for the next page, unless one is under way.
  void LoadMore();

 private:
  void BeginAnew();
  Task<> LoadAsync();
  Task<> RenewAsync();
  void Take(const ClubLogPage& page);

  ClubService& _service;
  ClubManager& _clubs;
  IdList<ClubLog, &ClubLog::Id> _logs;
  int64_t _clubId = 0;  // 0 until it is known
  int _currentPage = 0;
  int _beginnings = 0;  // an answer counts only for the one in which it was asked for
  Task<> _loading;
};

}  // namespace tidewheel::club
