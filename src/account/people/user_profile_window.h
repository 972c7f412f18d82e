#pragma once

#include "account/money/currency_represent_view.h"
#include "account/people/profile_header.h"
#include "account/people/user_profile_panel_customer_service.h"
#include "account/people/user_profile_panel_player.h"

namespace tidewheel::account {

// What another player lets everybody know, or somebody of the customer service.
class UserProfileWindow : public Component {
 public:
  void Set(int64_t userId) { ShowAsync(userId).Forget(); }

 private:
  Task<> ShowAsync(int64_t userId);
  void ShowUser(const UserInfo& user);
  void ShowCustomerService(const CustomerServiceInfo& info);
  template <class Info>
  void ShowHeader(const Info& info);

  Ref<ProfileHeader> header;
  Ref<UserProfilePanel_Player> playerPanel;  // hidden at first
  Ref<CurrencyRepresentView> currencyRepresentView;
  Ref<UserProfilePanel_CustomerService> customerServicePanel;  // hidden at first
  Injected<UserDataSource> _users;

  BOOST_DESCRIBE_CLASS(UserProfileWindow, (Component), (), (),
                       (header, playerPanel, currencyRepresentView, customerServicePanel, _users))
};

}  // namespace tidewheel::account
