#pragma once

#include "account/current_user_info.h"
#include "account/money/currency_represent_view.h"
#include "account/people/user_profile_entrance.h"
#include "club/widgets/amount_views.h"

// What the rows of the clubs' lists have in common.
namespace tidewheel::club {

// A member, or somebody who wants to be one. All but the profile may be missing.
class ClubPersonView : public Component {
 public:
  void Set(const ClubMember& member);

 private:
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Text> position, activity;
  Ref<Object> leaderIcon, selfBg;
  Ref<account::CurrencyRepresentView> assets;
  Ref<CurrencyAmountView> withdrawLimit;
  Injected<account::CurrentUserInfo> _user;

  BOOST_DESCRIBE_CLASS(ClubPersonView, (Component), (), (),
                       (userProfileEntrance, position, activity, leaderIcon, selfBg, assets, withdrawLimit,
                        _user))
};

// As one amount, in the largest currency of which they make one.
void ShowAsOne(account::CurrencyRepresentView& view, const ClubAmounts& amounts);
// How long ago that was on the server's clock.
std::string TimeSince(int64_t time);

}  // namespace tidewheel::club
