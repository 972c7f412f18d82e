#pragma once

#include "account/people/profile_parts.h"
#include "engine/inject/injected.h"
#include "engine/object/object.h"

namespace tidewheel::account {

// The club of the player whose profile this is.
class UserClubInfoWidget : public Component, public IProfilePart {
 public:
  void SetUser(const UserInfo& user) override;
  // Asks for it, again after a failure.
  void Query();

 private:
  Task<> QueryAsync();
  void ShowOnly(const Ref<Object>& part);

  Ref<Object> busyIndicator, requery;
  Ref<Object> clubDetailEntrance;  // with an IClubDetailEntrance
  Injected<IClubService> _clubs;
  int64_t _userId = 0;
  Task<> _query;

  BOOST_DESCRIBE_CLASS(UserClubInfoWidget, (Component), (Query), (),
                       (busyIndicator, requery, clubDetailEntrance, _clubs))
};

}  // namespace tidewheel::account
