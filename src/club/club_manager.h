#pragma once

#include "club/my_club_manager.h"
#include "shell/dialogs/dialog_window.h"
#include "social/data_container.h"

namespace tidewheel::club {

// Something that waits for the player. It is bound as one of the two kinds, which say when it counts.
class ICountableUnread {
 public:
  virtual ~ICountableUnread() = default;
  virtual const ReadOnlyProperty<int>& TotalUnreadCount() const = 0;
};
class IInClubCountableUnread : public ICountableUnread {};
class INotInClubCountableUnread : public ICountableUnread {};

// Whether the player is in a club, and how much waits for him. Who is removed is told so, wherever he is. It
// is ready once there are clubs to recommend.
class ClubManager : public social::DataContainer {
 public:
  ClubManager(ClubService& service, MyClubManager& own, net::EventHandleMethodMap& events,
              shell::DialogWindow::Factory& dialogs, std::vector<IInClubCountableUnread*> inClub,
              std::vector<INotInClubCountableUnread*> notInClub);

  const ReadOnlyProperty<bool>& IsInClub() const { return _own.IsInClub(); }

 private:
  Task<> LoadAsync() override;

  ClubService& _service;
  MyClubManager& _own;
};

}  // namespace tidewheel::club
